#include "sdk/MatchDesk.hpp"
#include "engine/base/Errors.hpp"
#include "engine/base/Log.hpp"
#include "engine/base/Utf8.hpp"
#include "engine/scene/World.hpp"
#include "engine/system/Files.hpp"
#include "engine/system/Json.hpp"
#include "sdk/StandIn.hpp"
#include <fstream>

namespace sdk {

using Json = nlohmann::ordered_json;
using engine::ArgumentError;

namespace {

constexpr const char *scoreFile = "scores", *playerFile = "player.json", *offersFile = "content/matches.json";
constexpr std::uint32_t firstCode = 100'000, endOfCodes = 1'000'000; // six digits

std::unique_ptr<MatchDesk>& only()
{
    static std::unique_ptr<MatchDesk> desk;
    return desk;
}
const bool clearsUp = (engine::atReset([] { only().reset(); }), true);

std::string textOf(const Json& value) { return value.is_string() ? value.get<std::string>() : value.dump(); }

Tournament::Rules rulesFrom(const Json& object)
{
    Tournament::Rules rules;
    for (const auto& [rule, value] : object.items()) rules[rule] = textOf(value);
    return rules;
}
MatchDesk::Entry entryFrom(const Json& object)
{
    MatchDesk::Entry entry;
    if (object.contains("points")) entry.points = object["points"].get<int>();
    if (object.contains("cash")) entry.cash = object["cash"].get<float>();
    return entry;
}
Json toJson(const MatchDesk::Entry& entry)
{
    Json object = Json::object();
    if (entry.points) object["points"] = *entry.points;
    if (entry.cash) object["cash"] = shortest(*entry.cash);
    return object;
}

// The last match of this title and code that suits; damaged lines are skipped.
template <class Suits> Json lastScore(const std::string& title, std::uint32_t code, Suits suits)
{
    Json found;
    std::ifstream file(engine::dataFolder() / (std::string(scoreFile) + ".jsonl"));
    for (std::string line; std::getline(file, line);) {
        try {
            Json score = engine::parseJson(line);
            const bool isWhole = score.at("name").is_string() && score.at("score").is_number() &&
                                 score.at("entry").is_object() && score.at("rules").is_object();
            if (isWhole && score.at("title") == title && score.at("code") == code && suits(score))
                found = std::move(score);
        } catch (const std::exception&) {
        }
    }
    return found;
}

} // namespace

MatchDesk& MatchDesk::instance()
{
    if (!only()) only().reset(new MatchDesk);
    return *only();
}

MatchDesk::MatchDesk()
{
    loadPlayer();
    newCode();
}

void MatchDesk::loadPlayer()
{
    const auto file = engine::dataFolder() / playerFile;
    std::error_code unknown;
    if (!std::filesystem::exists(file, unknown) && !unknown) return; // the first start
    try {
        player = engine::parseJson(engine::readFile(file)).at("name").get<std::string>();
    } catch (const std::exception& error) {
        engine::Log::warning("{}: the player's name is lost: {}", file.string(), error.what());
    }
}

void MatchDesk::setPlayerName(std::string_view name)
{
    if (!engine::hasVisibleLetter(name)) return;
    const auto first = name.find_first_not_of(' ');
    const std::string_view trimmed = name.substr(first, name.find_last_not_of(' ') + 1 - first);
    if (trimmed == player) return;
    player = trimmed;
    std::string error;
    const std::string text = Json{{"name", player}}.dump(-1, ' ', false, Json::error_handler_t::replace);
    if (!engine::writeAtomically(engine::dataFolder() / playerFile, text, &error))
        engine::Log::warning("the player's name isn't kept: {}", error);
}

// ---- what is offered

void MatchDesk::open(const std::string& newTitle)
{
    if (newTitle == title && !offeredEntries.empty()) return;
    title = newTitle;
    offeredEntries = {{}};
    offeredChoices.clear();
    const Entry preparedEntry = entry;
    const Tournament::Rules preparedRules = rules;
    entry = {}, rules.clear();
    try {
        load(title);
    } catch (const std::exception& error) {
        engine::Log::error("{}, title '{}': {}", offersFile, title, error.what());
    }
    if (isPrepared) entry = preparedEntry, rules = preparedRules;
}

void MatchDesk::load(const std::string& word)
{
    const Json all = engine::parseJson(engine::readFile(engine::assetPath(offersFile)));
    const Json& offer = all.at("titles").contains(word) ? all["titles"][word] : all.at("others");
    const Json& choices = all.at("choices");

    std::vector<Entry> entries;
    for (const Json& each : all.at("entries")) entries.push_back(entryFrom(each));
    offeredEntries = std::move(entries);
    entry = offeredEntries.at(all.at("chosenEntry"));
    if (offer.contains("rules")) rules = rulesFrom(offer["rules"]);
    for (const std::string name : offer.at("choices")) {
        const Json& from = choices.at(name);
        Choice choice{from.at("rule"), from.at("label"), from.at("icon"), {}};
        for (const auto& [label, value] : from.at("options").items()) choice.options.emplace_back(label, textOf(value));
        rules[choice.rule] = textOf(from["options"].at(from.at("chosen").get<std::string>()));
        offeredChoices.push_back(std::move(choice));
    }
}

// ---- codes

std::string MatchDesk::codeText() const
{
    std::string text = fmt::format("{:06}", matchCode);
    for (int at = int(text.size()) - 3; at > 0; at -= 3) text.insert(std::size_t(at), 1, ' ');
    return text;
}

// Outside a match nobody else is bound to the match stream, and play scripts can set what it gives.
void MatchDesk::newCode() { matchCode = std::uint32_t(engine::Random::match().range(int(firstCode), int(endOfCodes))); }

bool MatchDesk::typeCode(std::string_view text)
{
    std::uint32_t typed = 0;
    bool hasDigits = false;
    for (const char c : text) {
        if (c == ' ') continue;
        if (c < '0' || c > '9' || typed >= endOfCodes / 10) return false;
        typed = typed * 10 + std::uint32_t(c - '0');
        hasDigits = true;
    }
    if (!hasDigits) return false;
    matchCode = typed;
    const auto suits = [](const Json& score) { return entryFrom(score.at("entry")), true; }; // throws if it is damaged
    if (const Json last = lastScore(title, matchCode, suits); last.is_object()) {
        entry = entryFrom(last.at("entry"));
        rules = rulesFrom(last.at("rules"));
    }
    return true;
}

void MatchDesk::prepare(std::string_view words)
{
    Entry newEntry;
    Tournament::Rules newRules;
    std::uint32_t newCode = matchCode;
    for (const auto& [name, value] : settingsIn(words)) {
        if (name == "seed")
            newCode = std::uint32_t(wholeNumberIn(value));
        else if (name == "cash")
            newEntry.cash = float(numberIn(value));
        else if (name == "points")
            newEntry.points = wholeNumberIn(value);
        else
            newRules[name] = value;
    }
    if (newEntry.cash && newEntry.points) throw ArgumentError("a match is entered with cash or with points, not both");
    entry = newEntry, rules = std::move(newRules), matchCode = newCode;
    isPrepared = true;
}

// ---- the match

void MatchDesk::begin()
{
    if (isMatchRunning) return;
    isMatchRunning = true;
    isPrepared = false, isPlayed = true;
    record("tournament", "begin",
           {{"title", title}, {"code", matchCode}, {"player", player}, {"entry", toJson(entry)}, {"rules", rules}});
    engine::Random& dice = engine::Random::match();
    if (!soloDice) soloDice = dice.state();
    dice.setSeed(matchCode);
    if (matchDelegate) matchDelegate->OnMatchWillBegin({bool(entry.cash), entry.cash, entry.points});
}

std::optional<MatchDesk::Score> MatchDesk::findRival() const
{
    const Json last = lastScore(title, matchCode, [&](const Json& score) {
        return score.at("name") != player && rulesFrom(score.at("rules")) == rules;
    });
    if (!last.is_object()) return {};
    return Score{last["name"], last["score"]};
}

void MatchDesk::finish(double score)
{
    if (!isMatchRunning) return;
    isMatchRunning = false;
    lastResult = {{player, score}, findRival()};
    record(scoreFile, "score",
           {{"title", title},
            {"code", matchCode},
            {"name", player},
            {"score", score},
            {"entry", toJson(entry)},
            {"rules", rules}},
           engine::Flush::AtOnce);
    if (engine::hasScene(resultScene))
        engine::loadScene(resultScene);
    else
        later(0, [] { instance().leave(); });
}

void MatchDesk::leave()
{
    isMatchRunning = false;
    record("tournament", "exit", Json::object());
    // Solo rounds draw from the same stream, but mustn't repeat what follows on a match.
    if (soloDice) engine::Random::match().setState(*std::exchange(soloDice, {}));
    if (matchDelegate) matchDelegate->OnTourneyWillExit();
}

} // namespace sdk
