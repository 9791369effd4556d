/*
 * Opens the summary and writes its values before the reveal starts; the reveal waits for the panel
 * to finish before it shows the result, with the final score, the high score and today's top
 * score.
 */
#include "games/tumbro/round/DorvoScoreSummaryView.hpp"
#include "core/helpers/Tools.hpp"

void DorvoScoreSummaryView::show(IGameControllerDelegate* del, GameSession::EndGameReason reason, int finalScore,
                                 int scoreFromStage, int stage, int highScore, int topScoreToday)
{
    open(del, reason);
    writeValues(finalScore, scoreFromStage, stage, highScore, topScoreToday);
    start(reveal(finalScore, highScore, topScoreToday));
}

engine::Routine DorvoScoreSummaryView::reveal(int finalScore, int highScore, int topScoreToday)
{
    Tools::setAlpha(finalSeparator, 1); // the plate below the score comes with the panel
    co_await revealPanel();
    co_await revealResult(finalScore, highScore, topScoreToday);
}
