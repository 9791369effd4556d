// For tests of the outside services: a data folder of its own, and a program that has just started.
#pragma once
#include "engine/scene/World.hpp"
#include "engine/system/Files.hpp"
#include <fstream>
#include <gmock/gmock.h>
#include <nlohmann/json.hpp>
#include <unistd.h>

class SdkTest : public testing::Test {
protected:
    const std::filesystem::path folder =
        std::filesystem::temp_directory_path() / ("varnel-sdk-" + std::to_string(getpid()));

    void SetUp() override
    {
        std::filesystem::remove_all(folder);
        engine::setDataFolder(folder);
        engine::resetWorld();
    }
    void TearDown() override
    {
        engine::resetWorld();
        std::filesystem::remove_all(folder);
    }
    // What was sent to a service, without the time.
    std::vector<std::string> sent(const std::string& service) const
    {
        std::vector<std::string> lines;
        std::ifstream file(folder / (service + ".jsonl"));
        for (std::string line; std::getline(file, line);) {
            auto call = nlohmann::ordered_json::parse(line);
            call.erase("time");
            lines.push_back(call.dump());
        }
        return lines;
    }
    static void frames(int count)
    {
        while (count-- > 0) engine::step(1 / 60.f);
    }
};
