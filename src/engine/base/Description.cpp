#include "engine/base/Description.hpp"
#include <algorithm>
#include <charconv>

namespace engine {

template <class T> static std::string shortest(T value)
{
    char text[40];
    auto end = std::to_chars(text, text + sizeof text, value).ptr;
    return {text, end};
}
void Description::operator()(std::string_view name, double value) { values.emplace_back(name, shortest(value)); }
void Description::operator()(std::string_view name, float value) { values.emplace_back(name, shortest(value)); }

static std::vector<Described*>& described()
{
    static auto& all = *new std::vector<Described*>; // a session may live until the very end of the program
    return all;
}
const std::vector<Described*>& Described::all() { return described(); }
Described::Described(std::string name) : label(std::move(name)) { described().push_back(this); }
Described::~Described() { std::erase(described(), this); }

} // namespace engine
