/*
 * Builds the scene that its menus share: services, sounds and music, a canvas with its camera, and
 * behind it a wall with optional trails of water. The constructor fills the handles, the caller
 * puts its own content on the canvas, and finish then wires and covers it. Wall and water take
 * their colours from one block.
 */
#include "games/pipe/home/PipeMenu.hpp"
#include "engine/draw/Camera.hpp"
#include "engine/scene/World.hpp"
#include "frame/Sounds.hpp"
#include "frame/home/HomeAudioModel.hpp"
#include "games/pipe/board/PipeColorModel.hpp"
#include "games/pipe/home/PipeyTrail.hpp"
#include "services/SceneServices.hpp"

using namespace engine;

// Things of the world, behind everything on the canvas.
static void addWall(Scene& scene, Color color)
{
    auto& wall = scene.add("Wall").add<SpriteRenderer>();
    wall.sprite = Sprite::find("pipe/fx-wall");
    wall.color = color;
    wall.sortingLayer = "fx_under";
    // The trails draw in fx_under as well, set when PipeyTrail starts; the lower order keeps the
    // wall behind them.
    wall.order = -1;
    wall.transform().setLocalScale(2); // it is drawn at half its size
}

static void addWater(Scene& scene, Color color)
{
    constexpr int trails = 3;
    for (int i = 0; i < trails; i++) {
        SceneObject& water = scene.add("Water");
        // A falling diagonal: (-120, 200), (0, 20), (120, -160).
        water.transform().setLocalPosition({-120.f + 120 * float(i), 200.f - 180 * float(i), 0});
        auto& trail = water.add<TrailRenderer>();
        trail.startWidth = trail.endWidth = 9;
        trail.fadeTime = 4;
        trail.minStep = 5;
        auto& way = water.add<PipeyTrail2>();
        // With an inner box of zero the test for being inside it can't pass, so the trails may
        // cross the middle.
        way.outerBounds = {170, 320, 0}, way.innerBounds = Vec3(0);
        way.timeToStep = {0.5f, 1.6f};
        way.moveSpeedMin = {50, 0, 0}, way.moveSpeedMax = {80, 0, 0};
        way.colorStart = color.withAlpha(0.3f), way.colorEnd = color.withAlpha(0);
    }
}

PipeMenu::PipeMenu(Scene& scene, bool hasWater)
{
    addSceneServices(scene);
    SceneObject& things = scene.add("System");
    system = things;
    sounds = things.add<HomeAudioModel>();
    sounds->buttonTap = addSound(things, "tap");
    addSceneMusic(things, {"home"});

    SceneObject& screen = scene.addRect("Canvas");
    screen.add<Canvas>().camera = addCamera(scene.add("Camera"));
    canvas = screen;
    const auto colors = PipeColorModel::getColorBlockFromBase(0);
    addWall(scene, colors.imageBG);
    if (hasWater) addWater(scene, colors.shapeFill);
}

void PipeMenu::finish()
{
    addTapSound(*canvas, *sounds, sounds->buttonTap);
    buildLoadingScreen(*canvas);
    buildTransition(*canvas);
}
