/*
 * Plays what the dice do to the checkers, as routines that wait across frames. A step puts a
 * checker on a stack, scores a player's checker that gets home, and sends a hit checker to its bar
 * through another such step. The computer's turn is built on these steps: it rolls, spends or
 * blocks each die, pauses, then hands over to the player. The session in `game` is the shared
 * state: points are scored there first, and the score displays read its totals and streaks
 * afterwards.
 */
#include "games/backgammon/round/BackgammonTurns.hpp"
#include "core/helpers/Formatter.hpp"
#include "core/helpers/Tools.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/draw/Particles.hpp"
#include "engine/scene/Animator.hpp"
#include "games/backgammon/board/BackgammonBoard.hpp"
#include "games/backgammon/board/BackgammonDiceView.hpp"
#include "games/backgammon/board/BackgammonFX.hpp"
#include "games/backgammon/round/BackgammonScoreView.hpp"
#include "games/backgammon/round/BackgammonTimerView.hpp"
#include "games/backgammon/round/DiceModel.hpp"
#include "presentation/motion/ScreenShakeUI.hpp"
#include "presentation/sound/BackgammonAudioModel.hpp"

using Backgammon::EffectType;
using engine::frame;
using engine::Routine;
using engine::seconds;
using engine::Vec3;
using Impact = AudioModel::Impact;

namespace {

// Away from the edge that a stack lies at.
Vec3 inward(const CheckerStack& stack) { return {0, stack.isUpsideDown() ? -1 : 1, 0}; }

} // namespace

// Pairs with release(). While the flag is set, mayMove() answers false.
void BackgammonTurns::hold()
{
    isBusy = true;
    inputPause(true);
}

void BackgammonTurns::release()
{
    // Cleared before play resumes, because mayMove() is false for as long as it is set.
    isBusy = false;
    resumePlay();
}

// ---- dice

void BackgammonTurns::roll(Team team)
{
    dice[0] = DiceModel::roll();
    dice[1] = DiceModel::roll();
    dicePaired = dice[0] == dice[1];
    // A roll of 4 and 4 gives {4, 4, 4, 4} with no die taken; 5 and 2 give {5, 2, 0, 0} with the
    // last two taken.
    dice[2] = dice[3] = dicePaired ? dice[0] : 0;
    moveTaken = {false, false, !dicePaired, !dicePaired};
    diceView->showDice(team, dice[0], dice[1], dice[2], dice[3]);
}

void BackgammonTurns::setMoveTaken(int index)
{
    // at() throws on an index outside 0 to 3; a negative one becomes a huge unsigned number and
    // throws too.
    moveTaken.at(std::size_t(index)) = true;
    diceView->setDieUsed(index);
}

void BackgammonTurns::setMoveBlocked(int index)
{
    board->computerChecker->mAnimator->trigger("BlockTrigger");
    // A blocked die counts as taken, so it can't be played later in the turn.
    moveTaken.at(std::size_t(index)) = true;
    diceView->setDieBlocked(index);
}

// ---- a step

// With `returnEarly` it is over a frame later, while the checker still flies: points, a hit and the next move don't
// wait for it.
Routine BackgammonTurns::animateCheckerOneStack(Ref<Checker> checker, Ref<CheckerStack> toStack, bool returnEarly,
                                                bool isUndo)
{
    // The checker leaves its old stack before it joins the new one, so it is never in both. It may
    // have no parent at all.
    if (checker->parent) checker->parent->remove(*checker);
    if (!isUndo) toStack->setHighlighted(true);
    toStack->add(*checker, true);
    // Runs when the checker arrives. It captures its values up front, so it doesn't look at the
    // checker or the stack again, whatever has become of them by then.
    const auto arrive = [sounds = audioModel, team = checker->team, isBar = toStack->isBar] {
        // A computer's checker reaches its bar without sound or impact.
        if (isBar && team == Team::Computer) return;
        AudioModel::TriggerImpact(Impact::Light);
        if (isBar)
            sounds->Play(sounds->playerCheckPlacedInBar);
        else
            sounds->Play(team == Team::Computer ? sounds->cpuCheckPlaced : sounds->playerCheckPlaced);
    };
    checker->pathMoveToStack(arrive);
    audioModel->Play(audioModel->checkMoved);

    // The body runs before the test, so even an early return takes one frame.
    do co_await frame();
    while (!returnEarly && checker->state != Checker::State::Static);
    toStack->setHighlighted(false);
    if (toStack->isGoal && checker->team == Team::Player) scoreHome(*toStack);
    // Awaited, so that whoever waits for this step also waits for the hit. The hit checker comes
    // back through this same method on its way to the bar.
    if (toStack->isCaptureReady()) co_await captureChecker(checker, toStack);
}

void BackgammonTurns::scoreHome(const CheckerStack& goal)
{
    // The session scores first: the sound's index, the debug labels and the score display below
    // all read its totals.
    game->scoreGoalForPlayer();
    audioModel->Play(audioModel->checkScored, game->playerGoals - 1,
                     Tools::getDelayTime(lastScoreTime, audioModel->checkScoredDelay));
    AudioModel::TriggerImpact(Impact::Medium);
    updateScoreDebug();
    const Vec3 place = goal.topPosition(true);
    // There may be no effect to adjust. If there is one, its particle systems are mirrored in x
    // when the goal is on the right.
    if (engine::SceneObject* const effect = BackgammonFX::instance->get()->spawnGoal(Team::Player, place))
        for (engine::Particles* particles : effect->allBelow<engine::Particles>(true))
            particles->transform().setLocalScale({board->IsGoalOnRight() ? -1 : 1, 1, 1});
    timerView->setScore(game->score, true, place);
}

// ---- hits

Routine BackgammonTurns::captureChecker(Ref<Checker> checker, Ref<CheckerStack> toStack)
{
    // The arriving checker has already been added, so the one that was hit is taken from the other
    // end, the bottom.
    const Ref<Checker> captured = toStack->getBot(true);
    if (checker->team == Team::Player)
        co_await captureForPlayer(checker, captured, toStack);
    else
        co_await captureForComputer(captured, toStack);
}

// Scores at once, but shows the hit only when the checker gets near. The streak has to be up to
// date before the wait, since the capture sound is picked by it.
Routine BackgammonTurns::captureForPlayer(Ref<Checker> checker, Ref<Checker> captured, Ref<CheckerStack> toStack)
{
    const Vec3 place = toStack->nthPosition(0, true);
    game->scoreCaptureForPlayer();
    updateScoreDebug();
    co_await waitToSpawnCaptureFx(checker, place);
    // A first hit shows the plain score; from a streak of 2 on, the display with the bonus is
    // used.
    if (game->capStreak > 1)
        backgammonTimerView->setScoreWithStreakBonus(game->score, place, toStack, game->capStreak, EffectType::Streak,
                                                     toStack->isUpsideDown(), 0);
    else
        timerView->setScore(game->score, true, place);
    backgammonScoreView->showCap(Team::Player, game->capStreak);
    // Returns early: the turn goes on while the hit checker still flies to its bar.
    co_await animateCheckerOneStack(captured, board->computerBarStack, true, false);
}

// It may have landed before it was seen close by: on a slow machine, or where it came from next door.
Routine BackgammonTurns::waitToSpawnCaptureFx(Ref<Checker> checker, Vec3 fxPosition)
{
    // Waits at least one frame, then until the checker rests or is near enough. The distance
    // scales with the board: 150 at a board size of 0.5 starts the effect 75 away.
    do co_await frame();
    while (checker->state != Checker::State::Static &&
           engine::length(checker->getPosition() - fxPosition) > capFxDistance * checker->boardSize());
    BackgammonFX::instance->get()->spawnCapture(checker->team, fxPosition);
    AudioModel::TriggerImpact(Impact::Medium);
    audioModel->Play(audioModel->captureStreak, game->capStreak);
}

Routine BackgammonTurns::captureForComputer(Ref<Checker> captured, Ref<CheckerStack> toStack)
{
    const Vec3 place = toStack->nthPosition(0, true);
    // The player's streak is looked at, and its end shown, before the session scores the
    // computer's hit.
    if (game->capStreak > 0) {
        // It rests on the checker, clear of the pop-up if the other die is blocked next door.
        backgammonTimerView->spawnCapBreak(toStack->nthPosition(-1, true), inward(*toStack));
        audioModel->Play(audioModel->streakBroken);
    }
    AudioModel::TriggerImpact(Impact::Medium);
    audioModel->PlayRandomPitch(audioModel->playerCaptured);
    ScreenShakeUI::startShake(false);
    game->scoreCaptureForComputer();
    updateScoreDebug();
    // Being hit ends the player's run of blocks as well, in the session and on the display.
    game->resetBlockStreak();
    backgammonScoreView->clearBlocks();
    BackgammonFX::instance->get()->spawnCapture(Team::Computer, place);
    timerView->setScore(game->score, true, place);
    backgammonScoreView->showCap(Team::Computer, game->cpuCaps);
    co_await animateCheckerOneStack(captured, board->playerBarStack, true, false);
    // Comes after the step, when the hit checker already belongs to the player's bar stack.
    board->updateGoalOpen(true);
}

// ---- the computer's turn

Routine BackgammonTurns::beginComputerTurn()
{
    co_await frame();
    // Counted before any die is played, because scorePlayerBlock() passes the number on with each
    // block.
    turnId++;
    co_await showComputerRoll();
    co_await showComputerMove();
}

Routine BackgammonTurns::showComputerRoll()
{
    state = State::ComputerRoll;
    roll(Team::Computer);
    co_await seconds(cpuRollDelay);
}

// Also ends the turn: the player's turn begins from here, after the last die and a pause.
Routine BackgammonTurns::showComputerMove()
{
    state = State::ComputerMove;
    if (dicePaired)
        co_await playComputerDouble();
    else
        co_await playComputerDice();
    co_await seconds(cpuPostMoveDelay);
    co_await beginPlayerTurn();
}

// On its bar it stands before the last stack.
int BackgammonTurns::computerPosition() const
{
    // The computer moves towards lower indices. On a board of 24 stacks its bar counts as 24, so a
    // 5 from there leads to 19.
    const int index = board->getStackIndex(board->computerChecker->parent.get());
    return index < 0 ? int(board->stacks.size()) : index;
}

// Plays up to four equal steps and works out the position anew for each. From 9 with a double 4
// the first targets are 5, 1 and -3; a target below 0 is a lap and scores a goal. A blocked die
// leaves the checker where it is, so the next die tries the same target again.
Routine BackgammonTurns::playComputerDouble()
{
    for (int die = 0; die < int(dice.size()); die++) {
        const int target = computerPosition() - dice[0];
        if (!board->canComputerMove(target)) {
            co_await blockDie(die, target);
            continue;
        }
        board->getStack(target, Team::Computer).setMoveCount(dice[0]);
        co_await playComputerDie(die, target, target < 0);
    }
}

// It looks for a lone checker with either die, then for an open stack, and goes on with the other die.
Routine BackgammonTurns::playComputerDice()
{
    const int from = computerPosition();
    // From 10 with 5 and 3 the targets are 5 and 7, and both dice together lead to 2, whichever
    // goes first.
    const std::array<int, 2> targets{from - dice[0], from - dice[1]};
    const int last = from - dice[0] - dice[1];
    const auto stackAt = [this](int target) -> CheckerStack& { return board->getStack(target, Team::Computer); };
    for (std::size_t i = 0; i < targets.size(); i++) stackAt(targets[i]).setMoveCount(dice[i]);
    stackAt(last).setMoveCount(dice[0], dice[1]);

    const auto hits = [&](int target) { return stackAt(target).isCapture(*board->computerChecker); };
    const auto isOpen = [&](int target) { return stackAt(target).canAdd(Team::Computer); };
    // A hit with the second die is preferred to a plain move with the first; between equals the
    // first die wins.
    const int first = hits(targets[0])     ? 0
                      : hits(targets[1])   ? 1
                      : isOpen(targets[0]) ? 0
                      : isOpen(targets[1]) ? 1
                                           : -1;
    // With both first steps blocked the sum isn't tried, since there is no stack to pass through.
    // Each die scores a block of its own.
    if (first < 0) {
        co_await blockDie(0, targets[0]);
        co_await blockDie(1, targets[1]);
        co_return;
    }
    const int second = 1 - first;
    // A lap is scored once. From 4 with 5 and 2, playing the 5 first reaches -1 and scores, and
    // the 2 then doesn't; playing the 2 first reaches 2, and the 5 scores on its way to -3.
    const bool isLap = targets[std::size_t(first)] < 0;
    co_await playComputerDie(first, targets[std::size_t(first)], isLap);
    // Asked after the first step has ended, so it sees the board as that step and its hit have
    // left it.
    if (isOpen(last)) {
        co_await playComputerDie(second, last, !isLap && last < 0);
    } else {
        // Half a block's time more, 0.2 seconds by default, sets the blocked die apart from the
        // landing.
        co_await seconds(blockRepeatTime * 0.5f);
        co_await blockDie(second, last);
    }
}

// Not a coroutine itself: it marks the die and scores the lap in the call, then hands back the
// step for the caller to await. That step doesn't return early, so the next die starts from a
// resting checker.
Routine BackgammonTurns::playComputerDie(int die, int target, bool isLap)
{
    setMoveTaken(die);
    CheckerStack& toStack = board->getStack(target, Team::Computer);
    if (isLap) scoreComputerGoal(toStack.topPosition(true));
    return animateCheckerOneStack(board->computerChecker, toStack, false, false);
}

void BackgammonTurns::scoreComputerGoal(Vec3 place)
{
    // Has to be read before the reset below, which would hide that there was a streak to break.
    if (game->blockStreak > 0) {
        backgammonTimerView->spawnBlockBreak(backgammonScoreView->parentBlockPlayer->position(), {1, 0, 0});
        audioModel->Play(audioModel->streakBroken);
    }
    game->resetBlockStreak();
    backgammonScoreView->clearBlocks();
    BackgammonFX::instance->get()->spawnGoal(Team::Computer, place);
    game->scoreGoalForComputer();
    updateScoreDebug();
    timerView->setScore(game->score, true, place);
}

// Marks the die, scores the block for the player, and then waits, so that blocks in a row are seen
// one by one.
Routine BackgammonTurns::blockDie(int die, int target)
{
    setMoveBlocked(die);
    scorePlayerBlock(diceView->getDiePos(die), target);
    co_await seconds(blockRepeatTime);
}

void BackgammonTurns::scorePlayerBlock(Vec3 diePos, int stackIndex)
{
    // Comes first, because the bonus, the sound and the block display below all use the new
    // streak. A streak of 3 plays sound index 2.
    game->scoreBlockForPlayer(1);
    updateScoreDebug();
    CheckerStack& stack = board->getStack(stackIndex, Team::Computer);
    BackgammonFX& effects = *BackgammonFX::instance->get();
    effects.spawnStackBlock(Team::Player, stack);
    effects.spawnBlock(Team::Player, diePos);
    const Vec3 place = stack.nthPosition(1, true); // from the top of a high pile it would rise over the roll button
    backgammonTimerView->setScoreWithStreakBonus(game->score, place, stack, game->blockStreak, EffectType::Block,
                                                 stack.isUpsideDown(), turnId);
    AudioModel::TriggerImpact(Impact::Light);
    audioModel->Play(audioModel->blockCombo, game->blockStreak - 1);
    backgammonScoreView->showBlock(game->blockStreak);
}

// Clears away the computer's turn. The streak of blocks ends here, so it doesn't carry over into
// the next turn. Input is released last, when the roll button is there and the state says
// PlayerRoll.
Routine BackgammonTurns::beginPlayerTurn()
{
    diceView->hideDice();
    board->hideValidMoves();
    game->nextStage();
    game->resetBlockStreak();
    backgammonScoreView->clearBlocks();
    timerView->setScore(game->score, true);
    updateScoreDebug();
    co_await diceView->showButton();
    state = State::PlayerRoll;
    release();
}

// Labels that aren't set are skipped. The points for goals are worked out here, as the value of
// one goal times their number; the other figures come ready from the session.
void BackgammonTurns::updateScoreDebug()
{
    const std::pair<Ref<engine::Label>, float> parts[] = {
        {debugScoreCap, game->scoreFromCaps},
        {debugScoreBlock, game->scoreFromBlocks},
        {debugScoreGoal, game->scorePtsGoalPlayer * float(game->playerGoals)},
        {debugScoreTime, game->scoreFromTime},
        {debugScoreMove, game->scoreFromMoves},
        {debugCapBonus, game->scoreCapBonus},
        {debugCapPenalty, game->scoreCapPenalty}};
    for (const auto& [label, points] : parts)
        if (label) label->text = Formatter::commaSep(points, 0);
}
