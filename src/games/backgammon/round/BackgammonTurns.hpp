// What both sides do with their dice: a checker goes from stack to stack, hits, and is hit. And the computer's turn,
// which plays by itself. The player's turn is the controller's, which derives from it.
#pragma once
#include "frame/round/RoundController.hpp"
#include "games/backgammon/round/BackgammonGameSession.hpp"
#include <array>

class BackgammonAudioModel;
class BackgammonBoard;
class BackgammonDiceView;
class BackgammonScoreView;
class BackgammonTimerView;
class BackgammonTipView;

class BackgammonTurns : public RoundController {
public:
    template <class T> using Ref = engine::Ref<T>;
    using Vec3 = engine::Vec3;
    using Team = Checker::Team;
    // The last one is never entered: a round may end in any of the others.
    enum class State : int { SettingBoard, PlayerRoll, PlayerMove, ComputerRoll, ComputerMove, GameDone };

    Ref<BackgammonAudioModel> audioModel;
    Ref<BackgammonDiceView> diceView;
    Ref<BackgammonBoard> board;
    Ref<BackgammonScoreView> backgammonScoreView;
    Ref<BackgammonTimerView> backgammonTimerView; // the same as timerView
    Ref<BackgammonTipView> backgammonTipView;
    // Optional, for tuning: what the score is made of.
    Ref<engine::Label> debugScoreCap, debugScoreBlock, debugScoreGoal, debugScoreTime, debugScoreMove, debugCapBonus,
        debugCapPenalty;

    float cpuRollDelay = 1, cpuPostMoveDelay = 0.5f; // seconds to see the computer's dice, and where it stands then
    float blockRepeatTime = 0.4f;                    // and each die that finds its way blocked
    float capFxDistance = 150;                       // from the hit checker: there the effect begins

    // Of the turn. A double counts four times; of two different dice the third and fourth are taken from the start.
    std::array<int, 4> dice{};
    bool dicePaired = false;
    std::array<bool, 4> moveTaken{};

protected:
    std::shared_ptr<GameSession> session() const override { return game; }
    bool mayMove() const override { return !isBusy && RoundController::mayMove(); }
    bool isMoveUnderWay() const override { return isBusy; }

    // Input stays off while the board has something to do, whatever opens and closes over it meanwhile.
    void hold();
    void release();

    void roll(Team team);
    void setMoveTaken(int index);
    void setMoveBlocked(int index);
    engine::Routine animateCheckerOneStack(Ref<Checker> checker, Ref<CheckerStack> toStack, bool returnEarly,
                                           bool isUndo);
    engine::Routine beginComputerTurn();
    void updateScoreDebug();

    std::shared_ptr<BackgammonGameSession> game;
    State state = State::SettingBoard;
    float lastScoreTime = 0; // when the last checker's home sound is due

private:
    void scoreHome(const CheckerStack& goal);
    engine::Routine captureChecker(Ref<Checker> checker, Ref<CheckerStack> toStack);
    engine::Routine captureForPlayer(Ref<Checker> checker, Ref<Checker> captured, Ref<CheckerStack> toStack);
    engine::Routine captureForComputer(Ref<Checker> captured, Ref<CheckerStack> toStack);
    engine::Routine waitToSpawnCaptureFx(Ref<Checker> checker, Vec3 fxPosition);

    engine::Routine showComputerRoll();
    engine::Routine showComputerMove();
    engine::Routine playComputerDouble();
    engine::Routine playComputerDice();
    engine::Routine playComputerDie(int die, int target, bool isLap);
    engine::Routine blockDie(int die, int target);
    engine::Routine beginPlayerTurn();
    int computerPosition() const;
    void scoreComputerGoal(Vec3 place);
    void scorePlayerBlock(Vec3 diePos, int stackIndex);

    bool isBusy = true;
    int turnId = 0; // the computer's turns so far
};
