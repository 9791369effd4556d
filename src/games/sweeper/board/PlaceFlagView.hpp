// The ring that fills around a tile while a finger holds it. When it is full, the tile has its flag. One for each
// finger, from a pool.
#pragma once
#include "games/sweeper/board/SweeperTile.hpp"

class PlaceFlagView : public engine::Component {
public:
    engine::Ref<engine::Animator> animator; // hears "PlaceFlagTrigger" when the ring begins to fill, after the delay
    engine::Ref<engine::Image> barImage;
    float fillDelaySeconds = 0, fillDurationSeconds = 1;

    void BeginFilling(SweeperTile& tile);
    void Reset(); // and back to the pool
    bool IsProgressing() const { return isFilling && sinceDelay() > 0; }

protected:
    void update() override;

private:
    float sinceDelay() const;
    engine::Ref<SweeperTile> flagTile;
    float startTime = 0;
    bool isFilling = false, isTriggered = false;
};
