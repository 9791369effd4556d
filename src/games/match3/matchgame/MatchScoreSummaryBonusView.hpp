// What a Match Game round was made of, on its results: the panel in use, an older one with a row for each source of
// points, and plain numbers for developers.
#pragma once
#include "core/helpers/Colors.hpp"
#include "games/match3/matchgame/MatchGameSession.hpp"
#include "presentation/motion/Anims.hpp"
#include "presentation/sound/SoundSets.hpp"
#include <array>

namespace engine {
class Image;
class Label;
} // namespace engine

// What both panels show: three marks for the goals, and a pip for two moves.
class MatchScoreSummaryPanel : public engine::Component {
public:
    using Label = engine::Ref<engine::Label>;
    using Item = Anims::Item;
    using Reason = GameSession::EndGameReason;

    engine::Ref<SummaryAudioModel> audioModel;
    Item statsWindow;
    Label labelMoves, labelMoveBonus;
    float animSpeedFast = 0.2f; // of what fades in
    // The marks.
    std::array<Item, 3> parentGoals;
    float checkScaleDelay = 0.25f, checkScaleTime = 0.7f;
    Anims::Modes checkScaleMode = Anims::Modes::Spring;
    engine::Curve checkScaleCurve;
    // The pips.
    std::vector<engine::Ref<engine::Image>> parentMovePips; // at least 25
    engine::Color colorPipUsed = Colors::gray(), colorPipRemain = Colors::green();
    float pipAnimDelay = 0.05f, pipAnimTime = 0.7f, pipUsedAnimTime = 0.7f;
    engine::Vec2 pipScale{1, 1}, pipUsedScale{1, 1};
    Anims::Modes pipAnimMode = Anims::Modes::Spring, pipUsedAnimMode = Anims::Modes::Spring;

    int movesRemain = 0, movesUsed = 0;

protected:
    static constexpr int pipCount = 25;
    void prepare(const MatchGameSession& game, Reason reason);
    virtual bool isPipUsed(int pip) const = 0;
    engine::Routine showGoals();
    engine::Routine showPips();
};

class MatchScoreSummaryBonusView : public MatchScoreSummaryPanel {
public:
    Item parentGroupGoal;
    Label labelGoalBonus;
    float moveScoreScaleDelay = 0.2f, moveScoreScaleWait = 0.2f, goalScoreScaleDelay = 0.1f, goalScoreScaleWait = 0.5f,
          scoreScaleTime = 0.7f;
    Anims::Modes scoreScaleMode = Anims::Modes::Spring;

    void prepareView(const MatchGameSession& game, Reason reason);
    engine::Routine show();
    engine::Routine show2(); // the moves first

private:
    bool isPipUsed(int pip) const override { return 2 * pip + 1 < movesUsed; } // both of its moves
    engine::Routine showGoalGroup();
    engine::Routine showMoveGroup(Sound bonusSound);
};

class MatchScoreSummaryStatView : public MatchScoreSummaryPanel {
public:
    Label labelBase, labelPups, labelComboPups;
    Item parentStatBase, parentStatPups, parentStatComboPups, parentStatMoves, parentMoveRemain, parentMoveBonus,
        parentStatGoal;
    Item parentStatTitleBase, parentStatTitleBonus; // never shown
    float animSpeed = 0.3f, animSpeedScores = 0.05f;

    void prepareView(const MatchGameSession& game, Reason reason);
    engine::Routine show();

private:
    bool isPipUsed(int pip) const override { return 2 * pip < movesUsed; } // one of its moves
};

class MatchScoreDebugView : public engine::Component {
public:
    engine::Ref<engine::Label> labelClear, labelGoal, labelBoost, labelMoves, labelPup, labelComboPup;
    void reset() { updateScore({}); }
    void updateScore(const MatchGameSession& game);

protected:
    void created() override { reset(); }
};
