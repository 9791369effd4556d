/*
 * Keeps a row of touching elements in order from rear to front and derives the place of each from
 * one leading value, startDistance. SettleBlockElements lets spacers grow and marbles land, then
 * PackElements lays the row out again and refreshes endDistance. InsertElement, ReplaceElement and
 * Remove change only the list, so places and edges are stale until the next packing. UpdateSpeed
 * sets the speed but doesn't move startDistance.
 */
#include "games/marble/board/MarbleBlock.hpp"
#include "engine/base/Log.hpp"
#include "games/marble/board/IMarbleGameDelegate.hpp"
#include "games/marble/board/MarbleElement.hpp"
#include "games/marble/board/MovePath.hpp"
#include "games/marble/board/SpacerElement.hpp"

using engine::Log;

MarbleBlock::MarbleBlock(MovePath& path, PathElement& first) : speed(path.targetSpeed), movePath(path)
{
    // An element's distance is that of its centre: at 100 with a radius of 25, the block reaches
    // from 75 to 125.
    startDistance = first.distanceAlongPath() - first.radius;
    endDistance = startDistance + 2 * first.radius;
    blockElements.reserve(5);
    blockElements.emplace_back(first);
}

int MarbleBlock::indexOf(const PathElement& element) const
{
    const auto found = std::ranges::find(blockElements, &element, [](const Element& each) { return each.get(); });
    return found == blockElements.end() ? -1 : int(found - blockElements.begin());
}

void MarbleBlock::RecyclePathElements()
{
    for (const Element& element : blockElements) element->Recycle();
    blockElements.clear();
}

// A pull or push back that the other block has under way stays with it, since magnetSpeed and
// backSpeedSeconds aren't copied.
void MarbleBlock::ImpartMotion(MarbleBlock& other) const
{
    other.isFixedSpeed = isFixedSpeed;
    other.speed = speed;
}

// The other block must lie in front, because its elements are appended. It keeps its own list, so
// until it is dropped both blocks hold the same elements, and recycling them through it would hit
// this block too.
void MarbleBlock::MergeBlock(const MarbleBlock& other)
{
    if (isEmpty()) startDistance = other.startDistance; // where nothing is, nothing pushes
    blockElements.insert(blockElements.end(), other.blockElements.begin(), other.blockElements.end());
    PackElements();
}

void MarbleBlock::InsertElement(PathElement& element)
{
    if (isEmpty() && movePath->marbleBlocks.front().get() != this)
        Log::error("How'd you get a block with zero elements?");
    const float place = element.distanceAlongPath();
    // Relies on the list being sorted by distance. On a tie the newcomer goes to the rear side of
    // the one already there.
    const auto before =
        std::ranges::find_if(blockElements, [=](const Element& each) { return each->distanceAlongPath() >= place; });
    blockElements.insert(before, Element(element));
}

void MarbleBlock::ReplaceElement(const PathElement& target, PathElement& replaceWith)
{
    replaceWith.pathPosition = target.pathPosition;
    replaceWith.movePath = movePath;
    // The target must be in this block: -1 turned into size_t is out of range, and at() throws.
    blockElements.at(std::size_t(indexOf(target))) = replaceWith;
}

// startDistance stays, so once the rearmost element is gone the next packing draws the others
// back, unless the caller moves the edge first.
void MarbleBlock::Remove(const PathElement& element)
{
    std::erase_if(blockElements, [&](const Element& each) { return each == &element; });
}

// ---- motion

void MarbleBlock::PackElements()
{
    if (isEmpty()) return;
    float distance = startDistance, before = 0;
    for (const Element& element : blockElements) {
        if (!element->movePath)
            Log::error("attempting to settle an element with a null movePath, index: {}", indexOf(*element));
        element->movePath = movePath;
        // Centres lie the sum of both radii apart. From 100 with radii 25, 25 and 10, they come to
        // 125, 175 and 210, and the front edge to 220.
        distance += before + element->radius;
        before = element->radius;
        element->setDistanceAlongPath(distance);
        element->UpdateTransform();
    }
    endDistance = distance + before;
    const auto isThere = [](const Element& each) { return each->isCollider; }; // a set that vanishes is out of danger
    // Searched from the front, so one packing reports one element at most; the next reports it
    // again if it is still there.
    const auto front = std::find_if(blockElements.rbegin(), blockElements.rend(), isThere);
    if (front != blockElements.rend() && (*front)->pathPosition >= 1)
        IMarbleGameDelegate::instance()->OnElementReachedEndOfPath(**front);
}

void MarbleBlock::SettleBlockElements()
{
    UpdateSpacers();
    PackElements();
}

void MarbleBlock::UpdateSpacers()
{
    for (std::size_t i = 0; i < blockElements.size(); i++) {
        if (blockElements[i]->isMarble()) continue;
        // The cast holds only while spacers are the only elements whose isMarble() is false.
        auto& spacer = static_cast<SpacerElement&>(*blockElements[i]);
        spacer.grow();
        if (spacer.StepTargetTowardsSpacer()) continue;
        // Fetched while the spacer still has its target. The delegate hears of the marble only
        // after the swap, so that GetSetLength can find it in the block.
        MarbleElement& landed = *spacer.targetElement;
        ReplaceElement(spacer, landed);
        spacer.Recycle(true);
        IMarbleGameDelegate::instance()->OnMarbleInserted(*this, landed);
    }
}

// The first case that applies wins: push back, magnet, fixed speed, then easing towards the
// track's speed.
void MarbleBlock::UpdateSpeed(float deltaTime)
{
    // With a restitution of 2 and 0.05 seconds, ease is 0.1: towards a target of 50, a resting
    // block gets 5, then 9.5. One that is too fast loses a tenth of its own speed instead, 100 to
    // 90 to 81, and stops at the target.
    const float ease = movePath->restitution * deltaTime, target = movePath->targetSpeed;
    if (backSpeedSeconds > 0) {
        backSpeedSeconds -= deltaTime;
        if (backSpeedSeconds <= 0) backSpeedSeconds = speed = 0;
    } else if (magnetSpeed != 0) {
        speed = std::max(speed + (magnetSpeed - speed) * 3 * ease, magnetSpeed);
    } else if (isFixedSpeed) {
        return;
    } else if (speed > target) {
        speed = std::max(speed - speed * ease, target);
    } else {
        speed = std::min(speed + (target - speed) * ease, target);
    }
}

float MarbleBlock::startPathPercent() const { return movePath->GetDistanceAsPercent(endDistance); }
float MarbleBlock::endPathPercent() const { return movePath->GetDistanceAsPercent(startDistance); }

// ---- runs

MarbleBlock::Run MarbleBlock::GetSetLength(const PathElement& element) const
{
    Run run{indexOf(element)};
    if (run.start < 0) {
        Log::error("Attempted to get setLength of elmenent not in block, startIndex:{}", run.start);
        return run;
    }
    const int count = int(blockElements.size());
    const auto belongs = [&](int index) {
        const PathElement& other = *blockElements[std::size_t(index)];
        return other.namedColor().name == element.namedColor().name && other.isCollider;
    };
    int end = run.start;
    while (run.start > 0 && belongs(run.start - 1)) run.start--;
    // Scans again from the run's rear rather than from the element, so that spacers on both sides
    // of it are noticed. In yellow, red, red, red, asking for index 2 gives start 1 and length 3.
    for (int i = run.start; i < count && belongs(i); i++) {
        end = i;
        if (!blockElements[std::size_t(i)]->isMarble()) run.isWaitingForSpacer = true;
    }
    run.length = end - run.start + 1;
    return run;
}

// Adds to what info already holds, so several blocks can be counted into one list. Yellow, yellow,
// red, yellow adds two yellow runs, the longest of 2, and one red. Unlike GetSetLength, it also
// counts elements that are no colliders.
void MarbleBlock::GetColorSetInfo(ColorSets& info) const
{
    int length = 0;
    for (std::size_t i = 0; i < blockElements.size(); i++) {
        const MarbleColor color = blockElements[i]->namedColor().name;
        const bool isRunStart = i == 0 || color != blockElements[i - 1]->namedColor().name;
        length = isRunStart ? 1 : length + 1;
        auto set = std::ranges::find(info, color, &SetInfo::color);
        if (set == info.end()) set = info.insert(set, {color});
        set->numSets += isRunStart;
        set->maxSetLength = std::max(set->maxSetLength, length);
    }
}
