#include "tests/games/chess/ChessPlayer.hpp"
#include <cstdlib>
#include <fmt/format.h>
#include <gtest/gtest.h>

namespace {

std::uint32_t hash(const std::string& text)
{
    std::uint32_t hash = 2166136261;
    for (const char letter : text) hash = (hash ^ std::uint32_t(letter)) * 16777619;
    return hash;
}

// Of the board after three moves, so with two new men.
std::uint32_t duel(std::uint32_t seed, float frameTime = 0.25f)
{
    DuelPlayer player(seed);
    player.frameTime = frameTime;
    for (const char* move : {"a2a3", "h2h3", "a3a4"}) {
        player.awaitTurn();
        player.play(move);
    }
    player.awaitTurn();
    return hash(player.grid->text());
}

std::uint32_t walk(std::uint32_t seed, float frameTime = 0.25f)
{
    WalkPlayer player(seed);
    player.frameTime = frameTime;
    player.awaitTurn();
    std::string all = player.grid->text();
    for (const GridPosition cell : player.grid->path()) all += nameOf(cell);
    return hash(all);
}

struct Title {
    std::uint32_t (*board)(std::uint32_t seed, float frameTime);
    std::vector<std::uint32_t> boards; // of the seeds from 1 on
};

// clang-format off
const Title titles[] = {
    {duel, {
        0x1b06d0ce, 0xa045b734, 0x387cf3be, 0x73d97bd2, 0x30a5eb24, 0xf719a400, 0x14afcc1e, 0x652b8b82, 0xb716c19c, 0x3f72bd0c,
        0xda549468, 0x274a71d2, 0xeb4184d4, 0x86621d8e, 0x4c0db894, 0xf1a19ce0, 0x5cb69a7a, 0x5171e9cc, 0x7db1c346, 0x6281cb5c,
        0x932a1fe0, 0x84acb784, 0x27abbba4, 0xaf8211c2, 0xc2500c44, 0x13d8135e, 0x8e724dd4, 0x28ffd606, 0x92cf3166, 0xfcb1be66,
        0x17773194, 0x83dc8b94, 0x4ce25ba4, 0x3de5222a, 0xec389c9c, 0x4808d4ae, 0xeab36e94, 0xd1eb8b28, 0x6663d702, 0x75e7bc2e,
        0x0f70e94a, 0x9d33059a, 0x2daa21a2, 0x35177bdc, 0x291f6da2, 0xe528acf4, 0x6a95c57a, 0xe9d542d0, 0x82cbb918, 0x80a2272a,
        0xf2e59586, 0x467ab072, 0xdc1c9002, 0xef3ec112, 0x55c2ec86, 0x9f16d222, 0x485affae, 0xa5353bb8, 0xc28c9046, 0xdba42e36,
        0xcbbd5056, 0x259d965a, 0x62b1b816, 0xb3f13aa2, 0xdf29b718, 0x5d94bdd2, 0x064f58c0, 0x59a62c2a, 0x299c8e02, 0x24aeb0ce,
        0xdaf21a8c, 0x2f87ddee, 0xdd0f25ee, 0x70d3501c, 0x57955f2a, 0xfc319ed6, 0x02f98f88, 0x44c65f3e, 0xd8d626b6, 0xd75a63b2,
        0x8ddf8a42, 0x09dbfba0, 0x1614b9d8, 0x159da8ba, 0x470467a0, 0xb3d13382, 0xd0769112, 0xd3158f06, 0xb636a71e, 0xefc26c34,
        0x6e971fec, 0xdd6fb294, 0x9dc26aaa, 0x6496abe8, 0xdc44a506, 0xf57112b2, 0x07bb924c, 0x9003429a, 0x948e3776, 0x7bfe5ef2,
        0x3e0c1c6e, 0x1d3a1924, 0x41c858b4, 0x3dd8c9de, 0x3d292320, 0x376a47b6, 0x4934ee56, 0x7166bbde, 0x587708ce, 0x54453bc2,
        0x331826e8, 0x0fa24dea, 0x5b1815c6, 0x07e3e5f6, 0x622d613c, 0x2bcff54c, 0x6cff6c88, 0xc0d61a3e, 0x0d2c7e00, 0x1240c4da,
        0x9381e364, 0x86304a2e, 0x14001842, 0xf4c0e528, 0x33282494, 0xa884c6ea, 0xc0eb8fb6, 0x9d840000, 0xbed9cb9e, 0xdd65f060,
        0x6320a86c, 0xaf338774, 0xf6ff3e0c, 0x431aaf88, 0xbe46c98a, 0x3b6a05dc, 0xc404eee8, 0x0cac2a02, 0x2632cca4, 0x1db87dbe,
        0x1a8f22f4, 0x707ac39c, 0x0533c674, 0x1dd1339a, 0x956f84a2, 0xceb8ee84, 0x59a72c52, 0x5ad2e650, 0x26717d5e, 0x9decb5a8,
        0x670a140c, 0x909e896a, 0x97bd16f4, 0x36546a58, 0x1102705c, 0x2b708ddc, 0xc05ed164, 0xbb10c5d4, 0xde878034, 0x7743d074,
        0xdf595bc8, 0xc3b7d4b0, 0x3c263746, 0xc830c17a, 0xcbbba526, 0x11fba28a, 0x68252baa, 0x2e494654, 0xe16f2c28, 0x423a4b3e,
        0x59957fbe, 0xfc09a882, 0x1f876fac, 0x7e18aeec, 0xaff1192a, 0x4f02e570, 0xc1de812a, 0x831f1714, 0xc966664a, 0x0fdd28de,
        0xc9ffd0d8, 0x864486f4, 0x564444ba, 0xe97ab79c, 0x1822438a, 0x4b1dcd74, 0x27fd01fc, 0x271697fc, 0x9ea3853a, 0x9f1b8444,
        0xf66b5d0a, 0xe432f292, 0xd5e4b944, 0x71fc2cce, 0x4e98bda0, 0x35c58b14, 0x797ff832, 0xdcf753d0, 0xd1188e5a, 0xe1b4ae40,
    }},
    {walk, {
        0x195ff3a3, 0x885c73e2, 0xd939978b, 0x2b4de12a, 0x01354100, 0xa053a5d3, 0xa7bb0f3b, 0x22088854, 0x003b9b45, 0x2e493a9d,
        0x1e71000e, 0x221d9b1f, 0x65e87fe7, 0xa9811d1d, 0x9057d7ae, 0x660ababa, 0x65e61b1a, 0xba9eb287, 0x2803d9e3, 0x1dbbdab1,
        0xeba6e779, 0x4be3d4c2, 0xef1f5d51, 0x507fe4da, 0x5784687f, 0x77097e5b, 0x9ce95ecb, 0x39045a6d, 0x694337d8, 0x2be3c57b,
        0xf167ad48, 0xcd462133, 0xa69e8057, 0xd62808db, 0x15700842, 0x9c803c88, 0x348c15f9, 0x0a49f3c2, 0x51ee8357, 0x3470cbc0,
        0xa7dea568, 0x37a5b9e4, 0x67131f19, 0xd9cf3ccc, 0x130c8597, 0x75634d4c, 0xc34a2633, 0xeff37cf1, 0x292ed912, 0xfac28a07,
        0xbaccb023, 0xafdaa6e8, 0x0df4bcfb, 0xae91e5f5, 0x09860231, 0xed10207c, 0xc7acb41a, 0xb8ccbae1, 0x342c1b3b, 0xb05a385f,
        0xf8b083dd, 0xcf70c724, 0xa22b083a, 0xc982b8fb, 0x2ef4e66c, 0xed8c3431, 0xe1d86d59, 0xe9e28f43, 0x00a088bc, 0xc6db9c14,
        0xce5d3cd1, 0x967627fd, 0x1332a97e, 0x1a7dc57b, 0x7377a2ab, 0xeebc1550, 0xc9e8c198, 0x915a2f8d, 0xe5d579aa, 0x3937a3a1,
        0x0f0c54b5, 0x87bce2dc, 0x9312612e, 0x8ede53f0, 0xb7c92584, 0x6cd647f1, 0x65a927aa, 0xa945d410, 0xb09556ad, 0xe5330690,
        0x76e5b178, 0x8f274627, 0xe478ffae, 0xee3c7cca, 0xbd77698f, 0x3aa8d7bc, 0x93056574, 0x9f44f346, 0x526207b3, 0x70fae659,
        0x06334716, 0x01ecd799, 0x32e0c822, 0x9bb05482, 0x89ae70f4, 0x2c1620ee, 0x8408f77f, 0x3956efe4, 0x7dfad2c7, 0xed089b1e,
        0xafe1ce81, 0x0549ffcc, 0xf6e597dd, 0x117e6298, 0x456e2a9a, 0xd5824f29, 0x5aba4034, 0x232a13ae, 0xbda2dcc5, 0xb61b0cee,
        0x0e57aee8, 0xb8c478b0, 0x84f9db0e, 0xb6ca052e, 0x4113344f, 0x1237b394, 0x9003e13c, 0xc6d5213b, 0x4bb36831, 0x5b7b1795,
        0x8bb36cff, 0x8ae70585, 0xf298bbd1, 0x8515cd89, 0x03213abb, 0xdc37c23a, 0x38314c7b, 0x30fa4784, 0xf97e2353, 0x046cb250,
        0xb947306f, 0xe0b81206, 0x92e97b19, 0xf43b0a95, 0xc246a2e4, 0x720c5614, 0x0c9aba57, 0xb73be412, 0xc96f699e, 0xec473952,
        0x13b0978d, 0x2f9bb635, 0x37e54ae8, 0xa7bb4ddf, 0xe1ad1ff9, 0xef1dbdba, 0x84719381, 0xfbee547a, 0x1866da7d, 0x41a7832b,
        0xc6158000, 0x137047fb, 0xdd7569e3, 0xe2711f57, 0x1487b168, 0xcf1f5b34, 0xead91491, 0x5a691cea, 0x32460984, 0x65509df2,
        0x43569e93, 0x9becb9d1, 0x4f711496, 0x3c8f3862, 0x83c11427, 0xd6c23f64, 0x598a1689, 0x01e0a5f0, 0xf6b9fdaa, 0x63dc4c10,
        0x35218e4b, 0xfd6475b0, 0x21a6ba47, 0x44ce2a64, 0xd193678d, 0xf6a043b2, 0x8f51121a, 0xa0f3e781, 0x1f32fd76, 0xea0775fd,
        0x86a3caf7, 0xafa4cb4d, 0xe1ebcb0e, 0xe93590ae, 0xcd5bcf66, 0xf91af568, 0x49fc9081, 0xd7bbbc73, 0xfee7f2cd, 0xc51d07fa,
    }},
};
// clang-format on

// Both players of a match must face the same boards, whatever their program was built with: these numbers never change.
TEST(ChessRoundsTest, ASeedAlwaysGivesTheSameBoard)
{
    constexpr std::uint32_t count = 200;
    for (const Title& title : titles) {
        std::vector<std::uint32_t> found;
        for (std::uint32_t seed = 1; seed <= count; seed++) found.push_back(title.board(seed, 0.25f));
        if (found == title.boards) continue;
        std::string list;
        for (std::size_t i = 0; i < found.size(); i++)
            list += fmt::format("{}0x{:08x},", i % 10 ? " " : "\n        ", found[i]);
        ADD_FAILURE() << "the boards are now:" << list;
    }
}

TEST(ChessRoundsTest, TheFrameRateDoesntChangeTheBoard)
{
    for (const Title& title : titles)
        for (std::uint32_t seed = 1; seed <= 5; seed++) EXPECT_EQ(title.board(seed, 1 / 60.f), title.boards[seed - 1]);
}

// VARNEL_ROUNDS=5000 plays more of them.
int roundCount(int usual)
{
    const char* wanted = std::getenv("VARNEL_ROUNDS");
    return wanted ? std::atoi(wanted) : usual;
}

TEST(ChessRoundsTest, ASimplePlayerBringsTheKingToTheStar)
{
    const int count = roundCount(10);
    int stars = 0;
    for (int seed = 1; seed <= count; seed++) {
        WalkPlayer player(std::uint32_t(seed) + 1000);
        player.runLength = 1 + seed % 2;
        try {
            player.playRound();
        } catch (const WalkPlayer::TooHard&) {
            continue;
        }
        EXPECT_EQ(player.controller->scoreSummaryView->windowTitle->text, "Game Complete") << seed;
        stars++;
    }
    EXPECT_GE(stars, count * 3 / 4);
}

TEST(ChessRoundsTest, EveryDuelComesToAnEnd)
{
    int mates = 0;
    for (int seed = 1; seed <= roundCount(10); seed++) {
        DuelPlayer player(std::uint32_t(seed) + 1000);
        player.playRound();
        mates += player.controller->scoreSummaryView->windowTitle->text == "Game Complete";
    }
    EXPECT_GT(mates, 0);
}

} // namespace
