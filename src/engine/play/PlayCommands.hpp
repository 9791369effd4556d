// The commands of play scripts.
#pragma once
#include "engine/play/PlayScript.hpp"

namespace engine {

struct PlayCommands {
    static const PlayScript::Command* find(std::string_view name); // none if there is no such command
    static void add(std::string name, PlayScript::Command command);
    static std::string names();
};

} // namespace engine
