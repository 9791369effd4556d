/*
 * Checks the two components that end an object by themselves, one after a time and one when its
 * body has come to rest. Time passes only through engine::step, and the world is reset around each
 * test.
 */
#include "core/helpers/DestroyFuse.hpp"
#include "core/helpers/DestroyFuseVel.hpp"
#include "engine/physics/Physics.hpp"
#include "engine/scene/World.hpp"
#include <gtest/gtest.h>

using engine::Ref;
using engine::SceneObject;

namespace {

class DestroyFuseTest : public testing::Test {
protected:
    void SetUp() override { engine::resetWorld(); }
    void TearDown() override { engine::resetWorld(); }
};

} // namespace

TEST_F(DestroyFuseTest, WaitsForItsBlock)
{
    const Ref<SceneObject> object(engine::newObject("spark"));
    auto& fuse = object->add<DestroyFuse>();
    engine::step(0.5f);
    fuse.setBlock(true);
    for (int i = 0; i < 5; i++) engine::step(0.5f);
    // Three seconds have passed, 2.5 of them blocked. The check must end the test on failure,
    // since fuse belongs to the object.
    ASSERT_TRUE(object);
    fuse.setBlock(false);
    engine::step(0.1f);
    EXPECT_FALSE(object);
}

TEST_F(DestroyFuseTest, OrForItsBodyToComeToRest)
{
    SceneObject& object = engine::newObject("ball");
    auto& body = object.add<engine::Body>();
    body.gravityScale = 0;
    object.add<DestroyFuseVel>().deactivateInsteadOfDestroy = true;
    body.setVelocity({0.6f, 0});
    for (int i = 0; i < 20; i++) engine::step(0.1f);
    EXPECT_TRUE(object.isActive());
    // A speed of 0.6 counts as moving and 0.4 as rest, but the rest must last: 0.4 seconds are too
    // short, 0.7 are enough.
    body.setVelocity({0.4f, 0});
    for (int i = 0; i < 4; i++) engine::step(0.1f);
    EXPECT_TRUE(object.isActive());
    for (int i = 0; i < 3; i++) engine::step(0.1f);
    EXPECT_FALSE(object.isActive());
}
