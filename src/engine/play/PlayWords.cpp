/*
 * Finds out what the words of a command mean on the running screen: numbers, points, pointers and
 * conditions. The parsers work on views into the caller's text and shorten them as they take
 * something off. findPoint tries a quoted text, then a pair of numbers, then an object's path, and
 * checks that a press on a text or on an object's centre would arrive there. problemWith describes
 * an unmet condition in its result, while words that make no sense throw.
 */
#include "engine/play/PlayWords.hpp"
#include "engine/base/Description.hpp"
#include "engine/play/PlayScript.hpp"
#include "engine/play/State.hpp"
#include "engine/scene/Screen.hpp"
#include "engine/ui/Gestures.hpp"
#include "engine/ui/Input.hpp"
#include <cmath>
#include <numeric>

namespace engine::words {

// ---- reading words

void fail(const std::string& reason) { throw PlayScript::Failure(reason); }

// A blank ends the word even inside quotes, so a quoted text has to be read from what is left.
// Without any word the result is empty.
Words takeWord(Words& words)
{
    words = trimmed(words);
    const Words word = words.substr(0, words.find_first_of(" \t"));
    words = trimmed(words.substr(word.size()));
    return word;
}

float needNumber(Words word, std::string_view what)
{
    const std::size_t slash = word.find('/');
    const auto over = parseNumber<double>(word.substr(0, slash));
    // Without a slash the divisor is 1. One that can't be read becomes 0 and is refused together
    // with a real 0; 1/60 gives 0.01667.
    const auto under = slash == word.npos ? 1 : parseNumber<double>(word.substr(slash + 1)).value_or(0);
    if (!over || under == 0 || !std::isfinite(*over / under))
        fail(fmt::format("{} must be a number, not '{}'", what, word));
    return float(*over / under);
}

std::optional<Words> takeTail(Words& words, Words keyword)
{
    const std::string mark = fmt::format(" {} ", keyword);
    // A quote behind the last keyword means that the keyword may belong to a text, so nothing is
    // cut and words stays as it is. From "Play" within 10 comes the tail 10, and "Play" remains.
    const std::size_t at = words.rfind(mark), quote = words.rfind('"');
    if (at == words.npos || (quote != words.npos && quote > at)) return {};
    const Words tail = trimmed(words.substr(at + mark.size()));
    words = trimmed(words.substr(0, at));
    return tail;
}

std::optional<std::string> asQuoted(Words words)
{
    // A lone quote mark would otherwise count as both the opening and the closing one.
    if (words.size() < 2 || !words.starts_with('"') || !words.ends_with('"')) return {};
    return std::string(words.substr(1, words.size() - 2));
}

// ---- texts on the screen

// * stands for any letters.
static bool isLike(std::string_view text, std::string_view pattern)
{
    const std::size_t star = pattern.find('*');
    if (star == pattern.npos) return text == pattern;
    if (!text.starts_with(pattern.substr(0, star))) return false;
    const std::string_view rest = pattern.substr(star + 1);
    // Tries every length for the star, from nothing up to the whole rest. Lev*3 fits Level 3 once
    // the star has taken "el ".
    for (std::size_t i = star; i <= text.size(); i++)
        if (isLike(text.substr(i), rest)) return true;
    return false;
}

// How many letters must change, in any letter case.
static int distance(std::string_view a, std::string_view b)
{
    std::vector<int> row(b.size() + 1);
    std::iota(row.begin(), row.end(), 0);
    for (std::size_t i = 0; i < a.size(); i++) {
        // One row serves for the whole table: row[k] is the cost of turning the letters read so
        // far into the first k of b, and corner keeps the value up and to the left before it is
        // overwritten. Pley and play differ by 1.
        int corner = std::exchange(row[0], int(i) + 1);
        for (std::size_t k = 0; k < b.size(); k++) {
            const bool isSame =
                std::tolower(static_cast<unsigned char>(a[i])) == std::tolower(static_cast<unsigned char>(b[k]));
            corner = std::exchange(row[k + 1], std::min({row[k] + 1, row[k + 1] + 1, corner + !isSame}));
        }
    }
    return row.back();
}

static std::string nearestTexts(std::string_view wanted)
{
    constexpr std::size_t most = 8;
    std::vector<std::pair<int, std::string>> ranked;
    for (const SeenText& seen : seenTexts()) {
        const bool holds = seen.text.find(wanted) != seen.text.npos;
        // Texts that contain the wanted one rank first with 0; the stable sort below keeps equals
        // in the order of seenTexts.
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

static bool isWithin(const SceneObject& object, const SceneObject& top)
{
    for (const SceneObject* at = &object; at; at = at->parent())
        if (at == &top) return true;
    return false;
}

// What would take the press in place of what answers at the object; empty if the press gets there.
static std::string coverOf(const SceneObject& object, Vec2 at)
{
    // A hit on the answering object or on anything below it counts as reached, such as a label on
    // a button. If nothing answers, no cover is reported.
    const SceneObject* wanted = answering(const_cast<SceneObject*>(&object));
    if (!wanted) return "";
    const Hit hit = hitAt(at);
    if (!hit.graphic) return "nothing there takes hits";
    return isWithin(hit.graphic->object(), *wanted) ? "" : fmt::format("'{}' covers it", pathOf(hit.graphic->object()));
}

static Vec2 pointOfText(std::string_view pattern)
{
    std::string cover;
    const auto texts = seenTexts();
    // Goes from the last text to the first and takes the first match that can be reached. If cover
    // is still empty behind the loop, no text matched at all.
    for (std::size_t i = texts.size(); i-- > 0;) {
        if (!isLike(texts[i].text, pattern)) continue;
        cover = coverOf(texts[i].label->object(), texts[i].position);
        if (cover.empty()) return texts[i].position;
    }
    fail(cover.empty() ? nearestTexts(pattern) : fmt::format("\"{}\" can't be reached: {}", pattern, cover));
}

static std::optional<Vec2> namedPoint(const SceneObject& object, std::string_view name)
{
    for (const auto& part : object.parts()) {
        const auto* names = dynamic_cast<const NamesPoints*>(part.get());
        const auto at = names ? names->point(name) : std::nullopt;
        if (at) return Camera::worldToScreen({at->x, at->y, 0}, eyeOf(object));
    }
    return {};
}

static Vec2 pointOfObject(Words words)
{
    const SceneObject* object = findByPath(words);
    Words name;
    if (!object) {
        const std::size_t gap = words.rfind(' ');
        // The whole words are tried as a path first, as names may contain blanks. In Board/Cell
        // 3,4 the last word then becomes the name of a point.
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

Vec2 findPoint(Words words)
{
    if (words.empty()) fail("a point is missing");
    if (const auto text = asQuoted(words)) return pointOfText(*text);
    const std::size_t comma = words.find(',');
    if (comma != words.npos) {
        const auto x = parseNumber<float>(words.substr(0, comma)), y = parseNumber<float>(words.substr(comma + 1));
        // Counted from the middle of the screen: 100,-50 on 800 x 600 gives 500,250.
        if (x && y) return Vec2(*x, *y) + Screen::size() / 2.f;
    }
    return pointOfObject(words);
}

int takePointer(Words& words)
{
    Words rest = words;
    const Words first = takeWord(rest);
    // The caller's words are shortened only if a pointer is named; for the mouse they stay whole.
    if (first == "right") return words = rest, secondPointerId;
    if (first != "finger") return mousePointer;
    const float finger = needNumber(takeWord(rest), "the finger");
    return words = rest, int(finger);
}

// ---- conditions

static bool compares(std::string_view found, std::string_view sign, std::string_view wanted)
{
    const auto a = parseNumber<double>(found), b = parseNumber<double>(wanted);
    // Numbers may differ by a millionth of the larger one, or of 1 if both are smaller, so 120
    // equals 120.0. Within that span < and > are both false.
    const bool isEqual =
        a && b ? std::abs(*a - *b) <= 1e-6 * std::max({1., std::abs(*a), std::abs(*b)}) : found == wanted;
    if (sign == "=") return isEqual;
    if (sign == "!=") return !isEqual;
    if (!a || !b) fail(fmt::format("'{}' and '{}' can't be compared", found, wanted));
    if (sign == "<=") return isEqual || *a < *b;
    if (sign == ">=") return isEqual || *a > *b;
    return !isEqual && (sign == "<" ? *a < *b : *a > *b);
}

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
    // An unknown name counts as an unmet condition, not as a failure, so a caller can ask again
    // once something reports it.
    if (!value) {
        std::string known;
        for (const std::string& each : reportedNames()) known += (known.empty() ? "" : ", ") + each;
        return fmt::format("nothing reports '{}'; reported are: {}", name, known.empty() ? "none" : known);
    }
    // Quotes allow a comparison with a value that is empty or has blanks at its ends.
    const auto quoted = asQuoted(wanted);
    if (compares(*value, condition.substr(sign, end - sign), quoted ? *quoted : std::string(wanted))) return "";
    return fmt::format("{} is {}", name, *value);
}

} // namespace engine::words
