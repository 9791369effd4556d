/*
 * Shows one set of background objects and hides the others; selectLayers() draws the set from a
 * seed, while show() takes its number directly.
 */
#include "games/golf/landscape/BackgroundLayerSelector.hpp"
#include "core/chance/MatchRandom.hpp"
#include "games/golf/course/GolfCourse.hpp"

void BackgroundLayerSelector::selectLayers(float seed)
{
    MultiplayerModel::Random::SetSeed(seedOf(seed));
    show(MultiplayerModel::Random::SeededRange(0, int(activeSets.size())));
}

void BackgroundLayerSelector::show(int which)
{
    shown = which;
    // All off first: sets may share things.
    for (const ObjectSet& set : activeSets)
        for (const auto& item : set.items)
            if (item) item->setActive(false);
    // A number past the last set leaves them all hidden.
    if (which >= int(activeSets.size())) return;
    for (const auto& item : activeSets[std::size_t(which)].items)
        if (item) item->setActive(true);
}
