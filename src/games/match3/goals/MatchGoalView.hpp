// The goal panel over the board: the counters of up to three subgoals and the moves left. What is collected flies to
// its counter. It also fills the cards before the round.
#pragma once
#include "core/helpers/TemplatePool.hpp"
#include "games/match3/goals/MatchGoalInstance.hpp"
#include "games/match3/goals/MatchSubgoalView.hpp"
#include "games/match3/tiles/MatchFlight.hpp"
#include <array>

class MatchPregameGoalView;

class MatchGoalView : public engine::Component, public MatchFlight {
public:
    using Vec2 = engine::Vec2;
    using Vec3 = engine::Vec3;
    using Sprite = MatchShapeModel::Sprite;
    using PowerupType = MatchShapeModel::PowerupType;
    using Template = MatchShapeModel::Template;
    using Counter = engine::Ref<MatchSubgoalView>;

    engine::Ref<MatchPregameGoalView> pregameView;

    // The counters, and what they show where no kind of tile does.
    std::array<Counter, 3> subgoalViews;                             // the first is one of the next three
    Counter subgoalView1Basic, subgoalView1Combo, subgoalView1Pupop; // plain, joined specials, opens into another
    std::array<std::vector<Vec2>, 4> counterPlaces;                  // by the number of subgoals
    Sprite breakOverlaySprite = nullptr, breakAnySprite = nullptr;
    std::array<Sprite, 11> powerupSprites{}; // by PowerupType

    // The moves left.
    engine::Ref<engine::SceneObject> parentMoves;
    engine::Ref<engine::Label> labelMoves;
    engine::Color colorMoves, colorFewMoves; // from `fewMoves` on
    int fewMoves = 5;

    // What is collected flies to its counter and bursts there. Where it may not fly, it only bursts.
    bool performGoalTileAnimations = true;                                               // either
    bool performGoalTileAnimationOverlay = true, performGoalTileAnimationSpawner = true; // bubbles, coins
    Template templateTileCollected;                                                      // an icon with its path
    Template templateTileCollectFinishFX;
    engine::Ref<engine::Transform> animParent;
    // The path leaves the board and reaches the counter in these directions, in degrees from straight up.
    float goalBotSplineOffsetAng = 45, goalBotSplineOffsetDist = 150;
    float goalTopSplineOffsetAng = 45, goalTopSplineOffsetDist = 150;

    void show(MatchGoalInstance& newInstance);
    void updateMoves(int moves);
    void updateGoalSprites(); // at the start of a round
    void updateGoal();        // after every turn
    engine::Routine delayedUpdateGoal(float seconds);
    Vec3 getMovePosition() const;
    bool getGoalPosition(int which, Vec3& position) const; // -1: the panel's own
    void showTip();
    void animateTileToGoal(int which, const MatchShapeModel* tileModel, Vec3 worldPos);
    void spawnTileCollectFX(Vec3 pos, int which);

protected:
    void created() override;

private:
    using Type = MatchGoalModel::Type;
    Sprite iconFor(const MatchGoalModel::SubGoal& subgoal, int which, Sprite& cardSwap) const;
    void showCombo(PowerupType type);
    void showFirst(const Counter& look);
    engine::Routine animateToGoal(engine::Ref<engine::SceneObject> icon, int which);

    engine::Ref<MatchGoalInstance> inst;
    TemplatePool pool;
};

// Marks the cards in a scene.
class MatchGoalCardView : public engine::Component {};
