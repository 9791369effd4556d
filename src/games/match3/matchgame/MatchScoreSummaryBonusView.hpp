// What a Match Game round was made of, on its results: three stars for the goals, a pip for two moves, and the points
// of both.
#pragma once
#include "games/match3/matchgame/MatchGameSession.hpp"
#include "presentation/motion/Anims.hpp"
#include "presentation/sound/SoundSets.hpp"
#include <array>

namespace engine {
class Image;
class Label;
} // namespace engine

class MatchScoreSummaryBonusView : public engine::Component {
public:
    using Label = engine::Ref<engine::Label>;
    using Item = Anims::Item;

    engine::Ref<SummaryAudioModel> audioModel;
    Item statsWindow;
    Label labelMoves, labelMoveBonus, labelGoalBonus;
    std::array<Item, 3> parentGoals;
    Sounds goalSounds; // one for each star
    std::array<engine::Ref<engine::Image>, 25> parentMovePips;
    engine::Color colorPipUsed, colorPipRemain;

    void prepareView(const MatchGameSession& game, GameSession::EndGameReason reason);
    engine::Routine show();

private:
    engine::Routine showGoals();
    engine::Routine showPips();
};
