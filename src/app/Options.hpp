// What the program is started with.
#pragma once
#include "engine/base/Errors.hpp"
#include "engine/base/Math.hpp"
#include <filesystem>
#include <optional>
#include <span>
#include <string>

namespace app {

// The program can't start as it was asked to: one line that says why.
struct StartError : engine::Error {
    using Error::Error;
};

struct Options {
    enum class Drawing { Window, Offscreen, None };

    std::string title; // none: the configured one
    std::string scene; // for developers: opened in place of the title's first one
    std::filesystem::path data, play;
    Drawing drawing = Drawing::Window;
    std::optional<engine::Vec2> screen; // logical size of all scenes, whatever they ask for
    std::optional<engine::Vec2> window; // pixels
    bool wantsHelp = false, tellsAll = false;

    static Options parse(std::span<const char* const> arguments); // without the program's name; throws StartError
    static const char* help();
};

} // namespace app
