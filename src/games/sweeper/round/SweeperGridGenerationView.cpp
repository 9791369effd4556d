/*
 * Runs a loading panel whose bar fills by time alone, while the search reports its end through
 * Hide(). Initialize() sets the speed and comes before Show(), which covers the board and lets
 * update() fill the bar. Hide() only raises a flag; update() starts close() once that flag is set
 * and the bar is full, whichever comes last.
 */
#include "games/sweeper/round/SweeperGridGenerationView.hpp"
#include "engine/scene/Time.hpp"
#include "engine/scene/Transform.hpp"
#include "presentation/motion/Anims.hpp"
#include <fmt/format.h>

using Modes = Anims::Modes;

void SweeperGridGenerationView::Initialize(float progressBarDuration)
{
    // Measured once, since setFill() changes this very width and a later reading would take the
    // shrunken bar for the full one.
    if (!barWidth) barWidth = BarFillImage->rect().width();
    // A share of the bar, not a percentage: 4 seconds give 0.25 per second. The duration must not
    // be 0.
    percentPerSecond = 1 / progressBarDuration;
    isReadyToHide = false;
    MessageLabel->text = InitializingMessageString;
    setFill(0);
    BackgroundImage->color.a = 1;
}

void SweeperGridGenerationView::cover()
{
    // A close() still under way would otherwise fade out the panel that is being shown again.
    stopRoutines();
    canvasGroup->alpha = 1;
    canvasGroup->blocksInput = true;
    isReadyToHide = false;
    setFill(0);
}

void SweeperGridGenerationView::ShowFirstTime()
{
    cover();
    isVisible = false;
    BackgroundImage->color.a = 1;
}

void SweeperGridGenerationView::Show()
{
    constexpr float rest = 0.42f; // lets the tiles be seen that appear below
    cover();
    isVisible = true;
    rank = 2;
    start(Anims::interp(0.5f, 0.5f, Modes::Linear,
                        [this](float p) { BackgroundImage->color.a = engine::blend(1.f, rest, p); }));
}

void SweeperGridGenerationView::Hide(SweeperBoardDifficulty newDifficulty)
{
    difficulty = newDifficulty;
    isReadyToHide = true;
}

void SweeperGridGenerationView::Hide(int newRank)
{
    rank = newRank;
    isReadyToHide = true;
}

void SweeperGridGenerationView::update()
{
    constexpr float searchEnds = 0.75f; // of the bar, as it is told
    if (!isVisible) return;
    // The clamp makes a full bar exactly 1, so this test ends the filling. If no board is there
    // yet, the full bar waits.
    if (filled < 1) {
        setFill(engine::clamp01(filled + percentPerSecond * engine::Time::delta()));
        if (isReadyToHide)
            MessageLabel->text = filled < searchEnds
                                     ? fmt::format(fmt::runtime(GenerationMessageString), nameOf(difficulty))
                                     : SafeLocationMessageString;
    } else if (std::exchange(isReadyToHide, false))
        start(close());
}

void SweeperGridGenerationView::setFill(float fill)
{
    filled = fill;
    engine::RectTransform& bar = BarFillImage->rect();
    bar.setWidth(std::max(barWidth * fill, bar.height())); // its ends are round
    // At 0 the bar still has its least width, as wide as it is high, so it has to be switched off.
    BarFillImage->setEnabled(fill > 0);
    for (const auto& label : {FillPercentLabelLight, FillPercentLabelDark})
        if (label) label->text = std::to_string(int(fill * 100)) + "%";
}

engine::Routine SweeperGridGenerationView::close()
{
    co_await engine::seconds(0.2f);
    co_await Anims::interp(0.1f, 0, Modes::Linear, [this](float p) { canvasGroup->alpha = 1 - p; });
    // Input stays blocked until the fade is over. With isVisible false, update() leaves the
    // emptied bar alone.
    canvasGroup->blocksInput = isVisible = false;
    setFill(0);
}
