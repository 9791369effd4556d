#include "engine/base/Description.hpp"
#include <algorithm>

namespace engine {

static std::vector<Described*>& described()
{
    static auto& all = *new std::vector<Described*>; // a session may live until the very end of the program
    return all;
}
const std::vector<Described*>& Described::all() { return described(); }
Described::Described(std::string name) : label(std::move(name)) { described().push_back(this); }
Described::~Described() { std::erase(described(), this); }

} // namespace engine
