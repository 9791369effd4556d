// A mesh on a canvas that its owner rewrites as it likes, mostly as a strip of segments: lines, ribbons, tendrils.
#pragma once
#include "engine/draw/Graphics.hpp"

class CanvasMesh : public engine::MeshGraphic {
public:
    struct End {
        engine::Vec3 point, direction;
        float width;
    };

    void Clear() { mesh = {}; }
    // Room for so many segments. All of them are empty if the number changes.
    void setSegments(std::size_t count);
    // A quad between two ends, in opaque white, with the left half of the texture along its way.
    void setSegment(std::size_t index, const End& from, const End& to);
    // The last segment shows the right half of the texture: the strip's tip.
    void setTip();
};
