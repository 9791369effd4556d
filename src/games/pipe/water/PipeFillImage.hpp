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

    // Pieces a second are a factor times the stage's speed.
    float speedBase = 0.2f;
    float speedNormal = 0.2f, speedFast = 2, speedSlow = 0.01f;
    float speedMultFreeze = 0.5f; // in a piece that slows it down
    bool freezeDuringFast = true;

    float timeDelay = 10;                                // the countdown
    float timeDelayFast = 3;                             // it runs so many times as fast with Fast
    std::vector<float> timeStartWarnTimes;               // a sound at each of them
    std::vector<engine::Ref<engine::Image>> delayImages; // they fill one after the other
    bool useDelayImges = true;                           // off: START fills instead

    bool isPaused = false;

    void setup(engine::Ref<IPipeDragGameDelegate> del, engine::Ref<PipeAudioModel> sounds);
    void start(); // the countdown
    void reset(); // the countdown to its beginning
    void pause() { isPaused = true; }
    void resume() { isPaused = false; }
    void setStart(PipeShape& startShape, GridPosition cell);
    void setBorderColor(engine::Color color);

    void setBaseSpeed(float v) { speedBase = v; } // from the next change of speed on
    void setSpeedNormal() { setSpeed(speedNormal, false); }
    void setSpeedFast() { setSpeed(speedFast, true); }
    void setSpeedSlow() { setSpeed(speedSlow, false); }
    bool isSpeedFast() const { return flowingFast; }

    engine::Routine fillShape(engine::Ref<PipeShape> shape, Side fromDir); // END

    void describe(engine::Description& values) const override;

protected:
    void update() override;

private:
    void setSpeed(float factor, bool isFast);
    void prepareCurrentShape(Side fromDir);
    void updateMovement();
    void setDelayProgress(float time, float timeMax);
    void warn(float before);

    bool isFlowing = false, flowingFast = false, delayActive = true;
    float speed = 0.2f, timeNow = 0;
    GridPosition curGridPos;
    engine::Ref<PipeShape> curShape; // none: nothing moves
    Side curShapeFromDir = Side::None, curShapeExitDir = Side::None;
    bool shapeFillPrimary = true;
    float shapeFillPct = 0;
};
