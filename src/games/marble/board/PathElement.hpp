// Whatever lies on a track: marbles, and the room that opens for one. Places and speeds of this title count in units of
// the play area, in which a marble is 50 wide; all of it lies below that area without turn or scale of its own.
#pragma once
#include "core/helpers/Colors.hpp"
#include "engine/scene/Component.hpp"
#include "games/marble/board/MarbleColor.hpp"

class MovePath;

class PathElement : public engine::Component {
public:
    using Vec3 = engine::Vec3;

    float radius = 0;       // half its length along the track
    float pathPosition = 0; // of its centre, as a part of the way
    Vec3 direction{1, 0, 0};
    engine::Ref<MovePath> movePath;
    bool isCollider = true; // no while it vanishes: shots pass, and runs end at it

    const NamedColor& namedColor() const { return ownColor; }
    virtual void setNamedColor(const NamedColor& color) { ownColor = color; }
    virtual bool isMarble() const { return false; }
    virtual void Recycle() = 0; // back to the pool

    float distanceAlongPath() const;
    void setDistanceAlongPath(float distance);
    virtual void UpdateTransform(); // to its place on the track
    // So that the two touch.
    void PositionBeforeElementOnPath(const PathElement& other);
    void PositionAfterElementOnPath(const PathElement& other);
    float worldRadius() const;

    // For MarbleDebugView.
    int debugHighlightFrames = 0;
    engine::Color debugColor = Colors::red();

private:
    NamedColor ownColor;
};
