#include "games/oddwick/board/OddwickTileSpawner.hpp"
#include "core/chance/MatchRandom.hpp"
#include "engine/base/Description.hpp"
#include "engine/draw/Particles.hpp"
#include "games/oddwick/board/OddwickSpawnerKey.hpp"
#include <algorithm>
#include <numeric>

using Model = OddwickTileModel;
using Kind = OddwickTileModel::Type;

// The first whose weight, added to those before it, exceeds the draw.
static std::size_t pick(const std::vector<int>& weights)
{
    int draw = MultiplayerModel::Random::Range(0, std::accumulate(weights.begin(), weights.end(), 0));
    std::size_t index = 0;
    while ((draw -= weights[index]) >= 0) index++;
    return index;
}

void OddwickTileSpawner::created()
{
    constexpr int poolSize = 64;
    instance = engine::Ref(this);
    templatePool = TemplatePool(poolTransform);
    templatePool.warmup(tileTemplate, poolSize);
    reset();
}

// ---- pieces

const Model& OddwickTileSpawner::getModel(Kind type, int rank) const
{
    if (type == Kind::Type1 && rank >= maxRank1) return *models->find(Kind::Victory, 1);
    if (type == Kind::Type2 && rank >= maxRank2) return *models->find(Kind::Victory, 2);
    return *models->find(type, type == Kind::Collectible ? std::min(rank, 2) : rank); // big coins may come along
}

OddwickTile& OddwickTileSpawner::take() { return *templatePool.getInstance(tileTemplate)->get<OddwickTile>(); }

OddwickTile& OddwickTileSpawner::spawnShape(const Model& model)
{
    OddwickTile& tile = take();
    tile.setModel(model);
    return tile;
}

OddwickTile& OddwickTileSpawner::restoreShape(const OddwickTile::Memory& memory)
{
    OddwickTile& tile = take();
    tile.restore(memory);
    return tile;
}

OddwickTile& OddwickTileSpawner::spawnRandom()
{
    const Kind type = mode->types[pick(mode->typeWeights)];
    const bool hasRanks = type == Kind::Type1 || type == Kind::Type2;
    const int rank = hasRanks ? minRank + int(pick(models->rankWeights)) : 1;
    return spawnShape(getModel(type, type == Kind::Type1 ? std::min(rank, maxRank1 - 1) : rank));
}

engine::SceneObject* OddwickTileSpawner::spawnEffect(const TemplatePool::Template& effect, engine::Vec3 at)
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

void OddwickTileSpawner::setMode(int gameRank, int goalRank)
{
    mode = &models->mode(gameRank);
    maxRank1 = goalRank;
    spawnKey->setMaxRank(goalRank);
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

void OddwickTileSpawner::describe(engine::Description& values) const
{
    values("minRank", minRank);
    values("maxRank1", maxRank1);
}
