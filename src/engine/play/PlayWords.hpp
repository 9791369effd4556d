// What the words of a play script mean on the running screen. What can't be understood or found throws a Failure, which
// tells what was there instead.
#pragma once
#include "engine/base/Math.hpp"
#include "engine/base/Numbers.hpp"
#include <optional>
#include <string>
#include <string_view>

namespace engine::words {

using Words = std::string_view;

[[noreturn]] void fail(const std::string& reason);
Words takeWord(Words& words);                               // the first one, taken off
std::optional<Words> takeTail(Words& words, Words keyword); // cuts "KEYWORD rest" off the end, outside quotes
std::optional<std::string> asQuoted(Words words);
float needNumber(Words word, std::string_view what); // "2.5" or "1/60"

// "Play" in quotes, an object's path with or without a point of it, or a canvas point.
Vec2 findPoint(Words words);
// "finger 1 ..." and "right ..." name another pointer than the mouse.
int takePointer(Words& words);
// What is wrong with a condition; empty if it holds: a text with or without "no" before it, or NAME = VALUE.
std::string problemWith(Words condition);

} // namespace engine::words
