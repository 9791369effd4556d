// How tiles, specials and their effects look: the templates that the board's spawner copies.
#pragma once
#include "core/helpers/Colors.hpp"
#include "games/match3/board/MatchBoards.hpp"
#include "games/match3/tiles/MatchTileSpawner.hpp"
#include <array>

namespace engine {
class Scene;
}

struct MatchTileArt {
    std::string_view basics = "gem-"; // pictures of the basic tiles: "gem-1" to "gem-6"
    std::vector<const Colors::Ramp*> ramps = {&Colors::coralRamp, &Colors::sunRamp,    &Colors::leafRamp,
                                              &Colors::skyRamp,   &Colors::violetRamp, &Colors::pinkRamp};
    bool showsSigns = false;     // "gem-1-bolt", "-bomb" and "-atom" tell what a tile's group would make
    std::string_view atoms = {}; // "atom-1" to "atom-6" keep the colour of the tiles they come from; else all are alike
    float collapseTimeScalar = 1; // of the groups that make specials
    int prespawned = 110;         // basic tiles that are there from the start
};

// Where the cupcakes stand on a tray of 2 x 2, in cells from its middle.
inline constexpr std::array<engine::Vec2, 5> smallTray{
    {{-0.42f, 0.45f}, {0.42f, 0.45f}, {-0.42f, -0.39f}, {0.42f, -0.39f}, {0, 0.05f}}};

// Gives every kind of tile its pictures and templates, and the spawner all that it makes. The spawner's `poolTransform`
// and `fxParent` must be set.
void dressTiles(engine::Scene& scene, MatchBoards& boards, MatchTileSpawner& spawner, const MatchTileArt& art = {});
