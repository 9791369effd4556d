#include "games/match3/matchgame/MatchScoreSummaryView.hpp"

void MatchScoreSummaryView::showAnimated(IGameControllerDelegate* del, GameSession::EndGameReason reason,
                                         const MatchGameSession& game, int finalScore, int highScore, int topScoreToday)
{
    open(del, reason);
    writeValues(finalScore, 0, 0, highScore, topScoreToday);
    bonusView->prepareView(game, reason);
    showHost(reason);
    showRatings();
    start(reveal(finalScore, highScore, topScoreToday));
}

engine::Routine MatchScoreSummaryView::reveal(int finalScore, int highScore, int topScoreToday)
{
    co_await revealPanel();
    co_await bonusView->show();
    slideInSeparator();
    co_await revealResultToRate(finalScore, highScore, topScoreToday);
}
