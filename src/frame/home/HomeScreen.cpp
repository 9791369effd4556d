#include "frame/home/HomeScreen.hpp"
#include "core/helpers/ColorController.hpp"
#include "engine/draw/Camera.hpp"
#include "engine/scene/World.hpp"
#include "frame/MultiplayerModel.hpp"
#include "frame/home/HomeAudioModel.hpp"
#include "frame/screens/Covers.hpp"
#include "frame/screens/Sounds.hpp"
#include "presentation/kit/Effects.hpp"
#include "presentation/screens/SoundPanel.hpp"
#include "services/SceneServices.hpp"

using namespace engine;

namespace {

HomeAudioModel& addHomeSounds(SceneObject& system)
{
    SceneObject& object = system.add("HomeSounds");
    auto& sounds = object.add<HomeAudioModel>();
    sounds.music = addSound(object, "home", true);
    sounds.buttonTap = addSound(object, "tap");
    sounds.buttonShow = addSound(object, "panel-in");
    return sounds;
}

bool isWider(const SceneObject& canvas) { return canvas.rect().width() > canvas.rect().height(); }

// Name and emblem, and below them the two ways to play; across a wide screen side by side.
void addMainPanel(SceneObject& canvas, HomeScreenController& home, const Look& look, const std::string& name)
{
    const bool isWide = isWider(canvas);
    SceneObject& middle = isWide ? addMiddleGroup(canvas, "Title", 120, -120) //
                                 : addMiddleGroup(canvas, "Title", 248, -156, 8, 118);
    SceneObject& title = addLayer(middle, "Name");
    popIn(addPicture(title, look.emblem(), {0, 172, 150, 150}), 1);
    sway(popIn(addLogo(title, name, {0, 65, isWide ? 300.f : 333.f}, look), 2)); // a long name shrinks
    home.soloPanel = addLayer(middle, "SoloPanel");
    SceneObject& panel = addLayer(middle, "MultiplayerPanel");
    if (isWide) {
        middle.need<MiddleGroup>().width = 620;
        title.rect().setAnchoredPosition({-155, -140});
        panel.rect().setAnchoredPosition({155, 82});
    }
    home.multiplayerPanel = panel;
    Button& match = addButton(addInvitation(panel, {0, -52, 286, 76}),
                              {.label = "Play match", .icon = "icon-trophy", .size = Type::heading}, {0, 0, 286, 76});
    popIn(match, 3).clicked.add(home, &HomeScreenController::PlayMultiplayer);
    Button& practice = addButton(
        panel, {.label = "Practice", .icon = "icon-play", .picture = "button-secondary", .size = Type::primary},
        {0, -126, 230, 60});
    popIn(practice, 4).clicked.add(home, &HomeScreenController::PlayGame);
}

Button& addCornerButton(SceneObject& canvas, std::string_view icon, float x, From corner = From::TopRight)
{
    return popIn(addRoundButton(canvas, icon, {x, -36, 48, 52, corner}), 5);
}

InstructionsView& addPages(SceneObject& overlay, const Look& look, HelpPages content, FTUEAudioModel& sounds)
{
    content.button = "Got it", content.buttonIcon = "icon-submit"; // it leads back here
    InstructionsView& view = buildHowToPlay(overlay, look, content);
    view.audioModel = sounds;
    return view;
}

} // namespace

HomeScreenController& buildHomeScreen(Scene& scene, const HomePages& pages)
{
    return buildHomeScreen(scene, Look::ofRunningTitle(), pages);
}

HomeScreenController& buildHomeScreen(Scene& scene, const Look& look, const HomePages& pages)
{
    SceneObject& system = scene.add("System");
    addSceneServices(scene);
    addColorThemes(system);
    SceneObject& eye = scene.add("Camera");
    eye.transform().setLocalPosition({0, 0, -100});
    auto& camera = eye.add<Camera>();

    SceneObject& root = scene.addRect("HomeCanvas");
    root.add<Canvas>().camera = camera;
    SceneObject& canvas = addScreenLayer(root, "Canvas", scene.screen);
    addGround(canvas, look);
    addRays(canvas, isWider(canvas) ? Place{-155, 6, 520, 520} : Place{0, 146, 520, 520},
            look.accent.base.withAlpha(0.5f));
    SceneObject& backdrop = addLayer(canvas, "Backdrop");
    if (pages.decorate) pages.decorate(backdrop);

    auto& home = system.add<HomeScreenController>();
    home.audioModel = addHomeSounds(system);
    home.colorTBCamera = home.colorQVKCamera = home.colorBubbleCamera = home.colorRookdashCamera = look.groundBottom;
    home.colorTBTransition = home.colorQVKTransition = home.colorBubbleTransition = Colors::white();
    addMainPanel(canvas, home, look, pages.help.name);

    SceneObject& top = scene.addRect("OverlayCanvas"); // stays sharp while the camera's picture is blurred
    top.add<Canvas>().order = 10;
    SceneObject& overlay = addScreenLayer(top, "Overlay", scene.screen);
    FTUEAudioModel& pageSounds = addHelpSounds(system);
    home.helpView = addPages(overlay, look, pages.help, pageSounds);
    addCornerButton(canvas, "icon-help", -35.5f).clicked.add(home, &HomeScreenController::viewHelp);
    if (!pages.scoreGuide.rules.empty()) {
        home.scoreGuideView = addPages(overlay, look, pages.scoreGuide, pageSounds);
        addCornerButton(canvas, "icon-trophy", -89.5f).clicked.add(home, &HomeScreenController::viewScoreGuide);
    }
    AudioPanel& sounds = buildSoundPanel(overlay, look);
    home.audioPanel = sounds;
    addCornerButton(canvas, "icon-sound-on", 35.5f, From::TopLeft).clicked.add(sounds, &AudioPanel::show);
    for (SceneObject* part : {&canvas, &sounds.object()})
        addTapSound(*part, *home.audioModel, home.audioModel->buttonTap);
    buildLoadingScreen(overlay);
    buildTransition(overlay);
    return home;
}
