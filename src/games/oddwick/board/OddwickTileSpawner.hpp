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
    TemplatePool::Template tileTemplate;
    engine::Ref<OddwickSpawnerKey> spawnKey;
    engine::Ref<engine::Transform> poolTransform, fxParent;
    int maxRank1 = 10;                 // the rank at which homes reach their goal,
    static constexpr int maxRank2 = 4; // and moons

    const Model& getModel(Model::Type type, int rank) const; // from those ranks on the goal
    OddwickTile& spawnShape(const Model& model);             // draws what a mob is going to do
    OddwickTile& restoreShape(const OddwickTile::Memory& memory);
    OddwickTile& spawnRandom(); // one or two draws, and those of a mob
    engine::SceneObject* spawnEffect(const TemplatePool::Template& effect, engine::Vec3 at); // none for no effect

    void setMode(int gameRank, int goalRank);
    void reset(); // before a round
    // `refills`: how often the cart has come; `range`: of the homes in play.
    void updateRange(int refills, OddwickRankRange range);

    void describe(engine::Description& values) const override;

protected:
    void created() override;

private:
    OddwickTile& take();

    TemplatePool templatePool;
    const OddwickMode* mode = nullptr;
    int minRank = 1;
};

inline OddwickTileSpawner& spawner() { return **OddwickTileSpawner::instance; }
