/*
 * Builds a home screen, a round in two screen shapes and the help that goes with it. The home
 * screen's buttons load the other scenes by name. A round makes a GameFrame, adds the controller
 * to its system object, wires the two together and then puts two tap buttons on the board. Those
 * buttons are all there is to play: each hands its points to the controller, which keeps the
 * score. Both round scenes go through buildRound and differ only in screen axes, look and frame
 * rows.
 */
#include "core/titles/AppModel.hpp"
#include "frame/GameFrame.hpp"
#include "frame/session/MultiplayerModel.hpp"
#include "frame/trial/FrameTrialController.hpp"
#include "frame/trial/Scenes.hpp"

using engine::Ref;
using engine::SceneObject;

namespace {

const Look& look() { return Look::of("halvek"); }

void addTap(SceneObject& board, FrameTrialController& controller, const char* label, int points, float x)
{
    engine::Button& button =
        addButton(board, {.label = label, .picture = "button-secondary", .size = Type::primary}, {x, 0, 150, 68});
    // The handler outlives this function, so it holds the controller and the button as Ref and the
    // points by value. The position is read at the click, so the points come from where the button
    // stands then.
    button.clicked.add([controller = Ref(controller), at = Ref(button), points] {
        controller->addPoints(points, at->transform().position());
    });
}

} // namespace

HelpPages trialHelp()
{
    return {.name = "Frame",
            .lines = {{"icon-hand", "Tap for points."},
                      {"icon-star", "There is no game in it."},
                      {"icon-clock", "The clock is real."}},
            .rules = {{.heading = "One rule", .sentence = "More taps,\nmore points.", .draw = [](SceneObject& picture) {
                           addPicture(picture, "guide-hand", {0, 0, 112});
                       }}}};
}

static void buildRound(engine::Scene& scene, const Look& look, const GameFrameRows& rows)
{
    GameFrame frame(scene, look, rows);
    auto& controller = frame.system->add<FrameTrialController>();
    frame.wire(controller);
    addTap(*frame.board, controller, "150 points", 150, -80);
    addTap(*frame.board, controller, "Lose 40", -40, 80);
}

void buildFrameGame(engine::Scene& scene) { buildRound(scene, look(), {.help = trialHelp()}); }

void buildFrameGameWide(engine::Scene& scene)
{
    // Must come before buildRound, because the frame is built from this screen size. A screen of
    // 640 by 1136 becomes 1136 by 640.
    std::swap(scene.screen.x, scene.screen.y);
    buildRound(scene, Look::of("golf"), {.hasStages = true, .buildHud = buildWideHud, .help = trialHelp()});
}

void buildFrameHome(engine::Scene& scene)
{
    scene.add("Tournament").add<VarnelTourneyDelegateCommon>();
    engine::Camera& camera = addCamera(scene.add("Camera"));
    SceneObject& canvas = scene.addRect("Canvas");
    canvas.add<engine::Canvas>().camera = camera;
    addGround(canvas, look());
    popIn(addLogo(canvas, "Frame", {0, 65}, look()), 1);

    engine::Button& match =
        addButton(canvas, {.label = "Play match", .icon = "icon-trophy", .size = Type::heading}, {0, -52, 286, 76});
    match.clicked.add([] { openTournament(look().cover()); });
    // Capturing by reference is enough for this helper, which is called only below while its
    // surroundings still exist. The click handler lives on, so it keeps its own copy of the
    // target.
    const auto leadTo = [&](const char* label, const char* icon, float y, std::string target) {
        addButton(canvas, {.label = label, .icon = icon, .picture = "button-secondary", .size = Type::primary},
                  {0, y, 230, 60})
            .clicked.add([target] { TransitionView::LoadScene(true, target, look().cover()); });
    };
    leadTo("Practice", "icon-play", -126, AppModel::GameScene(AppModel::ActiveConfig()));
    leadTo("Frame gallery", "icon-star", -196, "FrameGallery");
    leadTo("Kit gallery", "icon-star", -266, "Kit");
    buildTransition(canvas);
}
