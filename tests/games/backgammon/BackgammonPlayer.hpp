// Plays the race, with taps on what is lit.
#pragma once
#include "engine/ui/Widgets.hpp"
#include "games/backgammon/board/BackgammonBoard.hpp"
#include "games/backgammon/board/BackgammonCheckerSpawner.hpp"
#include "games/backgammon/board/BackgammonDiceView.hpp"
#include "games/backgammon/round/BackgammonGameController.hpp"
#include "games/backgammon/round/BackgammonScoreSummaryView.hpp"
#include "tests/games/TitlePlayer.hpp"
#include <sstream>

// Mixes two ways into the game: moves go through real taps and drags, while setBoard() and
// roll(first, second) write straight into board, controller and session to set up a position.
// Stacks are numbered from the player's side: 0 to 11 on the board, 12 for the goal, -1 for the
// bar.
class BackgammonPlayer : public TitlePlayer {
public:
    using Team = Checker::Team;

    explicit BackgammonPlayer(std::uint32_t seed, engine::Vec2 screen = {0, 0})
        : TitlePlayer("BackgammonGame", seed, 0.05f, {.settings = {{"FTUE_seen_backgammon_v2", 1}}, .screen = screen})
    {
        engine::step(0); // it has started
        // Seeded a second time, so that the match begins at the same point of its sequence,
        // whatever loading and starting have drawn.
        setChance(seed);
        controller = engine::findComponent<BackgammonGameController>();
        board = engine::findComponent<BackgammonBoard>();
        session = GameSession::ActiveGame<BackgammonGameSession>();
    }
    // If both are true the summary wins, so a loop over this ends with the round. Throws when
    // neither comes within 1000 seconds of game time.
    bool awaitTurn() // false: the round is over
    {
        waitFor([this] { return isShowingSummary() || controller->isInputActive(); }, "the player's turn");
        return !isShowingSummary();
    }
    void awaitRest()
    {
        waitFor([this] { return !board->isAnyMoving(); }, "the checkers");
    }

    // ---- hands
    using TitlePlayer::tap;
    static engine::Vec2 placeOf(const engine::Component& thing) { return onScreen(thing.transform().position()); }
    void tap(const engine::Component& thing) { tap(placeOf(thing)); }
    CheckerStack& at(int index) const { return board->getStack(index, Team::Player); }
    void tap(int index) { tap(at(index)); }
    void roll() { tap(*controller->diceView->rollButton->getBelow<engine::Button>(true)); }
    void roll(int first, int second) // as if chance had thrown them
    {
        // The game rolls by its own rules first, then the result is overwritten. A double fills
        // four slots: 3 and 3 give {3, 3, 3, 3}, none taken. Otherwise the last two count as
        // taken: 5 and 2 give {5, 2, 0, 0}.
        controller->requestRoll();
        controller->dice = {first, second, first == second ? first : 0, first == second ? first : 0};
        controller->dicePaired = first == second;
        controller->moveTaken = {false, false, first != second, first != second};
        // What requestRoll() has lit belongs to the dice it drew, so the choice is worked out
        // again. A checker on the bar goes first.
        if (board->checkerOnBar(Team::Player))
            board->selectBar(Team::Player);
        else
            board->showValidMoves();
    }
    void hold(int index, engine::Vec2 to) { hold(*at(index).getTop(), to); }
    void hold(const Checker& checker, engine::Vec2 to)
    {
        press(placeOf(checker));
        // The second move ends one unit beside the first, so the position changes once more after
        // the checker has arrived. The qualifier is needed because move() below hides the base's.
        for (int i = 0; i < 2; i++) TitlePlayer::move(to + engine::Vec2(0, float(i)));
    }
    void drag(int from, int to)
    {
        const engine::Vec2 place = placeOf(at(to));
        hold(from, place);
        release(place);
    }

    // ---- the board
    // "0:2 5:1 bar:1 goal:3 c:7": checkers by stack; the computer's is on one, or on its bar with "c:12".
    void setBoard(const std::string& text)
    {
        // A deal or a flight still under way would go on with checkers that reset() has cleared
        // away.
        awaitTurn();
        awaitRest();
        board->reset();
        std::istringstream words(text);
        for (std::string word; words >> word;) {
            const auto colon = word.find(':');
            const std::string place = word.substr(0, colon);
            const int number = std::stoi(word.substr(colon + 1));
            if (place == "c") {
                // For the computer the number is a place and not a count. Its bar needs a case of
                // its own, since at(12) is the player's goal.
                put(number > 11 ? *board->computerBarStack : at(number), Team::Computer);
                continue;
            }
            for (int i = 0; i < number; i++)
                put(place == "bar" ? at(-1) : place == "goal" ? at(12) : at(std::stoi(place)), Team::Player);
        }
        // The session keeps totals of its own, and its bonuses depend on them: "11:1 goal:7" has
        // to give 8 checkers with 7 home.
        session->totalCheckers = board->playerCheckerCount();
        session->playerGoals = board->playerGoalStack->countTeam(Team::Player);
        awaitRest();
    }
    void put(CheckerStack& stack, Team team)
    {
        Checker& checker = *BackgammonCheckerSpawner::Spawn(team)->getBelow<Checker>();
        if (team == Team::Computer)
            board->computerChecker = checker;
        else
            board->playerCheckers.emplace_back(checker);
        stack.add(checker, true);
    }
    // The order is fixed, whatever setBoard() was given: "2:2 0:2 c:5" comes back as "0:2 2:2
    // c:5". Empty stacks are left out.
    std::string text() const // in the same words
    {
        std::string text;
        const auto add = [&](const std::string& place, int count) {
            if (count > 0) text += (text.empty() ? "" : " ") + place + ":" + std::to_string(count);
        };
        add("bar", board->playerBarStack->countTeam(Team::Player));
        for (int i = 0; i < 12; i++) add(std::to_string(i), at(i).countTeam(Team::Player));
        add("goal", board->playerGoalStack->countTeam(Team::Player));
        const int computer = board->getStackIndex(board->computerChecker->parent.get());
        return text + " c:" + std::to_string(computer < 0 ? 12 : computer);
    }

    // ---- a whole turn
    std::vector<int> litStacks() const
    {
        std::vector<int> lit;
        for (int i = 0; i <= 12; i++)
            if (at(i).stackHighlight->isActive()) lit.push_back(i);
        return lit;
    }
    // One move: a stack that can move, and then a lit one. Hits if it can.
    void move()
    {
        // One call is either a roll or a move, so playing a die takes a call after the one that
        // rolled.
        if (!controller->awaitsMove()) return roll();
        if (!board->activeStack) {
            std::vector<int> movable;
            for (int i = 0; i < 12; i++)
                if (board->canMove(i, board->isGoalOpen())) movable.push_back(i);
            if (movable.empty()) throw std::runtime_error("nobody can move: " + text());
            // The choice comes from the player's own generator, so it takes nothing from the
            // match's sequence.
            tap(movable[std::size_t(dice.range(0, int(movable.size())))]);
        }
        const std::vector<int> lit = litStacks();
        // Dropping the choice lets the next call pick another stack.
        if (lit.empty()) return board->clearStackSelection();
        int target = lit[std::size_t(dice.range(0, int(lit.size())))];
        for (const int index : lit)
            if (index < 12 && at(index).hasTeam(Team::Computer)) target = index;
        tap(target);
    }
    void playRound()
    {
        // Rolls count towards the limit as well as moves.
        for (int moves = 0; awaitTurn(); moves++) {
            if (moves > 2000) throw std::runtime_error("the round doesn't end");
            move();
        }
    }

    engine::Ref<BackgammonGameController> controller;
    engine::Ref<BackgammonBoard> board;
    std::shared_ptr<BackgammonGameSession> session;
};
