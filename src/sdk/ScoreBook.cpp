/*
 * Keeps matches and money as a log that only grows, and works out scores and balance by reading it
 * from the start. pay() writes an entry as a negative purse, add() a score with its prize;
 * change() sums the purses and read() picks the scores. A match is paid before its score is added,
 * since takeLost() takes a payment with nothing played after it for a match that was left. The
 * readers throw on damage, and eachLine() then drops that line.
 */
#include "sdk/ScoreBook.hpp"
#include "engine/base/Utf8.hpp"
#include "engine/system/Files.hpp"
#include "engine/system/Json.hpp"
#include "sdk/StandIn.hpp"
#include <cmath>
#include <fstream>

namespace sdk {

using Json = nlohmann::ordered_json;

namespace {

constexpr const char *bookFile = "scores", *playedCall = "score", *sentCall = "sent", *paidCall = "entry",
                     *lostCall = "lost";
constexpr double highest = 1e9; // scores and sums beyond it are damage

double numberFrom(const Json& value)
{
    const double number = value.get<double>();
    // Written as a negation so that NaN, which fails the comparison, is refused too.
    if (!(std::abs(number) <= highest)) throw engine::Error("a number is out of range");
    return number;
}

// The prize isn't read back and stays empty here; change() takes it from the raw line.
BookedScore scoreFrom(const Json& line)
{
    BookedScore score;
    score.isSent = line.at("call") == sentCall;
    const double code = numberFrom(line.at("code"));
    // Checked before the cast, as a negative double has no defined value as an unsigned number.
    // The upper limit of 1e9 fits into 32 bits.
    if (code < 0) throw engine::Error("there is no such code");
    score.match = {line.at("title"), std::uint32_t(code), rulesFrom(line.at("rules"))};
    score.name = line.at("name");
    if (!engine::hasVisibleLetter(score.name)) throw engine::Error("nobody's score");
    score.score = numberFrom(line.at("score"));
    score.entry = entryFrom(line.at("entry"));
    if (line.contains("house")) {
        const Json& house = line["house"];
        score.house = {int(numberFrom(house.at("level"))), numberFrom(house.at("score"))};
    }
    return score;
}

// Damaged ones are skipped.
void eachLine(const std::function<void(const Json&)>& take)
{
    std::ifstream lines(ScoreBook::file());
    for (std::string line; std::getline(lines, line);) {
        // Covers take() as well: a callback must change nothing until all that can throw is done,
        // or half a line would count.
        try {
            take(engine::parseJson(line));
        } catch (const std::exception&) {
        }
    }
}

Json firstFields(const BookedScore::Match& match, const std::string& name)
{
    return {{"title", match.title}, {"code", match.code}, {"name", name}};
}

// Rounds, as cutting off would lose a cent: 0.29 * 100 is 28.999999999999996 and has to become 29.
std::int64_t centsOf(double cash) { return std::llround(cash * 100); }

} // namespace

Purse Purse::of(const MatchEntry& entry) { return {entry.points.value_or(0), centsOf(entry.cash.value_or(0))}; }

// A part that costs nothing isn't compared, so even a purse below zero can pay for a free match.
bool Purse::canPay(const MatchEntry& entry) const
{
    const Purse price = of(entry);
    return (price.points == 0 || price.points <= points) && (price.cents == 0 || price.cents <= cents);
}

// The number 60 and the text "60" give the same, so rules compare equal whichever way they are
// written.
std::string textOf(const Json& value) { return value.is_string() ? value.get<std::string>() : value.dump(); }

Tournament::Rules rulesFrom(const Json& object)
{
    if (!object.is_object()) throw engine::Error("rules are missing");
    Tournament::Rules rules;
    for (const auto& [rule, value] : object.items()) rules[rule] = textOf(value);
    return rules;
}

// A missing part stays unset, which isn't equal to a part of 0.
MatchEntry entryFrom(const Json& object)
{
    if (!object.is_object()) throw engine::Error("the entry is missing");
    MatchEntry entry;
    if (object.contains("points")) entry.points = int(numberFrom(object["points"]));
    if (object.contains("cash")) entry.cash = float(numberFrom(object["cash"]));
    if (entry.points.value_or(0) < 0 || entry.cash.value_or(0) < 0) throw engine::Error("an entry pays nobody");
    return entry;
}

// Missing parts count as 0. Negative ones are let through, since payments are booked that way.
Purse purseFrom(const Json& object)
{
    return {std::llround(numberFrom(object.value("points", Json(0)))),
            centsOf(numberFrom(object.value("cash", Json(0))))};
}

Json toJson(const MatchEntry& entry)
{
    Json object = Json::object();
    if (entry.points) object["points"] = *entry.points;
    if (entry.cash) object["cash"] = shortest(*entry.cash);
    return object;
}

static Json toJson(const Purse& change)
{
    Json object = Json::object();
    if (change.points) object["points"] = change.points;
    if (change.cents) object["cash"] = change.cents / 100.;
    return object;
}

std::filesystem::path ScoreBook::file() { return engine::dataFolder() / (std::string(bookFile) + ".jsonl"); }

std::vector<BookedScore> ScoreBook::read()
{
    std::vector<BookedScore> scores;
    eachLine([&](const Json& line) {
        if (line.contains("score")) scores.push_back(scoreFrom(line));
    });
    return scores;
}

Purse ScoreBook::change()
{
    Purse change;
    // With 60 cents paid and 1.00 won, the lines hold -0.6 and 1.0, which makes 40 cents.
    eachLine([&](const Json& line) {
        if (line.contains("purse")) change = change + purseFrom(line["purse"]);
    });
    return change;
}

Purse ScoreBook::takeLost()
{
    if (engine::FileLock::isHeld(file())) return {};
    Purse lost;
    eachLine([&](const Json& line) {
        // Each line but a friend's replaces what came before, so a payment is left only if nothing
        // was played after it. Its sign is turned: -0.6 gives 60 cents. A friend's score can come
        // in at any time and must not hide it.
        if (line.at("call") != sentCall) lost = line["call"] == paidCall ? -purseFrom(line.at("purse")) : Purse{};
    });
    // From now on the payment isn't the last line that counts, so the next call finds nothing. The
    // new line has no purse and leaves the balance as it is.
    if (lost != Purse{}) record(bookFile, lostCall, Json::object(), engine::Flush::AtOnce);
    return lost;
}

void ScoreBook::add(const BookedScore& score)
{
    Json line = firstFields(score.match, score.name);
    line.update({{"score", score.score}, {"entry", toJson(score.entry)}, {"rules", score.match.rules}});
    if (score.house) line["house"] = {{"level", score.house->level}, {"score", score.house->score}};
    if (score.prize != Purse{}) line["purse"] = toJson(score.prize);
    record(bookFile, score.isSent ? sentCall : playedCall, line, engine::Flush::AtOnce);
}

void ScoreBook::pay(const BookedScore::Match& match, const std::string& name, const Purse& price)
{
    Json line = firstFields(match, name);
    line["purse"] = toJson(-price);
    record(bookFile, paidCall, line, engine::Flush::AtOnce);
}

} // namespace sdk
