/*
 * Gathers reset work in a function-local list, which exists however early a static registers.
 */
#include "engine/base/Static.hpp"

namespace engine {

static std::vector<void (*)()>& resets()
{
    static std::vector<void (*)()> all;
    return all;
}
AtReset::AtReset(void (*work)()) { resets().push_back(work); }
void resetStatics()
{
    for (auto* work : resets()) work();
}

} // namespace engine
