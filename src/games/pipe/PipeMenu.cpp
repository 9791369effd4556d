/*
 * Lays the ground for a menu of the pipe game: services, tap sound, music, camera, and a canvas
 * with the wall behind it. The constructor comes first, then the menu's own contents, and finish()
 * last, as it adds the tap sound, the loading screen and the transition to the canvas.
 */
#include "games/pipe/PipeMenu.hpp"
#include "engine/draw/Camera.hpp"
#include "engine/scene/World.hpp"
#include "frame/home/HomeAudioModel.hpp"
#include "frame/screens/Sounds.hpp"
#include "games/pipe/PipeColorModel.hpp"
#include "services/SceneServices.hpp"

using namespace engine;

PipeMenu::PipeMenu(Scene& scene)
{
    addSceneServices(scene);
    SceneObject& things = scene.add("System");
    system = things;
    sounds = things.add<HomeAudioModel>();
    sounds->buttonTap = addSound(things, "tap");
    addSceneMusic(things, {"home"});

    SceneObject& eye = scene.add("Camera");
    eye.transform().setLocalPosition({0, 0, -100});
    SceneObject& screen = scene.addRect("Canvas");
    screen.add<Canvas>().camera = eye.add<Camera>();
    canvas = screen;
    addPicture(screen, "pipe/fx-wall", {0, 0, 375, 812}, PipeColorModel::getColorBlockFromBase(0).imageBG);
}

void PipeMenu::finish()
{
    addTapSound(*canvas, *sounds, sounds->buttonTap);
    buildLoadingScreen(*canvas);
    buildTransition(*canvas);
}
