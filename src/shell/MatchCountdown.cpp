/*
 * Counts three, two, one over the screen and then lets the desk begin the match. run() switches
 * the layer on and starts count(); the layer's active state is also what turns a second run()
 * away. Nothing here switches it off again.
 */
#include "shell/MatchCountdown.hpp"
#include "frame/Sounds.hpp"
#include "presentation/motion/Anims.hpp"
#include "sdk/MatchDesk.hpp"
#include "shell/Wording.hpp"
#include <fmt/format.h>

void MatchCountdown::run()
{
    if (object().isActive()) return;
    object().setActive(true);
    rival->text = matchGoal();
    // The goal of the match goes first; the house rival is named when there is no goal to show.
    if (const auto house = sdk::MatchDesk::instance().rival(); house && rival->text.empty())
        rival->text = fmt::format("Your rival: {}", nameOf(*house));
    start(count());
}

engine::Routine MatchCountdown::count()
{
    constexpr float each = 0.8f, popTime = 0.3f;
    for (int left = 3; left > 0; left--) {
        seconds->text = std::to_string(left);
        // 3 - left turns 3, 2, 1 into sounds 0, 1, 2; sound 3 follows the loop.
        audio->Play(ticks, 3 - left);
        start(Anims::scale(seconds->transform(), 1.6f, 1, popTime, 0, Anims::Modes::EaseOut));
        start(Anims::fadeIn(seconds, popTime));
        co_await engine::seconds(each);
    }
    audio->Play(ticks, 3);
    sdk::MatchDesk::instance().begin();
}

MatchCountdown& buildMatchCountdown(engine::SceneObject& parent, const Look& look)
{
    engine::SceneObject& layer = addLayer(parent, "Countdown");
    addDim(layer);
    auto& countdown = layer.add<MatchCountdown>();
    countdown.seconds = addText(layer, "3", {0, 0, 120}, {.size = 96, .rim = 5, .rimColor = look.accentEdge()});
    countdown.rival =
        addText(layer, "", {0, -84, 340}, {.size = Type::primary, .rim = 2, .rimColor = look.accentEdge()});
    countdown.rival->hasTags = false;
    countdown.audio = layer.add<AudioModel>();
    countdown.ticks = addSounds(layer, "countdown");
    layer.setActive(false);
    return countdown;
}
