/*
 * Checks that named whole numbers put into the store survive restarts, damaged files, a second
 * writer and a full disk. The fixture gives the tests an empty data folder, and restart() stands
 * for a new start of the program: it resets the world, hooks up the log and opens the title again.
 * Tests set values, save or let something else save, then read either the raw file or the reopened
 * store.
 */
#include "engine/system/Store.hpp"
#include "engine/scene/World.hpp"
#include "engine/system/Files.hpp"
#include "tests/engine/Complaints.hpp"
#include "tests/engine/FullDisk.hpp"
#include <fstream>
#include <gmock/gmock.h>

using namespace engine;
namespace fs = std::filesystem;

namespace {

class StoreTest : public testing::Test {
protected:
    Complaints log;
    fs::path folder = fs::path(testing::TempDir()) / "store-test";
    fs::path file = folder / "halvek.settings.json";

    void SetUp() override
    {
        fs::remove_all(folder);
        setDataFolder(folder);
        restart();
    }
    void TearDown() override
    {
        resetWorld();
        setDataFolder({});
        fs::remove_all(folder);
    }
    void restart()
    {
        resetWorld();
        // Set before the store opens, so a complaint about a damaged file already lands in log.
        Log::setHandler(&log);
        Store::open("halvek");
    }
};

TEST_F(StoreTest, KeepsEachTitlesSettings)
{
    Store::setInt("free text / key \"ä\"", -7);
    Store::setInt("gone", 1);
    Store::remove("gone");
    Store::open("morrin"); // saves the other one
    EXPECT_FALSE(Store::has("free text / key \"ä\""));
    restart();
    EXPECT_EQ(Store::getInt("free text / key \"ä\""), -7);
    EXPECT_EQ(Store::getInt("gone", 5), 5);
    const std::string id = Store::deviceId();
    restart();
    EXPECT_EQ(Store::deviceId(), id);
}

TEST_F(StoreTest, SetsADamagedFileAside)
{
    // In turn: cut off, no object at the top, a value that is no number, one beyond 32 bits, and
    // one beyond even a signed 64-bit number.
    for (const char* damaged :
         {"{\"a\": 1, \"b", "[1]", "{\"a\": \"text\"}", "{\"a\": 99999999999}", "{\"a\": 18446744073709551615}"}) {
        fs::remove_all(folder);
        fs::create_directories(folder);
        std::ofstream(file) << damaged;
        restart();
        EXPECT_FALSE(Store::has("a")) << damaged;
        Store::setInt("a", 2);
        Store::save();
        // The folder is emptied on each pass, so the count starts at 1 again and the copy holds
        // the damaged text unchanged.
        EXPECT_EQ(readFile(file.string() + ".damaged-1"), damaged);
        EXPECT_THAT(log.heard.back(), testing::HasSubstr("was damaged"));
        restart();
        EXPECT_EQ(Store::getInt("a"), 2);
    }
}

TEST_F(StoreTest, IsWrittenWithEachNewScene)
{
    registerScene("Round", [](Scene&) {});
    for (int score : {7, 9}) {
        step(1);
        Store::setInt("score", score);
        loadScene("Round");
        step(1);
        step(0.1f);
        EXPECT_THAT(readFile(file), testing::HasSubstr(fmt::format("\"score\": {}", score)));
    }
}

TEST_F(StoreTest, TwoWindowsOfATitleKeepWhatBothHaveSaved)
{
    Store::setInt("rounds", 1);
    Store::setInt("sound", 1);
    Store::save();
    std::ofstream(file) << R"({"best": 626, "rounds": 5, "sound": 1})"; // by the other window
    Store::remove("sound");
    EXPECT_EQ(Store::getInt("best"), 0);
    Store::refresh();
    EXPECT_EQ(Store::getInt("best"), 626);
    std::ofstream(file) << R"({"best": 700, "rounds": 5, "sound": 1})";
    // Saving now merges both sides: best 700 comes from the file, rounds 6 beats its 5, and sound
    // stays removed although the file still has it.
    Store::setInt("rounds", 6);
    Store::save();
    restart();
    EXPECT_EQ(Store::getInt("best"), 700);
    EXPECT_EQ(Store::getInt("rounds"), 6);
    EXPECT_FALSE(Store::has("sound"));
}

TEST_F(StoreTest, AFullDiskLosesNothing)
{
    Store::setInt("coins", 1);
    Store::save();
    Store::setInt("coins", 2);
    {
        const FullDisk disk(0);
        Store::save();
        Store::save();
    }
    EXPECT_THAT(log.heard, testing::ElementsAre(testing::HasSubstr("not saved yet")));
    EXPECT_THAT(readFile(file), testing::HasSubstr("\"coins\": 1"));
    // Nothing was set since the failed saves, so the 2 must still count as unsaved for this call
    // to write it.
    Store::save();
    restart();
    EXPECT_EQ(Store::getInt("coins"), 2);
}

} // namespace
