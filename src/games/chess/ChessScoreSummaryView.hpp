// The summaries of the chess titles: score, time bonus, and a third row that differs.
#pragma once
#include "frame/summary/ScoreSummaryView.hpp"

class ChessScoreSummaryView : public ScoreSummaryView {
public:
    Label moveValue;

    void Show(IGameControllerDelegate* del, GameSession::EndGameReason reason, int finalScore, int scoreFromTime,
              int scoreFromMoves, int highScore, int topScoreToday);
};

namespace Rookdash {

class RookdashScoreSummaryView : public ScoreSummaryView {
public:
    Label multiplierValue;

    void Show(IGameControllerDelegate* del, GameSession::EndGameReason reason, int finalScore, int scoreFromTime,
              int baseScore, float multiplier, int highScore, int topScoreToday);
};

} // namespace Rookdash
