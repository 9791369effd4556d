/*
 * Shows the tier of a difficulty as a box that stays and a panel that fades in, waits and fades
 * out. show() starts the fade in, whose end starts the fade out, and hidePanel() cuts this chain
 * short.
 */
#include "games/golf/round/GolfDifficultyView.hpp"
#include "engine/base/Log.hpp"
#include "engine/draw/Graphics.hpp"
#include "presentation/motion/Anims.hpp"

using Modes = Anims::Modes;

void GolfDifficultyView::created()
{
    tierBox->setActive(false);
    introPanel->setActive(false);
}

void GolfDifficultyView::show(float difficulty, bool animated)
{
    constexpr float hair = 1e-4f; // 0.7 - 0.1 is a little less than 0.6
    // With ten tiers, 0.7 gives 6 and 1 gives 9, the last one. Anything up to 0.1 gives the first.
    show(int(engine::clamp01(difficulty - 0.1f) * float(tiers.size()) + hair), animated);
}

void GolfDifficultyView::show(int which, bool)
{
    if (which < 0 || which >= int(tiers.size())) return engine::Log::error("ERROR: Invalid difficulty tier {}", which);
    const DifficultyTier& tier = tiers[std::size_t(which)];
    object().setActive(true);
    tierBox->setActive(true);
    tierIcon->sprite = tier.icon;
    tierIcon->color = tier.color;
    tierImage->sprite = tier.image;
    rankNumber->text = tier.tierRankNumber;
    rankValue->text = rankTextDefault + tier.tierRankNumber;
    // An older fade would otherwise go on changing the same panel.
    stopRoutines();
    introPanel->setActive(true);
    start(Anims::fadeIn(introPanel, fadeInTime, 0, Modes::EaseInOut,
                        [self = engine::Ref(this)] { self->fadePanelOut(self->fadeOutDelay); }));
}

void GolfDifficultyView::hidePanel()
{
    stopRoutines();
    if (introPanel->isActive()) fadePanelOut(0);
}

void GolfDifficultyView::fadePanelOut(float delay)
{
    const engine::Ref group(introPanel->need<engine::CanvasGroup>());
    // It starts from the alpha at the time of the call, so a panel caught at 0.6 fades from there
    // and doesn't jump to 1.
    const auto fade = [group, from = group->alpha](float p) { group->alpha = from * (1 - p); };
    start(Anims::interp(fadeOutTime, delay, Modes::EaseInOut, fade, {},
                        [panel = introPanel] { panel->setActive(false); }));
}

void GolfDifficultyView::hide() { object().setActive(false); }
