// The heads-up display of a timed round: clock with warnings, counting score, stage box, and the texts and banners that
// fly over the board. The round controller pushes the clock into it; a title's HUD derives from it.
#pragma once
#include "core/helpers/Colors.hpp"
#include "core/helpers/TemplatePool.hpp"
#include "engine/base/Math.hpp"
#include "engine/scene/Component.hpp"
#include "presentation/motion/Anims.hpp"
#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace engine {
class Camera;
class Graphic;
class Image;
class Label;
class Particles;
class RectTransform;
class SceneObject;
struct Sprite;
} // namespace engine
class TimerAudioModel;

// Hears of every time warning but 3, 2, 1: the minutes that the clock showed before, and the seconds that it shows now.
class ITimerViewDelegate {
public:
    virtual ~ITimerViewDelegate() = default;
    virtual void warnTime(int mins, int secs) = 0;
};

class GameTimerView : public engine::Component {
public:
    using Vec2 = engine::Vec2;
    using Vec3 = engine::Vec3;
    using Color = engine::Color;
    using Template = engine::Ref<engine::SceneObject>;
    using AtPosition = std::function<void(Vec3)>;

    // How a score text travels. Default takes scoreStyleDefault.
    enum class ScoreDeltaStyle : int {
        Default,
        Static,
        FlyToScore,
        FloatUp,
        FloatThenFly,
        FlyToMid,
        FlyToScore3D, // from a point of the game world, seen by camera3D
        FlyToScoreDelayed,
        StaticSpring,
        FloatDown
    };

    // What the scene wires. The score label is required, and every text template must hold a label.
    ScoreDeltaStyle scoreStyleDefault = ScoreDeltaStyle::FlyToScore;
    engine::Ref<TimerAudioModel> audioModel;
    engine::Ref<engine::Label> timer, score, stageLabel;
    engine::Ref<engine::Image> timeIcon, timeBG, scoreIcon, scoreBG, stageIcon, stageBG;
    Template infoTemplate, scoreAddTemplate, bonusAddTemplate, outOfMovesTemplate, timesUpTemplate, warnSecsTemplate,
        gameCompleteTemplate;
    std::vector<const engine::Sprite*> comboSprites, streakSprites; // pictures of the bonus effect
    engine::Ref<engine::Camera> cameraUI, camera3D;
    engine::Ref<engine::Particles> arrivalBurst; // optional: plays where points reach the score
    engine::Ref<engine::Transform> fxParent;     // of all effects; none = the HUD's grandparent
    engine::Ref<engine::Transform> bannerParent; // of the banners at the round's end; none = as all effects

    // What a title tunes.
    Color colorTimeMin = Colors::redLt(), colorTimeMid = Colors::orange(); // the clock below 20 % and 50 % of the round
    bool showStages = false, showMinuteWarnings = true, showSecondWarnings = false;
    int stagesDone = 0, stagesMax = 0;
    bool colorScoreCounting = true, colorStage = true, colorTimer = true, customScoreColors = false;
    Color colorScoreAdd = Colors::green(), colorScoreRemove = Colors::red(); // with customScoreColors
    float collectionRateMin = 50, collectionRateMax = 2000;                  // points counted a second
    Anims::Modes scoreScaleMode = Anims::Modes::EaseOut, scoreFloatMode = Anims::Modes::EaseOut;
    float scoreScaleMin = 1, scoreScaleMax = 3, scoreScaleTime = 1;
    float scoreFadeTime = 0.3f, scoreAnimTime = 1, scoreAnimFloatDelay = 0.3f;
    float scoreOffsetSide = 1, scoreFloatDistMin = 100, scoreFloatDistMax = 200;
    Vec2 scoreFloatSide{-50, 50}, scoreFloatVert{75, 125};
    float clockAnimDist = 1.5f, clockAnimScaleMin = 0.75f, clockAnimScaleMax = 1.5f;
    float clockAnimOffsetY = -0.25f, clockAnimOffsetYPos = 0; // a part of the parent's height, and units beside it
    float infoAnimScaleMin = 0.75f, infoAnimScaleMax = 1.5f, infoAnimOffsetY = -0.333f, infoAnimOffsetYPos = 0;
    float bonusAnimOffsetY = -0.333f, bonusAnimOffsetYPos = 0, bonusAnimScaleMin = 1, bonusAnimScaleMax = 1.5f;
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

    // setStage counts down ("Round 1" for stagesMax), setRound counts up from 0.
    void setStage(int newStage, bool animated, Vec3 atPos, float delay = 0);
    virtual void setRound(int round, bool animated, float delay = 0);

    void spawnInfoEffect(const std::string& text,
                         int color = 0);                 // -1 as the template, 0 white, 1 light red, else green
    void spawnTimesUp(AtPosition onDone = {});           // onDone is never called
    void spawnOutOfMoves(const std::string& words = {}); // as the banner has them, if there are none
    void spawnGameComplete(const std::string& words = {});
    virtual void warmup();             // makes the effects' objects, once a scene; call it before a round
    virtual void playEnds() {}         // points that are still to be counted are, from now on
    void countSilently(bool isSilent); // the score, behind the summary
    void clearEffects();               // takes all texts and banners away, also those still to come

    // The true score; the shown one counts up to it, and the difference flies there from `atPos`. (0, 0, 0) is nowhere:
    // the text then rises beside the score. Returns the difference.
    float setScore(float newScore, bool animated, Vec3 atPos, ScoreDeltaStyle style = ScoreDeltaStyle::Default);
    float setScore(float newScore, bool animated, ScoreDeltaStyle style = ScoreDeltaStyle::Default);
    float trueScore() const { return currentScore; }
    void collectScoreDelta(Vec3 pos, float delta); // counts and flies without changing the true score
    // The difference first stands on a picture, which then hands it to the counter.
    void setScoreWithBonus(float newScore, int bonusIndex, bool combo = true, float extraScale = 1);
    void spawnBonusEffect(float delta, int bonusIndex, bool combo, float extraScale, AtPosition onDone);
    void spawnSpriteEffect(engine::SceneObject& go, float extraScale, AtPosition onDone); // onDone is never called
    void spawnStageDeltaEffect(float delta, int stage, Vec3 atPos);

    void describe(engine::Description& values) const override;

protected:
    void started() override;
    void update() override;

    virtual void SetScoreText(const std::string& text);
    virtual void spawnTimeEffect(const std::string& text);
    // `go` shows a text that `got` draws; `delay` keeps the texts of a burst apart.
    virtual void animateDeltaEffectFloatDown(engine::SceneObject& go, engine::Graphic* got, float delay, Vec3 fromPos);
    virtual void animateDeltaEffectStaticSpring(engine::SceneObject& go, engine::Graphic* got, float delay,
                                                Vec3 fromPos);
    void animateDeltaEffectStatic(engine::SceneObject& go, engine::Graphic* got, float delay, Vec3 fromPos);
    void animateDeltaEffectFloatUp(engine::SceneObject& go, engine::Graphic* got, float delay, Vec3 fromPos);
    void animateDeltaEffectFloatFly(engine::SceneObject& go, engine::Graphic* got, float delay, Vec3 fromPos);
    void animateDeltaEffectFloatMid(engine::SceneObject& go, engine::Graphic* got, float delay, Vec3 fromPos);
    void animateDeltaEffectFlyToScore(engine::SceneObject& go, engine::Graphic* got, float delay, Vec3 fromPos);
    void animateDeltaEffectFlyToScoreDelayed(engine::SceneObject& go, engine::Graphic* got, float delay, Vec3 fromPos);
    void animateDeltaEffectFlyToScore3D(engine::SceneObject& go, engine::Graphic* got, float delay, Vec3 worldPos);

    void spawnScoreDeltaEffect(float delta, Vec3 fromPos, ScoreDeltaStyle style = ScoreDeltaStyle::Default);
    void spawnDeltaEffect(const std::string& content, Color color, Vec3 fromPos,
                          ScoreDeltaStyle style = ScoreDeltaStyle::Default);
    engine::SceneObject* spawnScoreAdd();
    // For the effects that a title adds: where they come from and where they go. What is taken from the pool also goes
    // with clearEffects().
    TemplatePool& pool();
    engine::Transform* effectParent() const;
    void placeEffect(engine::SceneObject& go) const;
    Vec3 seenByUI(Vec3 worldPos) const; // where a thing of the game world stands on the HUD's plane
    float bookInfoEffect();             // the seconds to wait until the last banner has had its time
    void startCollecting(float delta);
    void
    updateScoreCollection(); // one frame of counting; titles with an update() of their own call it while `collecting`
    // Writes into the first label at or below the object and returns it.
    engine::Label* setText(engine::SceneObject& go, const std::string& str);

    static constexpr float minInfoEffectTime = 1.333f; // between banners
    static constexpr float minEffectTime = 0.15f;      // between the score texts of a burst
    static constexpr float clockAnimTimeIn = 1, clockAnimTimeOut = 0.5f, clockAnimDelay = 0.5f;

    float lastInfoEffectTime = 0, lastEffectTime = 0;
    float lastTime = -99;
    float displayScore = 0, currentScore = 0, collectTarget = 0;
    bool countsSilently = false;
    bool collecting = false;

private:
    struct SlideThrough; // how a banner or bonus comes in from the left, rests, and leaves to the right
    void slideThrough(engine::SceneObject& go, SlideThrough how);
    void leaveToTheRight(engine::SceneObject& go, const SlideThrough& how, float width, float y);

    void warnOfTime(const std::string& text, int minsLast, int secs);
    void playWarning(int minsLast, int secs);
    void showRoundBanner(bool isLast, int number, float delay);
    void spawnRoundEnd(const Template& banner, const std::string& words = {});
    void stopCollecting();
    Color scoreColor(bool isGain) const;

    // World units in one of the HUD's own: the frame draws it larger on a larger canvas.
    float unit() const { return transform().worldScale().x; }
    Vec3 scorePoint() const;
    void appear(engine::SceneObject& go, engine::Graphic* got, float delay, float scaleTime, Anims::Modes scaleMode);
    void flyIntoScore(engine::SceneObject& go, engine::Graphic* got, float delay, Vec3 from, Vec3 to);
    void burstAt(float x);
    void fadeInAndOut(engine::SceneObject& go, engine::Graphic* got, float delay);
    void dropBesideScore(engine::SceneObject& go, engine::Graphic* got, float delay);
    Vec3 keptInWindow(engine::SceneObject& go, Vec3 position) const;

    std::optional<TemplatePool> templatePool;
    engine::Ref<engine::SceneObject> roundEnd; // the last banner
    engine::Ref<ITimerViewDelegate> timeDelegate;
    float collectionRate = 50;
    bool timeHidden = false;
};
