/*
 * Runs the matches of one player around a code, which seeds the dice, decides on the house player
 * and, with its last digit, stands for the rules. A match goes from open() through choose() or
 * typeCode() to begin(), finish() and leave(). The score book is the memory behind it: first
 * tries, rivals, the purse and the next level are worked out from it anew when they are needed.
 * The dice of solo rounds are set aside in begin() and put back by leave() or newCode().
 */
#include "sdk/MatchDesk.hpp"
#include "engine/base/Errors.hpp"
#include "engine/base/Log.hpp"
#include "engine/base/Numbers.hpp"
#include "engine/base/Utf8.hpp"
#include "engine/scene/World.hpp"
#include "engine/system/Files.hpp"
#include "engine/system/Json.hpp"
#include "sdk/HousePlayers.hpp"
#include "sdk/StandIn.hpp"
#include <algorithm>
#include <cmath>

namespace sdk {

using Json = nlohmann::ordered_json;
using engine::ArgumentError;

namespace {

constexpr const char* playerFile = "player.json";
// Codes are drawn from the first up to, but not including, the end.
constexpr std::uint32_t firstCode = 100'000, endOfCodes = 1'000'000; // six digits

std::unique_ptr<MatchDesk>& only()
{
    static std::unique_ptr<MatchDesk> desk;
    return desk;
}
// The next instance() then builds a new desk, which reads the player's name from the file again.
const engine::AtReset clearsUp([] { only().reset(); });

// Rounds both before subtracting, so that the lead agrees with the whole numbers in a sent code:
// 1284.4 against 1283.6 is a draw.
int leadOf(double own, double rival) { return int(std::lround(own) - std::lround(rival)); }
bool isDigit(char c) { return c >= '0' && c <= '9'; }

// Whoever has played a match twice is known by the first score.
const BookedScore* firstScore(const std::vector<BookedScore>& book, const BookedScore::Match& match,
                              const std::string& name)
{
    for (const BookedScore& score : book)
        if (score.match == match && score.name == name) return &score;
    return nullptr;
}

// "Mira 1,284"
std::optional<MatchDesk::Score> scoreIn(std::string_view text)
{
    // Nine digits fit into an int whatever they are; with ten std::stoi could throw.
    constexpr std::size_t mostDigits = 9;
    // The last space is the cut, so names may have spaces themselves: "Mira B 1,284" gives "Mira
    // B" and 1284.
    const std::size_t cut = text.rfind(' ');
    if (cut == text.npos) return {};
    const std::string_view name = engine::trimmed(text.substr(0, cut));
    std::string digits(text.substr(cut + 1));
    std::erase(digits, ',');
    const bool isNumber = !digits.empty() && digits.size() <= mostDigits && std::ranges::all_of(digits, isDigit);
    if (!isNumber || !engine::hasVisibleLetter(name) || engine::countLetters(name) > MatchDesk::longestName) return {};
    return MatchDesk::Score{std::string(name), double(std::stoi(digits))};
}

struct TypedCode {
    std::uint32_t code = 0;
    std::optional<MatchDesk::Score> score;
};
std::optional<TypedCode> readCode(std::string_view text)
{
    constexpr int codeLength = 6;
    TypedCode typed;
    int digits = 0;
    std::size_t at = 0;
    // Spaces may stand anywhere between the digits, and fewer than six will do: "42 Mira 7" is
    // code 42 with a score.
    for (; at < text.size() && digits < codeLength && (isDigit(text[at]) || text[at] == ' '); at++)
        if (text[at] != ' ') typed.code = typed.code * 10 + std::uint32_t(text[at] - '0'), digits++;
    // A seventh digit right after the sixth makes the text no code at all, rather than a shortened
    // one.
    if (digits == 0 || (at < text.size() && isDigit(text[at]))) return {};
    const std::string_view rest = engine::trimmed(text.substr(at));
    typed.score = scoreIn(rest);
    // What follows the code must be a name and a score, or the whole text is refused.
    if (!rest.empty() && !typed.score) return {};
    return typed;
}

} // namespace

MatchDesk& MatchDesk::instance()
{
    if (!only()) only().reset(new MatchDesk);
    return *only();
}

MatchDesk::MatchDesk()
{
    // Comes first, because newCode() makes the owner the current player.
    loadPlayer();
    newCode();
}

void MatchDesk::loadPlayer()
{
    const auto file = engine::dataFolder() / playerFile;
    std::error_code unknown;
    // If it can't be told whether the file exists, go on and read it, so that trouble is logged
    // and not taken for a first start.
    if (!std::filesystem::exists(file, unknown) && !unknown) return; // the first start
    try {
        owner = engine::parseJson(engine::readFile(file)).at("name").get<std::string>();
    } catch (const std::exception& error) {
        engine::Log::warning("{}: the player's name is lost: {}", file.string(), error.what());
    }
}

void MatchDesk::setPlayerName(std::string_view name)
{
    name = engine::trimmed(name);
    if (!engine::hasVisibleLetter(name) || name == player) return;
    owner = player = name;
    std::string error;
    // Bytes that aren't valid UTF-8 are replaced; by default dump() would throw on them.
    const std::string text = Json{{"name", owner}}.dump(-1, ' ', false, Json::error_handler_t::replace);
    if (!engine::writeAtomically(engine::dataFolder() / playerFile, text, &error))
        engine::Log::warning("the player's name isn't kept: {}", error);
}

void MatchDesk::handOver(std::string_view name)
{
    // The owner stays who he was: a guest plays free and wins no prize, and newCode() gives the
    // desk back to the owner.
    player = engine::trimmed(name);
    entry = {};
}

// A friend's may have the same name.
const BookedScore* MatchDesk::ownIn(const std::vector<BookedScore>& book) const
{
    const auto first = std::ranges::find_if(book, [&](const BookedScore& score) {
        return !score.isSent && score.match == match() && score.name == player;
    });
    return first == book.end() ? nullptr : &*first;
}

std::string MatchDesk::freeName() const
{
    const std::vector<BookedScore> book = ScoreBook::read();
    // Ends at the first number that nobody in the book has for this match.
    for (int number = 2;; number++) {
        std::string name = fmt::format("{} {}", nobody, number);
        if (!firstScore(book, match(), name)) return name;
    }
}

// ---- what is offered

void MatchDesk::open(const std::string& newTitle)
{
    // The same title again keeps its code and rules; just the entry is checked, as the purse may
    // have changed.
    if (newTitle == title) return fitEntry();
    title = newTitle;
    offer = MatchOffer::of(title);
    // What prepare() has set stays as it is until begin().
    if (isPrepared) return;
    // The rules must be set before fitCode(), which takes the last digit from them.
    entry = offer.entry, rules = offer.rules;
    fitEntry();
    fitCode();
}

// Who can't pay plays free. Scripts may ask for any match.
void MatchDesk::fitEntry()
{
    if (!isPrepared && !purse().canPay(entry)) entry = {};
}

// ---- codes

std::string MatchDesk::codeText() const
{
    std::string text = fmt::format("{:06}", matchCode);
    // Puts a space before every third digit from the right: 42 is filled up to "000042" and
    // becomes "000 042".
    for (int at = int(text.size()) - 3; at > 0; at -= 3) text.insert(std::size_t(at), 1, ' ');
    return text;
}

std::optional<double> MatchDesk::firstTry() const
{
    const std::vector<BookedScore> book = ScoreBook::read();
    const BookedScore* own = ownIn(book);
    return own ? std::optional(own->score) : std::nullopt;
}

std::string MatchDesk::sentCode() const
{
    // -1 stands for no first try, so a score of 0 is still sent along.
    const long score = std::lround(firstTry().value_or(-1));
    return score < 0 ? codeText() : fmt::format("{} {} {}", codeText(), player, score);
}

// Outside a match nobody else is bound to the match stream, and play scripts can set what it gives.
void MatchDesk::newCode()
{
    // Must come before the draw, or the new code would follow from the seed of the last match.
    putDiceBack();
    player = owner;
    matchCode = std::uint32_t(engine::Random::match().range(int(firstCode), int(endOfCodes)));
    fitCode();
}

// Solo rounds and new codes draw from the stream of the matches, too, but mustn't follow from the last one's code.
void MatchDesk::putDiceBack()
{
    // Empties soloDice as well, so a second call does nothing and the next begin() saves the state
    // afresh.
    if (soloDice) engine::Random::match().setState(*std::exchange(soloDice, {}));
}

// The next one whose house player is as strong as it should be, for the rules that are chosen.
void MatchDesk::fitCode()
{
    constexpr std::uint32_t step = 10; // the last digit stands for the rules
    const int level = nextLevel();
    // Steps of ten keep the last digit and change the part that levelOf() looks at. Past the end
    // it goes on from the first code: 999,995 is followed by 100,000.
    while (HousePlayers::levelOf(matchCode) != level)
        matchCode = matchCode + step < endOfCodes ? matchCode + step : firstCode;
    const std::optional<int> chosen = offer.variantOf(rules);
    // Variant 0 has digit 1: with three variants, 123,455 stands for variant 1 and becomes 123,453
    // for variant 2. The strength stays, as the tens don't change; that holds for up to nine
    // variants. A digit that already fits is kept.
    if (chosen && *chosen != variantOfCode()) matchCode = matchCode / step * step + 1 + std::uint32_t(*chosen);
}

// Win, and the next one is better. A typed code may bring anyone: to lose against a master shows nothing.
int MatchDesk::nextLevel() const
{
    int level = 1;
    for (const BookedScore& score : ScoreBook::read()) {
        if (!score.house || score.name != player || score.match.title != title) continue;
        const int lead = leadOf(score.score, score.house->score);
        // Beating level 3 leads to at least 4, and losing to 4 to at most 3; a draw changes
        // nothing. Later rounds correct earlier ones, so the order of the book matters.
        if (lead > 0) level = std::max(level, score.house->level + 1);
        if (lead < 0) level = std::min(level, score.house->level - 1);
    }
    // A loss to level 1 gives 0 and a win over the highest gives one too many.
    return std::clamp(level, 1, HousePlayers::levels);
}

// A typed code may end in any digit.
int MatchDesk::variantOfCode() const
{
    const int count = offer.variants();
    // Digit 1 is variant 0, and digit 0 wraps to the end: with three variants (0 + 3 - 1) % 3 = 2.
    // Adding count - 1 instead of taking 1 away keeps the unsigned sum from wrapping below zero.
    // There must be at least one variant.
    return int(matchCode % 10 + std::uint32_t(count) - 1) % count;
}

void MatchDesk::choose(const Choice& choice, std::size_t option)
{
    const std::string& value = choice.options.at(option).second;
    // Choosing the same option again leaves the code alone.
    if (std::exchange(rules[choice.rule], value) != value) fitCode();
}

bool MatchDesk::typeCode(std::string_view text)
{
    const std::optional<TypedCode> typed = readCode(text);
    if (!typed) return false;
    // Taken as typed, without fitCode(), since friends must end up with the same code.
    matchCode = typed->code;
    const std::vector<BookedScore> book = ScoreBook::read();
    // If the code was played before, the rules of the latest round count and not the last digit.
    const auto last = std::find_if(book.rbegin(), book.rend(), [&](const BookedScore& score) {
        return score.match.title == title && score.match.code == matchCode;
    });
    if (last != book.rend())
        rules = last->match.rules;
    else if (!offer.choices.empty())
        rules = offer.rulesOf(variantOfCode());
    // Comes after the rules are set, because they are part of the match that the score is booked
    // under.
    if (typed->score) bookFriend(*typed->score);
    return true;
}

// Two machines may know their players by the same name.
void MatchDesk::bookFriend(Score score) const
{
    const std::vector<BookedScore> book = ScoreBook::read();
    // Looks at the name as it is at the time of the call, so it serves before and after the
    // renaming.
    const auto isBooked = [&] {
        const BookedScore* known = firstScore(book, match(), score.name);
        return known && known->score == score.score;
    };
    // Players who type in their own sent code end here, as their score is already known; a
    // different score under their name goes to "Friend".
    if (isBooked()) return;
    if (score.name == player) score.name = "Friend";
    if (!isBooked()) ScoreBook::add({.match = match(), .name = score.name, .score = score.score, .isSent = true});
}

void MatchDesk::prepare(std::string_view words)
{
    // Gathered apart and taken over at the end, so that words that throw leave the desk as it was.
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
    // A second call during the match would start the dice again from the seed.
    if (isMatchRunning) return;
    isMatchRunning = true;
    isPrepared = false, isPlayed = true;
    record("tournament", "begin",
           {{"title", title}, {"code", matchCode}, {"player", player}, {"entry", toJson(entry)}, {"rules", rules}});
    engine::Random& dice = engine::Random::match();
    // When a match is repeated without leave(), the stream still runs on the match's seed, so the
    // state saved first must be kept.
    if (!soloDice) soloDice = dice.state();
    dice.setSeed(matchCode);
    payEntry();
    if (matchDelegate) matchDelegate->OnMatchWillBegin({bool(entry.cash), entry.cash, entry.points});
}

std::optional<MatchDesk::Score> MatchDesk::bestIn(const std::vector<BookedScore>& book,
                                                  const std::string& without) const
{
    std::optional<Score> best;
    // Comparing the addresses admits just the first score of each name, so a better second try
    // doesn't count. Among equals the one booked first stays.
    for (const BookedScore& each : book)
        if (each.match == match() && each.name != without && (!best || each.score > best->score) &&
            &each == firstScore(book, match(), each.name))
            best = Score{each.name, each.score};
    return best;
}
MatchDesk::Score MatchDesk::best() const { return bestIn(ScoreBook::read(), {}).value_or(lastResult.own); }

std::optional<MatchDesk::Score> MatchDesk::rivalIn(const std::vector<BookedScore>& book) const
{
    // People come before the house, even if their scores are lower.
    if (const auto best = bestIn(book, player)) return best;
    const std::optional<double> house = HousePlayers::scoreFor(title, rules, matchCode);
    if (!house) return {};
    // The level marks the rival as a house player; finish() goes by it.
    return Score{HousePlayers::name, *house, HousePlayers::levelOf(matchCode)};
}
std::optional<MatchDesk::Score> MatchDesk::rival() const { return rivalIn(ScoreBook::read()); }

// To be asked only where there is a rival.
int MatchDesk::Result::lead() const { return leadOf(own.score, rival->score); }

Purse MatchDesk::purse() const
{
    // What the offer starts with plus all changes in the book; no balance is stored here.
    const Purse all = offer.purse + ScoreBook::change();
    constexpr std::int64_t most = 999'999'999; // that it has room for
    return {std::clamp<std::int64_t>(all.points, 0, most), std::clamp<std::int64_t>(all.cents, 0, most)};
}

// Only the first try is played for something.
void MatchDesk::payEntry()
{
    // Cleared first, so that a free or repeated match leaves nothing for prizeFor() to give back.
    paid = {};
    const Purse price = Purse::of(entry);
    if (price == Purse{} || !purse().canPay(entry) || ownIn(ScoreBook::read())) return;
    ScoreBook::pay(match(), player, price);
    paid = price;
    // Holds a lock on the book's file from the payment until endMatch().
    paidMatch.emplace(ScoreBook::file(), engine::FileLock::For::Many);
}

void MatchDesk::endMatch()
{
    isMatchRunning = false;
    paidMatch.reset();
}

// The winner takes both entries; where nothing is decided, everybody gets his own back.
Purse MatchDesk::prizeFor(const Result& result) const
{
    // No rival, a draw and a repeated match all count as undecided. For a repeat nothing was paid,
    // so nothing comes back.
    const int lead = result.rival && !result.again ? result.lead() : 0;
    if (lead == 0) return paid;
    if (lead < 0 || player != owner) return {};
    // An entry of 50 points brings 100, which is 50 more than before; a free match brings the
    // offer's own prize.
    return entry == Entry{} ? offer.freePrize : paid + paid;
}

void MatchDesk::finish(double score)
{
    if (!isMatchRunning) return;
    endMatch();
    BookedScore booked{.match = match(), .name = player, .score = score, .entry = entry};
    // Read before the new score is added, or ownIn() would take this round for an earlier try.
    const std::vector<BookedScore> book = ScoreBook::read();
    lastResult = Result();
    lastResult.own = Score{player, score};
    lastResult.rival = rivalIn(book);
    if (const BookedScore* first = ownIn(book)) {
        // A repeat is compared by the first score, while the new one is shown beside it and still
        // booked.
        lastResult.own.score = first->score;
        lastResult.again = score;
    } else if (const auto& rival = lastResult.rival; rival && rival->level) {
        // Noted for first tries alone, so repeats don't move nextLevel().
        booked.house = {rival->level, rival->score};
    }
    booked.prize = prizeFor(lastResult);
    // With 50 points paid, a win gives +50, a draw 0 and a loss -50.
    lastResult.change = booked.prize + -paid;
    ScoreBook::add(booked);
    // After the booking, since the purse is counted from the book.
    fitEntry();
    showResult();
}

bool MatchDesk::compare()
{
    const std::vector<BookedScore> book = ScoreBook::read();
    const BookedScore* own = ownIn(book);
    if (!own) return false;
    lastResult = Result();
    lastResult.own = Score{player, own->score};
    // Searched from the end, so the friend's score booked last is shown; without one it is the
    // usual rival. Nothing is paid or booked here.
    const auto last = std::find_if(book.rbegin(), book.rend(),
                                   [&](const BookedScore& score) { return score.isSent && score.match == match(); });
    lastResult.rival = last != book.rend() ? Score{last->name, last->score} : rivalIn(book);
    showResult();
    return true;
}

void MatchDesk::showResult()
{
    if (engine::hasScene(resultScene))
        engine::loadScene(resultScene);
    else
        later(0, [] { instance().leave(); });
}

void MatchDesk::leave()
{
    // Also ends a match that is still running; its entry stays paid, as no prize is booked here.
    endMatch();
    record("tournament", "exit", Json::object());
    // Before the delegate is told, so that whatever it starts draws from the solo stream again.
    putDiceBack();
    if (matchDelegate) matchDelegate->OnTourneyWillExit();
}

} // namespace sdk
