/*
 * Checks that content files give typed values and that errors say where the trouble is. Two files,
 * one valid and one cut short, are written to a temporary folder, loaded, and removed at the end.
 */
#include "core/titles/Content.hpp"
#include "engine/base/Errors.hpp"
#include <filesystem>
#include <fstream>
#include <gmock/gmock.h>

TEST(Content, ErrorsNameFileKeyAndReason)
{
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / "varnel-content-test";
    const std::string good = folder / "good.json", bad = folder / "bad.json";
    std::filesystem::create_directories(folder);
    // The stream is a temporary, so the text is flushed and the file closed before anything loads
    // it.
    std::ofstream(good) << R"({"tiers": [{"wind": 1}, {"wind": "strong"}]})";
    std::ofstream(bad) << R"({"tiers": )";

    const auto messageOf = [](auto work) -> std::string {
        try {
            work();
        } catch (const engine::Error& error) {
            return error.what();
        }
        // An empty text means that nothing was thrown, so a missing error fails the comparisons
        // below.
        return "";
    };
    const Content file = Content::load(good);
    const std::vector<Content> tiers = file["tiers"].items();
    EXPECT_EQ(tiers[0].get("wind", 5.f), 1);
    EXPECT_EQ(tiers[0].get("gusts", 5.f), 5);
    EXPECT_EQ(messageOf([&] { tiers[1]["wind"].number(); }), good + ", tiers[1].wind: expected a number");
    EXPECT_EQ(messageOf([&] { file["tears"]; }), good + ": 'tears' is missing");
    EXPECT_THAT(messageOf([] { Content::load("none.json"); }),
                testing::StartsWith("content/none.json: the file is missing in /"));
    // Only the start is compared, as the rest is the reason why the text can't be parsed.
    EXPECT_EQ(messageOf([&] { Content::load(bad); }).rfind(bad + ": ", 0), 0u);
    std::filesystem::remove_all(folder);
}
