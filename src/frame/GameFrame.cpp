/*
 * Builds the surroundings of a board into a scene and connects them with the title's controller.
 * The constructor makes sounds, cameras, the canvases of the game and the overlay, and keeps
 * references to them. Later the wiring methods hand these parts to views and controller and bind
 * the buttons. Much depends on the order of building: later steps use parts of earlier ones, and
 * siblings added later lie on top.
 */
#include "frame/GameFrame.hpp"
#include "core/helpers/ColorController.hpp"
#include "core/helpers/Formatter.hpp"
#include "engine/scene/Standstill.hpp"
#include "presentation/kit/PPS_AnimateBlurWeight.hpp"
#include "presentation/kit/SmartCanvas.hpp"
#include "presentation/screens/AlertDialog.hpp"
#include "services/SceneServices.hpp"

using engine::Camera;
using engine::SceneObject;

namespace {

// Says in the end dialog what the player would end with, once that is certain.
class TellsScore : public engine::Component {
public:
    engine::Ref<engine::Label> text;
    engine::Ref<RoundController> round;

protected:
    // Once the score is certain it stays so until the dialog closes, and from then on it is asked
    // for in each update. The label is written only when the score differs from the last one told,
    // so it keeps its built text until there is a score; after a reopening without one it reads
    // "Your score will count."
    void update() override
    {
        // On its way out the bonuses are already in.
        if (!object().get<AlertDialog>()->shown) return void(isCertain = false);
        isCertain = isCertain || !round->mayStillScore(); // nobody moves any more
        std::optional<int> score;
        if (isCertain) score = round->scoreIfEnded();
        if (std::exchange(told, score) == score) return;
        text->text = "Your score" + (score ? " of " + Formatter::commaSep(*score) : "") + " will count.";
    }

private:
    std::optional<int> told;
    bool isCertain = false;
};

} // namespace

GameFrame::GameFrame(engine::Scene& scene, const GameFrameRows& rows) : GameFrame(scene, Look::ofRunningTitle(), rows)
{
}

GameFrame::GameFrame(engine::Scene& scene, const Look& look, const GameFrameRows& rows)
    : scene(scene), look(look), ends(rows.ends)
{
    // The order is needed: canvases take gameCamera, and the overlay takes helpSounds, the HUD's
    // buttons and the two layers that help pages hide.
    addSystem();
    addCameras(rows.showsWorld);
    addGameCanvas(rows);
    addOverlay(rows);
}

void GameFrame::addSystem()
{
    addSceneServices(scene);
    SceneObject& object = scene.add("System");
    addColorThemes(object);
    timerSounds = addTimerSounds(object);
    summarySounds = addSummarySounds(object);
    helpSounds = addHelpSounds(object);
    system = object;
}

void GameFrame::addCameras(bool showsWorld)
{
    SceneObject& cameras = scene.add("Cameras");
    gameCamera = addCamera(cameras.add("GameCamera"));
    Camera& next = addCamera(cameras.add("NextCamera"));
    next.mask = 0; // the summary is on the overlay
    next.setEnabled(false);

    SceneObject& still = cameras.add("EndgameCameraMgr");
    auto& blur = still.add<PPS_AnimateBlurWeight>();
    blur.camera = gameCamera;
    blur.setEnabled(false);
    auto& manager = still.add<EndgameCameraMgr>();
    manager.previousCamera = gameCamera;
    manager.nextCamera = next;
    stillCamera = manager;
    if (!showsWorld) return;

    constexpr std::uint32_t screens = 1u << engine::Layer::UI;
    worldCamera = addCamera(cameras.add("WorldCamera"));
    // The world is drawn first, and gameCamera then draws over it without clearing, which would
    // wipe the world away. The masks are complements, so neither camera draws a layer of the
    // other.
    worldCamera->order = gameCamera->order - 1;
    worldCamera->mask = ~screens;
    gameCamera->mask = screens;
    gameCamera->clears = false;
    manager.additionalCamera = worldCamera;
}

// The screens are drawn for the whole screen, tablets included: only real cut-outs are kept clear, and from the start,
// so that boards can be measured.
SceneObject& GameFrame::addCanvas(const char* name, int order)
{
    SceneObject& object = scene.addRect(name);
    auto& canvas = object.add<engine::Canvas>();
    canvas.camera = gameCamera;
    canvas.order = order;
    SceneObject& safeRoot = addSafeLayer(object, "SafeRoot");
    auto& fitter = safeRoot.add<SmartCanvas>();
    // The offsets that the safe layer has got by now become the fitter's overrides, for portrait
    // on Android and for landscape alike.
    fitter.overridePortraitSafeMinAndroid = fitter.overrideLandscapeSafeMin = safeRoot.rect().offsetMin();
    fitter.overridePortraitSafeMaxAndroid = fitter.overrideLandscapeSafeMax = safeRoot.rect().offsetMax();
    fitter.tabletAnchorsMin = {0, 0};
    fitter.tabletAnchorsMax = {1, 1};
    // Callers get the safe root, not the canvas; the canvas is its parent.
    return safeRoot;
}

void GameFrame::addGameCanvas(const GameFrameRows& rows)
{
    board = addLayer(addCanvas("GameCanvas", 0), "Board");
    // Two steps up from the board is the canvas, so the ground isn't held inside the safe area. As
    // first sibling it lies behind the board. A world game goes without, since the ground would
    // cover what worldCamera has drawn.
    if (!rows.showsWorld) addGround(*board->parent()->parent(), look).transform().setFirstSibling();

    SceneObject& screens = addCanvas("HudCanvas", hudOrder);
    hudLayer = addScreenLayer(screens, "HudLayer", scene.screen);
    for (const auto& layer : {board, hudLayer}) layer->add<engine::CanvasGroup>(); // the help pages fade them
    hud = rows.buildHud(*hudLayer, look, {rows.hasStages, rows.hasEndRound});
    // Added after the HUD's layer, so it lies above it.
    fxLayer = addScreenLayer(screens, "FxLayer", scene.screen);
}

void GameFrame::addOverlay(const GameFrameRows& rows)
{
    SceneObject& root = scene.addRect("OverlayCanvas");
    root.add<engine::Canvas>().order = 10;
    root.add<engine::GoesOn>();
    SceneObject& canvas = addScreenLayer(root, "Screens", scene.screen);
    overlay = canvas;
    PauseRows pauseRows = rows.pause;
    // Either of the two flags is enough; the copy leaves the caller's rows alone.
    pauseRows.hasTimeouts |= rows.hasTimeouts;
    pause = buildPauseDialog(canvas, look, pauseRows);
    end = rows.buildEnd(canvas, look);
    for (const DialogParts* dialog : {static_cast<DialogParts*>(&pause), static_cast<DialogParts*>(&end)})
        dialog->object->setActive(false);
    // Built after both dialogs, so it opens above them.
    soundPanel = buildSoundPanel(canvas, look, rows.sound);
    for (const auto& button : {hud.sound, pause.sound})
        if (button) bindSpeaker(*button, *soundPanel);

    const Sound tap = addSound(helpSounds->object(), "tap");
    addTapSound(soundPanel->object(), *helpSounds, tap);
    for (const auto& button : {hud.sound, pause.sound, pause.help})
        if (button) addTapSound(button->object(), *helpSounds, tap);

    // The help pages come first because addPages puts later pages right behind them. From bottom
    // to top the screens end up as: pause, end, help menu, sound panel, help, score guide,
    // summary, loading screen.
    help = addPages(rows.help);
    if (!rows.scoreGuide.rules.empty()) addHelpMenu(rows.scoreGuide);
    summary = rows.buildSummary(canvas, look, {rows.hasStages, rows.hasToday, rows.summaryRows, rows.summaryPlaces});
    addTapSound(*summary.object, *helpSounds, tap);
    buildLoadingScreen(canvas);
    buildTransition(root);
}

void GameFrame::addHelpMenu(const HelpPages& guide)
{
    // connectHelpMenu goes by the position of the choices: 0 opens the help pages, 1 the score
    // guide. Keep both in step.
    helpMenu = buildPauseDialog(
        *overlay, look,
        {.seal = "icon-help", .title = "Help", .resume = "Keep playing", .choices = {"How to play", "Score guide"}});
    helpMenu.object->name = "HelpMenu";
    helpMenu.object->transform().setAfter(end.object->transform()); // below the sound panel and all pages
    helpMenu.object->setActive(false);
    const Sound tap = addSound(helpSounds->object(), "tap");
    for (const auto& choice : helpMenu.choices) addTapSound(choice->object(), *helpSounds, tap);
    scoreGuide = addPages(guide);
}

InstructionsView& GameFrame::addPages(const HelpPages& pages) const
{
    InstructionsView& view = buildHowToPlay(*overlay, look, pages);
    // On the first call `help` is still empty and the view stays last, where it was built.
    if (help) view.transform().setAfter(help->transform()); // the summary and what covers all else stay above
    view.hideObjs = {board, hudLayer};
    view.audioModel = helpSounds;
    return view;
}

void GameFrame::tellScore(RoundController& controller) const
{
    // An end dialog without a body text gets no teller. The teller looks for an AlertDialog on the
    // same object, which is why `wire` makes the dialogs before it calls this.
    if (!end.body) return;
    auto& teller = end.object->add<TellsScore>();
    teller.text = end.body;
    teller.round = controller;
}

void GameFrame::connect(PausableGameController& controller) const
{
    using Controller = PausableGameController;
    constexpr int byPlayer = 2;
    controller.helpView = help;
    // The HUD's pause button and the buttons of both dialogs are used untested, so a title's own
    // buildHud or buildEnd has to supply them. Only hud.endRound may be absent.
    hud.pause->clicked.add(controller, &Controller::requestPauseGame);
    // The handlers outlive this call, so they hold a Ref of their own instead of the parameter.
    const Ref<Controller> self = controller;
    if (hud.endRound) // it lies where the help pages have their large button
        hud.endRound->clicked.add([self] {
            // A tap meant for the help page's button could otherwise end the round.
            if (self->wasScreenRead()) self->requestEndGame();
        });
    pause.resume->clicked.add(controller, &Controller::requestUnpauseGame);
    // Ending from the pause dialog takes two handlers: the game is unpaused, and the end is
    // requested, which still leaves the player to confirm it in the end dialog.
    pause.endRound->clicked.add(controller, &Controller::requestUnpauseGame);
    pause.endRound->clicked.add(controller, &Controller::requestEndGame);
    if (scoreGuide)
        connectHelpMenu(controller);
    else
        pause.help->clicked.add([self] { self->viewHelp(true); });
    end.keepPlaying->clicked.add(controller, &Controller::cancelEndGame);
    end.endRound->clicked.add([self] {
        if (self->wasScreenRead()) self->confirmEndGame(byPlayer);
    });
}

// The pages that the menu leads to lie above it.
void GameFrame::connectHelpMenu(PausableGameController& controller) const
{
    using Controller = PausableGameController;
    const Ref<Controller> self = controller;
    controller.helpTopicDialog = makeDialog<AlertDialog>(helpMenu);
    controller.scoreGuideView = scoreGuide;
    // The covers are registered from the top down: score guide, help pages, then the menu, the
    // reverse of their stacking.
    controller.addCover(*scoreGuide);
    controller.addCover(*help);
    controller.addCover([self] { return self->helpTopicDialog->shown; }, [self] { self->leaveHelpHome(); });
    // This drops everything bound to the button so far, a title's own handlers included; those
    // have to be added after `connect`.
    pause.help->clicked.clear(); // the menu has its own sound
    pause.help->clicked.add(controller, &Controller::viewHelpHome);
    helpMenu.resume->clicked.add(controller, &Controller::hideHelpHome);
    helpMenu.choices[0]->clicked.add([self] { self->viewHelp(true); });
    helpMenu.choices[1]->clicked.add(controller, &Controller::viewScoreGuide);
}

void GameFrame::soundButtons(AudioModel& audio, const Sound& tap) const
{
    // The sound and help buttons are left out because addOverlay has already given them their tap;
    // a second one would sound twice.
    for (const auto& button : {hud.pause, hud.endRound, pause.resume, pause.endRound, end.keepPlaying, end.endRound})
        if (button) addTapSound(button->object(), audio, tap);
}

void GameFrame::fillHud(GameTimerView& view) const
{
    wireHud(view, hud, scene, look);
    view.audioModel = timerSounds;
    view.fxParent = fxLayer->transform();
    // Each call adds another layer, so fill one HUD per frame. Being newer than fxLayer, it lies
    // over the flying texts.
    view.bannerParent = addScreenLayer(*fxLayer->parent(), "Banners", scene.screen).transform(); // over late points
    view.cameraUI = gameCamera;
    // Without a world camera, gameCamera serves for both.
    view.camera3D = worldCamera ? worldCamera : gameCamera;
}

void GameFrame::fillSummary(ScoreSummaryView& view) const
{
    wireSummary(view, summary);
    view.audioModel = summarySounds;
    view.cameraMgr = stillCamera;
    // addCameras puts the blur on the same object as the camera manager, so it is found from
    // there.
    view.blurScript = stillCamera->object().get<PPS_AnimateBlurWeight>();
}
