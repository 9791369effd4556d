// The score in the HUD: what is shown counts up to the true one, and the difference flies there as a text.
#pragma once
#include "core/helpers/Colors.hpp"
#include "frame/hud/HudEffects.hpp"

namespace engine {
class Image;
class Particles;
} // namespace engine
class TimerAudioModel;

class ScoreCounter : public HudEffects {
public:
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

    // What the scene wires.
    engine::Ref<engine::Label> score; // required
    engine::Ref<engine::Image> scoreIcon, scoreBG;
    Template scoreAddTemplate;
    engine::Ref<engine::Particles> arrivalBurst; // optional: plays where points reach the score
    engine::Ref<engine::Camera> camera3D;
    engine::Ref<TimerAudioModel> audioModel;

    // What a title tunes.
    ScoreDeltaStyle scoreStyleDefault = ScoreDeltaStyle::FlyToScore;
    bool colorScoreCounting = true, customScoreColors = false;
    Color colorScoreAdd = Colors::green(), colorScoreRemove = Colors::red(); // with customScoreColors
    float collectionRateMin = 50, collectionRateMax = 2000;                  // points counted a second
    Anims::Modes scoreScaleMode = Anims::Modes::EaseOut, scoreFloatMode = Anims::Modes::EaseOut;
    float scoreScaleMin = 1, scoreScaleMax = 3, scoreScaleTime = 1;
    float scoreFadeTime = 0.3f, scoreAnimTime = 1, scoreAnimFloatDelay = 0.3f;
    float scoreOffsetSide = 1, scoreFloatDistMin = 100, scoreFloatDistMax = 200;
    Vec2 scoreFloatSide{-50, 50}, scoreFloatVert{75, 125};

    // The true score; the shown one counts up to it, and the difference flies there from `atPos`. (0, 0, 0) is nowhere:
    // the text then rises beside the score. Returns the difference.
    float setScore(float newScore, bool animated, Vec3 atPos, ScoreDeltaStyle style = ScoreDeltaStyle::Default);
    float setScore(float newScore, bool animated, ScoreDeltaStyle style = ScoreDeltaStyle::Default);
    float trueScore() const { return currentScore; }
    void collectScoreDelta(Vec3 pos, float delta); // counts and flies without changing the true score
    // The difference first stands on a picture, which then hands it to the counter.
    void setScoreWithBonus(float newScore, int bonusIndex, bool combo = true, float extraScale = 1);

protected:
    void update() override;

    void startCollecting(float delta);
    // One frame of counting; titles with an update() of their own call it while `collecting`.
    void updateScoreCollection();
    virtual void SetScoreText(const std::string& text);
    Color scoreColor(bool isGain) const;

    void spawnScoreDeltaEffect(float delta, Vec3 fromPos, ScoreDeltaStyle style = ScoreDeltaStyle::Default);
    void spawnDeltaEffect(const std::string& content, Color color, Vec3 fromPos,
                          ScoreDeltaStyle style = ScoreDeltaStyle::Default);
    engine::SceneObject* spawnScoreAdd();
    // `go` shows a text that `got` draws; `delay` keeps the texts of a burst apart.
    using DeltaAnimation = void(engine::SceneObject& go, engine::Graphic* got, float delay, Vec3 fromPos);
    virtual DeltaAnimation animateDeltaEffectFloatDown, animateDeltaEffectStaticSpring;
    DeltaAnimation animateDeltaEffectStatic, animateDeltaEffectFloatUp, animateDeltaEffectFloatFly,
        animateDeltaEffectFloatMid, animateDeltaEffectFlyToScore, animateDeltaEffectFlyToScoreDelayed,
        animateDeltaEffectFlyToScore3D;
    Vec3 seenByUI(Vec3 worldPos) const; // where a thing of the game world stands on the HUD's plane

    static constexpr float minEffectTime = 0.15f; // between the score texts of a burst
    float lastEffectTime = 0;
    float displayScore = 0, currentScore = 0, collectTarget = 0;
    bool collecting = false;

private:
    void stopCollecting();

    Vec3 nextLine();
    Vec3 scorePoint();
    void appear(engine::SceneObject& go, engine::Graphic* got, float delay, float scaleTime, Anims::Modes scaleMode);
    void flyIntoScore(engine::SceneObject& go, engine::Graphic* got, float delay, Vec3 from, Vec3 to);
    void burstAt(float x);
    void fadeInAndOut(engine::SceneObject& go, engine::Graphic* got, float delay);
    void dropBesideScore(engine::SceneObject& go, engine::Graphic* got, float delay);
    Vec3 keptInWindow(engine::SceneObject& go, Vec3 position) const;
    static Vec3 ClampToWindow(const engine::Rect& fitInsidePanel, const engine::Rect& wsRect);

    float collectionRate = 50;
    float lastLandingTime = 0; // when the last text that lands beside the score began
    bool landsLower = false;
};
