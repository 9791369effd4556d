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
// The first word, taken off.
inline std::string_view takeWord(std::string_view& words)
{
    words = trimmed(words);
    const std::string_view word = words.substr(0, words.find_first_of(" \t"));
    words = trimmed(words.substr(word.size()));
    return word;
}

} // namespace engine
