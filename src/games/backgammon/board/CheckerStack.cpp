/*
 * Keeps a pile of checkers in order from the bottom up and works out from that order who may land
 * here and where each one lies. Adding or removing one recomputes the step between checkers, then
 * slides the others to their slots. A checker must be in the list before it is sent here, since
 * its target is the topmost slot. The marks are switched separately, and taps go to the game
 * controller.
 */
#include "games/backgammon/board/CheckerStack.hpp"
#include "engine/draw/Graphics.hpp"
#include "games/backgammon/round/BackgammonGameController.hpp"
#include <algorithm>
#include <fmt/format.h>

using engine::Vec3;

namespace {

void show(const engine::Ref<engine::SceneObject>& object, bool isOn)
{
    if (object) object->setActive(isOn);
}

} // namespace

// ---- rules

bool CheckerStack::canSelect() const { return !isBar && !isGoal && hasTeam(Team::Player); }

// A point with fewer than two checkers takes either team, so a lone one can be hit; from two on,
// the bottom checker decides.
bool CheckerStack::canAdd(Team team) const
{
    return isBar || isGoal || checkers.size() < 2 || checkers.front()->team == team;
}

bool CheckerStack::isCapture(const Checker& checker) const
{
    return !isBar && !isGoal && checkers.size() == 1 && checkers.front()->team != checker.team;
}

// The hit checker was here first and is the bottom one; the one that hit it lies on top.
bool CheckerStack::isCaptureReady() const
{
    return !isBar && !isGoal && checkers.size() == 2 && checkers.front()->team != checkers.back()->team;
}

bool CheckerStack::hasTeam(Team team) const { return !checkers.empty() && checkers.front()->team == team; }

// Looks at each checker, not just the bottom one: bars and goals take both teams.
int CheckerStack::countTeam(Team team) const
{
    return int(
        std::count_if(checkers.begin(), checkers.end(), [team](const auto& each) { return each->team == team; }));
}

// ---- the pile

Checker* CheckerStack::getTop(bool remove)
{
    if (checkers.empty()) return nullptr;
    Checker* const top = checkers.back().get();
    // The parameter hides the method of the same name, hence `this->`.
    if (remove) this->remove(*top);
    return top;
}

Checker* CheckerStack::getBot(bool remove)
{
    Checker* const bottom = checkers.at(0).get();
    if (remove) {
        checkers.erase(checkers.begin());
        updatePositions(0);
    }
    return bottom;
}

// A checker that is here already is left alone. With moveChecker, the new one is kept out of the
// shifting and springs over by addToStack(). Without it, it slides like the others and its parent
// isn't changed, so it must have one already.
void CheckerStack::add(Checker& checker, bool moveChecker)
{
    if (slotOf(checker) >= 0) return;
    checkers.emplace_back(checker);
    updateSize();
    updatePositions(moveChecker ? 1 : 0);
    if (moveChecker) checker.addToStack(*this);
}

// The checker keeps its parent, which addToStack() later records as the place it came from.
void CheckerStack::remove(Checker& checker)
{
    if (std::erase(checkers, &checker) == 0) return;
    updateSize();
    updatePositions(0);
}

void CheckerStack::swapCheckers(CheckerStack& otherStack)
{
    const auto move = [](const std::vector<Ref<Checker>>& pile, CheckerStack& from, CheckerStack& to) {
        for (const Ref<Checker>& checker : pile) {
            from.remove(*checker);
            to.add(*checker, true);
        }
    };
    // Both piles are copied before anything moves: remove() changes the lists, and the second move
    // would otherwise send back what has just arrived.
    const std::vector<Ref<Checker>> mine = checkers, others = otherStack.checkers;
    move(mine, *this, otherStack);
    move(others, otherStack, *this);
}

int CheckerStack::slotOf(const Checker& checker) const
{
    const auto found = std::find(checkers.begin(), checkers.end(), &checker);
    return found == checkers.end() ? -1 : int(found - checkers.begin());
}

// ---- where they lie

void CheckerStack::setSize()
{
    // Done once, with the step of a pile that isn't squeezed yet, so the base stays put later. A
    // rectangle 200 high and a step of 32.4 give a maxHeight of 190 - 16.2 = 173.8 and a base at
    // 20 - 86.9 + 24.3 = -42.6.
    basePosSet = true;
    maxHeight = stackParent->object().rect().height() * maxHeightFill + maxHeightCheckOffset * checkSize;
    basePos = {0, basePosOffset - maxHeight / 2 + checkSize * basePosCheckScale, 0};
}

void CheckerStack::updateSize()
{
    if (checkers.empty()) return;
    const Checker& bottom = *checkers.front();
    checkSize = (isGoal ? bottom.sizeGoal : bottom.size).y * checkSizeSpacingScale;
    if (!basePosSet) setSize();
    // With a maxHeight of 173.8, five checkers keep their step of 32.4; six are squeezed to about
    // 29.
    checkSize = std::min(checkSize, maxHeight / float(checkers.size()));
}

Vec3 CheckerStack::nthPosition(int n, bool world) const
{
    const Vec3 place = basePos + Vec3(0, (growDown ? -checkSize : checkSize) * float(n), 0);
    return world ? stackParent->toWorld(place) : place;
}

void CheckerStack::updatePositions(int skipEndShift)
{
    for (int i = 0; i < int(checkers.size()) - skipEndShift; i++)
        checkers[std::size_t(i)]->shiftOnStack(nthPosition(i, false));
    // The checkers just shifted are no longer Static, so this takes their glows off the old slots.
    setInteractive(isInteractive);
}

void CheckerStack::updateStackOrder()
{
    // From the bottom up, each goes to the end, so the top one comes last. Those still in the
    // flying layer are left there.
    for (const Ref<Checker>& checker : checkers)
        if (checker->transform().parent() == stackParent.get()) checker->transform().setLastSibling();
    if (!isGoal && stackHighlight) stackHighlight->transform().setLastSibling();
}

void CheckerStack::turnTo(float angle)
{
    transform().setLocalAngles({0, 0, angle});
    // After the turn, and in world angles, since the checkers turn along with the stack they hang
    // under.
    for (const Ref<Checker>& checker : checkers) checker->transform().setAngles({0, 0, 0});
    for (const auto& upright : transformsToOrientVertically) upright->setAngles({0, 0, 0});
}

void CheckerStack::reverseDirection()
{
    const Vec3 scale = goalMoveParent->transform().localScale();
    goalMoveParent->transform().setLocalScale({-scale.x, scale.y, scale.z});
}

// ---- marks

void CheckerStack::setSelected(bool newSel)
{
    if (Checker* const top = getTop()) top->setSelected(newSel);
}

void CheckerStack::setHighlighted(bool value)
{
    isHighlighted = value;
    for (const Object& mark : {stackHighlight, stackSelected, stackSelectedOutline}) show(mark, value);
}

void CheckerStack::setDragTargetGlow(bool value) { show(stackDragTargetGlow, value); }

// At the point's tip, or beyond a pile that reaches it.
void CheckerStack::setValidMoveOn(bool isOn)
{
    constexpr float tip = 77, beyondPile = 30;
    show(goalMoveParent, isOn);
    if (!isOn || checkers.empty()) return;
    // With the top checker at 22 the mark stays at 77; with it at 60 it moves out to 90.
    const float top = nthPosition(int(checkers.size()) - 1, false).y;
    goalMoveParent->transform().setLocalPosition({0, std::max(tip, top + beyondPile), 0});
}

void CheckerStack::setInteractive(bool value)
{
    isInteractive = value;
    for (const Ref<Checker>& checker : checkers) {
        if (!checker->interactiveGlow) continue;
        // A checker on the move doesn't glow, as its glow would lie on a slot it isn't at.
        const bool glows = value && checker->state == Checker::State::Static;
        checker->setInteractive(glows);
        if (!glows) continue;
        engine::Transform& glow = checker->interactiveGlow->transform(); // below all checkers of the pile
        glow.setParent(&transform(), false);
        glow.setFirstSibling();
        glow.setLocalPosition(checker->transform().localPosition());
    }
}

// 5 and 2 are shown as "2+5", 4 and 4 as "4x2". Three or four dice are named by move1 alone, so
// they must be equal.
void CheckerStack::setMoveCount(int move1, int move2, int move3, int move4)
{
    if (!stackMoveLabel) return;
    const int dice = 1 + (move2 > 0) + (move3 > 0) + (move4 > 0);
    stackMoveLabel->text = dice == 1 ? std::to_string(move1)
                           : dice == 2 && move1 != move2
                               ? fmt::format("{}+{}", std::min(move1, move2), std::max(move1, move2))
                               : fmt::format("{}x{}", move1, dice);
    show(stackMoveBubbleSingle, dice == 1);
    show(stackMoveBubbleDouble, dice > 1);
}

// ---- taps, and a new round

void CheckerStack::tapStack()
{
    if (BackgammonGameController* const game = BackgammonGameController::instance->get()) game->tapStack(this);
}

void CheckerStack::reset()
{
    // Only the list is emptied; the checkers themselves are reset elsewhere.
    checkers.clear();
    setHighlighted(false);
    setDragTargetGlow(false);
    setValidMoveOn(false);
    isInteractive = false;
    if (!stackMoveLabel) return;
    stackMoveLabel->text.clear();
    // Under a parent that is upside down, half a turn brings the mark upright again.
    for (const auto& upright : transformsToOrientVertically)
        if (upright->up().y < 0) upright->setLocalAngles({0, 0, 180});
}

void CheckerStack::describe(engine::Description& values) const
{
    values("checkers", int(checkers.size()));
    // The label keeps its text when the marks are hidden, so it counts only while a move leads
    // here.
    values("move", stackMoveLabel && isHighlighted ? stackMoveLabel->text : "");
}
