// The heads-up display of a timed round: clock with warnings, counting score, stage box, and the texts and banners that
// fly over the board. The round controller pushes the clock into it; a title's HUD derives from it.
#pragma once
#include "frame/hud/ScoreCounter.hpp"

// Hears of every time warning but 3, 2, 1: the minutes that the clock showed before, and the seconds that it shows now.
class ITimerViewDelegate {
public:
    virtual ~ITimerViewDelegate() = default;
    virtual void warnTime(int mins, int secs) = 0;
};

class GameTimerView : public ScoreCounter {
public:
    // What the scene wires.
    engine::Ref<engine::Label> timer, stageLabel;
    engine::Ref<engine::Image> timeIcon, timeBG, stageIcon, stageBG;
    Template outOfMovesTemplate, timesUpTemplate, gameCompleteTemplate, warnSecsTemplate;
    engine::Ref<engine::Transform> bannerParent; // of the banners at the round's end; none = as all effects

    // What a title tunes.
    Color colorTimeMin = Colors::redLt(), colorTimeMid = Colors::orange(); // the clock below 20 % and 50 % of the round
    bool showStages = false, showMinuteWarnings = true, showSecondWarnings = false;
    int stagesDone = 0, stagesMax = 0;
    bool colorStage = true, colorTimer = true;
    float clockAnimDist = 1.5f, clockAnimScaleMin = 0.75f, clockAnimScaleMax = 1.5f;
    float clockAnimOffsetY = -0.25f, clockAnimOffsetYPos = 0; // a part of the parent's height, and units beside it
    int poolSizeInfo = 4, poolSizeBonusAdd = 4, poolSizeScoreAdd = 8;

    void setDelegate(ITimerViewDelegate* del);

    // The clock: `time` seconds left of `timeMax`. With `animated` it also warns.
    void setTimer(float time, float timeMax, bool animated = false);
    virtual void updateTimeWarnings(int mins, int secs, int minsLast, int secsLast, int minsMax);
    void spawnSecondWarnings(int secs); // the large 3, 2, 1
    void clearTimer();
    void hideTimeDisplay() { timeHidden = true; } // "-" while the clock is full
    void unhideTimeDisplay() { timeHidden = false; }
    Vec3 getTimerPosition() const;
    void setTimerColor(Color color, bool colorFrame);
    virtual void setColors(Color colorText, Color colorBackground);

    // The figure below the score. setStage shows the number given, or nothing below 0; animated, "Streak 4" flies up
    // for 3, and with `showStages` a banner counts the other way: "Round 1" for stagesMax. setRound counts rounds from
    // 0 and shows how many of stagesMax are left.
    void setStage(int newStage, bool animated, Vec3 atPos, float delay = 0);
    virtual void setRound(int round, bool animated, float delay = 0);
    void spawnStageDeltaEffect(float delta, int stage, Vec3 atPos);

    // The banners at the round's end, with their own words if none are given.
    void spawnTimesUp(AtPosition onDone = {}); // onDone is never called
    void spawnOutOfMoves(const std::string& words = {});
    void spawnGameComplete(const std::string& words = {});
    void hideRoundEnd(); // the last move may have won what the clock had ended

    virtual void warmup();     // makes the effects' objects, once a scene; call it before a round
    virtual void playEnds() {} // points that are still to be counted are, from now on
    void clearEffects();       // takes all texts and banners away, also those still to come

    void describe(engine::Description& values) const override;

protected:
    void started() override;
    virtual void spawnTimeEffect(const std::string& text);

    static constexpr float clockAnimTimeIn = 1, clockAnimTimeOut = 0.5f, clockAnimDelay = 0.5f;
    float lastTime = -99;

private:
    void warnOfTime(const std::string& text, int minsLast, int secs);
    void playWarning(int minsLast, int secs);
    void showRoundBanner(bool isLast, int number, float delay);
    void spawnRoundEnd(const Template& banner, const std::string& words = {});

    engine::Ref<engine::SceneObject> roundEnd; // the last banner
    engine::Ref<ITimerViewDelegate> timeDelegate;
    bool timeHidden = false;
};
