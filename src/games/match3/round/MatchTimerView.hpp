// The HUD of the match-3 titles: points rise where they were made, bonuses slide out of the goals, and the last moves
// are counted.
#pragma once
#include "frame/hud/GameTimerView.hpp"

class MatchAudioModel;

// The last moves: "5 moves left", then "Last move!".
class MatchMoveWarningView : public engine::Component {
public:
    engine::Ref<engine::Label> labelCount;
    Anims::Item parentFinal, parentMoves;
    void show(int num);
};

class MatchTimerView : public GameTimerView {
public:
    enum class BonusType : int { SubgoalComplete, AllGoalsComplete, ExtraMoves };

    engine::Ref<MatchAudioModel> matchAudioModel;
    engine::Ref<engine::Transform> fxParentCombo; // of the points of joined specials
    engine::Ref<engine::Transform> fxParentBonus; // of bonuses, warnings and the banner of a locked board
    Template boardLockedTemplate, scoreAddComboTemplate, warnMovesTemplate;
    std::array<Template, 3> bonusTemplates; // by BonusType

    void warmup() override;
    // The true score; the difference rises at the place where it was made.
    void setMatchScore(float newScore, Vec3 atPos, bool isCombo, float delay = 0);
    void setMatchScoreFizzbang(float newScore, Vec3 atPos, bool isCombo); // Merge Game's
    void setMatchScoreWithBonus(float newScore, BonusType bonusType, int dirIndex, Vec3 atPos);
    void warnMoves(int moves, int moveLimt, Vec3 startPos);
    void spawnBoardLocked();

private:
    struct Rise {
        float scaleMin, scaleMax, scaleTime;
        Anims::Modes scaleMode;
        float moveTime, fadeTime;
    };
    float take(float newScore);
    void showScore(float newScore, Vec3 atPos, bool isCombo, float angle, const Rise& how, float delay);
    void rise(engine::SceneObject& popup, Anims::Item faded, Vec3 from, Vec3 way, const Rise& how, float delay);
    engine::SceneObject* spawnInto(const engine::Ref<engine::Transform>& layer, const Template& effect);
    engine::Routine showWarning(Anims::Item warning, Vec3 startPos);
    Rise plainRise() const;

    float damageAngle = 0, lastObjectiveTime = 0;
};
