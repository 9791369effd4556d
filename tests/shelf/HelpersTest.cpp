/*
 * Checks small helpers that mostly don't depend on each other: reading of tables, linked lists and
 * trees, integer vectors, a stopwatch, a fuse and the grouping of devices for experiments. The
 * plain data types are tested directly. Those that need time, bodies or random numbers use the SDK
 * fixture, and the tests move its clock or script its draws themselves, so no result depends on
 * real time or luck.
 */
#include "engine/base/Random.hpp"
#include "engine/physics/Physics.hpp"
#include "shelf/helpers/BinaryTree.hpp"
#include "shelf/helpers/CSVReader.hpp"
#include "shelf/helpers/DestroyFuseVel.hpp"
#include "shelf/helpers/Experiments.hpp"
#include "shelf/helpers/LinkedList.hpp"
#include "shelf/helpers/ProfileModel.hpp"
#include "shelf/helpers/Vector4Int.hpp"
#include "tests/sdk/Fixture.hpp"

using testing::ElementsAre;
using testing::Pair;

using HelpersTest = SdkTest;

TEST(CSVReader, ReadsRecordsByColumnName)
{
    // One text holds many cases: a comma in quotes doesn't separate, a third field without a
    // column is dropped, and lines that are empty or have an empty first field are skipped. A lone
    // \r ends a record too, a backslash vanishes, and a short record has only the columns it
    // reaches.
    const std::vector<CSVReader::Record> records =
        CSVReader::Read("id,name\r\n1,\"a,b\",surplus\n\r\n,skipped\r2,\"back\\slash\"\n3");
    ASSERT_EQ(records.size(), 3u);
    EXPECT_THAT(records[0], ElementsAre(Pair("id", "1"), Pair("name", "a,b")));
    EXPECT_THAT(records[1], ElementsAre(Pair("id", "2"), Pair("name", "backslash")));
    EXPECT_THAT(records[2], ElementsAre(Pair("id", "3")));
    // One quote too many: commas before it don't separate, commas after it do.
    EXPECT_THAT(CSVReader::Read("a,b\n1,2\"3,4")[0], ElementsAre(Pair("a", "1,2\"3"), Pair("b", "4")));
    EXPECT_TRUE(CSVReader::Read("only,a,header").empty());
    EXPECT_FALSE(CSVReader::ReadText("/nowhere.csv"));
}

TEST(LinkedList, JoinsChainsAndEndsRings)
{
    LinkedList<char> a('a'), b('b'), c('c'), x('x'), y('y');
    a.Append(c);
    a.InsertNode(b);
    x.Append(y);
    a.InsertList(x);
    std::string order;
    // InsertList puts the whole chain x, y right behind a, before the b that followed it.
    for (auto* at = &a; at; at = at->next) order += at->data;
    EXPECT_EQ(order, "axybc");
    EXPECT_EQ(b.prev, &y);
    c.next = &a;
    // In a ring the end is the node before the one the search began at, so it differs with the
    // start: c seen from a, but y seen from b. A walk that waited for a null would never stop.
    EXPECT_EQ(a.findEnd(), &c);
    EXPECT_EQ(b.findEnd(), &y);
}

TEST(BinaryTree, EqualItemsGoToTheRight)
{
    BinaryTree<int> recursive, iterative;
    // The second 5 goes right of the first; 4 goes left of 5 and then right of 3. Both ways to
    // insert have to build the same tree.
    for (int item : {5, 3, 5, 4}) {
        recursive.Insert(item);
        iterative.InsertIter(item);
    }
    for (const auto* tree : {&recursive, &iterative}) {
        EXPECT_EQ(tree->root->left->data, 3);
        EXPECT_EQ(tree->root->left->right->data, 4);
        EXPECT_EQ(tree->root->right->data, 5);
    }
}

TEST(Vector4Int, HashesAndPrintsAsItAlwaysDid)
{
    EXPECT_EQ((Vector4Int{1, 2, 3, 4}).ToString(), "(1, 2, 3, 4)");
    // The parts are shifted before they are combined: 2 << 2 is 8, -3 >> 2 is -1 and -4 >> 1 is
    // -2.
    EXPECT_EQ((Vector4Int{1, 2, -3, -4}).GetHashCode(), 1 ^ 8 ^ -1 ^ -2);
    // The sum wraps round to the smallest int, which plain signed addition in C++ doesn't promise.
    EXPECT_EQ((Vector4Int{2147483647, 0, 0, 0} + Vector4Int::one()).a, -2147483647 - 1);
}

TEST_F(HelpersTest, AStopwatchAddsUpWhatHasTheSameLabel)
{
    ProfileModel watch;
    watch.start();
    engine::addRealTime(1);
    watch.snap("a");
    engine::addRealTime(2);
    watch.snap("b");
    engine::addRealTime(0.5);
    // Stopping also books the time since the last snap, so "a" gets 1 + 0.5.
    watch.stop("a");
    EXPECT_EQ(watch.ToString(false, 1), "Total Time: 3.5\n\ta: 1.5\n\tb: 2.0");
    EXPECT_EQ(watch.ToString(true, 0), "Total Time: (ms) 3,500\n\ta: 1,500\n\tb: 2,000");
}

TEST_F(HelpersTest, AFuseWaitsForItsBodyToComeToRest)
{
    engine::SceneObject& object = engine::newObject("ball");
    auto& body = object.add<engine::Body>();
    // Without gravity the body keeps the speed that the test gives it.
    body.gravityScale = 0;
    object.add<DestroyFuseVel>().deactivateInsteadOfDestroy = true;
    body.setVelocity({0.6f, 0});
    for (int i = 0; i < 20; i++) engine::step(0.1f);
    EXPECT_TRUE(object.isActive());
    // At 0.6 the fuse didn't burn in two seconds; at 0.4 it does, but only after more than 0.4 s
    // and at most 0.7 s.
    body.setVelocity({0.4f, 0});
    for (int i = 0; i < 4; i++) engine::step(0.1f);
    EXPECT_TRUE(object.isActive());
    for (int i = 0; i < 3; i++) engine::step(0.1f);
    EXPECT_FALSE(object.isActive());
}

TEST_F(HelpersTest, ADeviceStaysInItsGroupAndTheGameNoticesNothing)
{
    engine::Random& local = engine::Random::local();
    const engine::Random::State before = local.state();
    const int cohort = Experiment("colors", 3, 20).getCohort();
    EXPECT_EQ(Experiment("colors", 3, 20).getCohort(), cohort);
    EXPECT_EQ(local.state(), before);
    // Three groups of 20 percent leave 40 for group 0: draws below 0.4 fall there, and 0.4 is the
    // first of group 1.
    for (const auto& [draw, group] : {std::pair{0.39f, 0}, {0.4f, 1}, {0.99f, 3}}) {
        local.script({draw}, false);
        EXPECT_EQ(Experiment("x", 3, 20).getCohort(), group);
    }
    EXPECT_EQ(Experiment("fixed", 3, 20, 2).getCohort(), 2);
    EXPECT_EQ(Experiment("wrong", 0, 20).getCohort(), 0);
    EXPECT_EQ(Experiments::getCohort("unknown", true), -1);
}
