#include "engine/play/PlayCommands.hpp"
#include "engine/base/Description.hpp"
#include "engine/base/Log.hpp"
#include "engine/base/Random.hpp"
#include "engine/draw/Visible.hpp"
#include "engine/draw/Window.hpp"
#include "engine/play/State.hpp"
#include "engine/scene/Screen.hpp"
#include "engine/scene/Time.hpp"
#include "engine/scene/World.hpp"
#include "engine/sound/Recorder.hpp"
#include "engine/system/Device.hpp"
#include "engine/system/Files.hpp"
#include "engine/system/Store.hpp"
#include "engine/ui/Gestures.hpp"
#include "engine/ui/Input.hpp"
#include "engine/ui/Widgets.hpp"
#include <cmath>
#include <map>
#include <numeric>

namespace engine {

namespace {

using Words = std::string_view;

// ---- reading words

[[noreturn]] void fail(const std::string& reason) { throw PlayScript::Failure(reason); }

// "2.5" or "1/60".
float needNumber(Words word, std::string_view what)
{
    const std::size_t slash = word.find('/');
    const auto over = parseNumber<double>(word.substr(0, slash));
    const auto under = slash == word.npos ? 1 : parseNumber<double>(word.substr(slash + 1)).value_or(0);
    if (!over || under == 0 || !std::isfinite(*over / under))
        fail(fmt::format("{} must be a number, not '{}'", what, word));
    return float(*over / under);
}

// Cuts "KEYWORD rest" off the end, outside quotes.
std::optional<Words> takeTail(Words& words, Words keyword)
{
    const std::string mark = fmt::format(" {} ", keyword);
    const std::size_t at = words.rfind(mark), quote = words.rfind('"');
    if (at == words.npos || (quote != words.npos && quote > at)) return {};
    const Words tail = trimmed(words.substr(at + mark.size()));
    words = trimmed(words.substr(0, at));
    return tail;
}

std::optional<std::string> asQuoted(Words words)
{
    if (words.size() < 2 || !words.starts_with('"') || !words.ends_with('"')) return {};
    return std::string(words.substr(1, words.size() - 2));
}

// ---- texts on the screen

// * stands for any letters.
bool isLike(std::string_view text, std::string_view pattern)
{
    const std::size_t star = pattern.find('*');
    if (star == pattern.npos) return text == pattern;
    if (!text.starts_with(pattern.substr(0, star))) return false;
    const std::string_view rest = pattern.substr(star + 1);
    for (std::size_t i = star; i <= text.size(); i++)
        if (isLike(text.substr(i), rest)) return true;
    return false;
}

// How many letters must change, in any letter case.
int distance(std::string_view a, std::string_view b)
{
    std::vector<int> row(b.size() + 1);
    std::iota(row.begin(), row.end(), 0);
    for (std::size_t i = 0; i < a.size(); i++) {
        int corner = std::exchange(row[0], int(i) + 1);
        for (std::size_t k = 0; k < b.size(); k++) {
            const bool isSame =
                std::tolower(static_cast<unsigned char>(a[i])) == std::tolower(static_cast<unsigned char>(b[k]));
            corner = std::exchange(row[k + 1], std::min({row[k] + 1, row[k + 1] + 1, corner + !isSame}));
        }
    }
    return row.back();
}

std::string nearestTexts(std::string_view wanted)
{
    constexpr std::size_t most = 8;
    std::vector<std::pair<int, std::string>> ranked;
    for (const SeenText& seen : seenTexts()) {
        const bool holds = seen.text.find(wanted) != seen.text.npos;
        std::pair entry(holds ? 0 : distance(seen.text, wanted), seen.text);
        if (std::find(ranked.begin(), ranked.end(), entry) == ranked.end()) ranked.push_back(std::move(entry));
    }
    std::stable_sort(ranked.begin(), ranked.end(), [](auto& a, auto& b) { return a.first < b.first; });
    if (ranked.empty()) return "there is no text on the screen";
    std::string list = "on the screen:";
    for (std::size_t i = 0; i < std::min(most, ranked.size()); i++) list += fmt::format(" \"{}\"", ranked[i].second);
    return ranked.size() > most ? list + " ..." : list;
}

// ---- points

bool isWithin(const SceneObject& object, const SceneObject& top)
{
    for (const SceneObject* at = &object; at; at = at->parent())
        if (at == &top) return true;
    return false;
}

// What would take the press in place of what answers at the object; empty if the press gets there.
std::string coverOf(const SceneObject& object, Vec2 at)
{
    const SceneObject* wanted = answering(const_cast<SceneObject*>(&object));
    if (!wanted) return "";
    const Hit hit = hitAt(at);
    if (!hit.graphic) return "nothing there takes hits";
    return isWithin(hit.graphic->object(), *wanted) ? "" : fmt::format("'{}' covers it", pathOf(hit.graphic->object()));
}

Vec2 pointOfText(std::string_view pattern)
{
    std::string cover;
    const auto texts = seenTexts();
    for (std::size_t i = texts.size(); i-- > 0;) {
        if (!isLike(texts[i].text, pattern)) continue;
        cover = coverOf(texts[i].label->object(), texts[i].position);
        if (cover.empty()) return texts[i].position;
    }
    fail(cover.empty() ? nearestTexts(pattern) : fmt::format("\"{}\" can't be reached: {}", pattern, cover));
}

std::optional<Vec2> namedPoint(const SceneObject& object, std::string_view name)
{
    for (const auto& part : object.parts()) {
        const auto* names = dynamic_cast<const NamesPoints*>(part.get());
        const auto at = names ? names->point(name) : std::nullopt;
        if (at) return Camera::worldToScreen({at->x, at->y, 0}, eyeOf(object));
    }
    return {};
}

Vec2 pointOfObject(Words words)
{
    const SceneObject* object = findByPath(words);
    Words name;
    if (!object) {
        const std::size_t gap = words.rfind(' ');
        if (gap != words.npos) object = findByPath(trimmed(words.substr(0, gap))), name = words.substr(gap + 1);
    }
    if (!object) fail(fmt::format("there is no object '{}'", words));
    if (!object->isActiveInScene()) fail(fmt::format("'{}' is not active", pathOf(*object)));
    if (!name.empty()) {
        if (const auto at = namedPoint(*object, name)) return *at;
        fail(fmt::format("'{}' has no point '{}'", pathOf(*object), name));
    }
    const Vec2 at = screenRect(*object).center();
    if (const std::string cover = coverOf(*object, at); !cover.empty())
        fail(fmt::format("'{}' can't be reached: {}", pathOf(*object), cover));
    return at;
}

// "Play" in quotes, an object's path with or without a point of it, or a canvas point.
Vec2 findPoint(Words words)
{
    if (words.empty()) fail("a point is missing");
    if (const auto text = asQuoted(words)) return pointOfText(*text);
    const std::size_t comma = words.find(',');
    if (comma != words.npos) {
        const auto x = parseNumber<float>(words.substr(0, comma)), y = parseNumber<float>(words.substr(comma + 1));
        if (x && y) return Vec2(*x, *y) + Screen::size() / 2.f;
    }
    return pointOfObject(words);
}

// "finger 1 ..." and "right ..." name another pointer than the mouse.
int takePointer(Words& words)
{
    Words rest = words;
    const Words first = takeWord(rest);
    if (first == "right") return words = rest, secondPointerId;
    if (first != "finger") return mousePointer;
    const float finger = needNumber(takeWord(rest), "the finger");
    return words = rest, int(finger);
}

Vec2 positionOf(int pointer)
{
    for (const Touch& touch : Input::touches())
        if (touch.finger == pointer) return touch.position;
    return Input::mousePosition();
}

// ---- conditions

bool compares(std::string_view found, std::string_view sign, std::string_view wanted)
{
    const auto a = parseNumber<double>(found), b = parseNumber<double>(wanted);
    const bool isEqual =
        a && b ? std::abs(*a - *b) <= 1e-6 * std::max({1., std::abs(*a), std::abs(*b)}) : found == wanted;
    if (sign == "=") return isEqual;
    if (sign == "!=") return !isEqual;
    if (!a || !b) fail(fmt::format("'{}' and '{}' can't be compared", found, wanted));
    if (sign == "<=") return isEqual || *a < *b;
    if (sign == ">=") return isEqual || *a > *b;
    return !isEqual && (sign == "<" ? *a < *b : *a > *b);
}

// What is wrong with it; empty if it holds.
std::string problemWith(Words condition)
{
    const bool isDenied = condition.starts_with("no \"");
    if (const auto wanted = asQuoted(isDenied ? condition.substr(3) : condition)) {
        const auto texts = seenTexts();
        const auto found =
            std::find_if(texts.begin(), texts.end(), [&](auto& seen) { return isLike(seen.text, *wanted); });
        if (isDenied == (found == texts.end())) return "";
        return isDenied ? fmt::format("\"{}\" is on the screen, at '{}'", found->text, pathOf(found->label->object()))
                        : nearestTexts(*wanted);
    }
    const std::size_t sign = condition.find_first_of("=<>!");
    if (sign == condition.npos) fail("neither a \"text\" nor NAME = VALUE");
    const std::size_t end = std::min(condition.find_first_not_of("=<>!", sign), condition.size());
    const Words name = trimmed(condition.substr(0, sign)), wanted = trimmed(condition.substr(end));
    const auto value = reportedValue(name);
    if (!value) {
        std::string known;
        for (const std::string& each : reportedNames()) known += (known.empty() ? "" : ", ") + each;
        return fmt::format("nothing reports '{}'; reported are: {}", name, known.empty() ? "none" : known);
    }
    const auto quoted = asQuoted(wanted);
    if (compares(*value, condition.substr(sign, end - sign), quoted ? *quoted : std::string(wanted))) return "";
    return fmt::format("{} is {}", name, *value);
}

// ---- the commands

void until(PlayScript& script, Words words)
{
    const auto tail = takeTail(words, "within");
    const float limit = tail ? needNumber(*tail, "the time") : 30;
    std::string problem = problemWith(words);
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
    InputFeed::release(pointer, words.empty() ? positionOf(pointer) : findPoint(words));
    script.frame();
}
void tap(PlayScript& script, Words words)
{
    const int pointer = takePointer(words);
    const Vec2 at = findPoint(words);
    InputFeed::press(pointer, at);
    script.frame();
    InputFeed::release(pointer, at);
    script.frame();
}

void dragAlong(PlayScript& script, int pointer, Vec2 from, Vec2 to, float seconds)
{
    InputFeed::press(pointer, from);
    script.frame();
    const int frames = std::max(1, int(std::lround(seconds / script.step())));
    for (int i = 1; i <= frames; i++) {
        InputFeed::move(pointer, blend(from, to, float(i) / float(frames)));
        script.frame();
    }
    InputFeed::release(pointer, to);
    script.frame();
}
void drag(PlayScript& script, Words words)
{
    const auto tail = takeTail(words, "in");
    const float seconds = tail ? needNumber(*tail, "the time") : 0.3f;
    const int pointer = takePointer(words);
    const auto to = takeTail(words, "->");
    if (!to) fail("drag needs two points: A -> B");
    const Vec2 from = findPoint(words);
    dragAlong(script, pointer, from, findPoint(*to), seconds);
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
    InputFeed::type(asQuoted(text).value_or(std::string(text)));
    script.frame();
}
void tilt(PlayScript& script, Words words)
{
    const float x = needNumber(takeWord(words), "the tilt");
    InputFeed::setTilt({x, words.empty() ? 0 : needNumber(words, "the tilt")});
    script.frame();
}

void leaveFor(PlayScript& script, float seconds)
{
    InputFeed::letGo();
    setAppPaused(true);
    Store::save();
    addRealTime(seconds);
    setAppPaused(false);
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
    if (!Window::isOpen()) return Log::info("without drawing there is no {}", file);
    if (!Window::savePicture(file)) fail("the picture wasn't written, see the log");
}
void record(PlayScript&, Words file) { recordSound(file); }
void state(PlayScript&, Words file)
{
    std::string error;
    if (!writeAtomically(file, describeState(), &error)) fail(error);
}

void scene(PlayScript& script, Words name)
{
    if (!hasScene(std::string(name))) fail("there is no such scene");
    loadScene(std::string(name));
    script.frame();
}

void date(PlayScript&, Words words)
{
    const int year = int(needNumber(takeWord(words), "the year"));
    Time::setLocalDate({year, int(needNumber(words, "the day of the year"))});
}

// Many operations are reached only through buttons that a scene wires: one without a listener is a dead end. Hidden
// panels may still bind theirs.
void check(PlayScript&, Words what)
{
    if (what != "buttons") fail("what can be checked: buttons");
    std::string dead;
    for (const auto& root : rootObjects())
        for (const Button* button : root->allBelow<Button>())
            if (button->clicked.empty()) dead += (dead.empty() ? "" : ", ") + pathOf(button->object());
    if (!dead.empty()) fail("buttons that do nothing: " + dead);
}

// Does what no one would think of. Half of the time it aims at things that answer.
class Monkey {
public:
    Monkey(PlayScript& script, std::uint32_t seed) : script(script), chance(seed) {}

    void play(float seconds)
    {
        for (left = seconds; left > 0;) {
            try {
                doSomething();
                rest(chance.range(0.f, 0.6f));
            } catch (const PlayScript::HasEnded&) { // it has found the way out: let it in again
                Device::forgetQuit();
                loadScene(sceneName());
            }
        }
    }

private:
    void doSomething()
    {
        const float dice = chance.value();
        if (dice < 0.55f)
            tapSomewhere();
        else if (dice < 0.8f)
            dragSomewhere();
        else if (dice < 0.85f)
            InputFeed::pressBack();
        else if (dice < 0.87f)
            leaveFor(script, chance.range(0.f, 100.f));
    }
    Vec2 somewhere()
    {
        const float x = chance.value(), y = chance.value(); // not as arguments: compilers differ in their order
        const Vec2 anywhere = Vec2(x, y) * Screen::size();
        if (chance.value() < 0.5f) return anywhere;
        std::vector<Vec2> targets;
        const Visible& scene = visible();
        for (const Visible::Item& item : scene.items)
            if (item.graphic->takesHits) targets.push_back(screenRect(item.graphic->object()).center());
        return targets.empty() ? anywhere : targets[std::size_t(chance.range(0, int(targets.size())))];
    }
    void tapSomewhere()
    {
        const Vec2 at = somewhere();
        InputFeed::press(mousePointer, at);
        rest(chance.range(0.f, 0.3f));
        InputFeed::release(mousePointer, at);
    }
    void dragSomewhere()
    {
        const Vec2 from = somewhere(), to = somewhere();
        const float seconds = chance.range(0.f, 0.5f);
        dragAlong(script, mousePointer, from, to, seconds);
        left -= seconds;
    }
    void rest(float seconds)
    {
        script.wait(std::max(seconds, script.step()));
        left -= std::max(seconds, script.step());
    }

    PlayScript& script;
    Random chance;
    float left = 0;
};

void monkey(PlayScript& script, Words words)
{
    const auto tail = takeTail(words, "for");
    const Words seed = takeWord(words);
    if (!seed.starts_with("seed=") || !tail) fail("monkey seed=1 for 3600");
    Monkey(script, std::uint32_t(needNumber(seed.substr(5), "the seed"))).play(needNumber(*tail, "the time"));
}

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
        {"away", [](PlayScript& script, Words words) { leaveFor(script, needNumber(words, "the time")); }},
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
        {"date", date},
        {"check", check},
        {"monkey", monkey},
    };
    return all;
}

} // namespace

const PlayScript::Command* PlayCommands::find(std::string_view name)
{
    const auto found = commands().find(name);
    return found == commands().end() ? nullptr : &found->second;
}
void PlayCommands::add(std::string name, PlayScript::Command command)
{
    commands()[std::move(name)] = std::move(command);
}
std::string PlayCommands::names()
{
    std::string list;
    for (const auto& [name, command] : commands()) list += (list.empty() ? "" : ", ") + name;
    return list;
}

} // namespace engine
