// What goes on while the game's time stands still, after Time::setScale(0), or is slowed.
#pragma once
#include "engine/scene/Component.hpp"

namespace engine {

// On a root object: then all below it goes by the unscaled clock, updates and routines alike. For dialogs, pages and
// covers, which lie above the game.
class GoesOn : public Component {};

// For routines of all others: until the next frame, whether time stands still or not.
inline SecondsWait anyFrame() { return {-1}; }

} // namespace engine
