// The summaries of the chess titles: score, time bonus, and a third row that differs.
#pragma once
#include "frame/summary/ScoreSummaryView.hpp"

class ChessSummaryPanel : public ScoreSummaryView {
protected:
    struct Row {
        const Label &label, &value;
    };
    virtual Row thirdRow() const = 0;

    void hideComponents() override;
    void write(int score, int scoreFromTime, int finalScore, int highScore, int topScoreToday);
    engine::Routine reveal(int finalScore, int highScore, int topScoreToday);
};

class ChessScoreSummaryView : public ChessSummaryPanel {
public:
    Label moveValue, moveLabel;

    void Show(IGameControllerDelegate* del, GameSession::EndGameReason reason, int finalScore, int scoreFromTime,
              int scoreFromMoves, int highScore, int topScoreToday);

protected:
    Row thirdRow() const override { return {moveLabel, moveValue}; }
};

namespace Rookdash {

class RookdashScoreSummaryView : public ChessSummaryPanel {
public:
    Label multiplierValue, multiplierLabel;

    void Show(IGameControllerDelegate* del, GameSession::EndGameReason reason, int finalScore, int scoreFromTime,
              int baseScore, float multiplier, int highScore, int topScoreToday);

protected:
    Row thirdRow() const override { return {multiplierLabel, multiplierValue}; }
};

} // namespace Rookdash
