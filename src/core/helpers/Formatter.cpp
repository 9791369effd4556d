/*
 * Turns numbers and durations into text by working on decimal digits instead of relying on
 * printf's rounding. Float texts pass through fixed(), which extracts the digits, rounds them
 * twice and places the point; brief() first divides by a magnitude, and asTime() first splits the
 * time into units. asTime() builds its result in the shared builder, so calling it wipes whatever
 * a caller was still assembling there.
 */
#include "core/helpers/Formatter.hpp"
#include <algorithm>
#include <cmath>
#include <cstdio>
#include <fmt/format.h>

namespace Formatter {
namespace {

// Adds 1 to a number written as a row of digits. True if the row became one digit longer.
bool countUp(std::string& digits)
{
    // The carry runs leftwards through the nines: "199" becomes "200" and returns false, "99"
    // becomes "100" and returns true.
    for (std::size_t i = digits.size(); i-- > 0;) {
        if (digits[i] != '9') return ++digits[i], false;
        digits[i] = '0';
    }
    digits.insert(digits.begin(), '1');
    return true;
}

// 0.digits x 10^point, cut to `count` digits; an exact half goes away from zero.
void roundTo(std::string& digits, int& point, int count)
{
    // A negative count means that even the first digit lies below the last place shown, as with
    // 0.004 at one place, so nothing remains and the caller fills in zeros.
    if (count < 0) return digits.clear();
    if (count >= int(digits.size())) return;
    const bool up = digits[std::size_t(count)] >= '5';
    digits.resize(std::size_t(count));
    // A longer row moves the point: 99.96 at one place goes from "999" to "1000" and the point
    // from 2 to 3, giving 100.0. With a count of 0 the row is empty and becomes "1", so 0.06 gives
    // 0.1.
    if (up && countUp(digits)) point++;
}

std::string grouped(std::string whole)
{
    // Going from the right keeps the remaining positions valid, since an insertion shifts only
    // what lies behind it.
    for (int i = int(whole.size()) - 3; i > 0; i -= 3) whole.insert(std::size_t(i), 1, ',');
    return whole;
}

// Floats carry about 7 digits; what lies beyond them is noise that must not tip the rounding.
std::string fixed(float value, int places, bool isGrouped)
{
    if (!std::isfinite(value)) return std::isnan(value) ? "NaN" : value > 0 ? "Infinity" : "-Infinity";
    char text[40];
    // The text has a fixed shape: one digit, a separator, 16 digits, "e", then the exponent from
    // index 19. As the digits are read as 0.digits, the point is the exponent plus 1: 1234.5 has
    // exponent 3 and point 4.
    std::snprintf(text, sizeof text, "%.16e", std::fabs(double(value)));
    std::string digits(1, text[0]);
    digits.append(text + 2, 16);
    int point = std::atoi(text + 19) + 1;
    // Must come before rounding to the wanted places. The float nearest 1.005 is about 1.00499999;
    // seven digits make it 1.005000 again, and two places then give 1.01 instead of 1.00.
    roundTo(digits, point, 7);
    places = std::max(places, 0);
    roundTo(digits, point, point + places);

    std::string whole, decimals;
    // Negative positions supply the zeros after the point: 0.05 at two places has point -1, so
    // position -1 adds '0' and position 0 adds '5'.
    for (int i = std::min(point, 0); i < point + places; i++) {
        const char digit = i >= 0 && i < int(digits.size()) ? digits[std::size_t(i)] : '0';
        (i < point ? whole : decimals) += digit;
    }
    if (whole.empty()) whole = "0";
    // Judged after rounding, so that -0.001 at two places reads 0.00 without a minus.
    const bool isZero = (whole + decimals).find_first_not_of('0') == std::string::npos;
    return (value < 0 && !isZero ? "-" : "") + (isGrouped ? grouped(whole) : whole) + (places ? "." + decimals : "");
}

std::string wholeOrNothing(float value)
{
    std::string text = fixed(value, 0, false);
    return text == "0" ? "" : text;
}

struct Magnitude {
    float size;
    const char* letter;
};
// Largest first, because brief() takes the first entry that the value reaches.
constexpr Magnitude magnitudes[] = {{1e9f, "B"}, {1e6f, "M"}, {1e3f, "k"}};

std::string inUnits(float value, float size)
{
    // Below 10 units one decimal is shown, cut rather than rounded, and dropped if it is zero:
    // 1990 gives 1.9 and 2000 gives 2 thousands. From 10 units on the whole number is rounded, so
    // 12700 gives 13.
    const float units = value / size;
    const float tenths = std::floor(value * 10 / size) / 10;
    return units < 10 && tenths > std::floor(units) ? fixed(tenths, 1, false) : wholeOrNothing(units);
}

} // namespace

std::string commaSep(int value)
{
    // Widened first, because the lowest int has no positive counterpart in int.
    const std::string digits = std::to_string(std::abs(static_cast<long long>(value)));
    return (value < 0 ? "-" : "") + grouped(digits);
}

std::string commaSep(float value, int places) { return fixed(value, places, true); }

std::string commaSep(engine::Vec2 value, int places)
{
    return "[" + commaSep(value.x, places) + "," + commaSep(value.y, places) + "]";
}

std::string commaSep(engine::Vec3 value, int places)
{
    return "[" + commaSep(value.x, places) + "," + commaSep(value.y, places) + "," + commaSep(value.z, places) + "]";
}

std::string padLeft(int value, int zeros)
{
    std::string text = commaSep(value);
    if (int(text.size()) < zeros) text.insert(0, std::size_t(zeros) - text.size(), '0');
    return text;
}

std::string brief(int value, const std::string& zero)
{
    if (value == 0) return zero;
    for (const Magnitude& m : magnitudes)
        if (float(value) >= m.size) return inUnits(float(value), m.size) + " " + m.letter;
    return std::to_string(value);
}

std::string brief(float value, const std::string& zero)
{
    if (value == 0) return zero;
    for (const Magnitude& m : magnitudes)
        if (value >= m.size) return inUnits(value, m.size) + m.letter;
    return wholeOrNothing(value);
}

std::string asTime(float time, bool forceMins, bool verbose, int secondsPlaces)
{
    const float days = std::floor(time / 86400);
    time -= days * 86400;
    const float hours = std::floor(time / 3600);
    time -= hours * 3600;
    const float minutes = std::floor(time / 60);
    const float seconds = std::floor(time - minutes * 60);

    std::string& text = getStringBuilder();
    if (verbose) {
        const auto add = [&](float count, const std::string& number, const char* unit) {
            if (count <= 0) return;
            text += (text.empty() ? "" : ", ") + number + unit + (count > 1 ? "s" : "");
        };
        add(days, std::to_string(int(days)), " day");
        add(hours, std::to_string(int(hours)), " hour");
        add(minutes, std::to_string(int(minutes)), " minute");
        add(seconds, commaSep(seconds, secondsPlaces), " second");
        return text;
    }
    if (days > 0)
        text += fmt::format("{}:{:02}:{:02}:", int(days), int(hours), int(minutes));
    else if (hours > 0)
        text += fmt::format("{}:{:02}:", int(hours), int(minutes));
    else if (minutes > 0 || forceMins)
        text += fmt::format("{}:", int(minutes));
    if (seconds <= 9) text += '0';
    return text += commaSep(seconds, secondsPlaces);
}

std::string asGameTime(int seconds) { return fmt::format("{}:{:02}", seconds / 60, seconds % 60); }

std::string& stringBuilder()
{
    static std::string builder = [] {
        std::string text;
        text.reserve(64);
        return text;
    }();
    return builder;
}

std::string& getStringBuilder()
{
    stringBuilder().clear();
    return stringBuilder();
}

} // namespace Formatter
