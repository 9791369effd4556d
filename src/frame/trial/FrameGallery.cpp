// A page of buttons, each of which shows one thing that the shared screens are made of.
#include "core/helpers/ColorController.hpp"
#include "frame/GameFrame.hpp"
#include "frame/help/ScoreGuide.hpp"
#include "frame/trial/Scenes.hpp"
#include "presentation/sound/SoundSets.hpp"

using engine::Ref;
using engine::SceneObject;
using engine::Vec3;
using Reason = GameSession::EndGameReason;
using Style = GameTimerView::ScoreDeltaStyle;

namespace {

constexpr float firstRow = 238, tileHeight = 47, tileWidth = 90;
constexpr int columns = 4;
constexpr Vec3 source{0, -120, 0}; // where points come from

// The buttons, row by row.
struct Page {
    SceneObject& board;
    // The number of buttons so far, which also decides the place of the next one. The page must
    // therefore be handed on by reference.
    int count = 0;

    void add(const char* label, std::function<void()> show)
    {
        // The columns lie at -135, -45, 45 and 135. This has to come before the next line, which
        // counts the button. The fifth one (count 4) starts the second row, at -135 and 191.
        const float x = (float(count % columns) - (columns - 1) / 2.f) * tileWidth;
        const float y = firstRow - float(count++ / columns) * tileHeight;
        addButton(board, {.label = label, .picture = "button-secondary", .size = Type::note},
                  {x, y, tileWidth - 4, tileHeight - 1})
            .clicked.add(std::move(show));
    }
    // For buttons that show a part of the frame. The handler keeps a Ref, since it outlives the
    // functions that build the page. As show is a plain function pointer, a lambda passed for it
    // can't capture anything, and callers have to write out Part, which can't be deduced from a
    // lambda.
    template <class Part> void add(const char* label, Part& part, void (*show)(Part&))
    {
        add(label, [part = Ref(part), show] { show(*part); });
    }
};

// Instead of a round: gives the game's picture back, whatever was chosen.
class NoRound : public engine::Component, public IGameControllerDelegate {
public:
    Ref<EndgameCameraMgr> camera;
    void saveGame() override
    {
        // The wait runs on this component, which sits on the frame's system object and not on the
        // summary, so it doesn't depend on the panel that is going away.
        start(Anims::delay(0.4f, [camera = camera] { camera->release(); }));
    }
    void startNewGame() override {}
    void exitGame() override { saveGame(); }
};

// Pretends a round of 5000 points, 1200 of them from 3 stages. Today's best is the same 5000, as
// the bests may already include the round. The all-time best is 6000 in a match, so it isn't
// beaten, and 5000 in practice.
void showSummary(ScoreSummaryView& summary, Reason reason, bool isMatch)
{
    summary.object().setActive(true);
    summary.show(engine::findComponent<NoRound>(), reason, 5000, 1200, 3, isMatch ? 6000 : 5000, 5000);
    // Submit lies on the same strip as the other two, so either it or the pair is on.
    summary.submitBtn->object().setActive(isMatch);
    summary.restartBtn->object().setActive(!isMatch);
    summary.quitBtn->object().setActive(!isMatch);
}

void addDialogs(Page& page, GameFrame& frame)
{
    const auto show = [](AlertDialog& dialog) { dialog.show(true); };
    // A listed button gets no more than the closing of its dialog here, as there is no round to
    // resume or end. Anything else is added separately, as for the help menu below.
    const auto closedBy = [](AlertDialog& dialog, std::initializer_list<Ref<engine::Button>> buttons) {
        for (const auto& button : buttons) button->clicked.add([dialog = Ref(dialog)] { dialog->hide(true); });
    };
    auto& pause = makeDialog<AlertDialog>(frame.pause);
    closedBy(pause, {frame.pause.resume, frame.pause.endRound, frame.pause.help, frame.pause.sound});
    page.add<AlertDialog>("Pause", pause, show);
    frame.hud.pause->clicked.add([pause = Ref(pause)] { pause->show(true); });
    // This dialog gets parts of its own. With the frame's pause parts, which the dialog above
    // already uses, one button would answer for both.
    const PauseParts parts = buildPauseDialog(*frame.overlay, frame.look, {.hasTimeouts = true});
    PauseAlertDialog& timeouts = makeDialog<PauseAlertDialog>(parts);
    closedBy(timeouts, {parts.resume, parts.endRound, parts.help, parts.sound});
    page.add<PauseAlertDialog>("Timeouts", timeouts, [](PauseAlertDialog& dialog) {
        dialog.setTimeouts(2, true);
        dialog.show(true);
    });
    auto& end = makeDialog<AlertDialog>(frame.end);
    closedBy(end, {frame.end.keepPlaying, frame.end.endRound});
    page.add<AlertDialog>("End round?", end, show);
    page.add<AudioPanel>("Sound", *frame.soundPanel, [](AudioPanel& panel) { panel.show(); });
    page.add<InstructionsView>("Help", *frame.help, [](InstructionsView& help) { help.showInstructions(); });

    auto& menu = makeDialog<AlertDialog>(frame.helpMenu);
    const auto& choices = frame.helpMenu.choices;
    closedBy(menu, {frame.helpMenu.resume, choices[0], choices[1]});
    // These two choices now do two things each: they close the menu, through closedBy, and open
    // their page.
    choices[0]->clicked.add([help = frame.help] { help->showInstructions(); });
    choices[1]->clicked.add([guide = frame.scoreGuide] { guide->showInstructions(); });
    page.add<AlertDialog>("Help menu", menu, show);

    auto& practice = frame.addSummary<ScoreSummaryView>();
    // Both old bests lie below the 5000 that showSummary reports, so each row has an old figure to
    // give way to a new one.
    practice.showsOldBests = true;
    practice.highScoreOld = 4200;
    practice.topScoreTodayOld = 350;
    page.add<ScoreSummaryView>("Practice", practice,
                               [](ScoreSummaryView& summary) { showSummary(summary, Reason::Complete, false); });
    // Each further summary needs fresh parts in place before addSummary is called, or two views
    // would share the same labels and buttons. The view made before keeps its references to the
    // earlier parts.
    frame.summary = buildSummary(*frame.overlay, frame.look, {.hasStages = true});
    page.add<ScoreSummaryView>("Match", frame.addSummary<ScoreSummaryView>(),
                               [](ScoreSummaryView& summary) { showSummary(summary, Reason::Timeout, true); });
    // Three names make three rows, for which an upright panel grows from 410 to 440.
    frame.summary = buildSummary(*frame.overlay, frame.look, {.names = {"Base score", "Time bonus", "Moves bonus"}});
    page.add<ScoreSummaryView>("3 rows", frame.addSummary<ScoreSummaryView>(),
                               [](ScoreSummaryView& summary) { showSummary(summary, Reason::NoMoves, true); });
    // The loading screen is called without an object, but the wait of 2 seconds needs a component
    // to run on, so the HUD lends itself.
    page.add<GameTimerView>("Loading", *frame.hud.object->get<GameTimerView>(), [](GameTimerView& hud) {
        LoadingScreenView::Show("Dealing the board", true);
        hud.start(Anims::delay(2, [] { LoadingScreenView::Hide(true); }));
    });
    // HideBlocker goes along as the callback, so the cover needs no second button to take it away.
    page.add("Cover", [] { TransitionView::ShowBlocker(Colors::violetRamp.base, TransitionView::HideBlocker); });
}

void addBanners(Page& page, GameFrame& frame, GameTimerView& hud)
{
    // Fixes Part to GameTimerView, so that the lambdas below needn't name it.
    const auto add = [&](const char* label, void (*show)(GameTimerView&)) {
        page.add<GameTimerView>(label, hud, show);
    };
    add("Time's up", [](GameTimerView& hud) { hud.spawnTimesUp(); });
    add("No moves", [](GameTimerView& hud) { hud.spawnOutOfMoves(); });
    add("Complete", [](GameTimerView& hud) { hud.spawnGameComplete(); });
    add("Round", [](GameTimerView& hud) { hud.setRound(1, true); });
    add("3 minutes", [](GameTimerView& hud) { hud.updateTimeWarnings(2, 59, 3, 0, 5); });
    add("3, 2, 1", [](GameTimerView& hud) { hud.spawnSecondWarnings(3); });

    auto& countdown = buildCountdownOverlay(*frame.hudLayer, frame.hud, frame.look);
    countdown.setup();
    page.add<GameTimerCountdownView>("1 left", countdown, [](GameTimerCountdownView& view) { view.testMins(); });
    page.add<GameTimerCountdownView>("30 left", countdown, [](GameTimerCountdownView& view) { view.testSecs(); });

    SceneObject& popup = engine::copy(addStreakPopupTemplate(frame.scene, frame.look), &frame.fxLayer->transform());
    popup.setActive(false);
    page.add<BackgammonStreakView>("Streak", *popup.get<BackgammonStreakView>(), [](BackgammonStreakView& streak) {
        // Read before the next line switches the popup on, or it would be true every time. It
        // tells show whether an earlier streak is still up.
        const bool isUp = streak.object().isActive();
        streak.object().setActive(true);
        streak.show(400, "Streak x4", "Keep going!", Colors::coralRamp.base, ColorController::textPrimary(), isUp);
        streak.appear(0, 0.2f, 0, 1, 0.6f, Anims::Modes::Spring);
        streak.scheduleRemove(1.5f, 1, 0.3f, 0.2f, {});
    });
}

void addScores(Page& page, GameTimerView& hud)
{
    constexpr std::pair<const char*, Style> styles[] = {{"Static", Style::Static},
                                                        {"Fly", Style::FlyToScore},
                                                        {"Float up", Style::FloatUp},
                                                        {"Float, fly", Style::FloatThenFly},
                                                        {"To middle", Style::FlyToMid},
                                                        {"From 3-D", Style::FlyToScore3D},
                                                        {"Fly later", Style::FlyToScoreDelayed}};
    // The binding is copied into the handler under its own name, because C++17 lambdas can't
    // capture a structured binding directly. The score is read at each press, so presses build on
    // one another.
    for (const auto& [label, style] : styles)
        page.add(label,
                 [hud = Ref(hud), style = style] { hud->setScore(hud->trueScore() + 450, true, source, style); });
    const auto add = [&](const char* label, void (*show)(GameTimerView&)) {
        page.add<GameTimerView>(label, hud, show);
    };
    add("Nowhere", [](GameTimerView& hud) { hud.setScore(hud.trueScore() + 50, true); });
    add("Loss", [](GameTimerView& hud) { hud.setScore(hud.trueScore() - 1500, true, source); });
    // Ten changes straight after one another, each asked for from the true score as the call
    // before left it.
    add("Burst", [](GameTimerView& hud) {
        for (int i = 0; i < 10; i++) hud.setScore(hud.trueScore() + 10, true, source);
    });
    add("Combo", [](GameTimerView& hud) { hud.setScoreWithBonus(hud.trueScore() + 450, 0); });
    add("Streaks", [](GameTimerView& hud) { hud.setScoreWithBonus(hud.trueScore() + 250, 1, false); });
}

} // namespace

// The HUD has to be added before the dialogs, because the Loading button looks it up on
// frame.hud.object. Frame and page are locals that are gone once this returns, so handlers may
// keep only copies and Refs.
void buildFrameGallery(engine::Scene& scene)
{
    GameFrame frame(scene, Look::of("halvek"),
                    {.hasEndRound = false,
                     .help = trialHelp(),
                     .scoreGuide = scoreTable(Look::of("halvek"), {{"icon-star", "Every tap", "100"}})});
    auto& hud = frame.addHud<GameTimerView>();
    hud.stagesMax = 5;
    // showSummary looks this component up at each press and passes it as the delegate.
    frame.system->add<NoRound>().camera = frame.stillCamera;
    // The count runs on through the three calls below, so their order is the order on the page.
    // Their 32 buttons fill eight rows, the last at 238 - 7 * 47 = -91. A ninth would still fit,
    // with its lower edge at -161.
    Page page{addMiddleGroup(*frame.board, "Buttons", 262, -162, 64, 72)};
    addDialogs(page, frame);
    addBanners(page, frame, hud);
    addScores(page, hud);
    // On the HUD's layer and not on the page, so it takes no place in the grid.
    addButton(*frame.hudLayer, {.label = "Home", .icon = "icon-home"}, {0, 39, 168, 60, From::Bottom}).clicked.add([] {
        TransitionView::LoadScene(true, "FrameHome");
    });
}
