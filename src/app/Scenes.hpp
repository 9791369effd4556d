// Every scene of the program, by name.
#pragma once

namespace app {

void registerScenes();

} // namespace app
