// The summary of a duel: its third row tells what few moves have multiplied the score by.
#pragma once
#include "core/helpers/Formatter.hpp"
#include "engine/draw/Graphics.hpp"
#include "frame/summary/ScoreSummaryView.hpp"

namespace Rookdash {

class RookdashScoreSummaryView : public ScoreSummaryView {
public:
    Label multiplierValue, multiplierLabel;
    bool IsShowing = false;

    void Show(IGameControllerDelegate* del, GameSession::EndGameReason reason, int finalScore, int scoreFromTime,
              int baseScore, float multiplier, int highScore, int topScoreToday)
    {
        IsShowing = true;
        show(del, reason, finalScore, scoreFromTime, 0, highScore, topScoreToday);
        scoreValue->text = Formatter::commaSep(baseScore);
        multiplierValue->text = Formatter::commaSep(multiplier, 1) + "x";
    }
    void hide(bool animated) override
    {
        IsShowing = false;
        ScoreSummaryView::hide(animated);
    }
};

} // namespace Rookdash
