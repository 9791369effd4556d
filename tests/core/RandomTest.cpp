/*
 * Checks that random draws can be repeated and are fair. What players of one match must share
 * comes from the match stream and follows from its seed, whatever is drawn from the cosmetic or
 * local streams in between. Several tests replace a stream's draws with a script of fractions, so
 * that each result can be worked out by hand. The streams, the configuration and
 * RandomSequence::Seed are shared state, so the order of calls matters throughout.
 */
#include "core/chance/MatchRandom.hpp"
#include "core/chance/RandomSequence.hpp"
#include "core/chance/SeededRandomSequence.hpp"
#include "core/chance/WeightedRandomBag.hpp"
#include "core/helpers/Tools.hpp"
#include "core/titles/VarnelBuildConfig.hpp"
#include "tests/FreshWorld.hpp"
#include <cstring>
#include <numeric>

namespace Random = MultiplayerModel::Random;
using RandomTest = FreshWorld;

namespace {

// Folds the bit patterns of the values into one number, in order, so that a swapped pair or a
// change in the last bit shows. The arithmetic is unsigned and wraps by design.
std::uint64_t fingerprint(const std::vector<float>& values)
{
    std::uint64_t hash = 14695981039346656037u;
    for (const float value : values) {
        std::uint32_t bits;
        std::memcpy(&bits, &value, sizeof bits);
        hash = (hash ^ bits) * 1099511628211u;
    }
    return hash;
}

// What a round draws; `disturb` runs in between, as sounds and effects do.
std::vector<float> playRound(int seed, void (*disturb)())
{
    engine::Random::match().setSeed(std::uint32_t(seed));
    std::vector<float> drawn;
    // Both sequences get their seeds from the match stream, hopper first. Swapping the two calls
    // would change the round and its fingerprint.
    SeededRandomSequence hopper(5), holes(10);
    hopper.setSeed(Random::ValueInt());
    holes.setSeed(Random::ValueInt());
    RandomSequence::GenerateTourneySeed();
    std::vector<int> deck(52);
    std::iota(deck.begin(), deck.end(), 0);
    for (int i = 0; i < 40; i++) {
        disturb();
        // The deck is never put back in order, so deck[7] depends on all shuffles so far.
        Tools::ShuffleList(deck);
        // A braced list is evaluated from left to right, which fixes the order of the draws. As
        // arguments of a function call they could run in any order.
        for (const float value :
             {Random::Value(), Random::Range(-3.f, 5.f), float(Random::Range(0, 9)), float(Random::Bool()),
              hopper.next(), holes.next(), float(RandomSequence::Range(0, 1000)), float(deck[7])})
            drawn.push_back(value);
    }
    return drawn;
}

} // namespace

TEST_F(RandomTest, OpponentsDrawTheSameWhateverElseTheirDevicesDo)
{
    const std::vector<float> quiet = playRound(4711, [] {});
    const std::vector<float> busy = playRound(4711, [] {
        // The number of extra draws varies from 0 to 6, so the disturbance doesn't stay in step
        // with the round.
        for (int i = engine::Random::cosmetic().range(0, 7); i > 0; i--) engine::Random::cosmetic().insideUnitSphere();
        Random::SetSeed(engine::Random::cosmetic().range(0, 1000));
        Random::SeededValue();
    });
    EXPECT_EQ(quiet, busy);
    // Guards against draws that ignore the seed, which would pass the comparison above.
    EXPECT_NE(quiet, playRound(4712, [] {}));
    // If this changes, players of two versions get different boards in the same match.
    EXPECT_EQ(fingerprint(quiet), 4566860619092718816u);
}

TEST_F(RandomTest, ASequenceFollowsFromItsSeedAndPool)
{
    // Takes the sequence by reference, so that each call moves the caller's sequence on.
    const auto take = [](SeededRandomSequence& from, int count) {
        std::vector<float> values;
        while (count-- > 0) values.push_back(from.next());
        return values;
    };
    SeededRandomSequence five(5), ten(10);
    // Twelve draws run past the end of both pools.
    const std::vector<float> short12 = take(five, 12), long12 = take(ten, 12);
    EXPECT_TRUE(std::equal(short12.begin(), short12.begin() + 5, long12.begin()));
    EXPECT_NE(short12[5], long12[5]); // the smaller pool has ended
    five.setSeed(-69);                // also the seed of a fresh one
    EXPECT_EQ(take(five, 12), short12);
}

TEST_F(RandomTest, WithoutTournamentModePlainDrawsAreLocal)
{
    VarnelBuildConfig::Instance()->TourneyEnabled = false;
    Random::SetSeed(7);
    const float first = Random::Value();
    Random::SetSeed(7);
    EXPECT_EQ(Random::SeededValue(), first);
    // One half is already true for Bool. For Range(2, 6) the last value gives 2 + floor(0.9999 *
    // 4) = 5. An empty range, as in Range(5, 5), gives its lower bound.
    engine::Random::local().script({0.5f, 0.49f, 0.9999f}, false);
    EXPECT_TRUE(Random::Bool());
    EXPECT_FALSE(Random::Bool());
    EXPECT_EQ(Random::Range(2, 6), 5); // never the upper bound
    EXPECT_EQ(Random::Range(5, 5), 5);
}

TEST_F(RandomTest, AllRotationsAreEquallyLikely)
{
    constexpr int many = 3000;
    glm::mat3 sum(0), squares(0); // of the turned axes, which then point everywhere alike
    for (int i = 0; i < many; i++) {
        const glm::mat3 axes = glm::mat3_cast(Random::RotationUniform());
        sum += axes;
        squares += glm::matrixCompMult(axes, axes);
    }
    for (int axis = 0; axis < 3; axis++)
        for (int i = 0; i < 3; i++) {
            EXPECT_NEAR(sum[axis][i] / many, 0, 0.05f);
            // The squares of a unit vector's three parts add up to 1, so each averages a third
            // when no direction is preferred. With 3000 draws the standard errors are about 0.011
            // for the mean and 0.005 for the square, so both tolerances leave more than four of
            // them.
            EXPECT_NEAR(squares[axis][i] / many, 1 / 3.f, 0.03f);
        }
}

TEST_F(RandomTest, ASavedSeedReplaysTheDraws)
{
    constexpr int many = 1 << 20;
    RandomSequence::SetSeed(99);
    RandomSequence::Range(0, 10);
    // Seed moves on with the draws, so a copy taken after the first one resumes at the second, not
    // at the start.
    const int saved = RandomSequence::Seed;
    const int next = RandomSequence::Range(0, many), afterNext = RandomSequence::Range(0, many);
    Random::SeededValue();
    RandomSequence::Seed = saved;
    EXPECT_EQ(RandomSequence::Range(0, many), next);
    EXPECT_EQ(RandomSequence::Range(0, many), afterNext);
}

TEST_F(RandomTest, ShufflesDrawOnceForEachPlaceButTheLast)
{
    engine::Random::match().script({0.99f, 0, 0.5f, 0.25f}, false);
    std::vector<char> list{'a', 'b', 'c', 'd'};
    // The result is that of swapping place i with place i + draw: 0 with 3 gives d b c a, 1 with
    // itself changes nothing, and 2 with 3 gives d b a c.
    Tools::ShuffleList(list); // below 4: 3, below 3: 0, below 2: 1
    EXPECT_THAT(list, testing::ElementsAre('d', 'b', 'a', 'c'));
    // The fourth scripted value is still there, so exactly three were used. A list of one uses
    // none, as the 0.75 below shows.
    EXPECT_EQ(Random::Value(), 0.25f);
    engine::Random::match().script({0.75f}, false);
    std::vector<int> one{1};
    Tools::ShuffleList(one);
    EXPECT_EQ(Random::Value(), 0.75f);
}

TEST_F(RandomTest, TheBagRespectsWeightsAndRemovals)
{
    WeightedRandomBag<std::string> bag;
    std::string item = "none";
    // An empty bag reports false and leaves the item as it was.
    EXPECT_FALSE(bag.GetRandom(true, item));
    EXPECT_EQ(item, "none");
    bag.AddEntry("one", 1);
    bag.AddEntry("three", 3);
    std::map<std::string, int> drawn;
    for (int i = 0; i < 4000; i++) {
        bag.GetRandom(false, item);
        drawn[item]++;
    }
    EXPECT_NEAR(drawn["three"], 3000, 200); // more than 7 standard deviations
    // With true the drawn entry leaves the bag, so two entries last for two draws.
    bag.GetRandom(true, item);
    const std::string first = item;
    EXPECT_TRUE(bag.GetRandom(true, item));
    EXPECT_NE(item, first);
    EXPECT_FALSE(bag.GetRandom(true, item));
}
