// The race: a round from its deal to its end, and the player's turns in it. The board says which moves there are; here
// they are played, scored and taken back.
#pragma once
#include "games/backgammon/round/BackgammonTurns.hpp"
#include <vector>

class BackgammonGameController : public BackgammonTurns {
public:
    static inline engine::Static<Ref<BackgammonGameController>> instance;

    Ref<engine::Button> undoBtn, layoutBtn;

    void requestRoll(); // the roll button
    void requestUndo() { undoLastAction(); }
    void tapStack(CheckerStack* stack);
    bool pickupChecker(Checker& checker); // whether it may be dragged
    void dragChecker(Checker& checker, const Ref<engine::Camera>& camera);
    void dropChecker(Checker& checker, const Ref<engine::Camera>& camera);
    void movePlayerChecker(int fromIndex, int distance); // the top one of the stack
    engine::Routine shudderChecker(int stackIndex);      // it can't tell which way to go

    bool isPlaying() const { return isInPlay(); }
    bool awaitsMove() const { return isInPlay() && state == State::PlayerMove; }
    bool mayChangeLayout() const;

    void describe(engine::Description& values) const override;

protected:
    void created() override;
    void started() override;
    void update() override;
    const char* highScoreKey() const override { return "BACKGAMMON_hs"; }
    const char* todayKey() const override { return "BACKGAMMON_TopScoreToday"; }
    const char* helpSeenKey() const override { return "FTUE_seen_backgammon_v2"; }
    bool clockWaits() const override { return true; } // for the first roll
    Reason reportedAs(Reason reason) const override { return reason == Reason::Timeout ? Reason::Complete : reason; }
    void beginFirstRound() override;
    void newRound() override;
    void playEnds(Reason reason) override;
    void roundEnds(Reason reason) override;
    void showSummary(Reason reason, int score, const BestScores& best) override;
    RoundAudioModel* sounds() const override;
    // A move that was begun in time is played to its end, and counts.
    bool isSettled() const override { return !moving.isRunning(); }

private:
    // A step of the player's turn, to take it back. Stacks by their index: the layout may change meanwhile.
    struct UndoAction {
        int die;
        bool didCapture;
        float scoreStart, scoreFromCapsStart;
        int playerGoalsStart, capStreakStart, playerCapsStart;
        Ref<Checker> checker;
        int fromStack, toStack;
    };

    engine::Routine beginGame(float delay);
    void readMatchRules();

    void refuseMove(const CheckerStack& stack);
    engine::Routine animateChecker(Ref<Checker> checker, int fromStack, int distance);
    engine::Routine playDouble(Ref<Checker> checker, int fromStack, int distance);
    engine::Routine playDice(Ref<Checker> checker, int fromStack, int distance);
    engine::Routine playDie(Ref<Checker> checker, int die, int toStack, int lastStack, bool returnEarly);
    engine::Routine animateCheckerTwoMoves(Ref<Checker> checker, int fromStack);
    void countTotalMoves(const Checker& checker, int moves);
    void finishMove();
    void finishPlayerTurn();
    void completeRace();
    void showMoves();
    void dropHeldChecker();

    void undoTrackMove(const Ref<Checker>& checker, int toStack, int die);
    void undoTrackClear() { undoActions.clear(); }
    void undoLastAction();
    engine::Routine undoMoveAction(UndoAction action);

    std::vector<UndoAction> undoActions;
    Ref<Checker> held;            // by the player's finger
    engine::RoutineHandle moving; // the player's move that is under way
};
