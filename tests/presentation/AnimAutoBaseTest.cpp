// Motion that runs by itself, as scenes set it up.
#include "presentation/motion/AnimAutoBase.hpp"
#include "Stage.hpp"
#include "engine/draw/Graphics.hpp"
#include "presentation/motion/ScreenShakeUI.hpp"

using engine::Vec3;

namespace {

struct AnimAutoBaseTest : Stage {};

TEST_F(AnimAutoBaseTest, ReflectedMotionGoesThereAndBackForEver)
{
    auto& move = make<Varnel::AnimAutoMove>();
    move.animPeriodOffset = 0.5f;
    std::vector<float> seen;
    for (int i = 0; i < 9; i++) {
        frames(1, 0.25f);
        seen.push_back(move.transform().localPosition().x);
    }
    EXPECT_THAT(seen, testing::ElementsAre(0.75f, 1, 0.75f, 0.5f, 0.25f, 0, 0.25f, 0.5f, 0.75f));
}

TEST_F(AnimAutoBaseTest, OnceMeansOnePassOrOneWayAndBack)
{
    for (bool reflected : {false, true}) {
        auto& move = make<Varnel::AnimAutoMove>();
        move.looping = false;
        move.autoPlay = true;
        move.animReflected = reflected;
        move.play();
        // A plain pass lasts 1 s and a reflected one 2 s. The checks lie at 0.75 s and 1.25 s, or
        // at 1.75 s and 2.25 s, on either side of the end.
        frames(reflected ? 7 : 3, 0.25f);
        EXPECT_TRUE(move.isPlaying());
        frames(2, 0.25f);
        EXPECT_FALSE(move.isPlaying());
        EXPECT_EQ(move.transform().localPosition().x, 0);
    }
}

TEST_F(AnimAutoBaseTest, AGradientSpreadsOverItsGroup)
{
    auto& colors = make<AnimAutoColorGradient>();
    colors.gradient = {{0, {0, 0, 0}}, {1, {1, 1, 1}}};
    for (int i = 0; i < 4; i++) colors.graphics.push_back(make<engine::Image>());
    // Neighbours lie fit / 4 apart, by the number of graphics and not of gaps: 0.1 + 3 * 0.25 =
    // 0.85, and 0.1 + 3 * 0.125 = 0.475. From black to white, red equals the position in the
    // gradient.
    for (const auto& [fit, last] : {std::pair{1.f, 0.85f}, {0.5f, 0.475f}}) {
        colors.fitOffsetsToPercent = fit;
        colors.setOffsetColors(0.1f);
        EXPECT_FLOAT_EQ(colors.graphics[0]->color.r, 0.1f);
        EXPECT_FLOAT_EQ(colors.graphics[3]->color.r, last);
    }
}

TEST_F(AnimAutoBaseTest, ALargeShakeIsNotCutShortByASmallOne)
{
    auto& shake = make<ScreenShakeUI>();
    engine::Transform& board = makeObject().transform();
    shake.shakeParents = {board};
    // A resting place off the origin shows that the shake is added to the board's own position.
    board.setPosition({10, 20, 0});
    // Never far, and never nowhere.
    const auto isMoved = [&] {
        const float way = engine::length(board.position() - Vec3(10, 20, 0));
        EXPECT_LE(way, 8);
        return way > 0;
    };
    frames(2, 1 / 60.f);

    ScreenShakeUI::startShake(false);
    seconds(0.2f);
    EXPECT_TRUE(isMoved());
    ScreenShakeUI::startShake(true);
    seconds(0.8f);
    ScreenShakeUI::startShake(false);
    seconds(0.1f);
    EXPECT_TRUE(isMoved());
    // The large shake may end anywhere in these 0.2 s, so only the limit inside isMoved counts
    // here, not its answer.
    for (int i = 0; i < 12; i++) {
        seconds(1 / 60.f);
        isMoved();
    }
    EXPECT_FALSE(isMoved());
}

TEST_F(AnimAutoBaseTest, AShakeSwitchedOffLeavesNothingOutOfPlace)
{
    auto& shake = make<ScreenShakeUI>();
    engine::Transform& board = makeObject().transform();
    shake.shakeParents = {board};
    frames(2, 1 / 60.f);
    for (int round = 0; round < 2; round++) {
        ScreenShakeUI::startShake(true);
        seconds(0.2f);
        EXPECT_NE(board.position(), Vec3(0)) << "a later shake starts anew";
        // No frame follows: switching off must itself put the board back.
        shake.object().setActive(false);
        EXPECT_EQ(board.position(), Vec3(0));
        shake.object().setActive(true);
    }
}

} // namespace
