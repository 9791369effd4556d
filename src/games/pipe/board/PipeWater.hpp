// The runs of pipe in a piece, and how water fills them.
#pragma once
#include "engine/scene/Component.hpp"
#include "games/pipe/board/PipeKind.hpp"
#include <vector>

namespace engine {
class Image;
}

class PipeWater : public engine::Component {
public:
    using Side = PipeKind::Side;
    using ShapeType = PipeKind::ShapeType;
    using ShapePowerup = PipeKind::ShapePowerup;
    using Image = engine::Ref<engine::Image>;

    struct Channel {
        std::vector<Image> emptyImages, fillImages;
        std::vector<float> fillImageThresholds; // how full the run is when each picture is
        Side fillStartDirection = Side::None;   // entered here, the pictures fill as they were made
        bool fillReversed = false;
        bool filled = false;     // water has entered it
        bool pathClosed = false; // it is part of the closed path from START to END

        bool highlightActive = false, highlightFront = false; // front: the path's light hasn't passed it yet
        float highlightStart = 0, highlightEnd = 1;           // scene time
    };

    // ---- made by the template
    ShapeType shapeType = ShapeType::Horizontal;
    ShapePowerup powerup = ShapePowerup::None;
    Channel primary, secondary; // the second one only in a bridge: from top to bottom
    int scaleFillIndex = -1;    // the one picture of the primary run that grows instead of filling
    Anims::Modes scaleFilleMode = Anims::Modes::EaseOut; // of its growth
    Image flowFront;                                     // the light on the edge of the water
    Image delayImage;                                    // START's countdown

    void setPowerup(ShapePowerup which) { powerup = which; }

    bool canEnterFromDir(Side fromDir) const { return PipeKind::canEnter(shapeType, fromDir); }
    bool canEnter(Side fromDir) const { return canEnterFromDir(fromDir); }
    Side getExitDirection(Side fromDir) const { return PipeKind::exitOf(shapeType, fromDir); }
    bool isPrimaryAxis(Side fromDir) const
    {
        return shapeType != ShapeType::Cross || (fromDir != Side::Top && fromDir != Side::Bottom);
    }
    bool isFullyFilled() const { return primary.filled && (shapeType != ShapeType::Cross || secondary.filled); }
    int turnCount() const { return shapeType >= ShapeType::CornerTL && shapeType <= ShapeType::CornerBR ? 1 : 0; }

    void orientFillsToDir(Side fromDir, bool isPrimary);
    void setFill(float pct, Side fromDir, bool isPrimary);
    void resetFills(bool reorient);
    void setDelayFill(float pct);
    void hideDelayFill(bool animated);

protected:
    Channel& channel(bool isPrimary) { return isPrimary ? primary : secondary; }

private:
    void reverseImages(Channel& run);
    void showFlowFront(float pct, Side fromDir);
};
