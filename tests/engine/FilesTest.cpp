/*
 * Checks reading and writing of files in a folder of their own, and where the program keeps its
 * data. A write must succeed whole or leave what was there before, and name the file in its error.
 * FullDisk provokes the failures by limiting file sizes, and Variable changes the environment.
 * Both affect the whole process and undo it when they go out of scope.
 */
#include "engine/system/Files.hpp"
#include "tests/engine/FullDisk.hpp"
#include <cstdlib>
#include <fstream>
#include <gmock/gmock.h>
#include <optional>

namespace fs = std::filesystem;
using engine::appendLines;
using engine::readFile;
using engine::writeAtomically;

namespace {

// Sets an environment variable, or removes it, until it goes out of scope.
class Variable {
public:
    Variable(const char* name, const char* value) : _name(name)
    {
        // The old value is copied, since setting the variable may invalidate the text that
        // getenv() points to.
        if (const char* before = std::getenv(name)) _before = before;
        set(value);
    }
    ~Variable() { set(_before ? _before->c_str() : nullptr); }
    // Null removes the variable, which is not the same as setting it to an empty text.
    void set(const char* value) { value ? setenv(_name, value, 1) : unsetenv(_name); }

private:
    // Not copied, so the name must outlive this object, as a literal does.
    const char* _name;
    std::optional<std::string> _before;
};

class Files : public testing::Test {
protected:
    // Removed before the test as well, in case an earlier run broke off and left files behind.
    void SetUp() override { fs::remove_all(folder); }
    void TearDown() override { fs::remove_all(folder); }

    const fs::path folder = fs::path(testing::TempDir()) / "varnel-files-test";
};

} // namespace

TEST_F(Files, WritesAWholeFileAndItsFolders)
{
    const fs::path file = folder / "deep" / "settings.json";
    // The length is given because the text contains a zero byte; without it, the string would end
    // there, after 9 characters.
    const std::string text("two\nlines\0and a zero", 20);
    // The longer text comes first, so that anything left of it behind the new one would show.
    ASSERT_TRUE(writeAtomically(file, "old and much longer than what follows"));
    ASSERT_TRUE(writeAtomically(file, text));
    EXPECT_EQ(readFile(file), text);
}

TEST_F(Files, AFullDiskLeavesTheOldFileAndSaysWhy)
{
    const fs::path file = folder / "settings.json";
    ASSERT_TRUE(writeAtomically(file, "old"));
    std::string error;
    {
        // 5000 bytes don't fit into the limit of 1000. The block ends before the folder is looked
        // at, which lifts the limit again.
        const FullDisk disk(1000);
        EXPECT_FALSE(writeAtomically(file, std::string(5000, 'x'), &error));
    }
    EXPECT_THAT(error, testing::StartsWith("Can't write " + file.string() + ": "));
    EXPECT_EQ(readFile(file), "old");
    EXPECT_EQ(std::distance(fs::directory_iterator(folder), {}), 1) << "a part of the new file was left";
}

TEST_F(Files, AnAddedLineIsWholeOrNotThere)
{
    const fs::path file = folder / "calls.jsonl";
    ASSERT_TRUE(appendLines(file, "first\n"));
    {
        // The file has 6 bytes and the new line needs 7, so at a limit of 10 only 4 could be
        // written. They must not stay, or the third line would be joined to them.
        const FullDisk disk(10);
        std::string error;
        EXPECT_FALSE(appendLines(file, "second\n", &error));
        EXPECT_THAT(error, testing::HasSubstr(file.string()));
    }
    ASSERT_TRUE(appendLines(file, "third\n"));
    EXPECT_EQ(readFile(file), "first\nthird\n");
}

TEST_F(Files, WhatCantBeWrittenIsReported)
{
    // Two different obstacles: a folder with something in it, which a file can't replace, and a
    // path that leads through a file as if it were a folder.
    fs::create_directories(folder / "taken" / "by a folder");
    std::ofstream(folder / "file") << "old";
    for (const fs::path& path : {folder / "taken", folder / "file" / "below"}) {
        std::string error;
        EXPECT_FALSE(writeAtomically(path, "new", &error));
        EXPECT_THAT(error, testing::HasSubstr(path.string()));
    }
    EXPECT_EQ(readFile(folder / "file"), "old");
}

TEST_F(Files, DataFolderFollowsTheDesktopsRulesUnlessNamed)
{
    Variable home("HOME", "/home/ann"), data("XDG_DATA_HOME", nullptr);
    EXPECT_EQ(engine::dataFolder(), "/home/ann/.local/share/varnel");
    data.set("relative, so not valid");
    EXPECT_EQ(engine::dataFolder(), "/home/ann/.local/share/varnel");
    home.set("");
    EXPECT_TRUE(engine::dataFolder().is_absolute()) << "never below wherever the program was started";
    data.set("/data");
    EXPECT_EQ(engine::dataFolder(), "/data/varnel");
    // A relative name is resolved against the current folder, is used without "varnel" below it
    // and goes before the environment.
    engine::setDataFolder("here");
    EXPECT_EQ(engine::dataFolder(), fs::current_path() / "here");
    // Takes the choice back, which otherwise would last for the rest of the process and reach
    // later tests.
    engine::setDataFolder("");
    EXPECT_EQ(engine::dataFolder(), "/data/varnel");
}
