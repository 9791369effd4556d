// The home screen: other buttons before the first training than after it.
#include "engine/scene/World.hpp"
#include "frame/home/HomeScreen.hpp"
#include "games/pipe/Scenes.hpp"
#include "games/pipe/home/HomeScreenPipeController.hpp"
#include "games/pipe/training/PipeTrainingProgressModel.hpp"
#include "presentation/kit/Effects.hpp"

using namespace engine;
using Home = HomeScreenPipeController;

namespace {

Button& addMainButton(SceneObject& panel, const char* label, const char* icon)
{
    // Relative to the invitation around it, which already carries the offset of -52.
    const Place size{0, 0, 286, 76};
    return popIn(
        addButton(addInvitation(panel, {0, -52, 286, 76}), {.label = label, .icon = icon, .size = Type::heading}, size),
        3);
}

// Two of these at -73 and 73 span -142 to -4 and 4 to 142, which lines them up with the main
// button of 286 above.
Button& addSideButton(SceneObject& panel, const char* label, const char* icon, float x)
{
    return popIn(addButton(panel, {.label = label, .icon = icon, .picture = "button-secondary"}, {x, -126, 138, 60}),
                 4);
}

// For a player before the first training, so training takes the large button. The match goes
// through playFirstMatch here, not through PlayMultiplayer as in the usual panel.
void addFirstPanel(SceneObject& panel, Home& home)
{
    home.firstTimeInputPanel = panel;
    addMainButton(panel, "Learn the ropes", "icon-flag").clicked.add(home, &Home::PlayTraining);
    addSideButton(panel, "Match", "icon-trophy", -73).clicked.add(home, &Home::playFirstMatch);
    addSideButton(panel, "Practice", "icon-play", 73).clicked.add(home, &Home::PlayGame);
}

// The same places with other actions: the match is the main button and training moves to the
// right.
void addUsualPanel(SceneObject& panel, Home& home)
{
    home.defaultInputPanel = panel;
    addMainButton(panel, "Play match", "icon-trophy").clicked.add(home, &Home::PlayMultiplayer);
    addSideButton(panel, "Practice", "icon-play", -73).clicked.add(home, &Home::PlayGame);
    addSideButton(panel, "Training", "icon-flag", 73).clicked.add(home, &Home::PlayTraining);
    // Close to the upper right corner of the Training button, which lies at 142, -96. Both seals
    // use this place, so only one of them can be shown at a time.
    const Place place{134, -103, 34};
    // The number of levels left is read once, while the scene is built.
    home.trainingIncompleteParent =
        popIn(addSeal(panel, std::to_string(PipeTrainingProgressModel::instance().levelsLeft()), place, Paint::gold,
                      Paint::onGold),
              5);
    home.trainingCompleteParent = popIn(addSeal(panel, "icon-submit", place, Colors::leafRamp.base, {}), 5);
}

// The screen opens with the name on the title's colour; then the light over the pipes flickers on.
void addOpening(const HomeFrame& frame, Home& home)
{
    const HomeFrame::Cover cover = frame.addIntroCover();
    cover.ground.takesHits = true; // the buttons lie below it
    home.overlayBG = cover.ground;
    home.overlayFGParent = cover.name;
    // Collects the pictures that make up the name, so that they can be faded along with the
    // ground.
    for (Image* image : cover.name.allBelow<Image>(true)) home.overlayFG.emplace_back(image);
    home.overlayColorBG = frame.look.accent.base;
    home.fadeDelayFG = 0;
    home.fadeTime = 0.15f;
    home.fadeDelay = 0.1f;
    // Scenery without a moving "glow" is allowed; the list of lights then stays as it was.
    if (SceneObject* glow = frame.scenery.moving("glow")) home.glowImages = {glow->getBelow<Image>(true)};
    home.needsFlicker = true;
}

} // namespace

void buildPipeHome(Scene& scene)
{
    // The frame's own play buttons are left out, because the two panels below bring theirs.
    HomeFrame frame(scene, Look::of("pipe"),
                    {.help = pipeHelp(), .scoreGuide = pipeScoreGuide(), .hasPlayButtons = false});
    // The controller has to exist before the panels, whose buttons connect to it.
    Home& home = frame.wire<Home>();
    addFirstPanel(addLayer(*frame.panel, "FirstTime"), home);
    addUsualPanel(addLayer(*frame.panel, "Usual"), home);
    frame.soundButtons(*frame.panel);
    // The word is written only if the scenery has such a piece.
    if (SceneObject* end = frame.scenery.find("pipe-end"))
        addText(*end, "END", {0, 0, 40}, {.size = Type::note, .color = Colors::steelRamp.ink});
    addOpening(frame, home);
}

template struct engine::RegisteredScene<"PipeHome", buildPipeHome>;
