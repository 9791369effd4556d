#include "games/pipe/home/PipeyTrail.hpp"
#include "engine/scene/World.hpp"
#include <gtest/gtest.h>

namespace {

// The direction after each of two decisions, in degrees.
std::pair<float, float> turnsAt(engine::Vec3 place, float facing)
{
    engine::resetWorld();
    engine::SceneObject& object = engine::newObject("trail");
    object.transform().setLocalPosition(place);
    object.transform().setLocalAngles({0, 0, facing});
    auto& trail = object.add<PipeyTrail>();
    trail.timeToStep = {0.5f, 0.5f};
    trail.chanceToTurn = -1;
    engine::step(0.1f);
    const float first = object.transform().localAngles().z;
    for (int i = 0; i < 6; i++) engine::step(0.1f);
    const std::pair found{first, object.transform().localAngles().z};
    engine::resetWorld();
    return found;
}

TEST(PipeyTrailTest, ATrailTurnsBackIntoItsBoxByRightAngles)
{
    EXPECT_EQ(turnsAt({600, 0, 0}, 0), std::pair(90.f, 180.f));
    EXPECT_EQ(turnsAt({600, 0, 0}, 180), std::pair(180.f, 180.f));
    EXPECT_EQ(turnsAt({10, 40, 0}, 0), std::pair(90.f, 90.f)); // out of the inner box by the nearer side, the upper one
    EXPECT_EQ(turnsAt({200, 200, 0}, 0), std::pair(0.f, 0.f));
}

} // namespace
