#include "engine/physics/Physics.hpp"
#include "games/golf/course/GolfTerrain.hpp"
#include "games/golf/course/GolfTerrainSpawner.hpp"
#include "tests/games/Fairness.hpp"
#include "tests/games/golf/GolfPlayer.hpp"
#include <cmath>
#include <gtest/gtest.h>

namespace {

using engine::Vec2;

const GolfTerrain& groundOf(int stage)
{
    return GolfTerrainSpawner::instance.get()->getTerrainObject(stage).need<GolfTerrain>();
}

// Of all five holes, in hundred thousandths of their width.
std::uint32_t fingerprint(std::uint32_t seed)
{
    GolfPlayer player(seed);
    std::uint32_t hash = emptyFingerprint;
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
        for (int stage = -1; stage < 6; stage++) {
            const auto &here = groundOf(stage).path(), &next = groundOf(stage + 1).path();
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
            for (std::size_t i = 3; i < ground.size(); i++)
                EXPECT_GE(ground[i].x, ground[i - 1].x) << seed << ", hole " << stage;
            EXPECT_LE(ground.back().x, 0.5f);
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
        const Vec2* cup = &path[closing - 6];
        EXPECT_FLOAT_EQ(cup[1].y, cup[4].y);
        EXPECT_NEAR(cup[2].y, cup[1].y - ground.cupHeight, 1e-6f);
        EXPECT_NEAR(cup[3].x - cup[2].x, ground.cupWidth, 1e-6f);
        EXPECT_NEAR((cup[2].x + cup[3].x) / 2, hole.x, 1e-6f);
        EXPECT_EQ(ground.object().getBelow<GolfHole>(true)->flagNumber->text, std::to_string(stage + 1));
    }
}

} // namespace
