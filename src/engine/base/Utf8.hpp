// The letters of UTF-8 texts.
#pragma once
#include <string_view>

namespace engine {

// Reads a letter and moves on. A damaged byte stands for itself.
char32_t nextLetter(std::string_view text, std::size_t& at);
constexpr bool beginsLetter(char byte) { return (byte & 0xC0) != 0x80; }
std::size_t countLetters(std::string_view text);
bool hasVisibleLetter(std::string_view text); // more than blanks, joiners and the like

} // namespace engine
