// Covers the board while it is being searched for. The bar always runs for the whole loading time, however soon there
// is a board.
#pragma once
#include "engine/draw/Graphics.hpp"
#include "games/sweeper/round/SweeperGameSession.hpp"

class SweeperGridGenerationView : public engine::Component {
public:
    engine::Ref<engine::Image> BarFillImage, BackgroundImage;
    engine::Ref<engine::CanvasGroup> canvasGroup;                           // of the whole panel
    engine::Ref<engine::Label> FillPercentLabelLight, FillPercentLabelDark; // the same twice, for two grounds; optional
    engine::Ref<engine::Label> MessageLabel;
    std::string GenerationMessageString = // {0}: the difficulty
        "Generating a <font=\"Teko-Medium SDF\"><u>Rank {0}</u></font> board with no random guesses...";
    std::string SafeLocationMessageString = "Locating a safe starting location...";
    std::string InitializingMessageString = "Initializing...";
    int rank = 2; // of the board, as Hide() was told; for scenes that show it

    void Initialize(float progressBarDuration);
    void ShowFirstTime(); // covers all; the bar waits
    void Show();
    void Hide(SweeperBoardDifficulty newDifficulty); // there is a board: closes as soon as the bar is full
    void Hide(int newRank);                          // the same, for those who know the board's rank only
    bool IsVisible() const { return isVisible; }

protected:
    void update() override;

private:
    void cover();
    void setFill(float fill);
    engine::Routine close();

    SweeperBoardDifficulty difficulty = SweeperBoardDifficulty::Easy;
    float percentPerSecond = 0, filled = 0, barWidth = 0;
    bool isVisible = true, isReadyToHide = false;
};
