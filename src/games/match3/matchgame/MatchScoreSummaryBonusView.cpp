#include "games/match3/matchgame/MatchScoreSummaryBonusView.hpp"
#include "core/helpers/Formatter.hpp"
#include "core/helpers/Tools.hpp"
#include "engine/draw/Graphics.hpp"

using engine::Routine;
using engine::seconds;
using Modes = Anims::Modes;

static constexpr float fadeTime = 0.2f, springTime = 0.7f;

void MatchScoreSummaryBonusView::prepareView(const MatchGameSession& game, GameSession::EndGameReason reason)
{
    using enum GameSession::EndGameReason;
    for (int i = 0; i < int(parentMovePips.size()); i++) {
        engine::Image& pip = *parentMovePips[std::size_t(i)];
        pip.transform().setLocalScale(0);
        pip.color = 2 * (i + 1) <= game.stage ? colorPipUsed : colorPipRemain; // when both of its moves are
    }
    const bool isEarned[] = {reason != Manual, reason == Complete || (game.goalsScored && reason != Manual),
                             reason == Complete};
    for (std::size_t i = 0; i < parentGoals.size(); i++) {
        parentGoals[i]->setActive(isEarned[i]);
        parentGoals[i]->transform().setLocalScale(0);
    }
    Tools::Hide(statsWindow);
    const auto points = [](float value) { return Formatter::commaSep(int(engine::roundHalfEven(value))); };
    labelMoves->text = game.movesRemain <= 0 ? "-" : Formatter::commaSep(game.movesRemain);
    labelMoveBonus->text = game.scoreFromBonusMove > 0 ? points(game.scoreFromBonusMove) : "-";
    labelGoalBonus->text = points(game.score - game.scoreFromBonusMove);
    labelMoves->transform().setLocalScale(1);
    labelMoveBonus->transform().setLocalScale(0);
    labelGoalBonus->transform().setLocalScale(0);
}

Routine MatchScoreSummaryBonusView::showGoals()
{
    constexpr float step = 0.25f;
    for (int i = 0; i < int(parentGoals.size()); i++) {
        const Item star = parentGoals[std::size_t(i)];
        if (!star->isActive()) continue;
        audioModel->Play(goalSounds, i);
        start(Anims::scale(star->transform(), 0, 1, springTime, 0, Modes::Spring));
        co_await seconds(step);
    }
}

Routine MatchScoreSummaryBonusView::showPips()
{
    constexpr float step = 0.05f;
    for (const auto& pip : parentMovePips) {
        start(Anims::scale(pip->transform(), 0, 1, springTime, 0, Modes::Spring));
        co_await seconds(step);
    }
}

Routine MatchScoreSummaryBonusView::show()
{
    constexpr float goalDelay = 0.1f, goalWait = 0.5f, moveDelay = 0.2f, moveWait = 0.2f;
    co_await Anims::fadeIn(statsWindow, fadeTime);
    co_await showGoals();
    start(Anims::scale(labelGoalBonus->transform(), 0, 1, springTime, goalDelay, Modes::Spring));
    audioModel->Play(audioModel->baseScoreRow);
    co_await seconds(goalWait);
    co_await showPips();
    start(Anims::scale(labelMoves->transform(), 1, 0, fadeTime, 0, Modes::EaseIn));
    start(Anims::scale(labelMoveBonus->transform(), 0, 1, springTime, moveDelay, Modes::Spring));
    audioModel->Play(audioModel->bonusRow);
    co_await seconds(moveWait);
}
