// The HUD of the match-3 titles: points rise where they were made, bonuses slide out of the goals, and the last moves
// are counted.
#pragma once
#include "frame/hud/GameTimerView.hpp"

namespace engine {
class Animator;
}
class MatchAudioModel;

// The last moves: "5 moves left", then "Last move!".
class MatchMoveWarningView : public engine::Component {
public:
    engine::Ref<engine::Label> labelCount;
    Anims::Item parentFinal, parentMoves;
    void show(int num);
};

// Points with a picture that slide away from a goal.
class MatchBonusView : public engine::Component {
public:
    float moveDist = 50, objectiveScaleMax = 1.5f, objectiveScaleTime = 0.6f;
    Anims::Modes objectiveScaleMode = Anims::Modes::Spring, objectiveMoveMode = Anims::Modes::EaseOut;
    float objectiveMoveTime = 0.8f, objectiveFadeTime = 0.2f;
    engine::Ref<engine::Label> valueLabel, titleLabel;

    void show(float value);
    void animate(engine::Vec3 fromPos, engine::Vec3 dir, float delay);
};

class MatchTimerView : public GameTimerView, public ITimerViewDelegate {
public:
    enum class BonusType : int { SubgoalComplete, AllGoalsComplete, ExtraMoves };

    engine::Ref<MatchAudioModel> matchAudioModel;
    engine::Ref<engine::Transform> fxParentCombo; // of the points of joined specials
    engine::Ref<engine::Transform> fxParentBonus; // of bonuses, warnings and the banner of a locked board
    engine::Ref<engine::Animator> animatorMoves, animatorTime;
    std::string triggerWarnMoves, triggerWarnTime;
    Template boardLockedTemplate, scoreAddComboTemplate, warnMovesTemplate;
    Template bonusTemplateAllGoalsComplete, bonusTemplateSubgoalComplete, bonusTemplateExtraMoves;

    // Points: each leave at another angle, up to so far from straight up; in degrees.
    float damageAngleRange = 30, damageAngleStep = 50, damageMoveDist = 50;
    // Those of joined specials; the others are the base's.
    float scoreComboScaleMin = 1, scoreComboScaleMax = 4, scoreComboScaleTime = 1, scoreComboAnimTime = 1,
          scoreComboFadeTime = 0.3f;
    Anims::Modes scoreComboScaleMode = Anims::Modes::Spring;
    // Bonuses: the time between two, and how far the outer ones lean away from straight down.
    float minObjectiveTime = 0.0333f, objectiveSideAngle = 30;
    // The last moves: the warning springs up below their number and goes from there.
    float warnScaleMax = 0.75f, warnScaleTime = 0.9f, warnMoveTime = 0.9f, warnMoveFadeOutTime = 0.15f,
          warnMoveFadeOutDelay = 0.666f;
    Anims::Modes warnScaleMode = Anims::Modes::Spring, warnMoveMode = Anims::Modes::EaseOut;
    Vec3 warnMoveOffsetStart{0, -30, 0}, warnMoveOffsetEnd{-50, -150, 0};

    void warmup() override;
    // The true score; the difference rises at the place where it was made. Each returns it.
    float setMatchScore(float newScore, Vec3 atPos, bool isCombo);
    float setMatchScoreFizzbang(float newScore, Vec3 atPos, bool isCombo); // Merge Game's
    float setMatchScoreWithBonus(float newScore, BonusType bonusType, int dirIndex, Vec3 atPos);
    void warnMoves(int moves, int moveLimt, Vec3 startPos);
    void spawnBoardLocked();
    void warnTime(int mins, int secs) override;

protected:
    engine::SceneObject* spawnScoreAdd(bool isCombo);
    void animateDeltaEffectStaticSpring(engine::SceneObject& popup, engine::Graphic* label, float delay,
                                        Vec3 fromPos) override
    {
        animateDeltaEffectStaticSpring(popup, label, delay, fromPos, false);
    }
    // Static: the next one goes straight up.
    void animateDeltaEffectStaticSpring(engine::SceneObject& popup, engine::Graphic* label, float delay, Vec3 fromPos,
                                        bool isActuallyStatic);
    void animateDeltaEffectCombo(engine::SceneObject& popup, engine::Graphic* label, float delay, Vec3 fromPos);

private:
    struct Rise {
        float scaleMin, scaleMax, scaleTime;
        Anims::Modes scaleMode;
        float moveTime, fadeTime;
    };
    engine::SceneObject* spawnInto(const engine::Ref<engine::Transform>& layer, const Template& effect);
    float take(float newScore);
    float showScore(float newScore, Vec3 atPos, bool isCombo, bool isActuallyStatic);
    void rise(engine::SceneObject& popup, engine::Graphic* label, float delay, Vec3 fromPos, const Rise& how);
    engine::Routine showWarning(Anims::Item warning, Vec3 startPos);

    float damageAngle = 0, lastObjectiveTime = 0;
};
