/*
 * Builds the pictures shared by the board and its help pages, each added below the object passed
 * in. The functions keep no state, and most return what they add so that the caller can place,
 * tint or switch it.
 */
#include "games/backgammon/board/BackgammonParts.hpp"
#include <fmt/format.h>

using engine::Color;
using engine::Image;
using engine::SceneObject;

namespace BackgammonParts {

// Colours alternate by parity, so neighbours differ, also where point 11 meets point 0.
Color pointColor(int index) { return index % 2 ? 0x174A42_rgb : 0xEBCB98_rgb; }

Image& addPoint(SceneObject& stack, Color color)
{
    return addPicture(stack, "backgammon/point", {0, -5, 42, 148}, color);
}

Image& addWell(SceneObject& stack, Color color) { return addPicture(stack, "backgammon/well", {0, 0, 42, 158}, color); }

SceneObject& addMoveChip(SceneObject& parent, bool isWide, const Place& place)
{
    return addPicture(parent, "chip", {place.x, place.y, isWide ? 48.f : 40.f, 34}, Look::dark.highlight).object();
}

Image& addCheckerPicture(SceneObject& parent, Checker::Team team, engine::Vec2 place, float size)
{
    return addPicture(parent, team == Checker::Team::Computer ? "samples/checker-dark" : "samples/checker-light",
                      {place.x, place.y, size, size});
}

const engine::Sprite* dieFace(Checker::Team team, int value)
{
    // Value 3 of the computer's die gives "backgammon/die-dark-3".
    return engine::Sprite::find(
        fmt::format("backgammon/die-{}-{}", team == Checker::Team::Computer ? "dark" : "light", value));
}

SceneObject& addLock(SceneObject& die)
{
    SceneObject& lock = addPicture(die, "badge", {0, 0, 42}, Look::dark.highlight).object();
    // The icon hangs below the badge, so switching the returned object shows or hides both.
    addPicture(lock, "icon-lock", {0, 2.6f, 18, 18}, Paint::onGold);
    return lock;
}

void addSparks(SceneObject& parent, engine::Vec2 place, float radius, Color color)
{
    constexpr int count = 8;
    for (int i = 0; i < count; i++) {
        // The half step puts the eight sparks at 22.5, 67.5 and so on up to 337.5 degrees, with
        // none straight above.
        const float turn = 360.f / count * (float(i) + 0.5f), angle = engine::radians(turn);
        const engine::Vec2 at = place + engine::Vec2(std::sin(angle), std::cos(angle)) * radius;
        // The angle is measured from the y axis, sine for x and cosine for y, so the picture turns
        // by its negative to point outwards.
        addPicture(parent, "fx-spark", {at.x, at.y, 7, 19}, color).transform().setLocalAngles({0, 0, -turn});
    }
}

} // namespace BackgammonParts
