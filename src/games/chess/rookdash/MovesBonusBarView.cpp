/*
 * Shows how many moves the present score multiplier still lasts, as a sentence and as a shrinking
 * bar with a label for each band of moves. A new session sets the bar's scale and places the
 * labels; after that, signals of moves and undos lead to UpdateBarVisuals one frame later. It
 * reads the move count from the shared session and finds the band by taking band lengths off it,
 * so an undo needs no handling of its own.
 */
#include "games/chess/rookdash/MovesBonusBarView.hpp"
#include "core/helpers/Formatter.hpp"
#include "engine/scene/World.hpp"
#include "presentation/motion/Anims.hpp"
#include <algorithm>
#include <numeric>

namespace Rookdash {

void BonusLabelView::created()
{
    // The size is kept before SetActive first changes it, so switching back and forth doesn't make
    // the text grow each time.
    defaultFontSize = BonusLabel->size;
    activeFontSize = defaultFontSize * ActiveLabelScale;
}

void BonusLabelView::SetActive(bool isActive, bool isExpired)
{
    const FontMaterial& material = isActive ? ActiveFontMaterial : DefaultFontMaterial;
    BonusLabel->font = isActive ? ActiveFontAsset : DefaultFontAsset;
    BonusLabel->outline = material.outline;
    BonusLabel->outlineColor = material.outlineColor;
    BonusLabel->size = isActive ? activeFontSize : defaultFontSize;
    // Expired outranks active here, though ActivateBonusLabel never asks for both at once.
    BonusLabel->color = ArrowImage->color = isExpired ? ExpiredColor : isActive ? ActiveColor : DefaultColor;
}

void MovesBonusBarView::started()
{
    SignalListenerComponent::started();
    // Labels already placed beside the bar are used first and stay hidden until a session says how
    // many bands there are.
    for (BonusLabelView* label : ProgressBar->transform().parent()->object().allBelow<BonusLabelView>()) {
        BonusLabels.emplace_back(label);
        label->object().setActive(false);
    }
    UpdateBarVisuals();
}

void MovesBonusBarView::OnSessionInitializedSignal(const std::shared_ptr<RookdashGameSession>& newSession)
{
    constexpr int movesAfterTheLastBand = 10;
    session = newSession;
    const auto& bands = session->moveThresholds;
    while (BonusLabels.size() < bands.size())
        BonusLabels.emplace_back(engine::copy(*labelTemplate, &ProgressBar->transform()).need<BonusLabelView>());
    // With bands of 10 and 20 moves the whole bar stands for 40, so the last label doesn't sit at
    // the empty end.
    totalMoves = std::accumulate(bands.begin(), bands.end(), movesAfterTheLastBand);

    const float width = ProgressBar->rect().width();
    float x = width;
    for (std::size_t i = 0; i < bands.size(); i++) {
        BonusLabelView& label = *BonusLabels[i];
        label.object().setActive(true);
        label.BonusLabel->text = Formatter::commaSep(session->moveScoreMultipliers[i], 1) + "x";
        // Labels are placed from the full end down: in that example at 30/40 and 10/40 of the
        // width, just where the fill ends after 10 and 30 moves.
        x -= width * float(bands[i]) / float(totalMoves);
        label.rect().setAnchoredPosition({x, label.rect().anchoredPosition().y});
    }
    start(WaitToUpdateBarVisuals());
}

engine::Routine MovesBonusBarView::WaitToUpdateBarVisuals()
{
    co_await engine::frame();
    UpdateBarVisuals();
}

void MovesBonusBarView::UpdateBarVisuals()
{
    if (!session) {
        ProgressBarFill->rect().setWidth(0);
        for (const auto& line : {MultiplierLabel, MovesValueLabel, UnitLabel}) line->text.clear();
        return;
    }
    SetProgress(std::clamp(float(totalMoves - session->totalMoves) / float(totalMoves), 0.f, 1.f));
    int rest = session->totalMoves;
    for (std::size_t i = 0; i < session->moveThresholds.size(); i++) {
        const int length = session->moveThresholds[i];
        // With bands of 10 and 20 and 12 moves made, the first band leaves a rest of 2, so band 1
        // is active with 17 more moves. Past the last band the loop runs out, and sentence and
        // labels stay as they were.
        if (rest < length) {
            showMovesLeft(int(i), length - rest - 1);
            return ActivateBonusLabel(int(i));
        }
        rest -= length;
    }
}

void MovesBonusBarView::showMovesLeft(int band, int moves)
{
    constexpr float swollen = 1.15f, time = 0.2f;
    const bool isForGood = band + 1 == int(BonusLabels.size());
    MultiplierLabel->text = BonusLabels[std::size_t(band)]->BonusLabel->text + " for";
    UnitLabel->text = isForGood ? "that follow" : moves == 1 ? "more move" : "more moves";
    const std::string text = isForGood ? "all" : std::to_string(moves);
    // The other two lines are set before this, since a new band may happen to begin with the same
    // number. An unchanged number doesn't swell again.
    if (MovesValueLabel->text == text) return;
    MovesValueLabel->text = text;
    counting.stop();
    counting = start(Anims::scale(MovesValueLabel->transform(), swollen, 1, time, 0, Anims::Modes::EaseOut));
}

void MovesBonusBarView::SetProgress(float value)
{
    constexpr float time = 0.2f;
    // Starting from the width shown now lets a new move take over from a filling that isn't
    // finished without a jump. The step runs after this method has returned, hence the captures by
    // value.
    const float from = ProgressBarFill->rect().width(), to = (ProgressBar->rect().width() - 1) * value;
    const auto step = [fill = ProgressBarFill, from, to](float p) {
        fill->rect().setWidth(engine::blend(from, to, p));
    };
    filling.stop();
    filling = start(Anims::interp(time, 0, Anims::Modes::EaseOut, step));
}

void MovesBonusBarView::ActivateBonusLabel(int index)
{
    for (int i = 0; i < int(BonusLabels.size()); i++) BonusLabels[std::size_t(i)]->SetActive(i == index, i < index);
}

} // namespace Rookdash
