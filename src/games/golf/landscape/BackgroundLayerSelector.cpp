#include "games/golf/landscape/BackgroundLayerSelector.hpp"
#include "core/chance/MatchRandom.hpp"
#include "engine/base/Description.hpp"
#include "games/golf/course/GolfCourse.hpp"

void BackgroundLayerSelector::selectLayers(float seed)
{
    MultiplayerModel::Random::SetSeed(seedOf(seed));
    show(MultiplayerModel::Random::SeededRange(0, int(activeSets.size())));
}

void BackgroundLayerSelector::show(int which)
{
    shown = which;
    for (const auto& set : activeSets)
        for (const auto& item : set) item->setActive(false);
    for (const auto& item : activeSets.at(std::size_t(which))) item->setActive(true);
}

void BackgroundLayerSelector::describe(engine::Description& values) const { values("set", shown); }
