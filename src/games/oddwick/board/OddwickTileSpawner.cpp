/*
 * Hands out pieces and effects from a pool, and decides by weighted draws what the cart brings. A
 * type index and a rank lead to a model, its template to a pooled object, whose tile then takes on
 * the model. For chance pieces, setMobRank supplies the type weights and updateRange the lowest
 * rank, and spawnRandom draws with both.
 */
#include "games/oddwick/board/OddwickTileSpawner.hpp"
#include "core/chance/MatchRandom.hpp"
#include "engine/base/Description.hpp"
#include "engine/draw/Particles.hpp"
#include "games/oddwick/board/OddwickSpawnerKey.hpp"
#include <algorithm>
#include <numeric>

using Model = OddwickTileModel;
using Kind = OddwickTileModel::Type;

namespace {

// Also the places in a mode's typeWeights. Star to Jumper differ from the values of the type enum:
// Star is 2, MergeAny 3.
enum TypeIndex { Home, Moon, Star, Bomb, Wanderer, Jumper, Coin = 8 };

// The first whose weight, added to those before it, exceeds the draw.
int pick(const std::vector<int>& weights, int weightMax)
{
    // With weights 5, 3, 2 and a draw of 6, 6 - 5 leaves 1 and 1 - 3 falls below 0: index 1. A
    // weight of 0 is passed over. The draw must be below the sum, or the loop would run off the
    // list.
    int draw = MultiplayerModel::Random::Range(0, weightMax);
    std::size_t index = 0;
    while ((draw -= weights[index]) >= 0) index++;
    return int(index);
}

} // namespace

void OddwickTileSpawner::created()
{
    instance = engine::Ref(this);
    tileModels1 = models->allOf(Kind::Type1);
    tileModels2 = models->allOf(Kind::Type2);
    templatePool = TemplatePool(poolTransform);
    for (const Kind common : {Kind::Type1, Kind::Type2, Kind::MergeAny, Kind::DamageAny, Kind::Wanderer})
        templatePool.prepare(models->find(common)->tileTemplate, poolSizeBase);
    templatePool.prepare(models->find(Kind::Jumper)->tileTemplate, 1);
    setMobRank(mobRank);
    reset();
}

// ---- pieces

const Model* OddwickTileSpawner::getModel(const std::vector<const Model*>& all, int rank)
{
    // Of nine homes, rank 10 gives (10 - 1) % 9 = 0, the first again. Ranks below 1 also give the
    // first.
    return all.empty() ? nullptr : all[std::size_t(std::max(rank - 1, 0)) % all.size()];
}

const Model* OddwickTileSpawner::getModel(int typeIndex, int rank) const
{
    switch (typeIndex) {
    case Moon:
        return rank >= maxRank2 ? models->find(Kind::Victory, 2) : getModel(tileModels2, rank);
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
    // The memory of an open cell has no model and must not come here.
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
    prepareWeights(false);
    const int typeIndex = pick(typeWeights, typeWeightMax);
    if (typeIndex > Moon) return spawnShape(typeIndex, 1);
    const int rank = minRank + pick(models->rankWeights, rankWeightMax);
    // A drawn home stops one short of the goal: with maxRank1 at 10, rank 11 becomes 9, since
    // getModel turns 10 and above into a victory piece.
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
    mobRank = gameRank;
    typeWeights = models->mode(gameRank).typeWeights;
    // Forced, because the old sum belongs to the former mode: if it were larger, a draw could run
    // past the new weights.
    prepareWeights(true);
}

void OddwickTileSpawner::prepareWeights(bool forced)
{
    const auto sum = [](const std::vector<int>& weights) { return std::accumulate(weights.begin(), weights.end(), 0); };
    if (forced || typeWeightMax <= 0) typeWeightMax = sum(typeWeights);
    if (forced || rankWeightMax <= 0) rankWeightMax = sum(models->rankWeights);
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
    // With a spawnRange of 4, homes from 3 to 9 give min(3, 5) = 3, and homes from 3 to 6 give
    // min(3, 2) = 2.
    minRank = std::max(1, std::min(range.lowest, range.highest - models->spawnRange));
    const int window = int(models->rankWeights.size());
    // With minRank 3 and a window of 5, the rank draw covers 3 to 7, so the flag is set once the
    // highest home is 8 or more.
    spawnKey->setRange(minRank - 1, range.highest - minRank >= window, true);
}

void OddwickTileSpawner::hideKey() { spawnKey->hide(); }
void OddwickTileSpawner::showKey(float delay) { spawnKey->show(true, delay); }

void OddwickTileSpawner::describe(engine::Description& values) const
{
    values("minRank", minRank);
    values("maxRank1", maxRank1);
}
