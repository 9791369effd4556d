/*
 * Builds the home screen in one pass: services and camera first, then the canvas with its ground,
 * the controller on the "System" object, and last the overlay with the help pages, sound panel,
 * loading screen and transition. The controller has to exist before the main panel and the corner
 * buttons, because they bind their taps to its methods and the panels are stored in its fields.
 * From then on a tap goes straight to the controller, or to the sound panel for the sound button.
 */
#include "shell/HomeScreen.hpp"
#include "core/ColorController.hpp"
#include "engine/Camera.hpp"
#include "engine/World.hpp"
#include "frame/MultiplayerModel.hpp"
#include "frame/screens/Covers.hpp"
#include "frame/screens/Sounds.hpp"
#include "presentation/Effects.hpp"
#include "presentation/screens/SoundPanel.hpp"
#include "services/SceneServices.hpp"
#include "shell/HomeAudioModel.hpp"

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

// Name and emblem, and below them the two ways to play.
void addMainPanel(SceneObject& canvas, HomeScreenController& home, const Look& look, const std::string& name)
{
    SceneObject& middle = addMiddleGroup(canvas, "Title", 248, -156, 8, 118);
    popIn(addPicture(middle, look.title, {0, 172, 150, 150}), 1);
    sway(popIn(addLogo(middle, name, {0, 65}, look), 2));
    home.soloPanel = addLayer(middle, "SoloPanel");
    SceneObject& panel = addLayer(middle, "MultiplayerPanel");
    home.multiplayerPanel = panel;
    // The button and the invitation around it are both 286 by 76, so the button sits at 0, 0
    // inside it and the invitation alone carries the place in the panel.
    Button& match = addButton(addInvitation(panel, {0, -52, 286, 76}),
                              {.label = "Play match", .icon = "icon-trophy", .size = Type::heading}, {0, 0, 286, 76});
    popIn(match, 3).clicked.add(home, &HomeScreenController::PlayMultiplayer);
    Button& practice = addButton(
        panel, {.label = "Practice", .icon = "icon-play", .picture = "button-secondary", .size = Type::primary},
        {0, -126, 230, 60});
    popIn(practice, 4).clicked.add(home, &HomeScreenController::PlayGame);
}

// x counts from the middle of the top edge. At 48 wide, the buttons at 98 and 152 leave 6 units
// between them.
Button& addCornerButton(SceneObject& canvas, std::string_view icon, float x)
{
    return popIn(addRoundButton(canvas, icon, {x, -36, 48, 52, From::Top}), 5);
}

// The pages come by value because their button is overwritten here; the caller's pages keep their
// own.
InstructionsView& addPages(SceneObject& overlay, const Look& look, HelpPages content, FTUEAudioModel& sounds)
{
    content.button = "Got it", content.buttonIcon = "icon-submit"; // it leads back here
    InstructionsView& view = buildHowToPlay(overlay, look, content);
    view.audioModel = sounds;
    return view;
}

} // namespace

HomeScreenController& buildHomeScreen(Scene& scene, const Look& look, const HomePages& pages)
{
    SceneObject& system = scene.add("System");
    addSceneServices(scene);
    addColorThemes(system);
    SceneObject& eye = scene.add("Camera");
    eye.transform().setLocalPosition({0, 0, -100});
    auto& camera = eye.add<Camera>();

    SceneObject& canvas = scene.addRect("Canvas");
    canvas.add<Canvas>().camera = camera;
    addGround(canvas, look);
    addRays(canvas, {0, 146, 520, 520}, look.accent.base.withAlpha(0.5f));
    SceneObject& backdrop = addLayer(canvas, "Backdrop");
    // Decoration is optional. The layer is made either way, before the main panel, so what is
    // drawn there stays behind the title and its buttons.
    if (pages.decorate) pages.decorate(backdrop);

    auto& home = system.add<HomeScreenController>();
    home.audioModel = addHomeSounds(system);
    home.colorTBCamera = home.colorQVKCamera = home.colorBubbleCamera = home.colorRookdashCamera = look.groundBottom;
    home.colorTBTransition = home.colorQVKTransition = home.colorBubbleTransition = Colors::white();
    addMainPanel(canvas, home, look, pages.help.name);

    SceneObject& overlay = scene.addRect("Overlay"); // stays sharp while the camera's picture is blurred
    overlay.add<Canvas>().order = 10;
    FTUEAudioModel& pageSounds = addHelpSounds(system);
    home.helpView = addPages(overlay, look, pages.help, pageSounds);
    addCornerButton(canvas, "icon-help", 152).clicked.add(home, &HomeScreenController::viewHelp);
    // Without rules there is neither a guide nor its button, and home.scoreGuideView stays unset.
    if (!pages.scoreGuide.rules.empty()) {
        home.scoreGuideView = addPages(overlay, look, pages.scoreGuide, pageSounds);
        addCornerButton(canvas, "icon-trophy", 98).clicked.add(home, &HomeScreenController::viewScoreGuide);
    }
    AudioPanel& sounds = buildSoundPanel(overlay, look);
    home.audioPanel = sounds;
    addCornerButton(canvas, "icon-sound-on", -152).clicked.add(sounds, &AudioPanel::show);
    for (SceneObject* top : {&canvas, &sounds.object()})
        addTapSound(*top, *home.audioModel, home.audioModel->buttonTap);
    buildLoadingScreen(overlay);
    buildTransition(overlay);
    return home;
}
