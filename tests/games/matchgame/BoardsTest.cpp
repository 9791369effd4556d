// The content file, and what goals and layouts say.
#include "core/helpers/Tools.hpp"
#include "engine/scene/World.hpp"
#include "engine/system/Files.hpp"
#include "games/match3/board/MatchBoards.hpp"
#include "games/match3/board/MatchGameSolver.hpp"
#include "games/match3/goals/MatchGoalInstance.hpp"
#include "games/match3/matchgame/MatchGameSession.hpp"
#include <fstream>
#include <gmock/gmock.h>
#include <nlohmann/json.hpp>

using testing::HasSubstr;
using Board = std::vector<std::string>;
using PowerupType = MatchShapeModel::PowerupType;

namespace {

TEST(MatchBoardsTest, TheContentFileHoldsWhatTheTitlesAskFor)
{
    // Built without a path, so it reads the game's own content, while the fault test below hands
    // the constructor a file of its own.
    MatchBoards boards;
    EXPECT_EQ(boards.catalog("boardCatalog").layouts.size(), 16u);
    for (const char* name : {"boardCatalog", "easyCatalog", "tourneyCatalog"})
        for (const MatchGameBoardLayout* layout : boards.catalog(name).layouts) {
            EXPECT_TRUE(layout->firstGoal()) << layout->name;
            EXPECT_LE(layout->width, 10) << layout->name;
        }
}

// A board that addBoard must turn down, with its overlays and a piece of the message that says
// why. Boards and overlays are lists of rows with one letter for each cell.
struct Refused {
    Board board, overlays;
    const char* reason;
};

TEST(MatchBoardsTest, BoardsThatCantBePlayedAreRefused)
{
    const Refused cases[] = {
        {{"..", "..."}, {}, "differ in length"},     {{"..........."}, {}, "1 to 10 columns"},
        {{"?."}, {}, "no tile has the letter '?'"},  {{"x.", ".."}, {}, "stands on nothing"},
        {{"...", "A*."}, {}, "has no room"},         {{"**-", "A*."}, {"...", "o.."}, "no bubble can lie"},
        {{"*.."}, {}, "no big tile reaches"},        {{"..."}, {"...", "..."}, "differ from the board"},
        {Board(13, "........"), {}, "too many rows"}};
    // One object takes the refused boards and then the good one at the end, so a refusal must
    // leave it fit for further use.
    MatchBoards boards;
    for (const Refused& refused : cases) {
        try {
            boards.addBoard(refused.board, {}, refused.overlays);
            // ADD_FAILURE doesn't leave the test, so a single run names each board that was
            // wrongly taken. An exception of another type than invalid_argument isn't caught here
            // and fails the test.
            ADD_FAILURE() << "taken: " << refused.reason;
        } catch (const std::invalid_argument& error) {
            // The reason is compared as well, since a board turned down for some other fault would
            // hide that its own check is gone.
            EXPECT_THAT(error.what(), HasSubstr(refused.reason));
        }
    }
    // This one has what the refused boards lacked: A has asterisks above and beside it to spread
    // over, and the upper x stands on another x.
    EXPECT_NO_THROW(boards.addBoard({"**.", "A*x", "-.x"}));
}

TEST(MatchBoardsTest, AFaultInTheFileIsToldByItsPlace)
{
    // The place is a JSON pointer into the content, the value is written there, and the reason is
    // a part of the message that must follow.
    struct Fault {
        const char* place;
        int value;
        const char* reason;
    };
    const std::string file = testing::TempDir() + "match3.json";
    for (const Fault& fault : {Fault{"/catalogs/0/gameVersion", 2, "catalogs[0].gameVersion: only version 1"},
                               {"/goalSets/Colors/0/subgoals/0/blockingGoal", 3, "blockingGoal: there is no such"}}) {
        // Parsed anew for each fault, so that the first wrong value isn't still there when the
        // second is tried.
        auto content = nlohmann::json::parse(engine::readFile(engine::assetPath("content/match3.json")));
        content[nlohmann::json::json_pointer(fault.place)] = fault.value;
        // The stream is a temporary that closes at the end of this statement. With a named stream
        // the text might still sit in its buffer when MatchBoards opens the file.
        std::ofstream(file) << content;
        try {
            MatchBoards boards(file);
            ADD_FAILURE() << "taken: " << fault.place;
        } catch (const engine::Error& error) {
            // The message writes the place with dots and brackets, so the pointer
            // /catalogs/0/gameVersion comes back as catalogs[0].gameVersion. Faults in a file
            // arrive as engine::Error, while addBoard throws invalid_argument.
            EXPECT_THAT(error.what(), HasSubstr(fault.reason));
        }
    }
}

TEST(MatchBoardsTest, SpecialsAreSortedIntoClasses)
{
    // The flag decides whether joined rockets count apart: with it RocketDouble is in class 2,
    // without it in class 1.
    EXPECT_EQ(MatchShapeModel::PowerupClass(PowerupType::RocketDouble, true), 2);
    EXPECT_EQ(MatchShapeModel::PowerupClass(PowerupType::RocketDouble, false), 1);
    EXPECT_EQ(MatchShapeModel::PowerupClass(PowerupType::DoubleSpinner, true), 9);
    EXPECT_EQ(MatchShapeModel::PowerupClass(PowerupType::None, false), 0);
    EXPECT_EQ(MatchShapeModel::PowerupClass(PowerupType(11), false), 0);
    const auto matches = MatchGoalInstance::matchesPowerupClass;
    // The same flag is handed on here. RocketX and RocketDouble differ while joined ones count
    // apart, and match once they don't.
    EXPECT_TRUE(matches(PowerupType::RocketX, PowerupType::RocketY, true));
    EXPECT_FALSE(matches(PowerupType::RocketX, PowerupType::RocketDouble, true));
    EXPECT_TRUE(matches(PowerupType::RocketX, PowerupType::RocketDouble, false));
    EXPECT_TRUE(matches(PowerupType::Bomb, PowerupType::RocketTriple, false)); // a bolt and a bomb
    // None is in class 0 on both sides, yet equal classes aren't enough: no special never matches
    // no special.
    EXPECT_FALSE(matches(PowerupType::None, PowerupType::None, false));
}

// Both players draw alike, so each choice must take exactly one number.
TEST(MatchBoardsTest, AGoalThatFitsTheModeIsDrawnWithOneNumber)
{
    MatchGoalModel hard, easy;
    hard.allowEasyMode = false;
    easy.allowMultiEntry = false;
    // Each goal is barred from one mode, hard from the easy one and easy from multi-entry, so
    // together they show which rule gives way when neither goal fits.
    const MatchGoalModelSet set{{&hard, &easy}}, onlyHard{{&hard}};
    engine::Random& match = engine::Random::match();
    match.setSeed(5);
    match.value();
    // The state after one draw from seed 5. A choice that starts from the same seed and ends in
    // this state has taken one number, neither none nor two.
    const auto afterOne = match.state();
    const auto draw = [&](const MatchGoalModelSet& from, bool isMultiEntry, bool isEasy) {
        match.setSeed(5);
        const MatchGoalModel* drawn = from.randomGoal(isMultiEntry, isEasy);
        EXPECT_EQ(match.state(), afterOne);
        return drawn;
    };
    // Both goals fit here and the number decides between them, so just the count of draws is
    // checked.
    draw(set, false, false);
    EXPECT_EQ(draw(set, false, true), &easy);
    EXPECT_EQ(draw(set, true, true), &hard);       // then only multi-entry counts
    EXPECT_EQ(draw(onlyHard, false, true), &hard); // better than none
}

TEST(MatchBoardsTest, ASessionKnowsWhereItsPointsComeFrom)
{
    MatchGameSession game;
    game.resetScore();
    EXPECT_EQ(game.scoreRun(3) + game.scoreRun(4) + game.scoreRun(7), 80);
    EXPECT_EQ(game.scoreCross(3), 90);
    EXPECT_EQ(game.scoreCross(6), 360);
    EXPECT_EQ(game.scoreFill(4) + game.scoreFill(5) + game.scoreFill(9), 40 + 75 + 225);
    EXPECT_EQ(game.scoreObjective(3, MatchGoalModel::ScoreType::ObjectiveSmall), 0);
    EXPECT_EQ(game.scoreObjective(1, MatchGoalModel::ScoreType::Ladder1), 100);
    // A bomb by itself brings 75. The joined rockets then start a combo, and from there points go
    // to scoreFromComboPups, including those of the next bomb, until setComboActive(false). The
    // last bomb is counted apart again: 75 + 75 = 150.
    game.scorePowerup(PowerupType::Bomb);
    EXPECT_EQ(game.scoreFromPups, 75);
    game.scorePowerup(PowerupType::RocketDouble);
    game.scorePowerup(PowerupType::Bomb); // in the wake of the joined ones
    EXPECT_EQ(game.scoreFromComboPups, 325);
    game.setComboActive(false);
    game.scorePowerup(PowerupType::Bomb);
    EXPECT_EQ(game.scoreFromPups, 150);
    EXPECT_EQ(game.scorePowerup(PowerupType::None), 0);
    EXPECT_EQ(game.scoreBooster(MatchBoosterView::Type::Col) + game.scoreBooster(MatchBoosterView::Type::Cell), 600);
    // The total must be the sum of its parts, so a method that raises the score without raising a
    // part breaks this line.
    EXPECT_EQ(game.score, game.scoreFromClear + game.scoreFromPups + game.scoreFromComboPups + game.scoreFromGoal +
                              game.scoreFromBonusBoost);
    // A round time of -1 keeps the default. Of the other two, the 0 leaves multi-entry off and the
    // 1 turns easy mode on.
    game.addParams(-1, 0, 1);
    EXPECT_EQ(game.roundTime, game.roundTimeDefault);
    EXPECT_TRUE(game.isEasyMode && !game.isMultiEntry);
}

} // namespace
