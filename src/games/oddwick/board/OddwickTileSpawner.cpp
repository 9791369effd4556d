#include "games/oddwick/board/OddwickTileSpawner.hpp"
#include "core/chance/MatchRandom.hpp"
#include "engine/base/Description.hpp"
#include "engine/base/Log.hpp"
#include "engine/draw/Particles.hpp"
#include "games/oddwick/board/OddwickSpawnerKey.hpp"
#include <algorithm>

using Model = OddwickTileModel;
using Kind = OddwickTileModel::Type;
namespace Random = MultiplayerModel::Random;

namespace {

enum TypeIndex { Home, Moon, Star, Bomb, Wanderer, Jumper, Coin = 8 };

int sum(const std::vector<int>& weights)
{
    int all = 0;
    for (const int weight : weights) all += std::max(weight, 0);
    return all;
}

// The first whose weight, added to those before it, exceeds the draw.
int pick(const std::vector<int>& weights, int draw)
{
    int index = 0;
    for (; index < int(weights.size()) - 1; index++)
        if ((draw -= std::max(weights[std::size_t(index)], 0)) < 0) break;
    return index;
}

} // namespace

void OddwickTileSpawner::created()
{
    instance = engine::Ref(this);
    homes = models->allOf(Kind::Type1);
    moons = models->allOf(Kind::Type2);
    templatePool = TemplatePool(poolTransform);
    templatePool.warmup(homes.front()->tileTemplate, poolSizeBase);
    setMobRank(0);
    reset();
}

// ---- pieces

// A rank beyond the list begins anew, so that a mode with a distant goal always finds something.
const Model* OddwickTileSpawner::getTileModel(int rank) const
{
    return homes.empty() ? nullptr : homes[std::size_t(std::max(rank - 1, 0)) % homes.size()];
}

const Model* OddwickTileSpawner::getModel(int typeIndex, int rank) const
{
    switch (typeIndex) {
    case Moon:
        if (rank >= maxRank2) return models->find(Kind::Victory, 2);
        return moons.empty() ? nullptr : moons[std::size_t(std::max(rank - 1, 0)) % moons.size()];
    case Star:
        return models->find(Kind::MergeAny);
    case Bomb:
        return models->find(Kind::DamageAny);
    case Wanderer:
        return models->find(Kind::Wanderer);
    case Jumper:
        return models->find(Kind::Jumper);
    case Coin:
        return models->find(Kind::Collectible, rank < 2 ? 1 : 2);
    default:
        return rank >= maxRank1 ? models->find(Kind::Victory, 1) : getTileModel(rank);
    }
}

OddwickTile* OddwickTileSpawner::take(const Model& model)
{
    engine::SceneObject* object = templatePool.getInstance(model.tileTemplate);
    return object ? object->get<OddwickTile>() : nullptr;
}

OddwickTile* OddwickTileSpawner::spawnShape(const Model& model)
{
    OddwickTile* tile = take(model);
    if (tile) tile->setModel(model);
    return tile;
}

OddwickTile* OddwickTileSpawner::restoreShape(const OddwickTile::Memory& memory)
{
    OddwickTile* tile = take(*memory.model);
    if (tile) tile->restore(memory);
    return tile;
}

OddwickTile* OddwickTileSpawner::spawnShape(int typeIndex, int rank)
{
    const Model* model = getModel(typeIndex, rank);
    return model ? spawnShape(*model) : nullptr;
}

OddwickTile* OddwickTileSpawner::spawnRandom()
{
    if (typeWeightMax <= 0 || rankWeightMax <= 0) return spawnShape(Home, minRank); // told when the mode was set
    const int typeIndex = pick(mode->typeWeights, Random::Range(0, typeWeightMax));
    if (typeIndex > Moon) return spawnShape(typeIndex, 1);
    const int rank = minRank + pick(models->rankWeights, Random::Range(0, rankWeightMax));
    return spawnShape(typeIndex, typeIndex == Home ? std::min(rank, maxRank1 - 1) : rank);
}

engine::SceneObject* OddwickTileSpawner::spawnEffect(const Model::Template& effect, engine::Vec3 at)
{
    engine::SceneObject* shown = templatePool.getInstance(effect);
    if (!shown) return nullptr;
    shown->transform().setParent(fxParent.get(), false);
    shown->transform().setLastSibling();
    shown->transform().setPosition(at);
    for (engine::Particles* particles : shown->allBelow<engine::Particles>()) particles->play(); // from there
    return shown;
}

// ---- what comes by chance

void OddwickTileSpawner::setMobRank(int gameRank)
{
    mode = &models->mode(gameRank);
    typeWeightMax = sum(mode->typeWeights);
    rankWeightMax = sum(models->rankWeights);
    if (typeWeightMax <= 0 || rankWeightMax <= 0)
        engine::Log::error("No kind or no rank of pieces has a weight: the cart brings the lowest home only");
}

void OddwickTileSpawner::setMaxRanks(int max1, int max2)
{
    maxRank1 = max1;
    maxRank2 = max2;
    spawnKey->setMaxRank(max1);
}

void OddwickTileSpawner::reset()
{
    templatePool.deactivateAll();
    minRank = 1;
    spawnKey->setRange(0, true, false);
}

void OddwickTileSpawner::updateRange(int refills, OddwickRankRange range)
{
    if (refills < models->minStageToMoveRange) return;
    minRank = std::max(1, std::min(range.lowest, range.highest - models->spawnRange));
    const int window = int(models->rankWeights.size());
    spawnKey->setRange(minRank - 1, range.highest - minRank >= window, true);
}

void OddwickTileSpawner::hideKey() { spawnKey->hide(); }
void OddwickTileSpawner::showKey(float delay) { spawnKey->show(delay); }

void OddwickTileSpawner::describe(engine::Description& values) const
{
    values("minRank", minRank);
    values("maxRank1", maxRank1);
}
