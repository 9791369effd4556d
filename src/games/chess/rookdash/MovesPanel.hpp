// The panel below the duel's board, for the round and for its help page: "4.0x for 9 more moves", and a bar that
// empties.
#pragma once
#include "presentation/kit/ScreenKit.hpp"

namespace Rookdash {

struct MovesPanel {
    engine::Ref<engine::Label> multiplier, moves, unit; // the three lines
    engine::Ref<engine::Image> bar, fill; // the whole length, which multipliers are placed on, and what is left of it
};
MovesPanel drawMovesPanel(engine::SceneObject& panel, const Look& look);

struct Multiplier {
    engine::Ref<engine::Label> label;
    engine::Ref<engine::Image> wedge; // points at the bar
};
Multiplier drawMultiplier(engine::SceneObject& parent, const char* text, engine::Color color);

} // namespace Rookdash
