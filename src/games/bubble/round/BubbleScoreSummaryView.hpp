// The result of a bubble round: beside the score it tells which colours were cleared and what that has brought. And the
// dialogs that take the round's colours.
#pragma once
#include "frame/summary/ScoreSummaryView.hpp"
#include "presentation/screens/PauseAlertDialog.hpp"
#include <array>
#include <vector>

class BubbleThemedAlertDialogView : public PauseAlertDialog {
public:
    // Optional: take the round's panel and colour.
    std::vector<engine::Ref<engine::Image>> panelImages;
    engine::Ref<engine::Image> separatorImage;

    void setTheme(int powerupIndex);
};

class BubbleScoreSummaryView : public ScoreSummaryViewRichText {
public:
    struct Result {
        int finalScore, scoreFromTime, scoreFromBonus;
        int clearBonus; // percent; 100: no colour was cleared
        int highScore;
    };

    std::array<engine::Ref<engine::Image>, 6> summaryBubbles; // a swatch a colour; its first child marks it as cleared
    engine::Ref<engine::Image> bubbleBG;                      // behind them
    engine::Ref<engine::Image> titleSeparator, popupPanelImage; // optional
    Label bubbleLabel, bubbleValue;                             // how many colours were cleared
    Label bonusLabel, bonusValue;                               // and what they have brought

    void applyTheme(int powerupIndex); // its panel and the colour of its lines
    void setClearedColors(const std::vector<int>& validColors);
    void showBubble(IGameControllerDelegate* delegate, GameSession::EndGameReason reason, const Result& shown);
    void setTitle(GameSession::EndGameReason reason) override;

protected:
    void hideComponents() override;

private:
    void setupView(const Result& shown);
    engine::Routine reveal(Result shown);
    engine::Routine revealColors();

    std::array<bool, 6> colorCleared{};
    int colorsCleared = 0;
};
