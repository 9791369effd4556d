#include "engine/physics/Physics.hpp"
#include "games/golf/GolfTerrain.hpp"
#include "games/golf/GolfTerrainSpawner.hpp"
#include "tests/games/golf/GolfPlayer.hpp"
#include <cmath>
#include <fmt/format.h>
#include <gtest/gtest.h>

namespace {

using engine::Vec2;

const GolfTerrain& groundOf(int stage)
{
    return GolfTerrainSpawner::instance.get()->getTerrainObject(stage).need<GolfTerrain>();
}

// clang-format off
const std::vector<std::uint32_t> courses = { // of the seeds from 1 on, see `fingerprint`
    0x040e8f42, 0x9a9b5eff, 0x55d8d759, 0x52654e0a, 0x14fc60b0, 0x544cd034, 0xd4132e9b, 0xe2310f45, 0xc3dd3e50, 0xffea4fcb,
    0x3d7468b8, 0x8a0df050, 0x66480af5, 0xb7b26b60, 0x4723a08a, 0xd5d10e44, 0x539a98bc, 0x448f100f, 0xa8dc7207, 0x02c74410,
    0x73b4914d, 0x7a70044d, 0x83426981, 0x337db986, 0xc7bfe3f5, 0xb529a471, 0x099bb452, 0x4c0010cb, 0x90886e43, 0x80aa4783,
    0xace8a929, 0x5d1a9714, 0x64b3d934, 0xab9c9546, 0x713dca37, 0xb5aa7b3a, 0x5d9708a5, 0x1a883546, 0x344241a4, 0x7fa2724e,
    0x4148ebd8, 0x3977d519, 0xb5e8a17a, 0x4ca6080d, 0xbe9f944f, 0xd091a386, 0x9d4203bf, 0xeecf9b5f, 0x063afd78, 0x8bd46014,
    0x0bdb6dee, 0xb654cd09, 0xa1c6f4a2, 0x7ebc149d, 0xf03f870e, 0x38e0b83d, 0xe585f924, 0x2654c38f, 0x3735c2de, 0xe91da87d,
    0xa024c855, 0xb418f4b3, 0x60915fdf, 0x843db618, 0x9c543b2e, 0x2ac7a785, 0xb554c88e, 0x3de678f5, 0x2e6815da, 0xc7a9776c,
    0x51676476, 0xe86cc504, 0x175e9d4a, 0xb48d7d2a, 0x39144781, 0x781ae1d4, 0x5f4727e8, 0xf8bc3f4a, 0xf80c062d, 0x5ecaeb8e,
    0x14a7adcb, 0x79c57c50, 0x6acc37b9, 0x2461dce0, 0xe5e18c58, 0x537423d0, 0x81f70b30, 0x49107567, 0x3ecedf8e, 0xbae11e4d,
    0x0114f69c, 0xa4f37d64, 0xc7061774, 0x9efae01c, 0xb913e6eb, 0xcef67414, 0xe4e1c560, 0x4559ea32, 0x4be652d4, 0xf257e831,
    0xbfe9caf7, 0x3fe13a49, 0xbf176509, 0xbfbc2cfc, 0x27eaee0d, 0x153a9e18, 0x31445a19, 0xfb71f048, 0x9969fcd6, 0xe26af89d,
    0xd8b3859d, 0x0851c3cd, 0xabe46a14, 0x31b3dffd, 0x89848462, 0xa804f3d3, 0xa5b19c7b, 0x73586858, 0x3d2b4f65, 0x6a89187a,
    0xdd1a14f9, 0xa7586ad1, 0x95cf5048, 0xa8b8f4cd, 0x28b9dc33, 0x4040108f, 0x989e4b3e, 0xb7353258, 0xa35ed6bf, 0x7e6295db,
    0xc97e22dd, 0xdf15aa9f, 0xc3cdc1f3, 0x121a971a, 0x14a75c8c, 0xb42305a2, 0x4c1ea6ca, 0x2810d82f, 0x19ab118c, 0x67aca06b,
    0x9c8d53a3, 0x1f606db6, 0x14447a98, 0x72e35b5e, 0xedcb87e9, 0x81c567a7, 0xbc3db4ac, 0x1eda60cd, 0x8d08d7cf, 0x642402e3,
    0xe45f87bc, 0xc48533db, 0xb4c302b4, 0x7e8232ff, 0xc2f7fab2, 0x233dc99a, 0xd22e97e4, 0x74ca60af, 0x525d1ef1, 0x76cf3dd5,
    0xabcfe701, 0xe79a8c77, 0x092f57d4, 0x47f37743, 0xe1129f20, 0xeeb52435, 0x5d37b9b7, 0x80526c31, 0x2aeea50a, 0x16e9c9fb,
    0x06485dcd, 0x7d809964, 0x89fd958d, 0x8884ac9b, 0xcec75618, 0xf6d7581d, 0xed81120a, 0xf5c1f236, 0x3cfd53f2, 0x815d4479,
    0xf1735997, 0x644b6c11, 0x24f87fc8, 0xa1b1c9ba, 0x593f5bd6, 0x7788bc9b, 0x7d83b21e, 0x4ad97ca5, 0x47d799e2, 0x7919357d,
    0x05357cae, 0xa5d38dd8, 0x6f14f4cb, 0xfe9ae779, 0x3e466830, 0xa19c6af6, 0xd1d53144, 0x67c7812b, 0x114c1e7e, 0x697f419c,
};
// clang-format on

// Of all five holes, in hundred thousandths of their width.
std::uint32_t fingerprint(std::uint32_t seed)
{
    GolfPlayer player(seed);
    std::uint32_t hash = 2166136261;
    for (int stage = 0; stage < 5; stage++)
        for (const Vec2 spot : groundOf(stage).path())
            for (const float value : {spot.x, spot.y})
                hash = (hash ^ std::uint32_t(std::lround(value * 1e5f))) * 16777619;
    return hash;
}

// Both players of a match must get the same course, whatever their program was built with: these numbers never change.
TEST(GolfTerrainTest, ASeedAlwaysGivesTheSameCourse)
{
    std::vector<std::uint32_t> found;
    for (std::uint32_t seed = 1; seed <= 200; seed++) found.push_back(fingerprint(seed));
    if (found == courses) return;
    std::string list;
    for (std::size_t i = 0; i < found.size(); i++)
        list += fmt::format("{}0x{:08x},", i % 10 ? " " : "\n    ", found[i]);
    ADD_FAILURE() << "the courses are now:" << list;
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
        EXPECT_NEAR(cup[3].x - cup[2].x, ground.cupWidth.now, 1e-6f);
        EXPECT_NEAR((cup[2].x + cup[3].x) / 2, hole.x, 1e-6f);
        EXPECT_EQ(ground.object().getBelow<GolfHole>(true)->flagNumber->text, std::to_string(stage + 1));
    }
}

} // namespace
