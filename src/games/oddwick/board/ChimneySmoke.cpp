/*
 * Lets the highest home on the lawn smoke, with one routine that loops without an end. Each time
 * it waits, searches the whole grid anew, as the homes may have changed, and moves the single
 * Particles object to the chimney it found.
 */
#include "games/oddwick/board/ChimneySmoke.hpp"
#include "engine/draw/Particles.hpp"

using engine::Particles;
using engine::Ref;

namespace {

class ChimneySmoke : public engine::Component {
public:
    Ref<OddwickGameGrid> grid;
    Ref<Particles> puff;

protected:
    void started() override { start(smoke()); }

private:
    engine::Routine smoke();
};

engine::Routine ChimneySmoke::smoke()
{
    constexpr float pause = 3;
    constexpr engine::Vec3 chimney{10, 40, 0};
    while (true) {
        // The wait comes first, so a lawn without homes cannot keep the loop spinning when it goes
        // on early.
        co_await engine::seconds(pause);
        const OddwickTile* highest = nullptr;
        for (int i = 0; i < grid->cols * grid->rows; i++) {
            // With 8 columns, cell 10 is column 2 of row 1.
            const OddwickTile* tile = grid->getTile({i % grid->cols, i / grid->cols});
            if (!tile || !tile->isA(OddwickTileModel::Type::Type1)) continue;
            // Among homes of equal rank the first one found stays.
            if (!highest || tile->model->rank > highest->model->rank) highest = tile;
        }
        if (!highest) continue;
        puff->transform().setPosition(highest->transform().toWorld(chimney));
        puff->play();
    }
}

} // namespace

void addChimneySmoke(engine::SceneObject& layer, OddwickGameGrid& grid)
{
    auto& puff = addBox(layer, "Smoke", {}).add<Particles>();
    puff.sprite = engine::Sprite::find("fx-smoke");
    puff.playsWhenShown = false;
    puff.rate = 3;
    puff.duration = 0.8f;
    puff.most = 4;
    puff.speed = 30, puff.spread = 30;
    puff.lifetime = 1.6f;
    puff.size = 52;
    puff.sizeOverLife = {{0, 0.4f}, {1, 1}};
    puff.colorOverLife = {{}, {{0, 0.5f}, {1, 0}}};
    auto& smoke = layer.add<ChimneySmoke>();
    smoke.grid = grid;
    smoke.puff = puff;
}
