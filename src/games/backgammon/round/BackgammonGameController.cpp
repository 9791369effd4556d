/*
 * Runs a race as a chain of routines guarded by a state: the deal, the player's roll, moves of one
 * die or both, and the computer's turn once no die is left. Input methods look at the state and at
 * isInputActive() before they act, and hold() and release() stand around the animations. A move
 * notes its undo step first, then takes the die and counts it, and only then does the checker
 * travel. The player's move runs on the board, so stopping the controller's routines doesn't cut
 * it off.
 */
#include "games/backgammon/round/BackgammonGameController.hpp"
#include "engine/base/Log.hpp"
#include "engine/scene/Animator.hpp"
#include "engine/ui/Widgets.hpp"
#include "frame/session/MatchRules.hpp"
#include "frame/session/MultiplayerModel.hpp"
#include "games/backgammon/board/BackgammonBoard.hpp"
#include "games/backgammon/board/BackgammonDiceView.hpp"
#include "games/backgammon/round/BackgammonScoreSummaryView.hpp"
#include "games/backgammon/round/BackgammonScoreView.hpp"
#include "games/backgammon/round/BackgammonTimerView.hpp"
#include "games/backgammon/round/BackgammonTipView.hpp"
#include "presentation/motion/Anims.hpp"
#include "presentation/sound/BackgammonAudioModel.hpp"

using engine::Ref;
using engine::Routine;
using engine::Vec3;
using Modes = Anims::Modes;
using Impact = AudioModel::Impact;

// ---- the scene begins

void BackgammonGameController::created()
{
    RoundController::created();
    instance = engine::Ref(this);
    game = GameSession::continueOrBegin<BackgammonGameSession>();
    // Puts the round time back to the session's default, before started() lets the rules of a
    // match replace it.
    game->setDefaultParams();
    board->setDelegate(*this);
    board->loadSettings();
    board->reset();
    diceView->audioModel = audioModel;
    diceView->reset();
}

void BackgammonGameController::started()
{
    // Has to come first, since setRoundTime() takes what the rules have left in the session.
    readMatchRules();
    setRoundTime(game->roundTime);
    timerReset();
    timerView->warmup();
    backgammonScoreView->reset();
    // With the help unseen nothing is dealt here. beginFirstRound() deals without the second's
    // wait.
    if (!wasHelpSeen()) return viewHelp(true);
    hold();
    start(beginGame(1));
}

void BackgammonGameController::readMatchRules()
{
    // addParams() takes a time of zero or less for the default, so a -1 coming back here means the
    // usual 240 seconds.
    if (MultiplayerModel::IsMatchInProgress())
        game->addParams(MatchRules::roundTime(MultiplayerModel::GetMatchRules(), -1));
}

void BackgammonGameController::beginFirstRound()
{
    hold();
    start(beginGame(0));
}

// What doesn't answer looks switched off. While a checker is dragged nobody asks for another layout.
void BackgammonGameController::update()
{
    RoundController::update();
    undoBtn->isInteractable = isInputActive() && !undoActions.empty();
    // Without `held` the button would go grey during each drag, as mayChangeLayout() is false
    // while a checker is held.
    layoutBtn->isInteractable = held || mayChangeLayout();
}

// ---- a round

Routine BackgammonGameController::beginGame(float delay)
{
    // Held from here until the roll button is shown. PlayerRoll is set just before the release, so
    // requestRoll() turns away whatever comes earlier.
    hold();
    lastScoreTime = 0;
    state = State::SettingBoard;
    beginRound();
    backgammonScoreView->showTotalMoves(*game);
    updateScoreDebug();
    if (delay > 0) co_await engine::seconds(delay);
    audioModel->PlayMusic(audioModel->music, true, true);
    co_await board->spawnCheckers();
    // Can only be counted once the checkers are dealt. The session compares the checkers brought
    // home with this total to tell whether a race is complete.
    game->totalCheckers = board->playerCheckerCount();
    co_await diceView->showButton();
    state = State::PlayerRoll;
    release();
}

void BackgammonGameController::newRound()
{
    board->stopRoutines(); // a checker that still shudders
    backgammonTipView->Dismiss();
    // Forgotten rather than laid back with dropHeldChecker(), as the board is reset on the next
    // line.
    held = nullptr;
    board->reset();
    diceView->reset();
    backgammonScoreView->reset();
    // The steps name checkers and stacks of the old round and must not be played back on the new
    // one.
    undoTrackClear();
    start(beginGame(0));
}

// All but the player's own move ends here, so that it can't score or hand out another turn. Checkers in the air land by
// themselves.
void BackgammonGameController::playEnds(Reason reason)
{
    // Comes first, so that neither the computer's turn nor an undo, both started on this
    // controller, can go on while the rest is cleared away.
    stopRoutines();
    dropHeldChecker();
    board->tapStack(nullptr);
    board->hideValidMoves();
    diceView->reset(); // the banner's place, and a button that no longer answers
    backgammonTipView->Dismiss();
    RoundController::playEnds(reason);
    if (reason == Reason::Timeout) audioModel->Play(audioModel->timesUp);
}

void BackgammonGameController::roundEnds(Reason reason)
{
    dropHeldChecker();
    backgammonTipView->Dismiss();
    // Both bonuses are worked out before the base class ends the round, so that they are in the
    // score by then. They are zero unless all checkers are home.
    game->scoreTimeRemain(timeNow);
    game->scoreMoveTiers();
    timerView->setScore(game->score, true);
    updateScoreDebug();
    RoundController::roundEnds(reason);
}

void BackgammonGameController::showSummary(Reason reason, int score, const BestScores& best)
{
    scoreSummaryView->object().setActive(true);
    // The cast needs the view wired into this slot to be a BackgammonScoreSummaryView.
    static_cast<BackgammonScoreSummaryView&>(*scoreSummaryView)
        .showAnimated(this, reason, *game, score, engine::roundedInt(game->scoreFromTime),
                      engine::roundedInt(game->scoreFromMoves), best.allTime, best.today);
    scoreSummaryView->setTitle(reportedAs(reason)); // the banner has told whether time is up
}

RoundAudioModel* BackgammonGameController::sounds() const { return audioModel.get(); }

// ---- the player's turn

void BackgammonGameController::requestRoll()
{
    if (state != State::PlayerRoll || !isInPlay()) return;
    if (!hasMoved) backgammonTipView->StartTips();
    firstMove();
    // Switched before the dice are rolled, so a second tap on the button finds PlayerMove and is
    // turned away.
    state = State::PlayerMove;
    roll(Team::Player);
    showMoves();
}

// Who is on the bar comes in first.
void BackgammonGameController::showMoves()
{
    if (board->checkerOnBar(Team::Player))
        board->selectBar(Team::Player);
    else
        board->showValidMoves();
}

bool BackgammonGameController::mayChangeLayout() const { return isInputActive() && !held && !board->isAnyMoving(); }

void BackgammonGameController::tapStack(CheckerStack* stack)
{
    if (!isInputActive() || state != State::PlayerMove) return;
    if (backgammonTipView->isShowingTips()) backgammonTipView->Dismiss();
    if (!board->tapStack(stack)) refuseMove(*stack);
}

void BackgammonGameController::refuseMove(const CheckerStack& stack)
{
    // The mark is given the direction of the stack: {0, 1, 0}, or {0, -1, 0} for one that is
    // upside down. The stack must hold a checker, because its last one plays the blocked
    // animation.
    backgammonTimerView->spawnCantMove(stack.topPosition(true), {0, stack.isUpsideDown() ? -1 : 1, 0});
    audioModel->PlayRandomPitch(audioModel->noMove, 0);
    stack.checkers.back()->mAnimator->trigger("BlockTrigger");
}

// Only the top checker of a stack can be taken. If the board refuses it, the stack is put in order
// again and false tells the caller not to drag. One that isn't selected yet is chosen by way of
// tapStack(), as if its stack had been tapped, so dragging and tapping share the same path.
bool BackgammonGameController::pickupChecker(Checker& checker)
{
    if (!isInputActive() || state != State::PlayerMove) return false;
    if (checker.parent) {
        if (checker.parent->getTop() != &checker) return false;
        if (!board->pickupChecker(checker)) {
            refuseMove(*checker.parent);
            checker.parent->updateStackOrder();
            return false;
        }
        if (!checker.isSelected) {
            board->clearStackSelection(); // else another chosen one would move here
            tapStack(checker.parent.get());
        }
    }
    held = checker;
    return true;
}

void BackgammonGameController::dragChecker(Checker& checker, const Ref<engine::Camera>& camera)
{
    checker.drag(camera);
    board->showDropTarget(board->getNearestStack(checker, camera));
}

void BackgammonGameController::dropChecker(Checker& checker, const Ref<engine::Camera>& camera)
{
    CheckerStack* const target =
        isInputActive() && awaitsMove() ? board->getNearestStack(checker, camera) : nullptr; // nothing is in its way
    // Without a target, be it that none is near or that the time ran out during the drag, the
    // checker glides back to its stack.
    if (!target) return dropHeldChecker();
    // Cleared before the move begins, so that a later dropHeldChecker() can't pull the checker out
    // of it.
    held = nullptr;
    const int from = board->getStackIndex(checker.parent.get());
    // The goal counts as the stack behind the last one. With 24 stacks it is number 24, and a drop
    // there from stack 20 is a distance of 4.
    const int to = target->isGoal ? int(board->stacks.size()) : board->getStackIndex(target);
    board->clearStackSelection();
    // Only a step forward uses a die. Dropped on the stack it came from, the checker is merely
    // animated back, with nothing counted and no undo step.
    if (to > from) return movePlayerChecker(from, to - from);
    start(animateCheckerOneStack(checker, engine::Ref(target), true, false));
}

void BackgammonGameController::dropHeldChecker()
{
    // Emptying `held` first makes a second call do nothing, so the several ways in which play can
    // end may each call this.
    const Ref<Checker> checker = std::exchange(held, nullptr);
    if (!checker || !checker->parent) return;
    checker->letGo();
    board->showDropTarget(nullptr);
    checker->shiftOnStack(checker->parent->nthPosition(checker->parent->slotOf(*checker), false));
}

void BackgammonGameController::movePlayerChecker(int fromIndex, int distance)
{
    // finishMove() releases this when the player has dice left. Until the routine is through,
    // isSettled() stays false and the round waits for its result.
    hold();
    // The board runs it: the end of play stops what the controller has started.
    moving = board->start(animateChecker(board->getStack(fromIndex, Team::Player).getTop(), fromIndex, distance));
}

Routine BackgammonGameController::shudderChecker(int stackIndex)
{
    // The shifts are parts of the checker's width. One that is 40 wide goes 6 to the left of its
    // place, then 10 to the right of it, and back, while its height shrinks to 0.6. The long swing
    // gets two steps of time.
    constexpr float squashTime = 0.1f, step = 0.03f, squash = 0.6f, left = 0.15f, right = 0.25f;
    Checker& checker = *board->getStack(stackIndex, Team::Player).getTop();
    if (checker.state != Checker::State::Static) co_return; // it would come to rest where and as large as it is now
    const Ref<engine::Transform> place = checker.transform();
    const engine::Vec2 size = place->localScale(), squashed{size.x, squash * size.y};
    const Vec3 home = place->localPosition(), width{checker.rect().width(), 0, 0};
    const Vec3 toLeft = home - width * left, toRight = home + width * right;
    // Held only after the early way out above, which would otherwise leave without a release.
    hold();
    board->start(Anims::scale2(place, size, squashed, squashTime, 0, Modes::EaseIn));
    co_await Anims::localMove(place, home, toLeft, step, 0, Modes::EaseIn);
    co_await Anims::localMove(place, toLeft, toRight, 2 * step, 0, Modes::Linear);
    // Not awaited: the way back takes 0.03 seconds and runs beside the stretching, which takes
    // 0.1. Waiting for the longer one covers both before the release.
    board->start(Anims::localMove(place, toRight, home, step, 0, Modes::EaseOut));
    co_await Anims::scale2(place, squashed, size, squashTime, 0, Modes::EaseIn);
    release();
}

// ---- a move

Routine BackgammonGameController::animateChecker(Ref<Checker> checker, int fromStack, int distance)
{
    board->clearStackSelection();
    // A pair is played die by die, since it may take several of the same length. Two different
    // dice are matched with the distance, singly or as their sum.
    if (dicePaired)
        co_await playDouble(checker, fromStack, distance);
    else
        co_await playDice(checker, fromStack, distance);
    checker->setSelected(false);
    finishMove();
}

// `toStack` is where this die leads, `lastStack` where the whole move does.
Routine BackgammonGameController::playDie(Ref<Checker> checker, int die, int toStack, int lastStack, bool returnEarly)
{
    // The order counts: the undo step must see the checker on its old stack and the score as it
    // was. This is no coroutine itself but hands one back, so the bookkeeping is done at the call,
    // before the checker moves.
    undoTrackMove(checker, lastStack, die);
    setMoveTaken(die);
    countTotalMoves(*checker, 1);
    return animateCheckerOneStack(checker, board->getStack(toStack, Team::Player), returnEarly, false);
}

void BackgammonGameController::countTotalMoves(const Checker& checker, int moves)
{
    game->countMoves(checker, moves);
    backgammonScoreView->showTotalMoves(*game);
}

// One die after the other: what stands alone on the way is hit.
Routine BackgammonGameController::playDouble(Ref<Checker> checker, int fromStack, int distance)
{
    // With threes, from stack 4 over a distance of 6, the first free die leads to 7 and the next
    // to 10, where the loop ends. Dice already used are skipped without a step, and only the last
    // step is told to return early.
    int position = fromStack;
    for (int die = 0; die < int(dice.size()) && position < fromStack + distance; die++) {
        if (moveTaken[std::size_t(die)]) continue;
        position += dice[0];
        co_await playDie(checker, die, position, position, position >= fromStack + distance);
    }
}

Routine BackgammonGameController::playDice(Ref<Checker> checker, int fromStack, int distance)
{
    const int to = fromStack + distance;
    const bool isHome = to >= int(board->stacks.size());
    const auto isFree = [this](std::size_t die) { return !moveTaken[die]; };
    // A free die of exactly this length goes first. Only on the way home may a larger one serve:
    // with 24 stacks, a checker on 20 needs 4, so of 6 and 3 the 6 is used. A distance of 9 with
    // the same dice fits neither alone and takes both.
    int die = isFree(0) && distance == dice[0] ? 0 : isFree(1) && distance == dice[1] ? 1 : -1;
    if (die < 0 && isHome) die = isFree(0) && distance < dice[0] ? 0 : isFree(1) && distance < dice[1] ? 1 : -1;
    if (die >= 0)
        co_await playDie(checker, die, to, to, true);
    else if (isFree(0) && isFree(1) && distance == dice[0] + dice[1])
        co_await animateCheckerTwoMoves(checker, fromStack);
    else
        engine::Log::error("ERROR - bearing off from {0} but not sure which to use {1}-{2} OR {3}:{4}", fromStack,
                           dice[0], bool(moveTaken[0]), dice[1], bool(moveTaken[1]));
}

// Over the stack where the computer's checker stands alone, if there is one.
Routine BackgammonGameController::animateCheckerTwoMoves(Ref<Checker> checker, int fromStack)
{
    const int last = fromStack + dice[0] + dice[1];
    // From stack 3 with 5 and 2, the stop is at 8 by the first die, unless a checker to be hit
    // stands on 5; then the second die goes first. Either way the move ends on 10.
    const int first = board->getStack(fromStack + dice[1], Team::Player).isCapture(*checker) ? 1 : 0;
    co_await playDie(checker, first, fromStack + dice[std::size_t(first)], last, false);
    co_await playDie(checker, 1 - first, last, last, true);
}

void BackgammonGameController::finishMove()
{
    // Asked before isEnding, so that a last checker that comes home after the time ran out still
    // completes the race.
    if (board->isGameDone()) return completeRace();
    if (isEnding) return; // the time has run out on the way
    board->updateGoalOpen(true);
    // With no die left the turn passes on and input stays held. Otherwise the moves of the
    // remaining dice are shown and input is given back.
    if (std::find(moveTaken.begin(), moveTaken.end(), false) == moveTaken.end()) return finishPlayerTurn();
    showMoves();
    release();
}

void BackgammonGameController::completeRace()
{
    game->scoreNoCapsBonus();
    updateScoreDebug();
    endSoon(Reason::Complete);
    // From the computer's second hit on the bonus is 0. It then adds nothing and gets no show of
    // its own.
    if (game->scoreCapBonus <= 0) return;
    AudioModel::TriggerImpact(Impact::Medium);
    // No hit against the player leaves 2500 points, one hit 1000, and each of the two cases has
    // its own sound.
    audioModel->Play(game->cpuCaps <= 0 ? audioModel->bonusNoCap : audioModel->bonusOneCap);
    backgammonTimerView->setScoreWithStreakBonus(game->score, board->noCapsFxPosition->position(), nullptr,
                                                 game->cpuCaps, Backgammon::EffectType::Bonus, false, 0);
}

void BackgammonGameController::finishPlayerTurn()
{
    // The state changes on the next line, so a second call finds the turn handed over and can't
    // start the computer twice.
    if (state != State::PlayerMove) return;
    state = State::ComputerRoll;
    hold();
    diceView->hideDice();
    board->hideValidMoves();
    // Steps can't be taken back past the end of a turn.
    undoTrackClear();
    start(beginComputerTurn());
}

// ---- undo

void BackgammonGameController::undoTrackMove(const Ref<Checker>& checker, int toStack, int die)
{
    const CheckerStack& target = board->getStack(toStack, Team::Player);
    // Keeps the values from before the step, as undo restores them rather than reckoning
    // backwards. A step is one die, so a move over both dice leaves two, the second of which
    // starts from the stop between them.
    undoActions.push_back({.die = die,
                           .didCapture = target.checkers.size() == 1 && target.hasTeam(Team::Computer),
                           .scoreStart = game->score,
                           .scoreFromCapsStart = game->scoreFromCaps,
                           .playerGoalsStart = game->playerGoals,
                           .capStreakStart = game->capStreak,
                           .playerCapsStart = game->playerCaps,
                           .checker = checker,
                           .fromStack = board->getStackIndex(checker->parent.get()),
                           .toStack = toStack});
}

void BackgammonGameController::undoLastAction()
{
    if (!isInputActive() || undoActions.empty()) return;
    // Copied before pop_back(), which destroys the element. The routine takes it by value too,
    // since it runs on after this function has returned.
    const UndoAction action = undoActions.back();
    undoActions.pop_back();
    start(undoMoveAction(action));
}

Routine BackgammonGameController::undoMoveAction(UndoAction action)
{
    hold();
    board->clearStackSelection();
    // A streak longer than the noted one means that a hit has been scored since. It has to be
    // compared before undoMove() sets the streak back.
    if (action.capStreakStart < game->capStreak) backgammonTimerView->takeBackHit();
    game->undoMove(action.scoreStart, action.capStreakStart, action.playerGoalsStart);
    // undoMove() leaves these two alone, so they are restored here, before the views are
    // refreshed.
    game->playerCaps = action.playerCapsStart;
    game->scoreFromCaps = action.scoreFromCapsStart;
    backgammonScoreView->showCap(Team::Player, game->capStreak);
    CheckerStack& from = board->getStack(action.fromStack, Team::Player);
    if (from.isBar) from.setSelected(false);
    co_await animateCheckerOneStack(action.checker, from, false, true);

    diceView->setDieReady(action.die);
    moveTaken.at(std::size_t(action.die)) = false;
    if (action.didCapture && !board->computerBarStack->checkers.empty())
        co_await animateCheckerOneStack(board->computerBarStack->getBot(true),
                                        board->getStack(action.toStack, Team::Player), true, true);
    backgammonScoreView->showTotalMoves(*game);
    board->updateGoalOpen(true);
    // The old marks go first, because the die that is free again may allow other moves.
    board->hideValidMoves();
    showMoves();
    timerView->setScore(game->score, true);
    updateScoreDebug();
    release();
}

void BackgammonGameController::describe(engine::Description& values) const
{
    RoundController::describe(values);
    // Indexed by the state's number, so the names must keep the order of the State values.
    constexpr const char* states[] = {"SettingBoard", "PlayerRoll",   "PlayerMove",
                                      "ComputerRoll", "ComputerMove", "GameDone"};
    values("state", states[int(state)]);
    values("awaitsMove", awaitsMove() && isInputActive());
    values("awaitsRoll", isInPlay() && state == State::PlayerRoll);
    std::string text;
    // Dice of 5 and 2 are told as "52".
    for (const int die : dice) text += std::to_string(die);
    values("dice", text);
    values("undos", int(undoActions.size()));
}
