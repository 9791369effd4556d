// The result of a bubble round: beside the score it tells which colours were cleared and what that has brought.
#pragma once
#include "frame/summary/ScoreSummaryView.hpp"
#include <array>

class BubbleDorvoGameSession;

class BubbleScoreSummaryView : public ScoreSummaryViewRichText {
public:
    std::array<engine::Ref<engine::Image>, 6> summaryBubbles; // a swatch a colour; its first child marks it as cleared
    engine::Ref<engine::Image> bubbleBG;                      // behind them
    Label bubbleLabel, bubbleValue;                           // how many colours were cleared
    Label bonusLabel, bonusValue;                             // and what they have brought

    void setClearedColors(const std::vector<int>& validColors);
    void showBubble(IGameControllerDelegate* delegate, GameSession::EndGameReason reason,
                    const BubbleDorvoGameSession& round, int finalScore, int highScore);
    void setTitle(GameSession::EndGameReason reason) override;

protected:
    void hideComponents() override;

private:
    engine::Routine reveal(int finalScore, int highScore);
    engine::Routine revealColors();

    std::array<bool, 6> colorCleared{};
    int colorsCleared = 0;
};
