#include "games/golf/round/GolfDifficultyView.hpp"
#include "engine/draw/Graphics.hpp"
#include "presentation/motion/Anims.hpp"

using Modes = Anims::Modes;

static constexpr float fadeInTime = 0.3f, fadeOutTime = 0.4f;

const GolfDifficultyView::DifficultyTier& GolfDifficultyView::tierOf(float difficulty) const
{
    constexpr float hair = 1e-4f; // 0.7 - 0.1 is a little less than 0.6
    return tiers.at(std::size_t(engine::clamp01(difficulty - 0.1f) * float(tiers.size()) + hair));
}

void GolfDifficultyView::mark(float difficulty)
{
    const DifficultyTier& tier = tierOf(difficulty);
    tierIcon->sprite = tier.icon;
    tierIcon->color = tier.color;
    rankNumber->text = tier.tierRankNumber;
}

void GolfDifficultyView::show(float difficulty)
{
    mark(difficulty);
    const DifficultyTier& tier = tierOf(difficulty);
    tierImage->sprite = tier.image;
    rankValue->text = "Difficulty: " + tier.tierRankNumber;
    stopRoutines();
    introPanel->setActive(true);
    start(Anims::fadeIn(introPanel, fadeInTime, 0, Modes::EaseInOut,
                        [self = engine::Ref(this)] { self->fadePanelOut(panelTime - fadeInTime - fadeOutTime); }));
}

void GolfDifficultyView::hidePanel()
{
    stopRoutines();
    if (introPanel->isActive()) fadePanelOut(0);
}

void GolfDifficultyView::fadePanelOut(float delay)
{
    const engine::Ref group(introPanel->need<engine::CanvasGroup>());
    const auto fade = [group, from = group->alpha](float p) { group->alpha = from * (1 - p); };
    start(Anims::interp(fadeOutTime, delay, Modes::EaseInOut, fade, {},
                        [panel = introPanel] { panel->setActive(false); }));
}
