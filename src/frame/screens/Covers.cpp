/*
 * Builds two covers as layers on a given parent: the sheet for scene changes, and the loading
 * screen with its icon and label. Each function hands the new parts to a view component and
 * returns that view.
 */
#include "frame/screens/Covers.hpp"

TransitionView& buildTransition(engine::SceneObject& parent)
{
    engine::SceneObject& sheet = addLayer(parent, "Transition");
    auto& view = sheet.add<TransitionView>();
    view.canvasGroup = sheet.add<engine::CanvasGroup>();
    view.image = sheet.add<engine::Image>();
    return view;
}

LoadingScreenView& buildLoadingScreen(engine::SceneObject& parent)
{
    engine::SceneObject& screen = addLayer(parent, "LoadingScreen");
    auto& view = screen.add<LoadingScreenView>();
    view.canvasGroup = screen.add<engine::CanvasGroup>();
    addDim(screen);
    view.icon = addPicture(screen, "icon-restart", {0, 30, 48, 48});
    view.label = addText(screen, "Loading", {0, -24}, {.size = Type::primary});
    return view;
}
