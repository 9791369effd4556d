// Covers the board while it is being searched for. The bar always runs for the whole loading time, however soon there
// is a board.
#pragma once
#include "engine/draw/Graphics.hpp"
#include "games/sweeper/round/SweeperGameSession.hpp"

class SweeperGridGenerationView : public engine::Component {
public:
    engine::Ref<engine::Image> BarFillImage, BackgroundImage;
    engine::Ref<engine::CanvasGroup> canvasGroup; // of the whole panel
    engine::Ref<engine::Label> FillPercentLabel, MessageLabel;
    std::string GenerationMessageString = "Generating a {0} board with no random guesses..."; // {0}: the difficulty
    std::string SafeLocationMessageString = "Locating a safe starting location...";
    std::string InitializingMessageString = "Initializing...";

    void Initialize(float progressBarDuration);
    void ShowFirstTime(); // covers all; the bar waits
    void Show();
    void Hide(SweeperBoardDifficulty newDifficulty); // there is a board: closes as soon as the bar is full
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
