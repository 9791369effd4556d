/*
 * Plays whole matches through the tournament platform and checks what the match desk, the score
 * book and the log files make of them. A test usually opens a title, prepares a match line and
 * launches with a recording delegate; a few frames later the match has begun, a score ends it, and
 * after more frames the delegate hears the exit. Names, scores and purse movements are kept in the
 * test's data folder, so they outlast a reset of the world, and several tests use that reset as a
 * restart of the program.
 */
#include "Fixture.hpp"
#include "engine/base/Errors.hpp"
#include "engine/base/Random.hpp"
#include "sdk/HousePlayers.hpp"
#include "sdk/MatchDesk.hpp"

using sdk::MatchDesk;
using sdk::Tournament;
using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Pair;

namespace {

// Copies the match, its rules and two seeded random numbers while the match is running, because
// matchRules() is empty once it has ended. Both callbacks also ask the platform whether a match is
// in progress, so a call that comes before the flag has changed shows up in heard.
struct Player : Tournament::MatchDelegate {
    std::vector<float> dice;
    std::vector<std::string> heard;
    Tournament::Match match;
    Tournament::Rules rules;

    void OnMatchWillBegin(const Tournament::Match& begun) override
    {
        heard.push_back(Tournament::isMatchInProgress() ? "begin" : "begin too early");
        match = begun;
        rules = Tournament::matchRules();
        dice = {engine::Random::match().value(), engine::Random::match().value()};
    }
    void OnTourneyWillExit() override { heard.push_back(Tournament::isMatchInProgress() ? "exit too early" : "exit"); }
};

class TournamentTest : public SdkTest {
protected:
    Player player;
    MatchDesk& desk() { return MatchDesk::instance(); }

    // Plays one match to its end in the title that is open at the time. The first two frames let
    // the beginning reach the delegate, the last two let the exit reach it before another match is
    // launched.
    void play(const std::string& name, const std::string& match, int score)
    {
        desk().setPlayerName(name);
        desk().prepare(match);
        Tournament::launch(&player);
        frames(2);
        Tournament::reportScore(score);
        frames(2);
    }
};

TEST_F(TournamentTest, AMatchBeginsSeededAndEndsWithItsScore)
{
    desk().open("halvek");
    desk().prepare("seed=7 cash=0.6 RoundTime=60 TileRank=2");
    Tournament::launch(&player);
    EXPECT_TRUE(player.heard.empty()) << "the platform answers in a later frame";
    frames(2);
    EXPECT_EQ(player.match.IsCash, true);
    EXPECT_EQ(player.match.EntryCash, 0.6f);
    EXPECT_EQ(player.match.EntryPoints, std::nullopt);
    EXPECT_THAT(player.rules, ElementsAre(Pair("RoundTime", "60"), Pair("TileRank", "2")));
    // Nothing may draw from the match's generator before the delegate is called, or this first
    // number would no longer be that of a fresh generator with seed 7.
    EXPECT_EQ(player.dice.at(0), engine::Random(7).value());

    Tournament::reportScore(1284);
    Tournament::reportScore(9999); // nothing counts after the end
    frames(2);
    EXPECT_THAT(player.heard, ElementsAre("begin", "exit"));
    EXPECT_TRUE(Tournament::matchRules().empty());
    // The entry is booked in a line of its own, -0.6, before the score. It comes back as +0.6 with
    // the score because nobody else has played this match, so there is no winner yet.
    EXPECT_THAT(
        sent("scores"),
        ElementsAre(
            R"({"call":"entry","title":"halvek","code":7,"name":"Player","purse":{"cash":-0.6}})",
            R"({"call":"score","title":"halvek","code":7,"name":"Player","score":1284.0,"entry":{"cash":0.6},"rules":{"RoundTime":"60","TileRank":"2"},"purse":{"cash":0.6}})"));
}

TEST_F(TournamentTest, TheRivalIsTheBestWhoPlayedTheSameMatchUnderAnotherName)
{
    play("Ben", "seed=5 RoundTime=60", 100);
    EXPECT_FALSE(desk().result().rival);
    const auto bensDice = player.dice;
    play("Ada", "seed=5 RoundTime=60", 200);
    play("Eve", "seed=5 RoundTime=60", 180);
    play("Mira", "seed=5 RoundTime=180", 300); // another length: can't be compared
    EXPECT_FALSE(desk().result().rival);

    engine::resetWorld(); // the program starts again
    EXPECT_EQ(desk().playerName(), "Mira");
    play("Mira", "seed=5 RoundTime=60", 150);
    EXPECT_EQ(player.dice, bensDice);
    ASSERT_TRUE(desk().result().rival);
    // At 60 seconds the others have Ben 100, Ada 200 and Eve 180, and the best of them is the
    // rival. Mira's earlier 300 isn't her own result here, since it was played with a RoundTime of
    // 180.
    EXPECT_EQ(desk().result().rival->name, "Ada");
    EXPECT_EQ(desk().result().rival->score, 200);
    EXPECT_EQ(desk().result().own.score, 150);
}

TEST_F(TournamentTest, ATypedCodeBringsItsMatchBack)
{
    desk().open("halvek");
    play("Ben", "seed=482917 points=50 RoundTime=60", 100);
    desk().prepare("seed=1 RoundTime=300");
    for (const char* wrong : {"", "  ", "12a", "1234567", "-5"}) EXPECT_FALSE(desk().typeCode(wrong)) << wrong;
    // A refused code leaves the prepared match as it was: seed 1 is still there, filled up to six
    // digits and split in the middle.
    EXPECT_EQ(desk().codeText(), "000 001");
    EXPECT_TRUE(desk().typeCode(" 482 917"));
    EXPECT_EQ(desk().codeText(), "482 917");
    EXPECT_EQ(desk().rules["RoundTime"], "60");
    // The code brings back the 60 seconds in place of the prepared 300, but not the 50 points that
    // Ben paid: an entry has to be chosen anew.
    EXPECT_EQ(desk().entry, MatchDesk::Entry()) << "nobody has chosen to pay";
    desk().choose(desk().choices()[0], 0);
    EXPECT_EQ(desk().codeText(), "482 917") << "the minute was chosen already";
}

// As on a friend's machine, which has never heard of the match.
TEST_F(TournamentTest, ACodeNamesItsRulesInEveryTitle)
{
    for (const char* title : {"golf", "halvek", "sweeper", "rookdash", "marble", "oddwick"}) {
        desk().open(title);
        for (std::size_t row = 0; row < desk().choices().size(); row++)
            for (std::size_t option = 0; option < desk().choices()[row].options.size(); option++) {
                desk().choose(desk().choices()[row], option);
                const Tournament::Rules rules = desk().rules;
                const std::string code = desk().codeText();
                // The detour through another title makes the code, not what the desk still holds,
                // responsible for the rules. Nothing is played in this test, so no saved score
                // could supply them either.
                desk().open("tumbro"), desk().open(title);
                EXPECT_TRUE(desk().typeCode(code));
                EXPECT_EQ(desk().rules, rules) << title << ", " << code;
            }
    }
}

TEST_F(TournamentTest, ANewCodeDoesNotFollowFromTheLastMatch)
{
    desk().open("halvek");
    std::set<std::string> codes;
    for (int i = 0; i < 3; i++) {
        play("Player", "seed=7", 1);
        // Each of the three matches leaves the match generator in the same place, as they share
        // seed 7. A code drawn from it would be the same three times.
        desk().newCode();
        codes.insert(desk().codeText());
    }
    EXPECT_EQ(codes.size(), 3u);
}

TEST_F(TournamentTest, AFriendsScoreComesWithTheCode)
{
    desk().open("halvek");
    const std::string code = desk().codeText();
    // What follows the code must be a name and a score. Refused are a missing score, a missing
    // name, a score with a letter, below zero or too large, a seventh digit in the code, a name of
    // which nothing can be seen, and one that is too long.
    for (const char* wrong : {" Mira", " 1284", " Mira 12x", " Mira -5", " Mira 9999999999", "1 Mira 12", " \u200B 12",
                              " Somebody with a very long name 12"})
        EXPECT_FALSE(desk().typeCode(code + wrong)) << wrong;
    // Only the last word is the score, and its comma is dropped: "Mira 2 1,284" is the player
    // "Mira 2" with 1284.
    EXPECT_TRUE(desk().typeCode(code + " Mira 2 1,284"));
    ASSERT_TRUE(desk().rival());
    EXPECT_EQ(desk().rival()->name, "Mira 2");
    EXPECT_EQ(desk().rival()->score, 1284);
    EXPECT_FALSE(desk().compare()) << "nothing has been played yet";

    desk().begin();
    Tournament::reportScore(1300);
    EXPECT_EQ(desk().sentCode(), code + " Player 1300");
    EXPECT_TRUE(desk().typeCode(code + " Player 1301")); // both friends are nameless
    // Comparing works only now that there is an own score. The friend's name equals the player's,
    // so it is replaced with "Friend" instead of being taken for a second try, and the lead is
    // 1300 - 1301 = -1.
    EXPECT_TRUE(desk().compare());
    EXPECT_EQ(desk().result().rival->name, "Friend");
    EXPECT_EQ(desk().result().lead(), -1);
    EXPECT_TRUE(desk().typeCode(code + " Ben 800"));
    EXPECT_TRUE(desk().compare());
    EXPECT_EQ(desk().result().rival->name, "Ben") << "whose answer it is, not the best";
    // Among 1300, 1301 and 800 the best is still the first friend, although the result now shows
    // Ben.
    EXPECT_EQ(desk().best().name, "Friend");
}

TEST_F(TournamentTest, WhoeverPlaysAloneMeetsAHousePlayer)
{
    desk().open("halvek");
    // The level to be met next goes 1, 2, 3 with the two wins, and the loss with a score of 0
    // takes it back to 2.
    int level = 1;
    for (const int score : {999'999, 999'999, 0}) { // win, and the next one is better
        Tournament::launch(&player);
        // The house player is known as soon as the match is launched, before any frame has told
        // the delegate of its beginning.
        const auto rival = desk().rival();
        ASSERT_TRUE(rival);
        EXPECT_EQ(rival->name, "Computer");
        EXPECT_EQ(rival->level, level);
        frames(2);
        Tournament::reportScore(score);
        EXPECT_EQ(desk().result().rival->score, rival->score);
        frames(2);
        level += score > 0 ? 1 : -1;
    }

    // The level of a house player depends on the code, so codes are tried in steps of ten until
    // one has the highest level. Losing against that one must leave the next level at 2, not just
    // below the top.
    std::uint32_t master = 1;
    while (sdk::HousePlayers::levelOf(master) < sdk::HousePlayers::levels) master += 10;
    desk().typeCode(std::to_string(master));
    desk().begin();
    Tournament::reportScore(0);
    desk().newCode();
    EXPECT_EQ(desk().rival()->level, level) << "who loses against a master hasn't become one";
}

TEST_F(TournamentTest, TheFirstScoreCounts)
{
    play("Ben", "seed=5", 100);
    play("Ben", "seed=5", 70);
    // A second try under the same name is kept apart in again and doesn't replace the first score.
    EXPECT_EQ(desk().result().own.score, 100);
    EXPECT_EQ(desk().result().again, 70);
    play("Mira", "seed=5", 80);
    EXPECT_EQ(desk().result().rival->score, 100);
    EXPECT_EQ(desk().freeName(), "Player 2");
}

TEST_F(TournamentTest, ThePursePaysAndWins)
{
    desk().open("halvek");
    const sdk::Purse first = desk().purse();
    play("Ben", "seed=5 points=50", 100); // nobody has played it yet: nothing is decided
    EXPECT_EQ(desk().purse(), first);
    // One purse serves all names. Mira's 99 loses against Ben's 100, and her 50 points are gone.
    play("Mira", "seed=5 points=50", 99);
    EXPECT_EQ(desk().purse().points, first.points - 50);
    play("Ada", "seed=5 cash=0.6", 101);
    play("Ada", "seed=5 cash=0.6", 200); // only the first try is played for something
    // Ada's 101 beats the 100, which leaves 60 cents more than before she paid. Her 200 afterwards
    // moves nothing.
    EXPECT_EQ(desk().purse().cents, first.cents + 60);

    // The purse is worked out from the lines of this log, so an added line can empty it. The loss
    // is larger than what is left, and the purse then shows 0 instead of a negative number.
    std::ofstream(folder / "scores.jsonl", std::ios::app)
        << R"({"call":"score","title":"","code":1,"name":"X","score":1,"entry":{},"rules":{},"purse":{"points":-9999}})"
        << '\n';
    desk().open("golf");
    EXPECT_EQ(desk().purse().points, 0);
    EXPECT_TRUE(desk().typeCode("1"));
    desk().entry.points = 50;
    desk().open("golf");
    EXPECT_EQ(desk().entry, MatchDesk::Entry()) << "who has nothing plays free";
}

TEST_F(TournamentTest, WhoLeavesAMatchHasLostItsEntry)
{
    const auto begin = [&](const char* match) {
        desk().open("halvek");
        desk().prepare(match);
        Tournament::launch(&player);
        frames(2);
    };
    // A purse holds points first and cents second, so the cash=0.6 of a match line is 60 here. The
    // minus sign turns an entry into a loss that can be added.
    const sdk::Purse nothing, points{50, 0}, cash{0, 60};
    desk().open("halvek");
    const sdk::Purse first = desk().purse();
    begin("seed=5 points=50");
    Tournament::abortMatch();
    EXPECT_EQ(desk().purse(), first + -points);
    EXPECT_EQ(sdk::ScoreBook::takeLost(), points);
    begin("seed=5 cash=0.6");
    // The match ends here with neither a score nor an abort. Its entry line is already in the
    // folder, and that is how the loss can be told after the restart.
    engine::resetWorld(); // the program has ended
    EXPECT_EQ(sdk::ScoreBook::takeLost(), cash);
    EXPECT_EQ(sdk::ScoreBook::takeLost(), nothing) << "it is told once";
    // Neither match moves the purse: the first has no entry, and the 9999 points of the second
    // aren't taken.
    for (const char* costsNothing : {"seed=5", "seed=5 points=9999"}) begin(costsNothing);
    EXPECT_EQ(desk().purse(), first + -points + -cash);
    begin("seed=5 points=50");
    EXPECT_EQ(sdk::ScoreBook::takeLost(), nothing) << "another window sees that it is still being played";
    Tournament::reportScore(1);
    EXPECT_EQ(sdk::ScoreBook::takeLost(), nothing) << "it was played to its end";
}

TEST_F(TournamentTest, EachTitleOffersWhatItsRulesKnow)
{
    desk().open("golf");
    EXPECT_EQ(desk().entry, MatchDesk::Entry()); // a first match is free
    EXPECT_THAT(desk().rules, ElementsAre(Pair("CourseDifficulty", "2"), Pair("RoundTime", "180")));
    ASSERT_EQ(desk().choices().size(), 2u);
    // An option pairs its label with the value of the rule in seconds: "3:00" is 180, the value
    // golf opens with.
    EXPECT_THAT(desk().choices()[0].options, ElementsAre(Pair("1:00", "60"), Pair("3:00", "180"), Pair("5:00", "300")));
    desk().open("marble");
    EXPECT_TRUE(desk().rules.empty());
}

TEST_F(TournamentTest, AnAbortedMatchLeavesNoScore)
{
    Tournament::launch(&player);
    frames(2);
    Tournament::abortMatch();
    EXPECT_FALSE(Tournament::isMatchInProgress());
    frames(2);
    EXPECT_THAT(player.heard, ElementsAre("begin", "exit"));
    // The match was free, so there isn't even an entry line; a paid one would have left that
    // behind.
    EXPECT_TRUE(sent("scores").empty());
}

TEST_F(TournamentTest, APlayersNameCanBeSeen)
{
    desk().setPlayerName(" Mira ");
    // Names made of nothing but blanks or invisible characters are ignored and the last good one
    // stays. From that one the outer spaces are cut.
    for (const char* nobody : {"", "  ", "\u200B\u00A0", "\u3164"}) desk().setPlayerName(nobody);
    EXPECT_EQ(desk().playerName(), "Mira");

    // A directory in the file's place can't be read by any user, whereas missing permissions
    // wouldn't stop a superuser.
    std::filesystem::remove(folder / "player.json");
    std::filesystem::create_directory(folder / "player.json"); // can't be read
    engine::resetWorld();
    EXPECT_EQ(desk().playerName(), MatchDesk::nobody);
}

TEST_F(TournamentTest, AWrongMatchLineSaysWhy)
{
    const std::pair<const char*, const char*> cases[] = {
        {"seed", "name=value"}, {"seed=x7", "'x7'"}, {"cash=-1", "'-1'"}, {"cash=1 points=2", "not both"}};
    for (const auto& [line, reason] : cases) {
        // The lambda gets a variable of its own because not every compiler lets it capture a
        // structured binding.
        const auto prepare = [&, words = line] { desk().prepare(words); };
        EXPECT_THAT(prepare, testing::ThrowsMessage<engine::ArgumentError>(HasSubstr(reason)));
    }
}

TEST_F(TournamentTest, DamagedScoresAreSkipped)
{
    play("Ben", "seed=5", 100);
    // The lines are damaged in different ways: missing fields, a number as name, a negative entry,
    // a word for points, no JSON at all, and 100,000 open brackets, which could exhaust the stack
    // of a reader that recurses. The last one has no line break, so the next score would be glued
    // to it if the writer didn't see to that.
    std::ofstream(folder / "scores.jsonl", std::ios::app) << R"({"title":"","code":5}
{"title":"","code":5,"name":7,"score":1,"entry":{},"rules":{}}
{"call":"score","title":"","code":5,"name":"Eve","score":1,"entry":{"points":-50},"rules":{}}
{"call":"entry","purse":{"points":"all"}}
nonsense
)" << std::string(100'000, '[') << R"(
{"ti)";
    play("Mira", "seed=5", 200);
    ASSERT_TRUE(desk().result().rival);
    EXPECT_EQ(desk().result().rival->name, "Ben");
    play("Ann", "seed=5", 300);
    EXPECT_EQ(desk().result().rival->name, "Mira"); // the half line took nothing with it
}

} // namespace
