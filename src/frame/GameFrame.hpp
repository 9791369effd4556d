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
#include "frame/Sounds.hpp"
#include "frame/covers/Covers.hpp"
#include "frame/help/HowToPlay.hpp"
#include "frame/hud/Hud.hpp"
#include "frame/round/RoundController.hpp"
#include "frame/summary/EndgameCameraMgr.hpp"
#include "frame/summary/Summary.hpp"
#include "presentation/screens/Dialogs.hpp"
#include "presentation/screens/SoundPanel.hpp"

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
    bool hasToday = true;                      // the best score of the day in the summary: off without a todayKey
    std::vector<std::string> summaryRows = {}; // see SummaryRows::names and places
    std::optional<SummaryPlaces> summaryPlaces = {};
    PauseRows pause = {};
    EndWords ends = {}; // on the banners
    SoundPanelRows sound = {};
    HelpPages help = {};
    HelpPages scoreGuide = {}; // with it, the pause dialog's help button leads to a menu of both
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
        controller.audioPanel = soundPanel;
        controller.cover = look.cover();
        controller.endWords = ends;
        connect(controller);
        tellScore(controller);
        return views;
    }
    // Only the buttons of HUD and dialogs, for a game without a summary.
    void connect(PausableGameController& controller) const;
    // For controllers that don't play it themselves: the sound of the buttons that `wire` binds.
    void soundButtons(AudioModel& audio, const Sound& tap) const;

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
    PauseParts helpMenu; // both only if there is a score guide
    Ref<InstructionsView> scoreGuide;
    SummaryParts summary;
    EndWords ends;

    Ref<TimerAudioModel> timerSounds;
    Ref<SummaryAudioModel> summarySounds;
    Ref<FTUEAudioModel> helpSounds;

private:
    void addSystem();
    void addCameras(bool showsWorld);
    engine::SceneObject& addCanvas(const char* name, int order);
    void addGameCanvas(const GameFrameRows& rows);
    void addOverlay(const GameFrameRows& rows);
    InstructionsView& addPages(const HelpPages& pages) const;
    void addHelpMenu(const HelpPages& guide);
    void connectHelpMenu(PausableGameController& controller) const;
    void tellScore(RoundController& controller) const;
    void fillHud(GameTimerView& view) const;
    void fillSummary(ScoreSummaryView& view) const;
};
