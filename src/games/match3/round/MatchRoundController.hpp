// A round on the match-3 board, as both titles play it: it deals the board, opens with the cards, shuffles when no move
// is left, fires the last specials, and ends when time runs out and the board has come to rest.
//
// A title's controller says how a turn goes and what it is worth. While one is under way `state` isn't Ready; whoever
// waits looks at `isOver()` afterwards, and a turn ends with turnDone().
#pragma once
#include "frame/round/RoundController.hpp"
#include "games/match3/board/MatchBoards.hpp"
#include "games/match3/board/MatchGameSolver.hpp"
#include "games/match3/goals/MatchGoalInstance.hpp"
#include "games/match3/round/MatchRoundSession.hpp"

class MatchGoalView;
class MatchPregameGoalView;
class MatchTimerView;

class MatchRoundController : public RoundController, public IMatchGameDelegate, public IMatchScoringDelegate {
public:
    using Type = MatchShapeModel::Type;
    using PowerupType = MatchShapeModel::PowerupType;
    using Vec3 = engine::Vec3;
    enum class State : int { PreGame, Ready, SwappingTiles, AnimatingClears, AnimatingPostGame, GameDone };

    static inline engine::Static<engine::Ref<MatchRoundController>> instance; // of the running scene

    std::shared_ptr<MatchBoards> boards;
    engine::Ref<MatchGameGrid> gameGrid;
    engine::Ref<MatchGoalView> goalView;
    engine::Ref<MatchTimerView> matchTimerView; // the same object as timerView
    engine::Ref<MatchPregameGoalView> pregameView;
    engine::Ref<MatchAudioModel> audioModel;
    int useBoardLayout = -1;     // in the catalog; below 0 a random one
    int boardCatalogVersion = 1; // that is asked of the catalog
    float gameEndDelayMin = 0.25f;

    MatchGoalInstance currentGoal;

    // What play-testers' ratings tell about the round.
    struct Facts {
        int gameScore = 0, gameMoves = 0, gameGoals = 0, powerupBarMax = 0;
        float powerupPoints = 0;
    };
    virtual Facts facts() const;

    virtual bool hasFewMoves() const { return false; } // left before the round ends

    // For developers: another board of the catalog.
    void nextBoard() { stepBoard(1); }
    void prevBoard() { stepBoard(-1); }

    // What the player presses during a turn waits until the board rests.
    void requestPauseGame() override;
    void requestUnpauseGame() override;
    void requestEndGame() override;
    void showTips(); // the lessons, once more
    void timeout() override;

    bool shouldBoardUpdate() const override { return timeFlowing || isEnding; }
    bool isMatchInputActive() const override;
    bool useTileSwapInput() const override { return MatchGameSolver::UseTileSwapInput(); }
    void selectTile(MatchCell) override { registerFirstInput(); }
    void swapStarted() override;
    bool swapFinished(MatchCell cellA, MatchCell cellB) override;
    void swapReverseFinished() override { turnDone(); }
    void showHintTiles() override;
    // Goal, sound and cheer; the title's own adds what it is worth.
    void scoreSubgoalComplete(int which, int len, Vec3 pos) override;
    void scorePowerup(PowerupType powerupType, Vec3 pos, bool isScoringPowerup) override;

    void describe(engine::Description& values) const override;

protected:
    virtual MatchGameSolver& activeSolver() = 0;
    virtual const MatchGameBoardLayoutCatalog& activeCatalog() const = 0;
    virtual engine::Routine boardDealt() = 0; // before anybody sees the goals
    virtual void boardReshuffled() {}
    // The layout's goal as this round plays it. It lives until the next one is asked for.
    virtual const MatchGoalModel& adjustGoal(const MatchGoalModel& goal) { return goal; }
    const MatchRoundSession& matchSession() const { return dynamic_cast<const MatchRoundSession&>(*session()); }
    bool isMultiEntryMode() const { return matchSession().isMultiEntry; }
    bool isEasyMode() const { return matchSession().isEasyMode; }

    void created() override;
    bool clockWaits() const override { return true; }
    bool isSettled() const override { return !isTurnUnderWay() && !blockTimeout; }
    bool mayMove() const override { return state == State::Ready && RoundController::mayMove(); }
    void beginFirstRound() override { start(beginGame(0)); }
    void newRound() override;
    void playEnds(Reason reason) override;
    void roundEnds(Reason reason) override;
    Analytics::Properties gameDoneProperties(int score) const override;
    RoundAudioModel* sounds() const override { return audioModel.get(); }
    bool asksInSilence() const override { return true; }

    virtual void setState(State newState) { state = newState; }
    virtual void beginTurn() = 0; // counts the move whose clears are marked, and plays them
    void registerFirstInput();
    bool isOver() const { return timeEnded || gameEnded; }
    bool isTurnUnderWay() const { return state == State::SwappingTiles || state == State::AnimatingClears; }
    void turnDone(); // the player may move again, unless the round is ending

    // ---- the pieces of a round

    void setupGrid();                       // another board and goal
    void resetAndBegin();                   // the same ones, from the start
    engine::Routine beginGame(float delay); // until the player may move
    // A turn's clears have come to rest: the round ends, or the player may move again.
    engine::Routine finishTurn(int moves, bool endsWithoutMoves);
    virtual void scoreGoalComplete() = 0;                    // into the session; the base shows it
    virtual engine::Routine scoreExtraMoves() { co_return; } // what else a won round pays before the summary

    State state = State::PreGame;
    bool timeEnded = false;
    bool blockTimeout = false; // the goal is complete, and what it has left on the board still pays
    bool suppressPregame = false;
    const MatchGameBoardLayout* layout = nullptr;

private:
    enum class Request { None, Pause, End };
    void stepBoard(int step);
    void rebuildBoardLayout();
    bool fillBoard();             // false if there is no way to move on this board
    void showGoals();             // panel and cards
    engine::Routine ensureMove(); // shuffles as long as there is none; ends with turnDone()
    engine::Routine winRound();   // the goal pays, and what is left on the board goes off
    engine::Routine scoreBoardPowerups();
    bool mustWait(Request request);
    engine::Routine animateClearsAtEnd();

    Request waiting = Request::None;
};
