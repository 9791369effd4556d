/*
 * Builds courses from many seeds and checks the shape of the ground in its outline, collider and
 * meshes. Each test starts a GolfPlayer, whose spawner holds the terrains, and reads them through
 * groundOf. Heights and places are in hole widths with x ending at 0.5, while the mesh of the side
 * turf is a hundred times larger and is scaled down before it is compared. The first two points of
 * an outline aren't surface, so walks along the ground start with the piece from point 2 to point
 * 3.
 */
#include "engine/draw/Graphics.hpp"
#include "engine/physics/Physics.hpp"
#include "games/golf/course/GolfCourseDecor.hpp"
#include "games/golf/course/GolfTerrain.hpp"
#include "games/golf/course/GolfTerrainSpawner.hpp"
#include "tests/games/Fairness.hpp"
#include "tests/games/golf/GolfPlayer.hpp"
#include <algorithm>
#include <cmath>
#include <gtest/gtest.h>

namespace {

using engine::Vec2;

// Needs a living GolfPlayer, and the reference is good only as long as that player's world. Stages
// just outside the round, such as -1 and 6, have ground too.
const GolfTerrain& groundOf(int stage)
{
    return GolfTerrainSpawner::instance.get()->getTerrainObject(stage).need<GolfTerrain>();
}

// Of all five holes, in hundred thousandths of their width.
std::uint32_t fingerprint(std::uint32_t seed)
{
    GolfPlayer player(seed);
    std::uint32_t hash = emptyFingerprint;
    // Rounding before hashing keeps tiny float differences out: 0.123456 counts as 12346. Negative
    // heights wrap around in the cast, which is well defined for unsigned numbers.
    for (int stage = 0; stage < 5; stage++)
        for (const Vec2 spot : groundOf(stage).path())
            for (const float value : {spot.x, spot.y}) addTo(hash, std::uint32_t(std::lround(value * 1e5f)));
    return hash;
}

TEST(GolfTerrainTest, ASeedAlwaysGivesTheSameCourse)
{
    expectBoards(fingerprint,
                 "HWTBWIABMEGUSKLQVFFOAMOHTLAISBEESNDHHTXKBIXIUPQVFDQRRAIRNWGNWYVXBXHHBJALWRPKSWJQXAAFBFGMELYNKKUATFKPQ"
                 "CMFDPKFLMOQKPFCMGCURNLCWXFDNPQIKFAPUSDDFJWXWXCCARTMTNAAYEOXLDHSPFVDOMETOBSVMJFCWNVEKQQYSDXCELDGOYXW");
}

TEST(GolfTerrainTest, HolesJoinWithoutAStep)
{
    for (std::uint32_t seed = 1; seed <= 10; seed++) {
        GolfPlayer player(seed);
        // Includes the neighbours before the first and after the last hole, since their edges can
        // be seen and rolled over as well.
        for (int stage = -1; stage < 6; stage++) {
            const auto &here = groundOf(stage).path(), &next = groundOf(stage + 1).path();
            // Compared exactly: even a tiny step at the seam could stop a slow ball.
            EXPECT_EQ(here.back().y, next[2].y) << seed << ", hole " << stage;
            EXPECT_EQ(here.back().x, 0.5f);
        }
    }
}

// Balls would get caught where the ground folds back.
TEST(GolfTerrainTest, WhatBallsRollOnNeverFoldsBack)
{
    for (std::uint32_t seed = 1; seed <= 60; seed++) {
        GolfPlayer player(seed);
        for (int stage = 0; stage < 5; stage++) {
            const auto& ground = groundOf(stage).polyCollider->points();
            // Equal x is allowed, as walls go straight up or down.
            for (std::size_t i = 3; i < ground.size(); i++)
                EXPECT_GE(ground[i].x, ground[i - 1].x) << seed << ", hole " << stage;
            EXPECT_LE(ground.back().x, 0.5f);
        }
    }
}

// Nor does what is drawn: it would hang over the next hole.
TEST(GolfTerrainTest, NothingIsDrawnBeyondTheHole)
{
    for (std::uint32_t seed = 1; seed <= 60; seed++) {
        GolfPlayer player(seed);
        for (int stage = 0; stage < 5; stage++)
            for (const auto& spot : groundOf(stage).object().need<engine::MeshRenderer>().mesh.vertices)
                EXPECT_LE(spot.x, 0.5f) << seed << ", hole " << stage;
    }
}

// Divides by 100 to bring the vertices to the unit of path(), so both can be compared directly.
std::vector<Vec2> turfOfSides(const GolfTerrain& ground)
{
    std::vector<Vec2> turf;
    for (const auto& spot : ground.decor->sides->mesh.vertices) turf.push_back(Vec2(spot) / 100.f);
    return turf;
}

// What hangs down from the edge leaves them bare.
TEST(GolfTerrainTest, WallsHaveTurf)
{
    for (std::uint32_t seed = 1; seed <= 30; seed++) {
        GolfPlayer player(seed);
        for (int stage = 0; stage < 5; stage++) {
            const GolfTerrain& ground = groundOf(stage);
            const float cup = ground.object().getBelow<GolfHole>(true)->transform().localPosition().x;
            const std::vector<Vec2> turf = turfOfSides(ground);
            // A wall's end is covered if some turf vertex lies within a thousandth of a hole width
            // of it.
            const auto isCovered = [&](Vec2 end) {
                return std::ranges::any_of(turf, [&](Vec2 spot) { return length(spot - end) < 1e-3f; });
            };
            for (std::size_t i = 3; i < ground.path().size(); i++) {
                const Vec2 from = ground.path()[i - 1], to = ground.path()[i];
                // Keeps upright pieces with some height. The walls of the cup stand half a
                // cupWidth from its middle, so the limit of a whole one leaves them out; they
                // carry no turf.
                if (from.x != to.x || from.y == to.y || std::abs(from.x - cup) < ground.cupWidth) continue;
                EXPECT_TRUE(isCovered(from) && isCovered(to)) << seed << ", hole " << stage << " at " << from.x;
            }
        }
    }
}

// Finds the highest ground at x, or -1 where no piece covers it. Several pieces can share one x at
// a wall, so the search goes through them all. Between (0.1, 0.2) and (0.3, 0.4), x = 0.15 is a
// share of 0.25 and gives 0.25.
float heightAt(const std::vector<Vec2>& ground, float x)
{
    // Widens the pieces slightly so that an x on a joint isn't missed, and keeps the division from
    // being by zero. Pieces narrower than this count as walls and give their higher end.
    constexpr float hair = 1e-4f;
    float height = -1;
    for (std::size_t i = 3; i < ground.size(); i++) {
        const Vec2 from = ground[i - 1], to = ground[i];
        if (x < from.x - hair || x > to.x + hair) continue;
        const float share = engine::clamp01((x - from.x) / std::max(to.x - from.x, hair));
        height = std::max(height, to.x - from.x > hair ? engine::blend(from.y, to.y, share) : std::max(from.y, to.y));
    }
    return height;
}

// On a narrow ridge there isn't room for all of it.
TEST(GolfTerrainTest, TheTurfOfSidesStaysInTheGround)
{
    for (std::uint32_t seed = 90; seed <= 120; seed++) {
        GolfPlayer player(seed);
        for (int stage = 0; stage < 5; stage++) {
            const auto& ground = groundOf(stage).polyCollider->points();
            for (const Vec2 spot : turfOfSides(groundOf(stage))) {
                if (spot.x >= 0.5f) continue; // the next hole's ground
                EXPECT_LE(spot.y, heightAt(ground, spot.x) + 1e-3f) << seed << ", hole " << stage << " at " << spot.x;
            }
        }
    }
}

TEST(GolfTerrainTest, TheCupIsCutIntoLevelGround)
{
    GolfPlayer player(3);
    for (int stage = 0; stage < 5; stage++) {
        const GolfTerrain& ground = groundOf(stage);
        const auto hole = ground.object().getBelow<GolfHole>(true)->transform().localPosition();
        const auto& path = ground.path();
        const std::size_t closing = path.size() - 1; // before it: lip, floor and lip, two points each
        // With 20 points the closing one is 19 and the cup takes 13 to 18: cup[1] and cup[4] are
        // the inner edges of the lips, cup[2] and cup[3] the floor.
        const Vec2* cup = &path[closing - 6];
        EXPECT_FLOAT_EQ(cup[1].y, cup[4].y);
        EXPECT_NEAR(cup[2].y, cup[1].y - ground.cupHeight, 1e-6f);
        EXPECT_NEAR(cup[3].x - cup[2].x, ground.cupWidth, 1e-6f);
        // The hole object must sit in the middle of the cut, since the flag and the cup are placed
        // separately from the outline.
        EXPECT_NEAR((cup[2].x + cup[3].x) / 2, hole.x, 1e-6f);
        EXPECT_EQ(ground.object().getBelow<GolfHole>(true)->flagNumber->text, std::to_string(stage + 1));
    }
}

} // namespace
