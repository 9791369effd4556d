/*
 * Measures the speed of the water without a real round. A PipeFillImage of its own is set on the
 * grid's object and asks Ring where to go whenever a pipe is full; Ring answers with the same
 * pipe, so the water never ends and its rounds count the pipes filled. The countdown before the
 * water is checked by its pictures.
 */
#include "engine/draw/Graphics.hpp"
#include "tests/games/pipe/PipePlayer.hpp"
#include <functional>
#include <gtest/gtest.h>

using Powerup = PipeKind::ShapePowerup;

namespace {

// A pipe that leads to itself.
class Ring : public engine::Component, public IPipeDragGameDelegate {
public:
    int rounds = 0;

    bool pickupShape(PipeShape&) override { return false; }
    void dragShape(PipeShape&) override {}
    void dropShape(PipeShape&) override {}
    Exit exitShape(PipeShape& shape, GridPosition cell, Anims::SlideDir) override
    {
        rounds++;
        return {&shape, cell};
    }
};

class PipeWaterTest : public testing::Test {
protected:
    // Members are made in the order of their declaration: the player has to come first, since the
    // others live on the object of its grid.
    PipeWaterTest()
        : player(1), object(player.grid->object()), ring(object.add<Ring>()), flow(object.add<PipeFillImage>())
    {
        player.frameTime = 1 / 60.f;
        flow.speedBase = 5;
        flow.timeDelay = 0;
        flow.setup(engine::Ref<IPipeDragGameDelegate>(ring), nullptr);
    }

    PipePlayer player;
    engine::SceneObject& object;
    Ring& ring;
    PipeFillImage& flow;
};

} // namespace

TEST_F(PipeWaterTest, RunsAsFastAsItIsToldAndSlowerThroughIce)
{
    struct Case {
        void (PipeFillImage::*setSpeed)();
        Powerup powerup;
        bool freezeDuringFast;
        // Fast takes a tenth of the normal time and Slow twenty times as long. Ice doubles the
        // time, but under Fast only if freezeDuringFast is set.
        float seconds; // a pipe
    } const cases[] = {{&PipeFillImage::setSpeedNormal, Powerup::None, true, 1},
                       {&PipeFillImage::setSpeedFast, Powerup::None, true, 0.1f},
                       {&PipeFillImage::setSpeedSlow, Powerup::None, true, 20},
                       {&PipeFillImage::setSpeedNormal, Powerup::Freeze, true, 2},
                       {&PipeFillImage::setSpeedFast, Powerup::Freeze, true, 0.2f},
                       {&PipeFillImage::setSpeedFast, Powerup::Freeze, false, 0.1f}};
    for (const Case& each : cases) {
        SCOPED_TRACE(&each - cases);
        flow.setStart(player.rack->spawnShape(PipeKind::ShapeType::Cross, each.powerup), {});
        flow.start();
        flow.freezeDuringFast = each.freezeDuringFast;
        std::invoke(each.setSpeed, flow);
        ring.rounds = 0;
        // The extra 0.05 seconds are three frames, so the fourth round is surely counted, while
        // the fifth is still out of reach even at 0.1 seconds a pipe.
        player.wait(4 * each.seconds + 0.05f);
        EXPECT_EQ(ring.rounds, 4);
    }
}

TEST_F(PipeWaterTest, TheCountdownFillsOnePictureAfterTheOtherAndHurriesWithFast)
{
    // Two pictures share the 4 seconds, so each takes 2 and the first is half full after one.
    flow.timeDelay = 4;
    for (int i = 0; i < 2; i++) flow.delayImages.emplace_back(object.add("Part").add<engine::Image>());
    const auto expect = [&](float first, float second) {
        EXPECT_NEAR(flow.delayImages[0]->fillAmount, first, 0.02f);
        EXPECT_NEAR(flow.delayImages[1]->fillAmount, second, 0.02f);
    };
    flow.start();
    player.wait(1);
    expect(0.5f, 0);
    flow.setSpeedFast();
    player.wait(0.5f);
    // 2.5 of the 4 seconds are filled: the half second under Fast counted for 1.5, three times the
    // normal pace.
    expect(1, 0.25f);
}
