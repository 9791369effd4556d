// The commands of play scripts.
#pragma once
#include "engine/base/Math.hpp"
#include "engine/play/PlayScript.hpp"

namespace engine {

struct PlayCommands {
    static const PlayScript::Command* find(std::string_view name); // none if there is no such command
    static void add(std::string name, PlayScript::Command command);
    static std::string names();

    static void drag(PlayScript& script, int pointer, Vec2 from, Vec2 to, float seconds);
    static void leaveFor(PlayScript& script, float seconds); // the program, and comes back
};

} // namespace engine
