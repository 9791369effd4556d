// Lines over the tracks for whoever works on them: edges of blocks, room that opens, flights and where they end. F3
// shows them.
#pragma once
#include "engine/draw/Graphics.hpp"

class MarbleBlock;
class PathElement;
class ShootBehavior;

class MarbleDebugView : public engine::MeshGraphic { // over the play area, in its units
protected:
    void late() override;

private:
    using Vec3 = engine::Vec3;
    using Color = engine::Color;
    void drawBlock(const MarbleBlock& block);
    void drawElement(PathElement& element);
    void drawShot(ShootBehavior& shot);
    void line(Vec3 from, Vec3 to, Color color);
    void across(Vec3 place, Vec3 direction, Color color); // the track
    void circle(Vec3 center, float radius, Color color);

    bool isOn = false;
};
