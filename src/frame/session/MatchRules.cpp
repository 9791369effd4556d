/*
 * Reads numbers from the rules of a match and falls back to the title's own when the answer is out
 * of range.
 */
#include "frame/session/MatchRules.hpp"
#include <algorithm>

float MatchRules::points(const Texts& rules, std::string_view label, float usual)
{
    constexpr float most = 1e6f; // far beyond any real match, and still safe to calculate with
    const float said = Tools::getFloat(label, rules, -1);
    // 0 is a valid rule here, so only a negative answer means the usual value. A rule of 5000000
    // is cut to 1000000; the usual value is not capped.
    return said >= 0 ? std::min(said, most) : usual;
}

int MatchRules::count(const Texts& rules, std::string_view label, int usual)
{
    const int said = Tools::getInt(label, rules, -1);
    return said > 0 ? said : usual;
}

float MatchRules::roundTime(const Texts& rules, float usual)
{
    // With 0 as the fallback, a missing time and a stated 0 both end up at the title's own.
    const float said = points(rules, "RoundTime", 0);
    return said > 0 ? said : usual;
}
