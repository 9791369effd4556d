// A player for tests of matches, who also reads what the program has written about them.
#pragma once
#include "engine/base/Log.hpp"
#include "tests/frame/FrameTesting.hpp"
#include <fstream>
#include <nlohmann/json.hpp>

class MatchTest : public FrameTest {
protected:
    std::vector<nlohmann::json> linesOf(const char* name) const
    {
        std::vector<nlohmann::json> lines;
        std::ifstream file(folder / name);
        for (std::string line; std::getline(file, line);) lines.push_back(nlohmann::json::parse(line));
        return lines;
    }
    std::vector<int> reportedScores() const
    {
        std::vector<int> scores;
        for (const auto& line : linesOf("scores.jsonl"))
            if (line["call"] == "score") scores.push_back(line["score"]);
        return scores;
    }

    // What the engine has caught while `run` ran.
    template <class Run> static int exceptionsIn(const Run& run)
    {
        int count = 0;
        const int listener =
            engine::Log::message().add([&](const std::string&, const std::string&, engine::LogType type) {
                count += type == engine::LogType::Exception;
            });
        run();
        engine::Log::message().remove(listener);
        return count;
    }
};
