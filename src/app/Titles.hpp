// The way into a title: from the options, or from another title, to its first scene.
#pragma once
#include "app/Options.hpp"

namespace app {

void enterTitle(const Options& options); // in a world that has just begun; throws StartError
void nameWindow(const Options& options); // after the title
// A game chosen in the store begins as if the program had been started with it, in the same window.
void followStore(Options& options);

} // namespace app
