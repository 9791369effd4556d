// Coloured meshes for grounds and glows. Both sit beside a MeshRenderer.
#pragma once
#include "core/helpers/Colors.hpp"
#include "engine/scene/Component.hpp"

namespace engine {
struct MeshData;
}

// Colours a mesh from bottom to top, once.
class MeshVertexColorer : public engine::Component {
public:
    bool colorToVerts = false; // from the mesh's lowest to its highest point; else from y = -0.5 to 0.5
    engine::Color colorTop, colorBot;
    bool setUVS = false; // of a mesh with four vertices
    engine::Vec2 uvMin{0}, uvMax{1};

protected:
    void started() override;

private:
    void color(engine::MeshData& mesh) const;
};

// A disc of radius 1 that fades from its centre to its rim.
class RadialGradientMesh : public engine::Component {
public:
    bool needsUpdate = false; // makes it anew in the next frame
    int steps = 36;
    engine::Color colorInner = Colors::yellowLt(0.5f), colorOuter = Colors::yellowLt(0);

protected:
    void started() override { generate(); }
    void update() override;

private:
    void generate();
};
