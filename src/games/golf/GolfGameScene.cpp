// The game scene: the garden, the course in it, and the shared screens over both.
#include "games/golf/GolfHelp.hpp"
#include "games/golf/course/GolfBallSpawner.hpp"
#include "games/golf/course/GolfCamera.hpp"
#include "games/golf/course/GolfClub.hpp"
#include "games/golf/course/GolfCourseParts.hpp"
#include "games/golf/course/GolfFX.hpp"
#include "games/golf/course/GolfTerrainSpawner.hpp"
#include "games/golf/landscape/GolfLandscape.hpp"
#include "games/golf/round/GolfDifficultyView.hpp"
#include "games/golf/round/GolfGameController.hpp"
#include "games/golf/round/GolfPauseAlertDialog.hpp"
#include "games/golf/round/GolfPregameTipView.hpp"
#include "games/golf/round/GolfScreens.hpp"
#include "games/golf/round/GolfShotMeter.hpp"
#include "games/golf/round/GolfTimerView.hpp"
#include <algorithm>

using engine::SceneObject;

// Gathers the clips on one object and sorts them into the slots of the model. The controller gets
// the model from the return value.
static GolfAudioModel& addTitleSounds(SceneObject& system)
{
    SceneObject& object = system.add("TitleSounds");
    auto& sounds = object.add<GolfAudioModel>();
    const auto add = [&](std::string_view clip) { return addSound(object, clip); };
    sounds.buttonTapped = add("tap");
    sounds.music = {addSound(object, "golf", true)};
    sounds.scoreStreaks = addSounds(object, "streak");
    sounds.scoreBonuses = addSounds(object, "bonus");
    // The cut to seven must come before the turning round, as it settles which clip lands where:
    // the seventh goes to index 0 and the first to index 6. Turned first, a longer list would lose
    // its lowest clips instead of its highest.
    sounds.scoreBonuses.resize(7);
    std::ranges::reverse(sounds.scoreBonuses); // the fewer strokes, the higher
    const Sounds bounces = addSounds(object, "bounce-grass");
    sounds.ballBouncedSM = {bounces.at(0)};
    sounds.ballBouncedMD = {bounces.at(1)};
    sounds.ballBouncedLG = {bounces.at(2)};
    const Sound putt = add("putt"), drive = add("drive");
    // Five steps of force share two sounds: indices 0 and 1 putt, 2 to 4 drive.
    sounds.ballShot = {putt, putt, drive, drive, drive};
    sounds.clubPull = add("pull");
    sounds.clubAdjust = add("aim");
    sounds.clubRelease = add("drop");
    sounds.clubAimTightened = add("tighten");
    sounds.clubAimLoosened = add("loosen");
    sounds.tooCloseGroan = add("near-miss");
    sounds.ballReadyFirst = add("ready");
    sounds.ballReady = add("place");
    sounds.outOfBounds = add("undo");
    sounds.ballInHoleOne = add("magic");
    sounds.ballInHole = add("hole");
    // The clip of clubRelease again, added a second time so that the flag has a sound of its own.
    sounds.lowerFlag = add("drop");
    sounds.raiseTee = add("unlock");
    sounds.levelTransitionStreak = add("rocket");
    sounds.levelTransition = add("slide");
    // The last argument makes a clip loop, as these four must for as long as the ball is on its
    // way.
    sounds.ballInFlight = addSound(object, "flight", true);
    sounds.ballRolling = addSound(object, "roll", true);
    sounds.ballInFlightStreak = addSound(object, "flight-drums", true);
    sounds.ballRollingStreak = addSound(object, "roll-drums", true);
    sounds.gameDoneTimeout = add("time-up");
    sounds.gameDoneNoMoves = add("lose");
    sounds.gameDoneComplete = add("win");
    sounds.gameDoneManual = add("round-end");
    return sounds;
}

static engine::Camera& addEye(const GameFrame& frame)
{
    // The frame's own camera is turned into a perspective one, because GolfCamera works out its
    // distance from the field of view, which means nothing to an orthographic picture. At 60
    // degrees the tangent of the half angle is about 0.577.
    engine::Camera& eye = *frame.worldCamera;
    eye.isOrthographic = false;
    eye.fieldOfView = 60;
    auto& camera = eye.object().add<GolfCamera>();
    camera.holeObjectBorder = 40;
    camera.heightOffset = 19;
    return eye;
}

// From a hole without a stroke to one in seven and more; a streak has one picture.
static void tuneHud(GolfTimerView& hud)
{
    hud.showBonusMoveMin = 70;
    hud.shotBonusMoveMax = 36;
    hud.clockAnimOffsetY = 0.25f; // warnings pass through the sky: below it they would hide the ball
    const auto* moves = engine::Sprite::find("bonus-moves");
    // The index is the number of strokes. All eight slots get the common picture first, then 0 and
    // 1 are replaced, so 2 to 7 keep it.
    hud.comboSprites.assign(8, moves);
    hud.comboSprites[0] = engine::Sprite::find("bonus-perfect");
    hud.comboSprites[1] = engine::Sprite::find("bonus-accuracy");
    hud.streakSprites = {engine::Sprite::find("bonus-streak")};
}

static void buildGolfGame(engine::Scene& scene)
{
    scene.screen = {667, 375};
    scene.meter = 2;            // a ball
    // The f matters: 1 / 60 in whole numbers would be 0.
    scene.frameStep = 1 / 60.f; // the grass brakes frame by frame, and must do so alike for both players
    const Look& look = Look::of("golf");
    GameFrame frame(scene, look,
                    {.showsWorld = true,
                     .buildHud = buildWideHud,
                     .buildEnd = buildGolfEndDialog,
                     .summaryRows = {"Score", "Time bonus"},
                     .help = golfHelp()});
    // The eye comes before the parts of the world, since landscape, course, club and effects are
    // each built with it.
    engine::Camera& eye = addEye(frame);

    // The controller is the hub: each part built below is handed to it, and the parts are not
    // introduced to each other here.
    auto& controller = frame.system->add<GolfGameController>();
    controller.scenery = addGolfLandscape(scene, eye);
    controller.terrainSpawner = addGolfCourse(scene, eye);
    controller.ballSpawner = addGolfBalls(scene);
    controller.golfClub = addGolfClub(scene, eye);
    controller.effects = addGolfEffects(scene, eye);
    controller.killBufferMin = {30, 40};
    controller.killBufferMax = {30, 120};
    controller.audioModel = addTitleSounds(*frame.system);

    // Makes the three views for this controller and returns them. Tuning the hud and binding the
    // skip button have to wait for this call, as both work on what it returns.
    const auto views = frame.wire<GolfTimerView, ScoreSummaryView, GolfPauseAlertDialog>(controller);
    controller.golfTimerView = views.hud;
    tuneHud(views.hud);
    bindSkip(frame.end, views.end, controller);
    controller.shotMeter = addGolfShotMeter(frame.hud);
    controller.difficultyView = addGolfDifficulty(*frame.hudLayer, frame.hud, look);
    controller.pregameView = addGolfTip(*frame.hudLayer);
}

// Naming the template explicitly instantiates it in this file, which ties the builder to the name
// "GolfGame" without a call from anywhere here.
template struct engine::RegisteredScene<"GolfGame", buildGolfGame>;
