// The summary of a walk: its third row tells what the moves left have brought.
#pragma once
#include "core/helpers/Formatter.hpp"
#include "engine/draw/Graphics.hpp"
#include "frame/summary/ScoreSummaryView.hpp"

class ChessScoreSummaryView : public ScoreSummaryView {
public:
    Label moveValue, moveLabel;

    void Show(IGameControllerDelegate* del, GameSession::EndGameReason reason, int finalScore, int scoreFromTime,
              int scoreFromMoves, int highScore, int topScoreToday)
    {
        show(del, reason, finalScore, scoreFromTime, 0, highScore, topScoreToday);
        scoreValue->text = Formatter::commaSep(finalScore - scoreFromTime - scoreFromMoves);
        moveValue->text = Formatter::commaSep(scoreFromMoves);
    }
};
