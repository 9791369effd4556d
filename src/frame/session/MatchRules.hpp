// Numbers that the rules of a match may set. What is missing, no number or makes no sense takes the title's own.
#pragma once
#include "core/helpers/Tools.hpp"

namespace MatchRules {

float points(const Texts& rules, std::string_view label, float usual); // 0 and above
int count(const Texts& rules, std::string_view label, int usual);      // above 0
float roundTime(const Texts& rules, float usual);                      // "RoundTime", seconds above 0

} // namespace MatchRules
