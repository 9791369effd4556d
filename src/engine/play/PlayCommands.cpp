/*
 * Keeps one table from names to the commands that play scripts run, built at first use and open to
 * additions. A command cuts its arguments out of the words that follow its name and calls fail
 * when they make no sense. Those that feed input also play a frame, so that the game can react
 * before the next command. drag and leaveFor stand apart from the parsing because Monkey uses them
 * too.
 */
#include "engine/play/PlayCommands.hpp"
#include "engine/base/Log.hpp"
#include "engine/draw/Window.hpp"
#include "engine/play/Monkey.hpp"
#include "engine/play/PlayWords.hpp"
#include "engine/play/State.hpp"
#include "engine/scene/World.hpp"
#include "engine/sound/SoundDevice.hpp"
#include "engine/system/Files.hpp"
#include "engine/system/Store.hpp"
#include "engine/ui/Input.hpp"
#include "engine/ui/Widgets.hpp"
#include <cmath>
#include <map>

namespace engine {

namespace {

using namespace words;

// A pointer that isn't among the touches is taken for the mouse.
Vec2 positionOf(int pointer)
{
    for (const Touch& touch : Input::touches())
        if (touch.finger == pointer) return touch.position;
    return Input::mousePosition();
}

void until(PlayScript& script, Words words)
{
    // The tail goes first, so that the rest is the bare condition.
    const auto tail = takeTail(words, "within");
    const float limit = tail ? needNumber(*tail, "the time") : 30;
    std::string problem = problemWith(words);
    // Tested before the first frame and after each one. With a limit of 1 and a step of 0.5 it is
    // tested three times, at 0, 0.5 and 1, and then fails with the latest problem.
    for (float waited = 0; !problem.empty(); problem = problemWith(words)) {
        if (waited >= limit) fail(fmt::format("not within {} seconds: {}", limit, problem));
        script.frame();
        waited += script.step();
    }
}

void expect(PlayScript&, Words words)
{
    if (const std::string problem = problemWith(words); !problem.empty()) fail(problem);
}

void press(PlayScript& script, Words words)
{
    const int pointer = takePointer(words);
    InputFeed::press(pointer, findPoint(words));
    script.frame();
}
void move(PlayScript& script, Words words)
{
    const int pointer = takePointer(words);
    InputFeed::move(pointer, findPoint(words));
    script.frame();
}
void release(PlayScript& script, Words words)
{
    const int pointer = takePointer(words);
    // Without a point the pointer is lifted where it is.
    InputFeed::release(pointer, words.empty() ? positionOf(pointer) : findPoint(words));
    script.frame();
}
void tap(PlayScript& script, Words words)
{
    const int pointer = takePointer(words);
    const Vec2 at = findPoint(words);
    InputFeed::press(pointer, at);
    // The frame between lets the game see the pointer down before it goes up.
    script.frame();
    InputFeed::release(pointer, at);
    script.frame();
}

void drag(PlayScript& script, Words words)
{
    // Taken apart from both ends: first the time at the end, then the pointer at the start, then
    // the second point after the arrow. What is left is the first point.
    const auto tail = takeTail(words, "in");
    const float seconds = tail ? needNumber(*tail, "the time") : 0.3f;
    const int pointer = takePointer(words);
    const auto to = takeTail(words, "->");
    if (!to) fail("drag needs two points: A -> B");
    const Vec2 from = findPoint(words);
    PlayCommands::drag(script, pointer, from, findPoint(*to), seconds);
}

void key(PlayScript& script, Words name)
{
    if (name == "back")
        InputFeed::pressBack();
    else if (name == "debug")
        InputFeed::pressDebug();
    else if (name == "enter")
        InputFeed::submit();
    else if (name == "erase")
        InputFeed::eraseLetter();
    else
        fail("the keys are back, debug, enter and erase");
    script.frame();
}
void type(PlayScript& script, Words text)
{
    if (!TextField::focused()) fail("no text field has the focus");
    // Text may stand in quotes; without them it is typed as it is.
    InputFeed::type(asQuoted(text).value_or(std::string(text)));
    script.frame();
}
void tilt(PlayScript& script, Words words)
{
    const float x = needNumber(takeWord(words), "the tilt");
    // The second number may be left out and is then 0.
    InputFeed::setTilt({x, words.empty() ? 0 : needNumber(words, "the tilt")});
    script.frame();
}

void random(PlayScript&, Words words)
{
    const Words which = takeWord(words);
    Random* generator = which == "match"      ? &Random::match()
                        : which == "local"    ? &Random::local()
                        : which == "cosmetic" ? &Random::cosmetic()
                                              : nullptr;
    if (!generator) fail("the generators are match, local and cosmetic");
    // Dots at the end let the values start over: "match 0.1 0.9 ..." sets 0.1 and 0.9 in turn.
    // They must go before the numbers are read.
    const bool repeats = words.ends_with("...");
    if (repeats) words = trimmed(words.substr(0, words.size() - 3));
    std::vector<float> values;
    while (!words.empty()) {
        values.push_back(needNumber(takeWord(words), "a random value"));
        if (values.back() < 0 || values.back() >= 1) fail("random values lie from 0 up to, not including, 1");
    }
    generator->script(std::move(values), repeats);
}

void picture(PlayScript&, Words file)
{
    // Not a failure, so that the same script also runs without a window.
    if (!Window::isOpen()) return Log::info("without drawing there is no {}", file);
    if (!Window::savePicture(file)) fail("the picture wasn't written, see the log");
}
void record(PlayScript&, Words file)
{
    if (file.empty()) fail("into which file?");
    SoundDevice::get().record(file);
}
void state(PlayScript&, Words file)
{
    if (file.empty()) fail("into which file?");
    std::string error;
    if (!writeAtomically(file, describeState(), &error)) fail(error);
}

void scene(PlayScript& script, Words name)
{
    // Checked first, so that a wrong name fails here, at the command that gave it.
    if (!hasScene(std::string(name))) fail("there is no such scene");
    loadScene(std::string(name));
    script.frame();
}

// Many operations are reached only through buttons that a scene wires: one without a listener is a dead end. Hidden
// panels may still bind theirs.
void check(PlayScript&, Words what)
{
    if (what != "buttons") fail("what can be checked: buttons");
    // Collects all of them, so that one failure names every dead button.
    std::string dead;
    for (const auto& root : rootObjects())
        for (const Button* button : root->allBelow<Button>())
            if (button->clicked.empty()) dead += (dead.empty() ? "" : ", ") + pathOf(button->object());
    if (!dead.empty()) fail("buttons that do nothing: " + dead);
}

void monkey(PlayScript& script, Words words)
{
    const auto tail = takeTail(words, "for");
    const Words seed = takeWord(words);
    // Both parts are required; the message shows a complete example.
    if (!seed.starts_with("seed=") || !tail) fail("monkey seed=1 for 3600");
    Monkey(script, std::uint32_t(needNumber(seed.substr(5), "the seed"))).play(needNumber(*tail, "the time"));
}

// Never destroyed, so it can be used until the very end. std::less<> lets find search by a
// string_view without making a string.
std::map<std::string, PlayScript::Command, std::less<>>& commands()
{
    static auto& all = *new std::map<std::string, PlayScript::Command, std::less<>>{
        {"step",
         [](PlayScript& script, Words words) {
             const float seconds = needNumber(words, "the frame step");
             if (seconds <= 0) fail("the frame step must be above 0");
             script.setStep(seconds);
         }},
        {"wait", [](PlayScript& script, Words words) { script.wait(needNumber(words, "the time")); }},
        {"away",
         [](PlayScript& script, Words words) { PlayCommands::leaveFor(script, needNumber(words, "the time")); }},
        {"until", until},
        {"expect", expect},
        {"tap", tap},
        {"press", press},
        {"move", move},
        {"release", release},
        {"drag", drag},
        {"key", key},
        {"type", type},
        {"tilt", tilt},
        {"random", random},
        {"picture", picture},
        {"record", record},
        {"state", state},
        {"scene", scene},
        {"check", check},
        {"monkey", monkey},
    };
    return all;
}

} // namespace

void PlayCommands::drag(PlayScript& script, int pointer, Vec2 from, Vec2 to, float seconds)
{
    InputFeed::press(pointer, from);
    script.frame();
    // Rounded, so that a quotient just below 3 still gives 3 frames, and at least 1, so that a
    // drag of 0 seconds also moves.
    const int frames = std::max(1, int(std::lround(seconds / script.step())));
    for (int i = 1; i <= frames; i++) {
        // The last part is exactly 1, so the pointer arrives at `to` before it is released there.
        InputFeed::move(pointer, blend(from, to, float(i) / float(frames)));
        script.frame();
    }
    InputFeed::release(pointer, to);
    script.frame();
}
// Goes through what happens when a player leaves the app and returns: fingers are lifted, the app
// pauses, the store is saved, and the time passes while paused. The frame after that is the first
// that the game plays again.
void PlayCommands::leaveFor(PlayScript& script, float seconds)
{
    InputFeed::letGo();
    setAppPaused(true);
    Store::save();
    addRealTime(seconds);
    setAppPaused(false);
    script.frame();
}

const PlayScript::Command* PlayCommands::find(std::string_view name)
{
    const auto found = commands().find(name);
    // The pointer stays valid when commands are added, since a map doesn't move its entries.
    return found == commands().end() ? nullptr : &found->second;
}
void PlayCommands::add(std::string name, PlayScript::Command command)
{
    // A name that is already there gets the new command.
    commands()[std::move(name)] = std::move(command);
}
std::string PlayCommands::names()
{
    std::string list;
    // The map is sorted, so the names come in alphabetical order.
    for (const auto& [name, command] : commands()) list += (list.empty() ? "" : ", ") + name;
    return list;
}

} // namespace engine
