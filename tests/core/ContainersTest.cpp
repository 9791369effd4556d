/*
 * Pins down the exact results of the small helpers for tables, lists, trees, value types and
 * timing. The tests build their own data and share nothing, except that the profile test drives
 * the engine's global clock and so resets the world before and after.
 */
#include "core/helpers/BinaryTree.hpp"
#include "core/helpers/CSVReader.hpp"
#include "core/helpers/GridPosition.hpp"
#include "core/helpers/LinkedList.hpp"
#include "core/helpers/ProfileModel.hpp"
#include "core/helpers/Vector4Int.hpp"
#include "engine/scene/World.hpp"
#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::Pair;

TEST(CSVReader, ReadsRecordsByColumnName)
{
    // Three line endings are mixed here. The empty line and the line with an empty first field
    // yield no record, and "surplus" has no column name and is dropped.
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
    // Each insertion goes directly behind a: first a-c, then a-b-c, and the chain x-y lands in
    // between as a-x-y-b-c.
    a.Append(c);
    a.InsertNode(b);
    x.Append(y);
    a.InsertList(x);
    std::string order;
    for (auto* at = &a; at; at = at->next) order += at->data;
    EXPECT_EQ(order, "axybc");
    EXPECT_EQ(b.prev, &y);
    // This closes the ring, so findEnd can't wait for a null. It stops at the node before its
    // start, which from b is y.
    c.next = &a;
    EXPECT_EQ(a.findEnd(), &c);
    EXPECT_EQ(b.findEnd(), &y);
}

TEST(BinaryTree, EqualItemsGoToTheRight)
{
    BinaryTree<int> recursive, iterative;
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

TEST(Values, HashAndPrintAsTheyAlwaysDid)
{
    EXPECT_EQ((GridPosition{2, 7}).ToString(), "< col = 2, row = 7>");
    EXPECT_EQ((GridPosition{2, 7}).GetHashCode(), -1664473555);
    EXPECT_EQ((Vector4Int{1, 2, 3, 4}).ToString(), "(1, 2, 3, 4)");
    // The last three terms equal 2 << 2, -3 >> 2 and -4 >> 1, so negative parts must keep their
    // sign when shifted.
    EXPECT_EQ((Vector4Int{1, 2, -3, -4}).GetHashCode(), 1 ^ 8 ^ -1 ^ -2);
    EXPECT_EQ((Vector4Int{2147483647, 0, 0, 0} + Vector4Int::one()).a, -2147483647 - 1);
}

TEST(ProfileModel, AddsUpWhatHasTheSameLabel)
{
    engine::resetWorld();
    ProfileModel watch;
    watch.start();
    engine::addRealTime(1);
    watch.snap("a");
    engine::addRealTime(2);
    watch.snap("b");
    engine::addRealTime(0.5);
    // The stretch since the last snap goes to "a" again: 1 + 0.5 = 1.5.
    watch.stop("a");
    EXPECT_EQ(watch.ToString(false, 1), "Total Time: 3.5\n\ta: 1.5\n\tb: 2.0");
    EXPECT_EQ(watch.ToString(true, 0), "Total Time: (ms) 3,500\n\ta: 1,500\n\tb: 2,000");
    engine::resetWorld();
}
