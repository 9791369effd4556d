/*
 * Prepares the popups of the match HUD and hands them to the timer view. Each one is a template
 * built in the scene from pictures and texts, and the view keeps it together with the layer and
 * the scale range for its kind. Nothing is shown here, so this has to run before the view is asked
 * for a popup.
 */
#include "games/match3/round/MatchHud.hpp"
#include "games/match3/round/MatchTimerView.hpp"
#include "presentation/kit/Effects.hpp"

using namespace engine;

namespace {

// All but the shuffle banner start from this. Popups lie over the board, so their group lets input
// through; otherwise one in flight would swallow a tap.
SceneObject& addPopupTemplate(Scene& scene, const char* name, Vec2 size)
{
    SceneObject& object = scene.addRectTemplate(name, size);
    object.add<CanvasGroup>().blocksInput = false;
    return object;
}

// The three bonuses share the layout and differ in the picture alone.
SceneObject& addBonusTemplate(GameFrame& frame, const char* picture)
{
    SceneObject& object = addPopupTemplate(frame.scene, "Bonus", {96, 102});
    addPicture(object, picture, {0, 0, 96});
    auto& view = object.add<MatchBonusView>();
    view.moveDist = 100;
    view.objectiveScaleMax = 1;
    view.valueLabel = addText(object, "0", {0, -28.5f, 74},
                              {.color = frame.look.theme.text, .rim = 1.5f, .rimColor = frame.look.theme.rim});
    return object;
}

SceneObject& addComboTemplate(GameFrame& frame)
{
    SceneObject& object = addPopupTemplate(frame.scene, "ComboPoints", {240, 140});
    // The larger burst goes in first and the smaller one on top, which leaves an orange edge
    // around the yellow.
    addPicture(object, "match3/burst", {0, 0, 132, 132}, Colors::orangeRamp.base);
    addPicture(object, "match3/burst", {0, 0, 112, 112}, Colors::sunRamp.base);
    addText(object, "+500", {0, 0, 240}, {.size = 48, .rim = 4.5f, .rimColor = Paint::onGold});
    return object;
}

// Holds both wordings on one chip, each in a layer of its own, so that the view can switch between
// the count and the last move without a second template.
SceneObject& addWarningTemplate(GameFrame& frame)
{
    SceneObject& object = addPopupTemplate(frame.scene, "MovesLeft", {130, 42});
    addPicture(object, "chip", {0, 0, 130, 42}, Colors::coralRamp.base);
    auto& view = object.add<MatchMoveWarningView>();
    SceneObject &moves = addLayer(object, "Moves"), &last = addLayer(object, "Last");
    view.parentMoves = moves;
    view.parentFinal = last;
    view.labelCount = addText(moves, "5", {-44, 2, 30}, {.size = Type::primary});
    addText(moves, "moves left", {14, 2, 86});
    addText(last, "Last move!", {0, 2, 116});
    return object;
}

} // namespace

void fillMatchHud(GameFrame& frame, MatchTimerView& view)
{
    // Points, combos and bonuses get separate layers, each a child of the frame's effects layer.
    view.fxParent = addLayer(*frame.fxLayer, "Points").transform();
    view.fxParentCombo = addLayer(*frame.fxLayer, "ComboPoints").transform();
    view.fxParentBonus = addLayer(*frame.fxLayer, "Bonuses").transform();
    view.scoreScaleMin = 0.6f, view.scoreScaleMax = 1;
    view.scoreComboScaleMin = 0.4f, view.scoreComboScaleMax = 1;
    view.warnScaleMax = 1;
    view.warnMoveOffsetStart.x = -70, view.warnMoveOffsetEnd.x = -130; // it springs up beside the screen's edge
    view.scoreAddComboTemplate = addComboTemplate(frame);
    view.bonusTemplateSubgoalComplete = addBonusTemplate(frame, "bonus-clear");
    view.bonusTemplateAllGoalsComplete = addBonusTemplate(frame, "bonus-perfect");
    view.bonusTemplateExtraMoves = addBonusTemplate(frame, "bonus-moves");
    view.warnMovesTemplate = addWarningTemplate(frame);
    view.boardLockedTemplate = addBannerTemplate(frame.scene, "Shuffle!", "icon-restart", Colors::steelRamp.base);
}
