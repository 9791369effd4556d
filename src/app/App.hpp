// The program from its start options to its exit code.
#pragma once
#include "app/Options.hpp"

namespace app {

// 0: all went well; 1: a play script failed; 2: it couldn't start, for the reason that it has written; or what the
// running title ended it with.
int run(std::span<const char* const> arguments);

} // namespace app
