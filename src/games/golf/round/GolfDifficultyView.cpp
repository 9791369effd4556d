#include "games/golf/round/GolfDifficultyView.hpp"
#include "core/helpers/Colors.hpp"
#include "engine/base/Log.hpp"
#include "engine/draw/Graphics.hpp"
#include "presentation/motion/Anims.hpp"

using Modes = Anims::Modes;

void GolfDifficultyView::created()
{
    tierIcon->color = Colors::white(0);
    rankNumber->text = "";
    introPanel->setActive(false);
}

int GolfDifficultyView::tierOf(float difficulty) const
{
    constexpr float hair = 1e-4f; // 0.7 - 0.1 is a little less than 0.6
    return int(engine::clamp01(difficulty - 0.1f) * float(tiers.size()) + hair);
}

void GolfDifficultyView::show(float difficulty, bool animated) { show(tierOf(difficulty), animated); }
void GolfDifficultyView::mark(float difficulty) { mark(tierOf(difficulty)); }

bool GolfDifficultyView::mark(int which)
{
    if (which < 0 || which >= int(tiers.size())) {
        engine::Log::error("ERROR: Invalid difficulty tier {}", which);
        return false;
    }
    const DifficultyTier& tier = tiers[std::size_t(which)];
    object().setActive(true);
    tierIcon->sprite = tier.icon;
    tierIcon->color = tier.color;
    rankNumber->text = tier.tierRankNumber;
    return true;
}

void GolfDifficultyView::show(int which, bool)
{
    if (!mark(which)) return;
    tierImage->sprite = tiers[std::size_t(which)].image;
    rankValue->text = rankTextDefault + tiers[std::size_t(which)].tierRankNumber;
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
    const auto fade = [group, from = group->alpha](float p) { group->alpha = from * (1 - p); };
    start(Anims::interp(fadeOutTime, delay, Modes::EaseInOut, fade, {},
                        [panel = introPanel] { panel->setActive(false); }));
}

void GolfDifficultyView::hide() { object().setActive(false); }
