/*
 * Draws the moves panel and the multiplier labels from plain pictures and texts, and hands back
 * the parts that callers fill in or resize.
 */
#include "games/chess/rookdash/MovesPanel.hpp"

using engine::SceneObject;

namespace Rookdash {

MovesPanel drawMovesPanel(SceneObject& panel, const Look& look)
{
    constexpr float left = -91, height = -7; // of the bar
    addPicture(panel, look.theme.panel, {0, 0, 363, 92}, {}, 0.8f);
    addPicture(panel, "box", {-136, 0, 76, 70}, look.theme.cell, 0.8f);
    const TextStyle small{.size = Type::caption, .color = look.theme.secondText};
    MovesPanel parts;
    parts.multiplier = addText(panel, "", {-136, 22, 70}, small);
    parts.moves = addText(panel, "", {-136, 1, 66},
                          {.size = Type::score, .color = look.theme.text, .figures = engine::Label::Figures::Compact});
    parts.unit = addText(panel, "", {-136, -22, 70}, small);
    addPicture(panel, "bar-track", {34, height, 256, 20});
    parts.fill = addPicture(panel, "bar-fill", {left, height, 250, 14}, look.accent.base);
    // A clear picture that serves as a measure. It is 1 wider than the fill, which agrees with the
    // 1 that MovesBonusBarView::SetProgress takes off.
    parts.bar = addPicture(panel, "white", {left, height, 251, 14}, Colors::white(0));
    // With the pivot on the left edge both begin at -91, 3 inside the track that begins at 34 -
    // 128 = -94, and a smaller width takes from the right end.
    for (const auto& bar : {parts.fill, parts.bar}) bar->rect().setPivot({0, 0.5f});
    return parts;
}

Multiplier drawMultiplier(SceneObject& parent, const char* text, engine::Color color)
{
    Multiplier parts{addText(parent, text, {0, 31, 60}, {.size = 14, .color = color}),
                     addPicture(parent, "samples/merge-hint", {0, 17, 10}, color)};
    parts.wedge->transform().setLocalAngles({0, 0, 180});
    return parts;
}

} // namespace Rookdash
