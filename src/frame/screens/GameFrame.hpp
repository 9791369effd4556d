// Everything around a title's board, in one call: cameras and canvases, HUD, dialogs, sound settings, help pages,
// summary and covers. The title puts its board and its controller into it:
//
//   void buildGolfGame(engine::Scene& scene)
//   {
//       GameFrame frame(scene, {.help = golfHelp()});
//       auto& golf = frame.system->add<GolfGameController>();
//       frame.wire<GolfTimerView, ScoreSummaryView, GolfPauseAlertDialog>(golf);
//       addGolfCourse(*frame.board, golf);
//   }
#pragma once
#include "engine/draw/Camera.hpp"
#include "engine/scene/Animator.hpp"
#include "engine/scene/World.hpp"
#include "frame/CommonGameDialogs.hpp"
#include "frame/EndgameCameraMgr.hpp"
#include "frame/RoundController.hpp"
#include "frame/screens/Covers.hpp"
#include "frame/screens/HowToPlay.hpp"
#include "frame/screens/Hud.hpp"
#include "frame/screens/Sounds.hpp"
#include "frame/screens/Summary.hpp"
#include "presentation/screens/Dialogs.hpp"
#include "presentation/screens/SoundPanel.hpp"

engine::Animator& addOpening(const DialogParts& parts); // its seal pops up at the trigger "Open"
// For titles on the signal bus: makeSignalDialog<CommonPauseGameDialog>(frame.pause).
template <class Dialog> Dialog& makeSignalDialog(const DialogParts& parts)
{
    Dialog& dialog = parts.object->add<Dialog>();
    dialog.CanvasGroup = parts.object->get<engine::CanvasGroup>();
    dialog.DialogTransform = parts.box->transform();
    if constexpr (requires { dialog.Animator; }) dialog.Animator = addOpening(parts);
    parts.object->setActive(true); // it hides itself
    return dialog;
}

struct GameFrameRows {
    bool hasStages = false;   // in the HUD and in the summary
    bool hasTimeouts = false; // a limited number of pauses
    bool hasEndRound = true;  // the button below the board
    bool showsWorld = false;  // the game is made of things of the world: see worldCamera
    // Or the title's own.
    HudParts (*buildHud)(engine::SceneObject& parent, const Look& look, const HudRows& rows) = ::buildHud;
    EndParts (*buildEnd)(engine::SceneObject& parent, const Look& look) = buildEndDialog;
    SummaryParts (*buildSummary)(engine::SceneObject& parent, const Look& look,
                                 const SummaryRows& rows) = ::buildSummary;
    bool hasToday = true;                      // the best score of the day in the summary
    std::vector<std::string> summaryRows = {}; // see SummaryRows::names and places
    std::optional<SummaryPlaces> summaryPlaces = {};
    PauseRows pause = {};
    EndWords ends = {}; // how the title calls the ends of its rounds
    SoundPanelRows sound = {};
    HelpPages help = {};
};

struct GameFrame {
    explicit GameFrame(engine::Scene& scene, const GameFrameRows& rows = {}); // in the look of the running title
    GameFrame(engine::Scene& scene, const Look& look, const GameFrameRows& rows = {});

    // The title's own kinds of view, filled in.
    template <class View> View& addHud()
    {
        View& view = hud.object->add<View>();
        fillHud(view);
        return view;
    }
    template <class View> View& addSummary()
    {
        View& view = summary.object->add<View>();
        fillSummary(view);
        return view;
    }

    // Connects the round with all of it. A title names its own kinds of HUD, summary and dialog here.
    template <class Hud, class Summary, class Dialog> struct Views {
        Hud& hud;
        Summary& summary;
        Dialog &pause, &end;
    };
    template <class Hud = GameTimerView, class Summary = ScoreSummaryView, class Dialog = PauseAlertDialog>
    Views<Hud, Summary, Dialog> wire(RoundController& controller)
    {
        const Views<Hud, Summary, Dialog> views{addHud<Hud>(), addSummary<Summary>(), makeDialog<Dialog>(pause),
                                                makeDialog<Dialog>(end)};
        controller.timerView = views.hud;
        controller.scoreSummaryView = views.summary;
        controller.pauseGameDialog = views.pause;
        controller.endGameDialog = views.end;
        connect(controller);
        return views;
    }
    // Only the buttons of HUD and dialogs, for a game without a summary.
    void connect(PausableGameController& controller) const;
    // More of them, in their place on the overlay: a help menu, a score guide. The menu has its tap sound, and the
    // pages close themselves; RoundController::addCover keeps the game still meanwhile.
    PauseParts addDialog(const PauseRows& rows) const;
    InstructionsView& addPages(const HelpPages& pages) const;
    // For controllers that don't play it themselves: the sound of the buttons that `wire` binds.
    void soundButtons(AudioModel& audio, const Sound& tap) const;
    // For titles on the signal bus: the buttons of HUD and dialogs raise the common signals. Only the pause button asks
    // the controller: it has to stop clock, input and music before the dialog opens.
    template <class Controller> void raiseSignals(Controller& controller) const
    {
        hud.pause->clicked.add(controller, &Controller::requestPauseGame);
        raiseSignalsBesidePause();
    }

    // Trails and other things of the world with an order from 1 on lie over the board; below this one, under the HUD.
    static constexpr int hudOrder = 100;

    template <class T> using Ref = engine::Ref<T>;
    engine::Scene& scene;
    const Look& look;

    Ref<engine::SceneObject> system;   // for the controller, themes and sounds
    Ref<engine::SceneObject> board;    // below the HUD, as large as the screen
    Ref<engine::SceneObject> hudLayer; // the HUD and its overlays
    Ref<engine::SceneObject> fxLayer;  // flying texts and banners, above both
    Ref<engine::SceneObject> overlay;  // dialogs and panels, drawn after all cameras
    Ref<engine::Camera> gameCamera;    // draws all but the overlay
    Ref<engine::Camera> worldCamera;   // with `showsWorld`: draws what is on no canvas, behind the screens
    Ref<EndgameCameraMgr> stillCamera; // freezes what it draws at the end of a round

    HudParts hud;
    PauseParts pause; // both switched off, to be made dialogs by the title
    EndParts end;
    Ref<AudioPanel> soundPanel;
    Ref<InstructionsView> help;
    SummaryParts summary;
    EndWords ends;

    Ref<TimerAudioModel> timerSounds;
    Ref<SummaryAudioModel> summarySounds;
    Ref<FTUEAudioModel> helpSounds;

private:
    void raiseSignalsBesidePause() const;
    void addSystem();
    void addCameras(bool showsWorld);
    engine::SceneObject& addCanvas(const char* name, int order);
    void addGameCanvas(const GameFrameRows& rows);
    void addOverlay(const GameFrameRows& rows);
    void fillHud(GameTimerView& view) const;
    void fillSummary(ScoreSummaryView& view) const;
};
