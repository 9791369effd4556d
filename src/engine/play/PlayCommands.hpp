// The commands of play scripts.
#pragma once
#include "engine/play/PlayScript.hpp"

namespace engine {

struct PlayCommands {
    static const PlayScript::Command* find(std::string_view name); // none if there is no such command
    static void add(std::string name, PlayScript::Command command);
    static std::string names();
};

inline std::string_view trimmed(std::string_view text)
{
    const std::size_t begin = text.find_first_not_of(" \t\r"), end = text.find_last_not_of(" \t\r");
    return begin == text.npos ? "" : text.substr(begin, end - begin + 1);
}

} // namespace engine
