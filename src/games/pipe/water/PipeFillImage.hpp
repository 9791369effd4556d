// The water: it waits at START until the countdown is over, then fills one piece after the other. Where it goes next
// the board's owner decides.
#pragma once
#include "engine/draw/Graphics.hpp"
#include "games/pipe/board/PipeShape.hpp"

class PipeAudioModel;

class PipeFillImage : public engine::Component {
public:
    using Side = Anims::SlideDir;

    engine::Ref<IPipeDragGameDelegate> gameDelegate;
    engine::Ref<PipeAudioModel> audioModel; // optional

    float speedBase = 0.2f;                // of the stage
    float timeDelay = 10;                  // the countdown
    std::vector<float> timeStartWarnTimes; // a sound at each of them
    engine::Ref<engine::Image> delayImage; // it fills meanwhile

    bool isPaused = false;
    bool flowingFast = false; // the countdown, too

    void setup(engine::Ref<IPipeDragGameDelegate> del, engine::Ref<PipeAudioModel> sounds);
    void start(); // the countdown
    void reset(); // the countdown to its beginning
    void setStart(PipeShape& startShape, GridPosition cell);

    engine::Routine fillShape(engine::Ref<PipeShape> shape, Side fromDir); // END

    void describe(engine::Description& values) const override;

protected:
    void update() override;

private:
    float speed() const; // pieces a second
    void enter(PipeShape& shape, GridPosition cell, Side fromDir);
    void updateMovement();
    void setDelayProgress(float pct);
    void warn(float before);

    bool isFlowing = false, delayActive = true;
    float timeNow = 0;
    GridPosition curGridPos;
    engine::Ref<PipeShape> curShape; // none: nothing moves
    Side curShapeFromDir = Side::None;
    bool shapeFillPrimary = true;
    float shapeFillPct = 0;
};
