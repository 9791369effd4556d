// The second sliding number title: new tiles turn up anywhere, and the clock runs from the start.
#pragma once
#include "games/sliding/SlidingGameController.hpp"

class MorrinGameController : public SlidingGameController {
protected:
    std::shared_ptr<SlidingGameSession> makeSession() override;
    int startTileCount() const override { return 4; }
    bool entersAtEdge() const override { return false; }
    Reason reasonFor(int reasonCode) const override;
    void playEnds(Reason reason) override;
    void backPressed() override {}
};
