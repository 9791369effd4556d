// Whole texts as numbers: blanks around are fine, anything else that doesn't belong to the number is not.
#pragma once
#include <charconv>
#include <cmath>
#include <glm/vec2.hpp>
#include <optional>
#include <string_view>
#include <type_traits>

namespace engine {

inline std::string_view trimmed(std::string_view text)
{
    constexpr std::string_view blanks = " \t\r\n\v\f";
    const std::size_t first = text.find_first_not_of(blanks);
    return first == text.npos ? "" : text.substr(first, text.find_last_not_of(blanks) - first + 1);
}

template <class T> std::optional<T> parseNumber(std::string_view text)
{
    text = trimmed(text);
    if (text.starts_with('+') && !text.substr(1).starts_with('-')) text.remove_prefix(1);
    T number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    if constexpr (std::is_floating_point_v<T>)
        if (!std::isfinite(number)) return std::nullopt;
    return number;
}

// Two whole numbers with a mark between them: the cell "3,4", the size "540x960".
inline std::optional<glm::ivec2> parsePair(std::string_view text, char mark = ',')
{
    const std::size_t middle = text.find(mark);
    if (middle == text.npos) return {};
    const auto x = parseNumber<int>(text.substr(0, middle)), y = parseNumber<int>(text.substr(middle + 1));
    return x && y ? std::optional(glm::ivec2(*x, *y)) : std::nullopt;
}

} // namespace engine
