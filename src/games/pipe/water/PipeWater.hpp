// The runs of pipe in a piece, and how water fills them.
#pragma once
#include "engine/scene/Component.hpp"
#include "games/pipe/board/PipeKind.hpp"
#include <array>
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

    // Only a bridge has a second one, from top to bottom.
    struct Channel {
        std::vector<Image> emptyImages, fillImages;
        std::vector<float> thresholds;        // how full the run is when each picture is
        Side fillStartDirection = Side::None; // entered here, the pictures fill as they were made
        bool isReversed = false;
        bool isFilled = false;
        bool isClosed = false; // on the closed path from START to END

        bool isPulsing = false, isFront = false; // front: the light that runs along the path hasn't passed yet
        float pulseStart = 0, pulseEnd = 1;      // scene time
    };

    // ---- made by the template
    ShapeType shapeType = ShapeType::Horizontal;
    ShapePowerup powerup = ShapePowerup::None;
    std::array<Channel, 2> channels; // primary, secondary
    int scaleFillIndex = -1;         // the one picture of the primary run that grows instead of filling
    Image flowFront;                 // the light on the edge of the water
    Image delayImage;                // START's countdown

    bool canEnterFromDir(Side fromDir) const { return PipeKind::canEnter(shapeType, fromDir); }
    Side getExitDirection(Side fromDir) const { return PipeKind::exitOf(shapeType, fromDir); }
    bool isPrimaryAxis(Side fromDir) const
    {
        return shapeType != ShapeType::Cross || (fromDir != Side::Top && fromDir != Side::Bottom);
    }
    bool isFullyFilled() const
    {
        return channels[0].isFilled && (shapeType != ShapeType::Cross || channels[1].isFilled);
    }

    void orientFillsToDir(Side fromDir, bool primary);
    void setFill(float pct, Side fromDir, bool primary);
    void resetFills(bool reorient);
    void setDelayFill(float pct);
    void hideDelayFill();

protected:
    Channel& channel(bool primary) { return channels[primary ? 0 : 1]; }

private:
    void reverseImages(Channel& run);
    void showFlowFront(float pct, Side fromDir);
};
