/*
 * Builds the two covers of a scene, each as a layer with its view component and the parts that the
 * view drives. The references are set after the view is added, and its created() reads them, so it
 * has to run after the builder.
 */
#include "frame/covers/Covers.hpp"

TransitionView& buildTransition(engine::SceneObject& parent)
{
    engine::SceneObject& sheet = addLayer(parent, "Transition");
    auto& view = sheet.add<TransitionView>();
    view.canvasGroup = sheet.add<engine::CanvasGroup>();
    view.image = sheet.add<engine::Image>();

    // Nothing can be tapped any more from the moment it starts to slide in: people tap twice.
    constexpr float beyond = 2000;
    // A child of the sheet, so it moves and is switched off with it.
    engine::SceneObject& shield = addLayer(sheet, "Shield");
    shield.rect().stretch(-beyond, 0, -beyond, 0);
    shield.add<engine::Image>().color.a = 0;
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
