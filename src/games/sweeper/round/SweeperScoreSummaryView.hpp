// The summary of a round: above the score it tells time, rank of the board and mines hit, and has a row for the bonus
// of hard boards.
#pragma once
#include "frame/summary/ScoreSummaryView.hpp"

class SweeperGameSession;

class SweeperScoreSummaryView : public ScoreSummaryView {
public:
    Label revealedTilesLabel, bombedTilesLabel, possibleTilesLabel; // time used, rank, mines hit
    Label rankValue, rankLabel;                                     // the row of the difficulty bonus

    void SetStatsLabels(const SweeperGameSession& session);
    // scoreFromTime: the time bonus; below 0 what ending the round early has cost.
    void Show(IGameControllerDelegate* del, GameSession::EndGameReason reason, int finalScore, int scoreFromTime,
              int scoreFromDifficulty, int highScore, int topScoreToday);
};
