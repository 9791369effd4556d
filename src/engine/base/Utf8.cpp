/*
 * Decodes UTF-8 one letter at a time and builds the check for visible text on that. The caller's
 * position moves by at least one byte a call, so loops over damaged text still end.
 */
#include "engine/base/Utf8.hpp"
#include <algorithm>
#include <cstdint>
#include <utility>

namespace engine {

char32_t nextLetter(std::string_view text, std::size_t& at)
{
    // Past the end this gives 0, which is no continuation byte, so a letter cut short counts as
    // damaged.
    const auto byte = [&](std::size_t i) { return std::uint8_t(i < text.size() ? text[i] : 0); };
    const std::uint8_t first = byte(at);
    const std::size_t length = first >= 0xF0 ? 4 : first >= 0xE0 ? 3 : first >= 0xC2 ? 2 : 1;
    // The mask strips the length bits: C3 A9 gives 3, then 3 << 6 | 0x29 = 0xE9.
    char32_t code = length == 1 ? first : first & (0x7F >> length);
    for (std::size_t i = 1; i < length; i++) {
        // Moves past the first byte alone, so the next call reads the following one afresh.
        if ((byte(at + i) & 0xC0) != 0x80) return byte(at++);
        code = code << 6 | (byte(at + i) & 0x3F);
    }
    at += length;
    return code;
}

std::size_t countLetters(std::string_view text) { return std::size_t(std::ranges::count_if(text, beginsLetter)); }

bool hasVisibleLetter(std::string_view text)
{
    // Controls, blanks, joiners, marks of direction and variation, fillers.
    static constexpr std::pair<char32_t, char32_t> invisible[] = {
        {0, 0x20},        {0x7F, 0xA0},     {0xAD, 0xAD},     {0x34F, 0x34F},    {0x61C, 0x61C},
        {0x115F, 0x1160}, {0x1680, 0x1680}, {0x17B4, 0x17B5}, {0x180B, 0x180E},  {0x2000, 0x200F},
        {0x2028, 0x202F}, {0x205F, 0x206F}, {0x2800, 0x2800}, {0x3000, 0x3000},  {0x3164, 0x3164},
        {0xFE00, 0xFE0F}, {0xFEFF, 0xFEFF}, {0xFFA0, 0xFFA0}, {0xE0000, 0xE0FFF}};
    for (std::size_t at = 0; at < text.size();) {
        const char32_t letter = nextLetter(text, at);
        if (std::ranges::none_of(invisible,
                                 [=](auto range) { return range.first <= letter && letter <= range.second; }))
            return true;
    }
    return false;
}

} // namespace engine
