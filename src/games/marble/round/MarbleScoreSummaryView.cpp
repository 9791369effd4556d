#include "games/marble/round/MarbleScoreSummaryView.hpp"
#include "core/helpers/Formatter.hpp"
#include "core/helpers/Tools.hpp"
#include "games/marble/round/MarbleGameSession.hpp"
#include "presentation/motion/Anims.hpp"
#include "presentation/sound/SoundSets.hpp"

void MarbleScoreSummaryView::hideComponents()
{
    ScoreSummaryView::hideComponents();
    for (const Stat& stat : stats) Tools::Hide(stat.row);
}

void MarbleScoreSummaryView::showAnimated(IGameControllerDelegate* del, GameSession::EndGameReason reason,
                                          const MarbleGameSession& session, int finalScore, int highScore,
                                          int topScoreToday)
{
    open(del, reason);
    int bonuses = 0;
    const float parts[] = {session.playerChainBonus, session.playerComboBonus, session.playerGapShotBonus,
                           session.pathBonus};
    for (std::size_t i = 0; i < stats.size(); i++) {
        const int points = engine::roundedInt(parts[i]);
        stats[i].value->text = Formatter::commaSep(points);
        bonuses += points;
    }
    writeValues(finalScore, bonuses, 0, highScore, topScoreToday);
    start(showSequence(finalScore, highScore, topScoreToday));
}

void MarbleScoreSummaryView::setTitle(GameSession::EndGameReason) { windowTitle->text = "Game Complete"; }

engine::Routine MarbleScoreSummaryView::showSequence(int finalScore, int highScore, int topScoreToday)
{
    co_await revealPanel();
    for (const Stat& stat : stats) {
        audioModel->Play(audioModel->baseScoreRow);
        co_await Anims::fadeIn(stat.row, 0.666f * animSpeed);
    }
    co_await revealRows();
    co_await engine::seconds(animSpeed);
    co_await revealResult(finalScore, highScore, topScoreToday);
}
