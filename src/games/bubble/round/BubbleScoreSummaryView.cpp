/*
 * Fills and reveals the summary at a round's end, and dresses it and the alert dialogs in the
 * round's theme. showBubble opens the view, writes the texts at once and starts reveal, which
 * uncovers title, score, time, colours, bonus and result in turn. setClearedColors must have run
 * before: it leaves colorsCleared for the texts and colorCleared for the sounds. The points come
 * in ready; only the base score is worked out here, as the final score without its two shares.
 */
#include "games/bubble/round/BubbleScoreSummaryView.hpp"
#include "core/helpers/Formatter.hpp"
#include "core/helpers/Tools.hpp"
#include "engine/draw/Graphics.hpp"
#include "games/bubble/board/BubbleColorTheme.hpp"
#include "games/bubble/round/BubbleDorvoGameController.hpp"
#include "presentation/motion/Anims.hpp"
#include "presentation/sound/SoundSets.hpp"
#include "services/DeviceMonitor.hpp"
#include <algorithm>

using namespace engine;
using Modes = Anims::Modes;

namespace {

using Images = std::vector<Ref<Image>>;

// The panel and the colour of a round's theme, where the scene has any.
void wear(int powerupIndex, const Images& panels, const Images& separators)
{
    const BubbleColorTheme& theme = *BubbleDorvoGameController::instance()->colorTheme;
    for (const auto& panel : panels) theme.wear(panel, theme.windowPanelSprites);
    // A theme without separator colours leaves the lines as they are; one that has them needs an
    // entry for each theme index, or at() throws.
    if (theme.separatorColors.empty()) return;
    // The line keeps its own alpha, so a hidden one stays hidden when the theme changes.
    for (const auto& line : separators)
        if (line) line->color = theme.separatorColors.at(std::size_t(powerupIndex)).withAlpha(line->color.a);
}

} // namespace

void BubbleScoreSummaryView::setTitle(GameSession::EndGameReason reason)
{
    ScoreSummaryViewRichText::setTitle(reason);
    // Comes after the base, so that this title replaces the one set there.
    if (reason == GameSession::EndGameReason::NoMoves) windowTitle->text = "Out of Space";
}

void BubbleScoreSummaryView::applyTheme(int powerupIndex)
{
    wear(powerupIndex, {popupPanelImage}, {titleSeparator, finalSeparator});
    // Must follow wear, which would otherwise write the full colour over the darker one.
    finalSeparator->color = finalSeparator->color * Color{0.5f, 0.5f, 0.5f}; // the final score stands on it
}

void BubbleScoreSummaryView::setClearedColors(const std::vector<int>& validColors)
{
    colorsCleared = 0;
    for (std::size_t i = 0; i < summaryBubbles.size(); i++) {
        // Bubble i stands for colour i. With 0, 2 and 5 still valid among six, bubbles 1, 3 and 4
        // are cleared and colorsCleared becomes 3.
        colorCleared[i] = std::ranges::find(validColors, int(i)) == validColors.end();
        colorsCleared += colorCleared[i];
        summaryBubbles[i]->color.a = colorCleared[i] ? 0.25f : 1;
        // The first child shows only on a cleared colour, so each summary bubble needs one.
        summaryBubbles[i]->transform().child(0).object().setActive(colorCleared[i]);
    }
}

void BubbleScoreSummaryView::showBubble(IGameControllerDelegate* delegate, GameSession::EndGameReason reason,
                                        const Result& shown)
{
    open(delegate, reason);
    setupView(shown);
    // reveal takes the result by value because the routine outlives this call; a reference would
    // be left pointing to the caller's temporary.
    start(reveal(shown));
}

void BubbleScoreSummaryView::setupView(const Result& shown)
{
    highScoreValue->text = Formatter::commaSep(shown.highScore);
    finalValue->text = Formatter::commaSep(shown.finalScore);
    timeValue->text = shown.scoreFromTime > 0 ? "+ " + Formatter::commaSep(shown.scoreFromTime) : "-";
    // 1690 points with 300 from time and 390 from the bonus show 1000 here.
    scoreValue->text = Formatter::commaSep(shown.finalScore - shown.scoreFromTime - shown.scoreFromBonus);
    bonusValue->text = Formatter::commaSep(shown.scoreFromBonus);
    // clearBonus is a percentage, and 100 means that cleared colours brought nothing; 130 with
    // three cleared reads "3 clear".
    bubbleValue->text = shown.clearBonus <= 100 ? "none" : std::to_string(colorsCleared) + " clear";
}

void BubbleScoreSummaryView::hideComponents()
{
    ScoreSummaryViewRichText::hideComponents();
    bubbleBG->color.a = 0;
    Tools::setAlpha(titleSeparator, 0);
    // Hidden by scale and not by alpha, since alpha tells cleared from uncleared bubbles and must
    // last until they are revealed.
    for (const auto& bubble : summaryBubbles) bubble->transform().setLocalScale(0);
}

Routine BubbleScoreSummaryView::reveal(Result shown)
{
    DeviceMonitor::highFPS(10);
    co_await revealPanel();
    audioModel->Play(audioModel->titleRow);
    // The line may be missing; the wait below keeps the pace either way.
    if (titleSeparator) start(Anims::slideIn(titleSeparator, Anims::SlideDir::Left, animSpeed, 0, Modes::EaseOut));
    co_await seconds(animSpeed);
    co_await revealRow(audioModel->baseScoreRow, scoreLabel, scoreValue);
    co_await revealRow(audioModel->timeRow, timeLabel, timeValue);
    co_await revealColors();
    slideInSeparator();
    co_await seconds(animSpeed);
    // Not awaited, so the bonus row comes in while the result is already being revealed.
    start(revealRow({}, bonusLabel, bonusValue));
    co_await revealResult(shown.finalScore, shown.highScore, 0);
}

Routine BubbleScoreSummaryView::revealColors()
{
    start(revealRow(audioModel->bonusRow, bubbleLabel, bubbleValue));
    start(Anims::fadeIn(bubbleBG, animSpeed, animSpeed));
    for (std::size_t i = 0; i < summaryBubbles.size(); i++) {
        // In units of animSpeed bubble 0 starts at 1.5 and each next one 0.5 later; with six the
        // last starts at 4, just when the wait below ends. Sound and picture share the delay to
        // stay together.
        const float delay = animSpeed * (1.5f + 0.5f * float(i));
        audioModel->PlayDelayed(colorCleared[i] ? audioModel->bubbleCleared : audioModel->bubbleNotCleared, delay);
        start(Anims::scale(summaryBubbles[i]->transform(), 0.01f, 1, 1, delay, Modes::Spring));
    }
    co_await seconds(4 * animSpeed);
}

// ---- the dialogs

void BubbleThemedAlertDialogView::setTheme(int powerupIndex) { wear(powerupIndex, panelImages, {separatorImage}); }
