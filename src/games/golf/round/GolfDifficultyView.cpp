#include "games/golf/round/GolfDifficultyView.hpp"
#include "core/helpers/Colors.hpp"
#include "engine/draw/Graphics.hpp"
#include "presentation/motion/Anims.hpp"

using Modes = Anims::Modes;

static constexpr float fadeInTime = 0.3f, fadeOutTime = 0.4f;

// 1 to 5
static int tierOf(float difficulty)
{
    constexpr float hair = 1e-4f; // 0.7 - 0.1 is a little less than 0.6
    return 1 + int(engine::clamp01(difficulty - 0.1f) * 5 + hair);
}

void GolfDifficultyView::mark(float difficulty)
{
    constexpr const Colors::Ramp* ramps[] = {&Colors::leafRamp, &Colors::limeRamp, &Colors::sunRamp,
                                             &Colors::orangeRamp, &Colors::coralRamp};
    const int tier = tierOf(difficulty);
    rankNumber->text = std::to_string(tier);
    tierIcon->sprite = engine::Sprite::find("golf/level-" + rankNumber->text);
    tierIcon->color = ramps[tier - 1]->base;
}

void GolfDifficultyView::show(float difficulty)
{
    mark(difficulty);
    tierImage->sprite = engine::Sprite::find("golf/tier-" + rankNumber->text);
    rankValue->text = "Difficulty: " + rankNumber->text;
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
