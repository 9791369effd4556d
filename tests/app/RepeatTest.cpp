#include "app/App.hpp"
#include "engine/scene/World.hpp"
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <sstream>

namespace {

// A minute of random taps and drags must end in the same state, byte for byte, run after run.
std::string playAndTell()
{
    const auto folder = std::filesystem::path(testing::TempDir());
    const std::string script = folder / "repeat.play", state = folder / "repeat.json";
    std::ofstream(script) << "monkey seed=3 for 60\nstate " << state << "\n";
    engine::resetWorld();
    const char* arguments[] = {"--scene", "Gallery", "--headless", "--play", script.c_str()};
    EXPECT_EQ(app::run(arguments), 0);
    std::ostringstream text;
    text << std::ifstream(state).rdbuf();
    return text.str();
}

TEST(Repeat, TheSameScriptGivesTheSameState)
{
    const std::string state = playAndTell();
    EXPECT_NE(state.find("Gallery"), state.npos);
    EXPECT_EQ(state, playAndTell());
}

} // namespace
