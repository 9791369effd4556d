// The commands of play scripts.
#pragma once
#include "engine/base/Numbers.hpp"
#include "engine/play/PlayScript.hpp"

namespace engine {

struct PlayCommands {
    static const PlayScript::Command* find(std::string_view name); // none if there is no such command
    static void add(std::string name, PlayScript::Command command);
    static std::string names();
};

// The first word, taken off.
inline std::string_view takeWord(std::string_view& words)
{
    words = trimmed(words);
    const std::string_view word = words.substr(0, words.find_first_of(" \t"));
    words = trimmed(words.substr(word.size()));
    return word;
}

} // namespace engine
