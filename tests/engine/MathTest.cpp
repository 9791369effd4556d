#include "engine/base/Math.hpp"
#include <gtest/gtest.h>

using namespace engine;

TEST(MathTest, SmoothingTreatsNumbersAndVectorsAlikeAndBothWays)
{
    // At rest on the target and pushed, then on the way to it, slowly and in one long frame.
    for (float start : {0.f, 10.f, 1000.f})
        for (float sign : {1.f, -1.f})
            for (float frame : {0.f, 1 / 60.f, 0.7f}) {
                float number = sign * start, speed = sign * 50;
                Vec2 vector(0, number), velocity(0, speed);
                for (int i = 0; i < 5; i++) {
                    number = smoothDamp(number, 0, speed, 0.3f, frame);
                    vector = smoothDamp(vector, Vec2(0), velocity, 0.3f, frame);
                    EXPECT_EQ(vector, Vec2(0, number));
                    EXPECT_GE(number * sign, 0); // never past it
                    EXPECT_TRUE(number != 0 || i > 0 || frame == 0) << "the push is lost";
                }
            }
}
