// The rings that fill around a tile while a finger holds it. One for each finger, from a pool.
#pragma once
#include "games/sweeper/board/SweeperTile.hpp"

// Around a number: it fills, and that is all.
class ChordProgressView : public engine::Component {
public:
    engine::Ref<engine::Image> barImage;
    float fillDelaySeconds = 0, fillDurationSeconds = 1;

    void BeginFilling(SweeperTile& tile);
    void Reset(); // and back to the pool
    bool IsProgressing() const { return isFilling && sinceDelay() > 0; }

protected:
    void update() override;
    virtual void begun() {} // the delay is over
    virtual void full() {}
    engine::Ref<SweeperTile> heldTile;

private:
    float sinceDelay() const;
    float startTime = 0;
    bool isFilling = false, isTriggered = false;
};

// Around a hidden tile: when it is full, the tile has its flag.
class PlaceFlagView : public ChordProgressView {
public:
    engine::Ref<engine::Animator> animator; // hears "PlaceFlagTrigger" when the ring begins to fill

protected:
    void begun() override;
    void full() override;
};
