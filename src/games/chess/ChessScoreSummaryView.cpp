#include "games/chess/ChessScoreSummaryView.hpp"
#include "core/helpers/Formatter.hpp"
#include "core/helpers/Tools.hpp"
#include "engine/draw/Graphics.hpp"
#include "presentation/sound/SoundSets.hpp"

void ChessSummaryPanel::hideComponents()
{
    ScoreSummaryView::hideComponents();
    for (const Label& label : {thirdRow().label, thirdRow().value}) Tools::Hide(engine::Ref<engine::Graphic>(label));
}

void ChessSummaryPanel::write(int score, int scoreFromTime, int finalScore, int highScore, int topScoreToday)
{
    writeValues(finalScore, scoreFromTime, 0, highScore, topScoreToday);
    scoreValue->text = Formatter::commaSep(score);
}

engine::Routine ChessSummaryPanel::reveal(int finalScore, int highScore, int topScoreToday)
{
    co_await revealPanel();
    audioModel->Play(audioModel->baseScoreRow);
    co_await revealRow(scoreLabel, scoreValue);
    audioModel->Play(audioModel->bonusRow);
    co_await revealRow(timeLabel, timeValue);
    audioModel->Play(audioModel->bonusRow);
    co_await revealRow(thirdRow().label, thirdRow().value, true);
    co_await engine::seconds(animSpeed);
    co_await revealResult(finalScore, highScore, topScoreToday);
}

void ChessScoreSummaryView::Show(IGameControllerDelegate* del, GameSession::EndGameReason reason, int finalScore,
                                 int scoreFromTime, int scoreFromMoves, int highScore, int topScoreToday)
{
    open(del, reason);
    write(finalScore - scoreFromTime - scoreFromMoves, scoreFromTime, finalScore, highScore, topScoreToday);
    moveValue->text = Formatter::commaSep(scoreFromMoves);
    start(reveal(finalScore, highScore, topScoreToday));
}

void Rookdash::RookdashScoreSummaryView::Show(IGameControllerDelegate* del, GameSession::EndGameReason reason,
                                              int finalScore, int scoreFromTime, int baseScore, float multiplier,
                                              int highScore, int topScoreToday)
{
    open(del, reason);
    write(baseScore, scoreFromTime, finalScore, highScore, topScoreToday);
    multiplierValue->text = Formatter::commaSep(multiplier, 1) + "x";
    start(reveal(finalScore, highScore, topScoreToday));
}
