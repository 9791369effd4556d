/*
 * Plays at random for a given time: taps, drags, goes back, leaves the app, or just rests. All
 * choices come from one seeded generator, and every pause and drag is taken off the time that is
 * left.
 */
#include "engine/play/Monkey.hpp"
#include "engine/draw/Visible.hpp"
#include "engine/play/PlayCommands.hpp"
#include "engine/play/State.hpp"
#include "engine/scene/Screen.hpp"
#include "engine/scene/World.hpp"
#include "engine/system/Device.hpp"
#include "engine/ui/Input.hpp"

namespace engine {

void Monkey::play(float seconds)
{
    for (left = seconds; left > 0;) {
        try {
            doSomething();
            rest(chance.range(0.f, 0.6f));
        } catch (const PlayScript::HasEnded&) { // it has found the way out: let it in again
            // The script goes on in the same scene, loaded afresh, with the time that is left.
            Device::forgetQuit();
            loadScene(sceneName());
        }
    }
}

void Monkey::doSomething()
{
    // The shares are 55% taps, 25% drags, 5% back and 2% leaving; in the other 13% it does
    // nothing.
    const float dice = chance.value();
    if (dice < 0.55f)
        tapSomewhere();
    else if (dice < 0.8f)
        dragSomewhere();
    else if (dice < 0.85f)
        InputFeed::pressBack();
    else if (dice < 0.87f)
        PlayCommands::leaveFor(script, chance.range(0.f, 100.f));
}

Vec2 Monkey::somewhere()
{
    const float x = chance.value(), y = chance.value(); // not as arguments: compilers differ in their order
    const Vec2 anywhere = Vec2(x, y) * Screen::size();
    if (chance.value() < 0.5f) return anywhere;
    std::vector<Vec2> targets;
    for (const Visible::Item& item : visible().items)
        if (item.graphic->takesHits) targets.push_back(screenRect(item.graphic->object()).center());
    return targets.empty() ? anywhere : targets[std::size_t(chance.range(0, int(targets.size())))];
}

void Monkey::tapSomewhere()
{
    const Vec2 at = somewhere();
    InputFeed::press(mousePointer, at);
    // rest lasts at least a frame, so press and release don't fall into the same one.
    rest(chance.range(0.f, 0.3f));
    InputFeed::release(mousePointer, at);
}

void Monkey::dragSomewhere()
{
    const Vec2 from = somewhere(), to = somewhere();
    const float seconds = chance.range(0.f, 0.5f);
    PlayCommands::drag(script, mousePointer, from, to, seconds);
    left -= seconds;
}

void Monkey::rest(float seconds)
{
    // At least one step, also for 0 seconds: `left` shrinks with every round and play comes to an
    // end.
    script.wait(std::max(seconds, script.step()));
    left -= std::max(seconds, script.step());
}

} // namespace engine
