// For tests: the warnings, errors and exceptions of a while, which nobody else hears of then.
#pragma once
#include "engine/base/Log.hpp"
#include <vector>

struct Complaints : engine::LogHandler {
    std::vector<std::string> heard;

    Complaints() { engine::Log::setHandler(this); }
    ~Complaints() override { engine::Log::setHandler(nullptr); }
    void logFormat(engine::LogType type, const std::string& text) override
    {
        if (type != engine::LogType::Log && type != engine::LogType::Debug) heard.push_back(text);
    }
    void logException(const std::exception& error) override { heard.push_back(error.what()); }
};
