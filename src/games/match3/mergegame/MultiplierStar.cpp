/*
 * Builds a star from two layers with the same text, a dark one and a lit one. The caller gets the
 * whole object and the lit layer, so it can change the latter without touching the dark one
 * beneath.
 */
#include "games/match3/mergegame/MultiplierStar.hpp"
#include <string>

using engine::SceneObject;

MultiplierStar addMultiplierStar(SceneObject& parent, int multiplier, const Place& place, float textSize)
{
    constexpr float sink = 0.5f; // the stars' points stand higher than their feet
    const std::string text = "x" + std::to_string(multiplier);
    SceneObject& object = addBox(parent, "Star" + text, place);
    const auto addSide = [&](const char* name, const char* picture, engine::Color color) -> SceneObject& {
        SceneObject& side = addLayer(object, name);
        side.add<engine::CanvasGroup>().blocksInput = false;
        addPicture(side, picture, {0, 0, place.width, place.width});
        addText(side, text, {0, -sink, place.width}, {.size = textSize, .color = color});
        return side;
    };
    addSide("Off", "match3/star-off", Look::dark.text);
    // Added last, to lie over the dark one.
    return {object, addSide("Lit", "match3/star", Paint::onGold)};
}
