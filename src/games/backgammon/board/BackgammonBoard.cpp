/*
 * Decides where checkers may go, what a tap or drag selects, how a round is dealt and how the
 * board is mirrored. The rules count by index in stacks, in the player's direction, with -1 for
 * the bar and length() - from as the way to the goal; dice and taken flags come from gameCtrl.
 * Selecting a stack fills possibleMoveList, which highlights, taps and double taps then read, so
 * it has to come first. Flips move stacks about on the screen while each index keeps its checkers.
 */
#include "games/backgammon/board/BackgammonBoard.hpp"
#include "core/helpers/Tools.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/draw/Particles.hpp"
#include "engine/scene/Time.hpp"
#include "engine/system/Store.hpp"
#include "games/backgammon/board/BackgammonCheckerSpawner.hpp"
#include "games/backgammon/round/BackgammonGameController.hpp"
#include "games/backgammon/round/BackgammonTipView.hpp"
#include "presentation/kit/RectTransformExtentions.hpp"
#include "presentation/motion/Anims.hpp"
#include "presentation/sound/BackgammonAudioModel.hpp"
#include <algorithm>
#include <limits>
#include <numeric>

using engine::Ref;
using engine::Store;

namespace {

constexpr int side = 6;     // stacks along each side: the player starts on the first ones, the others are home
constexpr int bothDice = 2; // of a throw that is no double
constexpr const char* flipXKey = "Setting-flipX";
constexpr const char* flipYKey = "Setting-flipY";

bool isFlippedX(BoardLayout layout) { return layout == BoardLayout::TopLeft || layout == BoardLayout::BottomLeft; }
bool isFlippedY(BoardLayout layout) { return layout == BoardLayout::BottomLeft || layout == BoardLayout::BottomRight; }

} // namespace

void BackgammonBoard::created()
{
    instance = engine::Ref(this);
    Checker::AnimationPanel = animationPanel;
}

void BackgammonBoard::started() { start(measureCheckers()); }

engine::Routine BackgammonBoard::measureCheckers()
{
    co_await engine::frame(); // the board has its size by then
    BackgammonCheckerSpawner::setSize(stacks[0]->rect().width());
}

// ---- rules

CheckerStack& BackgammonBoard::getStack(int index, Team team) const
{
    const bool isComputer = team == Team::Computer;
    // An index past the end means the team's goal. Below 0 the player stands on the bar, while the
    // computer counts back from the end: with 12 stacks, -1 is stack 11. Counting back beyond the
    // list makes at throw.
    if (index >= length()) return isComputer ? *computerGoalStack : *playerGoalStack;
    if (index < 0) return isComputer ? *stacks.at(std::size_t(index + length())) : *playerBarStack;
    return *stacks[std::size_t(index)];
}

int BackgammonBoard::getStackIndex(const CheckerStack* stack) const
{
    // Bars, goals and null are not in the list and give -1. For the player's bar that also works
    // as a place: a die of 1 leads from -1 to stack 0.
    const auto found = std::find(stacks.begin(), stacks.end(), stack);
    return found == stacks.end() ? -1 : int(found - stacks.begin());
}

bool BackgammonBoard::isGoalOpen() const
{
    return !checkerOnBar(Team::Player) && std::none_of(stacks.begin(), stacks.begin() + side,
                                                       [](auto& stack) { return stack->hasTeam(Team::Player); });
}

bool BackgammonBoard::isBackStack(int from) const
{
    // Only the home side is searched, so the answer fits once the goal is open. With checkers on 7
    // and 9, only 7 is the back stack; with none at home, the last stack counts as it.
    for (int i = length() - side; i < length(); i++)
        if (stacks[std::size_t(i)]->hasTeam(Team::Player)) return i == from;
    return from == length() - 1;
}

// Compares distances only; canMoveToStack tells whether the target takes the checker. From 9 of 12
// the way is 3: a 2 counts, a 3 only with the goal open, and a 5 only if 9 is also the back stack.
// The index must be on the board, since at throws on -1.
bool BackgammonBoard::canMove(int from, bool goalIsOpen) const
{
    if (!stacks.at(std::size_t(from))->hasTeam(Team::Player)) return false;
    const int distance = length() - from;
    for (std::size_t i = 0; i < bothDice; i++) {
        // The flags of a double count moves rather than name dice, so they rule out neither die
        // here.
        if (gameCtrl->moveTaken[i] && !gameCtrl->dicePaired) continue;
        const int die = gameCtrl->dice[i];
        if (goalIsOpen ? die <= distance || isBackStack(from) : die < distance) return true;
    }
    return false;
}

// A die that fits exactly always bears off, and so do both together. Only from behind all others it may be larger, or
// the part of a double.
bool BackgammonBoard::canMoveToGoal(int from) const
{
    if (!isGoalOpen()) return false;
    const auto& dice = gameCtrl->dice;
    const auto& taken = gameCtrl->moveTaken;
    const int distance = length() - from;
    if (gameCtrl->dicePaired) {
        if (dice[0] == distance) return true;
        if (!isBackStack(from)) return false;
        // With 2s and a distance of 6, three free moves add up to 2, 4 and 6, which fits. A
        // distance of 5 is stepped over and refused, as only a single die may be too large.
        int sum = 0;
        for (const bool isTaken : taken)
            if (!isTaken && (sum += dice[0]) == distance) return true;
        return distance < dice[0];
    }
    if ((dice[0] == distance && !taken[0]) || (dice[1] == distance && !taken[1])) return true;
    if (!taken[0] && !taken[1] && distance == dice[0] + dice[1]) return true;
    return isBackStack(from) && ((!taken[0] && distance < dice[0]) || (!taken[1] && distance < dice[1]));
}

// Lists each distance with the dice that it uses, as bits. With singleStepOnly no sums are listed,
// which selectStack asks for while more than one checker waits on the bar.
void BackgammonBoard::computePossibleMoves(bool singleStepOnly)
{
    const auto& dice = gameCtrl->dice;
    const auto& taken = gameCtrl->moveTaken;
    possibleMoveList.clear();
    if (gameCtrl->dicePaired) {
        const int left = int(std::count(taken.begin(), taken.end(), false));
        // Four free 3s give 3, 6, 9 and 12 with the bits 1, 3, 7 and 15. These bits tell how many
        // moves are spent, not which flags are free.
        for (int steps = 1; steps <= (singleStepOnly ? std::min(left, 1) : left); steps++)
            possibleMoveList.push_back({steps * dice[0], (1u << steps) - 1});
        return;
    }
    for (std::size_t i = 0; i < bothDice; i++)
        if (!taken[i]) possibleMoveList.push_back({dice[i], 1u << i});
    // Two entries mean that both dice are free: a 2 and a 5 also give 7, with both bits set.
    if (possibleMoveList.size() == bothDice && !singleStepOnly) possibleMoveList.push_back({dice[0] + dice[1], 3});
}

// Reads the list of the last computePossibleMoves, so a stack has to be selected first. Only the
// landing stack is looked at, not those on the way.
bool BackgammonBoard::canMoveToStack(int stackIndex, int from) const
{
    return stacks.at(std::size_t(stackIndex))->canAdd(Team::Player) &&
           std::any_of(possibleMoveList.begin(), possibleMoveList.end(),
                       [&](const Move& move) { return move.distance == stackIndex - from; });
}

bool BackgammonBoard::canSelectStack(const CheckerStack& stack) const
{
    return !stack.isBar && stack.hasTeam(Team::Player);
}

bool BackgammonBoard::canComputerMove(int stackIndex) const
{
    return stackIndex < length() && getStack(stackIndex, Team::Computer).canAdd(Team::Computer);
}

bool BackgammonBoard::isAnyMoving() const
{
    const auto isMoving = [](const Ref<Checker>& checker) { return checker->state != Checker::State::Static; };
    return (computerChecker && isMoving(computerChecker)) ||
           std::any_of(playerCheckers.begin(), playerCheckers.end(), isMoving);
}

// Returns the die that a double tap plays, or 0 if none fits or the choice is open. For the goal
// the die may be larger than the way.
int BackgammonBoard::checkSingleMoveDist(int from) const
{
    const auto& taken = gameCtrl->moveTaken;
    if (!gameCtrl->dicePaired && !taken[0] && !taken[1]) return singleMoveWithBoth(from);
    const auto free = std::find(taken.begin(), taken.end(), false);
    if (free == taken.end()) return 0;
    const int die = gameCtrl->dice[std::size_t(free - taken.begin())], to = from + die;
    return (to < length() ? canMoveToStack(to, from) : canMoveToGoal(from)) ? die : 0;
}

int BackgammonBoard::singleMoveWithBoth(int from) const
{
    const int first = gameCtrl->dice[0], second = gameCtrl->dice[1], distance = length() - from;
    if (canMoveToGoal(from)) {
        const bool isBack = isBackStack(from);
        // Only the back stack may use a die that is too large. If both reach, the smaller is
        // spent: at a distance of 3, a 4 goes before a 6.
        const auto reaches = [&](int die) { return isBack ? die >= distance : die == distance; };
        if (reaches(first) && reaches(second)) return std::min(first, second);
        return reaches(first) ? first : second;
    }
    // If one die stays on the board and the other would run past its end, the choice is clear: at
    // a distance of 4, a 2 and a 6 give 2. Two dice that both stay on it give 0, and
    // doubleTapStack then shudders the checker.
    if (first < distance && distance < second) return first;
    if (second < distance && distance < first) return second;
    return 0;
}

// ---- taps

bool BackgammonBoard::tapStack(CheckerStack* stack)
{
    // A tap on no stack ends the selection. False is returned only for a stack that may be
    // selected but has no die to use.
    if (!stack) return deselect(), true;
    if (!activeStack) {
        if (!stack->canSelect()) return true;
        if (!canMove(getStackIndex(stack), isGoalOpen())) return false;
        return select(*stack), true;
    }
    if (activeStack == stack) {
        // Read before the double tap, which may move the checker away. The player's bar stays
        // selected, because its checkers have to come in first.
        const bool keeps = stack == playerBarStack.get() || !stack->getTop();
        if (!doubleTapStack(*stack) && !keeps) deselect();
        return true;
    }
    return tapOther(*stack, getStackIndex(activeStack.get()));
}

// Where the selected checker goes, or another one to select.
bool BackgammonBoard::tapOther(CheckerStack& stack, int from)
{
    if (stack.isBar) return true;
    int distance = 0;
    const int to = getStackIndex(&stack);
    if (stack.isGoal && canMoveToGoal(from))
        distance = length() - from;
    else if (to > from && canMoveToStack(to, from))
        distance = to - from;
    if (distance > 0) {
        // Forgetting the time keeps the next tap from counting as the second of a double tap.
        stackSelectTime = 0;
        gameCtrl->movePlayerChecker(from, distance);
    } else if (activeStack == playerBarStack) {
        return true; // it has to come in first
    } else if (to >= from ? canSelectStack(stack) : stack.canSelect()) {
        select(stack);
    } else {
        deselect();
    }
    return true;
}

bool BackgammonBoard::doubleTapStack(CheckerStack& stack)
{
    // False leaves the tap to tapStack, which may then deselect. A tap in time counts as handled
    // even if the checker only shudders.
    if (engine::Time::scene() - stackSelectTime >= doubleTapTime) return false;
    const int from = getStackIndex(&stack), distance = checkSingleMoveDist(from);
    if (distance > 0)
        gameCtrl->movePlayerChecker(from, distance);
    else
        start(gameCtrl->shudderChecker(from));
    return true;
}

void BackgammonBoard::select(CheckerStack& stack)
{
    stackSelectTime = engine::Time::scene();
    selectStack(&stack);
    audioModel->Play(audioModel->stackSelect);
}

void BackgammonBoard::deselect()
{
    stackSelectTime = 0;
    if (activeStack) audioModel->Play(audioModel->stackDeselect);
    clearStackSelection();
}

void BackgammonBoard::selectStack(CheckerStack* newStack)
{
    // The stack already chosen is left alone, so whoever wants its targets worked out anew clears
    // the selection first, as selectBar and flip do.
    if (activeStack == newStack) return;
    clearStackHighlights();
    if (activeStack) activeStack->setSelected(false);
    activeStack = newStack;
    if (!newStack) return;

    newStack->transform().setLastSibling();
    newStack->setSelected(true);
    const int from = getStackIndex(newStack);
    // Has to come before the loop, since canMoveToStack reads the list. From the bar, at -1, the
    // loop begins at stack 0.
    computePossibleMoves(newStack->isBar && newStack->checkers.size() > 1);
    for (int to = from + 1; to < length(); to++)
        if (canMoveToStack(to, from)) setHighlightWithMoveCount(to, from);
    if (canMoveToGoal(from)) setHighlightWithMoveCountForGoal(from);
}

// The time of the selection stays: whoever taps the bar at once doesn't mean a double tap.
void BackgammonBoard::selectBar(Team team)
{
    clearStackSelection();
    selectStack((team == Team::Player ? playerBarStack : computerBarStack).get());
}

void BackgammonBoard::clearStackHighlights()
{
    for (const Ref<CheckerStack>& stack : stacks) stack->setHighlighted(false);
    for (const auto& stack : {playerBarStack, playerGoalStack, computerBarStack, computerGoalStack})
        stack->setHighlighted(false);
    showDropTarget(nullptr);
}

void BackgammonBoard::showDropTarget(const CheckerStack* target)
{
    for (const Ref<CheckerStack>& stack : stacks) stack->setDragTargetGlow(stack == target);
    playerGoalStack->setDragTargetGlow(playerGoalStack == target);
}

void BackgammonBoard::setHighlightWithMoveCount(int toStack, int fromStack)
{
    CheckerStack& stack = *stacks[std::size_t(toStack)];
    stack.setHighlighted(true);
    for (const Move& move : possibleMoveList)
        if (move.distance == toStack - fromStack) labelMove(stack, move, move.distance);
}

void BackgammonBoard::setHighlightWithMoveCountForGoal(int fromStack)
{
    const int distance = length() - fromStack, first = gameCtrl->dice[0], second = gameCtrl->dice[1];
    const bool isFirstFree = !gameCtrl->moveTaken[0], isSecondFree = !gameCtrl->moveTaken[1];
    playerGoalStack->setHighlighted(true);
    // For a double the listed distances grow, so the first one long enough uses the fewest moves:
    // with 3s and a distance of 6 it is the second.
    const auto move = std::find_if(possibleMoveList.begin(), possibleMoveList.end(),
                                   [distance](const Move& each) { return each.distance >= distance; });
    if (move == possibleMoveList.end()) return;
    const bool reachesFirst = isFirstFree && first >= distance;
    // If both dice reach the goal, the smaller is shown: a 5 and a 2 at a distance of 2 show 2.
    const bool reachesBoth = reachesFirst && isSecondFree && second >= distance;
    labelMove(*playerGoalStack, *move, reachesBoth ? std::min(first, second) : reachesFirst ? first : second);
}

void BackgammonBoard::labelMove(CheckerStack& stack, const Move& move, int single) const
{
    const int first = gameCtrl->dice[0], second = gameCtrl->dice[1];
    // The bits tell how many numbers to show: 1 or 2 is a single die, 3 two of them. Only a double
    // gets beyond that, with 7 for three moves and 15 for four; after three, the last number is 0.
    if (move.dice == 1 || move.dice == 2) return stack.setMoveCount(single);
    if (move.dice == 3) return stack.setMoveCount(first, second);
    stack.setMoveCount(first, first, first, move.dice == 15 ? first : 0);
}

void BackgammonBoard::showValidMoves()
{
    const bool goalIsOpen = isGoalOpen();
    for (int i = 0; i < length(); i++) stacks[std::size_t(i)]->setValidMoveOn(canMove(i, goalIsOpen));
}

void BackgammonBoard::hideValidMoves()
{
    for (const Ref<CheckerStack>& stack : stacks) stack->setValidMoveOn(false);
}

// ---- drags

bool BackgammonBoard::pickupChecker(const Checker& checker) const
{
    if (activeStack && activeStack->isBar && activeStack != checker.parent) return false;
    const int from = getStackIndex(checker.parent.get());
    // The bar has no index, and canMove would throw on -1.
    return from < 0 || canMove(from, isGoalOpen());
}

CheckerStack* BackgammonBoard::getNearestStack(const Checker& checker, const Ref<engine::Camera>& eventCamera) const
{
    const engine::Vec2 place = checker.getDragScreenPos();
    CheckerStack* nearest = nullptr;
    float best = std::numeric_limits<float>::max();
    const auto measure = [&](CheckerStack& stack) {
        const float distance = engine::length(engine::Camera::toRectangle(stack.rect(), place, eventCamera.get()));
        if (distance >= best) return;
        best = distance;
        nearest = &stack;
    };
    for (const Ref<CheckerStack>& stack : stacks)
        if (stack == checker.parent || stack->isHighlighted) measure(*stack);
    if (canMoveToGoal(getStackIndex(checker.parent.get()))) measure(*playerGoalStack);
    return nearest;
}

// ---- the goal

bool BackgammonBoard::updateGoalOpen(bool withAudio)
{
    const bool isOpen = gameCtrl && gameCtrl->isPlaying() && isGoalOpen();
    // Notes the new state and stops if it was the old one, so sounds and objects change only when
    // the goal does. Outside a running game it counts as closed.
    if (std::exchange(goalOpenState, int(isOpen)) == int(isOpen)) return isOpen;
    if (withAudio) audioModel->Play(isOpen ? audioModel->goalOpen : audioModel->goalClose);
    goalClosedParent->setActive(!isOpen);
    for (const Object& parent : goalOpenParents) parent->setActive(isOpen);
    return isOpen;
}

bool BackgammonBoard::IsGoalOnRight() const { return playerGoalStack->rect().anchoredPosition().x < 0; }

// ---- rounds

void BackgammonBoard::setDelegate(BackgammonGameController& newDel) { gameCtrl = newDel; }

void BackgammonBoard::reset()
{
    for (const Ref<CheckerStack>& stack : stacks) stack->reset();
    // Done after the stacks are reset, as flipX also swaps what lies on them.
    if (isFlippedHoriz && !isFlippedX) flipX();
    for (const auto& stack : {playerBarStack, playerGoalStack, computerBarStack, computerGoalStack}) stack->reset();
    activeStack = nullptr;
    updateGoalOpen(false);
    for (const Ref<Checker>& checker : playerCheckers) checker->reset();
    playerCheckers.clear();
    if (computerChecker) computerChecker->reset();
    computerChecker = nullptr;
    currentBoardLayout = getBoardLayout();
    goalHighlight->applyBoardLayout(currentBoardLayout);
    updateLayoutToggle();
}

// Both players of a match draw the same numbers in this order.
engine::Routine BackgammonBoard::spawnCheckers()
{
    computerChecker = dealChecker(Team::Computer, *stacks.back());
    clearStackSelection();
    co_await engine::seconds(delayComputerSpawn);

    std::vector<int> order(side);
    std::iota(order.begin(), order.end(), 0);
    Tools::ShuffleList(order);
    // Range leaves out its upper end, hence the + 1. Only the first stackCount numbers of the
    // order are used: if it begins with 4 and 1 and stackCount is 2, the checkers land on 4 or 1,
    // and one of the two may stay empty. stacksToStart must not exceed the six stacks of a side.
    const int stackCount = MultiplayerModel::Random::Range(stacksToStart.x, stacksToStart.y + 1);
    const int checkerCount = MultiplayerModel::Random::Range(checkersToStart.x, checkersToStart.y + 1);
    for (int i = 0; i < checkerCount; i++) {
        const int which = MultiplayerModel::Random::Range(0, stackCount);
        playerCheckers.emplace_back(dealChecker(Team::Player, *stacks[std::size_t(order[std::size_t(which)])]));
        co_await engine::seconds(delayPlayerSpawn);
    }
}

Checker& BackgammonBoard::dealChecker(Team team, CheckerStack& stack)
{
    constexpr float landing = 0.2f;
    const bool isComputer = team == Team::Computer;
    Checker& checker = *BackgammonCheckerSpawner::Spawn(team)->getBelow<Checker>();
    // Set before add, so that the player's checkers set out from the computer's goal. The
    // computer's own starts where the spawner has put it.
    if (!isComputer) checker.transform().setPosition(computerGoalStack->topPosition(true));
    stack.add(checker, true);
    audioModel->Play(audioModel->checkMoved);
    audioModel->PlayDelayed(isComputer ? audioModel->cpuCheckPlaced : audioModel->playerCheckPlaced, landing);
    AudioModel::TriggerImpact(AudioModel::Impact::Light);
    return checker;
}

// ---- layouts

// What is selected stays selected, and lies elsewhere.
template <class Rearrange> void BackgammonBoard::flip(Rearrange rearrange)
{
    // The checker is remembered rather than its stack, since a flip may give it to another one.
    // Selecting its parent afterwards works out the highlights in their new places.
    const Ref<Checker> chosen = activeStack ? activeStack->getTop() : nullptr;
    clearStackSelection();
    hideValidMoves();
    rearrange();
    if (chosen) selectStack(chosen->parent.get());
    // The marks return only while a move is awaited and no checker on the bar has to go first.
    if (gameCtrl && gameCtrl->awaitsMove() && !checkerOnBar(Team::Player)) showValidMoves();
}

void BackgammonBoard::exchangeStacks(int a, int b)
{
    // The references name places in the list, so after the swap each holds the other's stack.
    // Swapping the checkers as well brings them back to their index: what lay on 0 is still on 0,
    // in another spot of the screen. The rules therefore notice nothing of a flip.
    Ref<CheckerStack>&first = stacks[std::size_t(a)], &second = stacks[std::size_t(b)];
    std::swap(first, second);
    first->swapCheckers(*second);
    first->reverseDirection();
    second->reverseDirection();
}

// Two bars or goals change places, and stand as the other one did.
void BackgammonBoard::exchange(const Ref<CheckerStack>& a, const Ref<CheckerStack>& b)
{
    RectTransformExtentions::SwapWith(a->rect(), b->rect());
    const float angle = a->transform().localAngles().z;
    a->turnTo(b->transform().localAngles().z);
    b->turnTo(angle);
}

void BackgammonBoard::flipX()
{
    flip([this] {
        // Mirrors each side in itself. With 12 stacks, 0 and 5, 1 and 4, 2 and 3 change places,
        // and so do 6 and 11, 7 and 10, 8 and 9.
        for (int i = 0; i < side / 2; i++) {
            exchangeStacks(i, side - 1 - i);
            exchangeStacks(side + i, length() - 1 - i);
        }
        exchange(playerGoalStack, computerBarStack);
        exchange(computerGoalStack, playerBarStack);
        RectTransformExtentions::SwapWith(*playerGoalStackBG, *computerBarStackBG);
        RectTransformExtentions::SwapWith(*computerGoalStackBG, *playerBarStackBG);
        // Comes after the exchange, since IsGoalOnRight reads where the goal lies now.
        for (const Object& parent : goalOpenParents)
            if (parent->getBelow<engine::Particles>(true))
                parent->transform().setLocalScale({IsGoalOnRight() ? -1 : 1, 1, 1});
        isFlippedX = !isFlippedX;
    });
}

void BackgammonBoard::flipY()
{
    flip([this] {
        // Swaps the two sides: with 12 stacks, 0 goes with 11 and 5 with 6.
        for (int i = 0; i < side; i++) exchangeStacks(i, length() - 1 - i);
        exchange(playerGoalStack, computerGoalStack);
        exchange(computerBarStack, playerBarStack);
        RectTransformExtentions::SwapWith(*playerGoalStackBG, *computerGoalStackBG);
        RectTransformExtentions::SwapWith(*computerBarStackBG, *playerBarStackBG);
        isFlippedY = !isFlippedY;
    });
}

void BackgammonBoard::applyFlipX(bool value)
{
    // flipX toggles, so it runs only if the board differs from the wish, and only then is the
    // setting written.
    if (value != isFlippedX) {
        flipX();
        Store::setInt(flipXKey, value);
    }
    updateLayoutToggle();
}

void BackgammonBoard::applyFlipY(bool value)
{
    if (value != isFlippedY) {
        flipY();
        Store::setInt(flipYKey, value);
    }
    updateLayoutToggle();
}

void BackgammonBoard::applyBoardLayout(BoardLayout layout)
{
    goalHighlight->applyBoardLayout(layout);
    // The colons pick the free functions above, as the board's members of the same name would hide
    // them.
    applyFlipY(::isFlippedY(layout));
    applyFlipX(::isFlippedX(layout));
}

// Not while a checker is on its way: what waits for it knows its stack by its place.
void BackgammonBoard::toggleBoardLayout()
{
    if (!gameCtrl->mayChangeLayout()) return;
    BackgammonTipView& tip = *gameCtrl->backgammonTipView;
    const bool hadTips = tip.isShowingTips();
    if (hadTips) tip.Dismiss(); // while it still finds the stacks that it has lit
    // Steps through four layouts and from the last back to the first. The flips leave
    // currentBoardLayout as it was, so it is worked out again before the toggle shows its label.
    applyBoardLayout(BoardLayout((int(currentBoardLayout) + 1) % 4));
    currentBoardLayout = getBoardLayout();
    updateLayoutToggle();
    isFlippedHoriz = isFlippedX, isFlippedVert = isFlippedY;
    if (hadTips) tip.StartTips();
}

void BackgammonBoard::FlipBoardHorizontal()
{
    flipX();
    isFlippedHoriz = !isFlippedHoriz;
    currentBoardLayout = getBoardLayout();
}

void BackgammonBoard::FlipBoardVertical()
{
    flipY();
    isFlippedVert = !isFlippedVert;
    currentBoardLayout = getBoardLayout();
}

void BackgammonBoard::loadSettings()
{
    // Anything but a stored 1 counts as not flipped. The flips toggle, so they run only where the
    // board differs.
    isFlippedHoriz = Store::getInt(flipXKey) == 1, isFlippedVert = Store::getInt(flipYKey) == 1;
    if (isFlippedHoriz != isFlippedX) flipX();
    if (isFlippedVert != isFlippedY) flipY();
    currentBoardLayout = getBoardLayout();
    updateLayoutToggle();
}

BoardLayout BackgammonBoard::getBoardLayout() const
{
    if (isFlippedY) return isFlippedX ? BoardLayout::BottomLeft : BoardLayout::BottomRight;
    return isFlippedX ? BoardLayout::TopLeft : BoardLayout::TopRight;
}

void BackgammonBoard::updateLayoutToggle()
{
    constexpr float turnTime = 0.2f;
    const engine::Vec3 now = layoutIcon->localScale();
    const engine::Vec2 next{isFlippedX ? -1 : 1, isFlippedY ? -1 : 1};
    // A flip mirrors the icon by a scale of -1 on its axis; if nothing has changed, no animation
    // starts.
    if (engine::Vec2(now) != next) start(Anims::scale2(layoutIcon, now, next, turnTime, 0, Anims::Modes::EaseInOut));
    layoutLabel->text = boardLayoutLabels[std::size_t(currentBoardLayout)];
}

// ---- for scripts

std::optional<engine::Vec3> BackgammonBoard::point(std::string_view name) const
{
    // Takes goal, bar or an index written plainly, such as 7; other names give no point. An empty
    // stack gives its own position, as it has no top checker.
    CheckerStack* stack = name == "goal" ? playerGoalStack.get() : name == "bar" ? playerBarStack.get() : nullptr;
    for (int i = 0; i < length(); i++)
        if (name == std::to_string(i)) stack = stacks[std::size_t(i)].get();
    if (!stack) return {};
    return stack->checkers.empty() ? stack->transform().position() : stack->topPosition(true);
}

// The player's checkers on each stack, on his way; "c" is the computer's.
void BackgammonBoard::describe(engine::Description& values) const
{
    std::string text;
    for (const Ref<CheckerStack>& stack : stacks) {
        if (!text.empty()) text += ' ';
        // With 12 stacks, the text could read 2 0 3 0 0 0 0 0 0 0 0 c, with the computer on the
        // last one.
        text += stack->hasTeam(Team::Computer) ? "c" : std::to_string(stack->checkers.size());
    }
    values("stacks", text);
    values("bar", int(playerBarStack->checkers.size()));
    values("goal", int(playerGoalStack->checkers.size()));
    values("computerBar", int(computerBarStack->checkers.size()));
    values("isGoalOpen", goalOpenState == 1);
    values("isMoving", isAnyMoving());
    values("selected", getStackIndex(activeStack.get()));
    values("layout", int(currentBoardLayout));
}
