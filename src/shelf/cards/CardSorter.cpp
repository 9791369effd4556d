/*
 * Sorts the playing cards below it by depth, once a frame while `isAlive` is set and there is more
 * than one child. Clearing the flag ends the routine at its next check.
 */
#include "shelf/cards/CardSorter.hpp"
#include "presentation/kit/ImageSorter.hpp"
#include "shelf/cards/PlayingCard.hpp"

engine::Routine CardSorter::keepSorted()
{
    for (isAlive = true; isAlive; co_await engine::frame())
        if (transform().childCount() > 1) sortChildren();
}

void CardSorter::sortChildren() { sortSiblings(object().allBelow<PlayingCard>(), CompareChildren); }

int CardSorter::CompareChildren(const PlayingCard& lhs, const PlayingCard& rhs)
{
    return compareDepths(lhs.transform(), rhs.transform());
}
