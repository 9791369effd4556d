// Makes the pieces: those that joins ask for, and those that the cart brings by chance. What may come moves up as the
// homes on the lawn do; the key beside the board shows it.
#pragma once
#include "core/helpers/TemplatePool.hpp"
#include "engine/base/Static.hpp"
#include "games/oddwick/board/OddwickTile.hpp"

class OddwickSpawnerKey;

class OddwickTileSpawner : public engine::Component {
public:
    using Model = OddwickTileModel;

    static inline engine::Static<engine::Ref<OddwickTileSpawner>> instance;

    std::shared_ptr<const OddwickTileSet> models;
    engine::Ref<OddwickSpawnerKey> spawnKey;
    engine::Ref<engine::Transform> poolTransform, fxParent;
    int maxRank1 = 10, maxRank2 = 4; // the ranks at which homes and moons reach their goal
    int mobRank = 3;                 // the mode whose pieces come
    int poolSizeBase = 4;            // made in advance of each common template

    // None, if the models don't have it. `typeIndex`: 0 home, 1 moon, 2 star, 3 bomb, 4 wanderer, 5 jumper, 8 coin; any
    // other counts as a home. What has joined hands in its type, which agrees with these for what can join.
    const Model* getModel(int typeIndex, int rank) const;
    const Model* getTileModel(int rank) const { return getModel(tileModels1, rank); } // of a home
    // A rank beyond the list begins anew, so that a mode with a distant goal always finds something.
    static const Model* getModel(const std::vector<const Model*>& all, int rank);
    OddwickTile* spawnShape(int typeIndex, int rank);
    OddwickTile* spawnShape(const Model& model); // draws what a mob is going to do
    OddwickTile* restoreShape(const OddwickTile::Memory& memory);
    OddwickTile* spawnRandom(); // one or two draws, and those of a mob
    engine::SceneObject* spawnEffect(const Model::Template& effect, engine::Vec3 at); // none for no effect

    void setMobRank(int gameRank);
    void setMaxRanks(int max1, int max2);
    void reset(); // before a round
    // `refills`: how often the cart has come; `range`: of the homes in play.
    void updateRange(int refills, OddwickRankRange range);
    void hideKey();
    void showKey(float delay);

    void describe(engine::Description& values) const override;

protected:
    void created() override;

private:
    OddwickTile* take(const Model& model);
    void prepareWeights(bool forced);

    TemplatePool templatePool;
    std::vector<int> typeWeights;
    int typeWeightMax = -1, rankWeightMax = -1; // sums; below 0 not known yet
    int minRank = 1;
    std::vector<const Model*> tileModels1, tileModels2; // homes and moons, by rank
};

inline OddwickTileSpawner& spawner() { return **OddwickTileSpawner::instance; }
