// What a Match Game round was made of, on its results: the panel in use, an older one with a row for each source of
// points, and plain numbers for developers.
#pragma once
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
    std::array<Item, 3> parentGoals;
    Sounds goalSounds;                                      // one for each mark
    std::vector<engine::Ref<engine::Image>> parentMovePips; // at least 25
    engine::Color colorPipUsed, colorPipRemain;
    float animSpeedFast = 0.2f;
    float checkScaleDelay = 0.25f, checkScaleTime = 0.7f;
    Anims::Modes checkScaleMode = Anims::Modes::Spring;
    float pipAnimDelay = 0.05f, pipAnimTime = 0.7f;

protected:
    static constexpr int pipCount = 25;
    void prepare(const MatchGameSession& game, Reason reason, int movesForUsedPip);
    engine::Routine showGoals();
    engine::Routine showPips();
};

class MatchScoreSummaryBonusView : public MatchScoreSummaryPanel {
public:
    Label labelGoalBonus;
    float moveScoreScaleDelay = 0.2f, moveScoreScaleWait = 0.2f, goalScoreScaleDelay = 0.1f, goalScoreScaleWait = 0.5f,
          scoreScaleTime = 0.7f;
    Anims::Modes scoreScaleMode = Anims::Modes::Spring;

    void prepareView(const MatchGameSession& game, Reason reason);
    engine::Routine show();
    engine::Routine show2(); // the moves first

private:
    engine::Routine showGoalBonus();
    engine::Routine showMoveBonus();
};

class MatchScoreSummaryStatView : public MatchScoreSummaryPanel {
public:
    Label labelBase, labelPups, labelComboPups;
    Item parentStatBase, parentStatPups, parentStatComboPups, parentStatMoves, parentMoveRemain, parentMoveBonus,
        parentStatGoal;
    float animSpeed = 0.3f, animSpeedScores = 0.05f;

    void prepareView(const MatchGameSession& game, Reason reason);
    engine::Routine show();
};

class MatchScoreDebugView : public engine::Component {
public:
    engine::Ref<engine::Label> labelClear, labelGoal, labelBoost, labelMoves, labelPup, labelComboPup;
    void reset() { updateScore({}); }
    void updateScore(const MatchGameSession& game);

protected:
    void created() override { reset(); }
};
