/*
 * Builds what a Match round needs inside a ready game frame: the board with its layers and tile
 * spawner, the sounds, the HUD, the goals and the cards before the round. buildMatchRound makes
 * the MatchBoards first, since board, sounds and cards share them, and stores the finished pieces
 * in the controller. The rows passed in tell how much room to leave above and below the board.
 * addMatchGround stands apart and lays a picture behind the help and play screens.
 */
#include "games/match3/MatchScene.hpp"
#include "engine/sound/Audio.hpp"
#include "engine/ui/Layout.hpp"
#include "games/match3/goals/MatchGoalPanel.hpp"
#include "games/match3/goals/MatchGoalView.hpp"
#include "games/match3/pregame/MatchPregameCards.hpp"
#include "games/match3/pregame/MatchPregameGoalView.hpp"
#include "games/match3/round/MatchHost.hpp"
#include "games/match3/round/MatchHud.hpp"
#include "games/match3/round/MatchTimerView.hpp"
#include "presentation/motion/CanvasMesh.hpp"
#include "presentation/motion/ScreenShakeUI.hpp"
#include "presentation/motion/TendrilView.hpp"
#include <array>
#include <fmt/format.h>

using namespace engine;

namespace {

// ---- the board

void tune(MatchGameGrid& grid)
{
    grid.gapSz = 2;
    grid.doubleTapTimeMax = 0.4f;
    grid.hintShowDelay = 6; // for who is stuck: to find the move is the game
    grid.hintShowDuration = 2;
    // Both delayed gravities are a tenth of their full ones; change them in pairs to keep that
    // ratio.
    grid.tileGravity = 3600, grid.tileGravityDelayed = 360;
    grid.tileCascadeGravity = 4200, grid.tileCascadeGravityDelayed = 420;
    grid.tileStartOffset = 900;
    grid.tileBounceDampConst = 180; // should they bounce: with so much gravity the last hops need it
    grid.landAnimSpeedMinMax = {600, 2400};
    grid.landAnimTimeMinMax = {0.12f, 0.22f};
    // Width peaks where height is at its lowest, which squashes the tile; both curves end on the
    // 0.33 they start from, so it comes to rest without a jump.
    grid.landAnimWidthCurve = Curve::smooth({{0, 0.33f}, {0.25f, 1}, {0.65f, 0.2f}, {1, 0.33f}});
    grid.landAnimHeightCurve = Curve::smooth({{0, 0.33f}, {0.25f, 0}, {0.65f, 0.6f}, {1, 0.33f}});
    grid.lockedTransAnimInTime = 0.25f, grid.lockedTransInMode = Anims::Modes::Spring;
    grid.lockedTransAnimOutTime = 0.2f, grid.lockedTransOutMode = Anims::Modes::EaseIn;
}

void addBackground(MatchGameGrid& grid, SceneObject& layer, Color color)
{
    // That is 12 times 12; a larger board would need a larger number here, as the cells are made
    // in advance.
    constexpr int mostCells = 144; // 10 columns and rows with the ring around them
    constexpr float cellSize = 96;
    grid.background = layer.transform();
    // The size comes from the columns alone: 8 columns give 768.
    grid.backgroundSz = Vec2(cellSize * float(grid.cols));
    grid.backgroundImages = {Sprite::find("match3/cell-1"), Sprite::find("match3/cell-2")};
    // Pictures are added in the order of their numbers, 00 to 45, so a place in the list equals
    // the number in the name.
    for (int i = 0; i < 46; i++) grid.borderImages.push_back(Sprite::find(fmt::format("match3/frame-{:02}", i)));
    grid.backgroundColorOdd = grid.backgroundColorEven = color;
    for (int i = 0; i < mostCells; i++)
        grid.backgroundCells.emplace_back(addPicture(layer, "match3/cell-1", {0, 0, cellSize, cellSize}, color));
}

void addTendrils(GameFrame& frame, SceneObject& layer)
{
    // The spawner gets this object as its template, so what is set on the mesh and the view here
    // is the pattern for its tendrils.
    SceneObject& object = frame.scene.addRectTemplate("Tendril", {0, 0});
    auto& mesh = object.add<CanvasMesh>();
    mesh.texture = Sprite::find("fx-tendril");
    mesh.color = Colors::violetRamp.glow;
    // Tendrils lie over the board, and touches must pass through them to the grid.
    mesh.takesHits = false;
    auto& view = object.add<TendrilView>();
    view.canvasMesh = mesh;
    // Lengths and widths are doubled together, which keeps the tendril's proportions; doubling
    // just some of them would change its shape.
    view.Amplitude *= 2, view.Wavelength *= 2, view.SegmentLength *= 2;
    view.LineWidth *= 2, view.MinLineWidth *= 2, view.LineWidthWavelength *= 2;
    view.StartRadius *= 2, view.RadiusVariation *= 2;
    // The influence is zero at both ends and full from 0.15 to 0.85, so the ends stay put while
    // the middle sways.
    view.InfluenceCurve = Curve::smooth({{0, 0}, {0.15f, 1}, {0.85f, 1}, {1, 0}});
    auto& spawner = layer.add<TendrilSpawner>();
    spawner.tendrilTemplate = object;
    spawner.poolTransform = layer.transform();
}

MatchGameGrid& addBoard(GameFrame& frame, MatchBoards& boards, const MatchSceneRows& rows)
{
    constexpr float fitWidth = 784, gridWidth = 800, more = 14; // the board's own rectangle is a little higher
    // This is the centre of the room left between the rows, measured from the middle of the board:
    // 200 below and 100 above move it up by 50.
    const float middle = (rows.below - rows.above) / 2;
    // The board's layers all hang under this one, so a shake moves them together.
    SceneObject& shaken = addLayer(*frame.board, "Round");
    const auto addRoom = [&](const char* name, float width, float margin) -> SceneObject& {
        SceneObject& room = addBox(shaken, name, {0, 0, width, 0});
        room.rect().setAnchors({0.5f, 0}, {0.5f, 1});
        // The box stretches with the height of its parent. With 200 below, 100 above and a margin
        // of 14 the offsets are 186 and -86, which is 14 more room at either end.
        room.rect().setOffsets({-width / 2, rows.below - margin}, {width / 2, margin - rows.above});
        return room;
    };
    const auto addMiddle = [&](const char* name) -> SceneObject& { return addBox(shaken, name, {0, middle}); };

    // The order of these calls is the order of drawing: background, tiles, overlays, tendrils and
    // effects, each over the one before.
    SceneObject& fit = addRoom("GridFit", fitWidth, 0);
    SceneObject& background = addMiddle("Background");
    SceneObject& tiles = addMiddle("Tiles");
    SceneObject& clip = addBox(tiles, "Clip", {0, 0, frame.scene.screen.x, 2 * frame.scene.screen.y});
    clip.add<Clip>();
    // The pool hangs inside the clip, so tiles are cut off at its edges, while overlays and
    // effects outside it are not.
    SceneObject& pool = addBox(clip, "Pool", {});
    SceneObject& overlays = addMiddle("Overlays");
    SceneObject& tendrils = addMiddle("Tendrils");
    SceneObject& effects = addMiddle("Effects");

    // Added last, the grid lies over the other layers and so gets the touches first.
    SceneObject& object = addRoom("MatchGameGrid", gridWidth, more);
    object.add<Image>().color = Colors::white(0); // takes the touches
    auto& grid = object.add<MatchGameGrid>();
    tune(grid);
    addBackground(grid, background, frame.look.accent.base);
    grid.mCam = frame.gameCamera;
    grid.gridFitParent = fit.rect();
    grid.tileClip = clip.rect();
    // The columns share one parent, the pool, but the list still needs an entry for each channel.
    grid.columnParents.assign(MatchTileSpawner::channelCount, Ref<Transform>(pool.transform()));
    grid.overlayPareny = overlays.transform();

    auto& spawner = object.add<MatchTileSpawner>();
    spawner.poolTransform = pool.transform();
    spawner.fxParent = effects.transform();
    dressTiles(frame.scene, boards, spawner, rows.art);
    addTendrils(frame, tendrils);

    auto& shake = frame.system->add("Shake").add<ScreenShakeUI>();
    shake.shakeRange = {7, 12};
    shake.shakeParents = {shaken.transform()};
    return grid;
}

// ---- sounds

MatchAudioModel& addSounds(GameFrame& frame, MatchBoards& boards, std::string_view music)
{
    SceneObject& object = frame.system->add("MatchSounds");
    auto& sounds = object.add<MatchAudioModel>();
    sounds.pitchRandomSmall = 0.01f; // the clips are in tune with the music
    // Each call adds a sound to the object. Where names are assigned in a chain below, the call
    // runs once and they share that sound.
    const auto sound = [&](std::string_view clip) { return addSound(object, clip); };
    // The name is copied into a string because a string_view can't be joined with +; music called
    // "tune" needs a clip "tune-calm" beside it.
    sounds.pregameMusic = addSound(object, std::string(music) + "-calm", true);
    sounds.music = addSound(object, music, true);
    // The calm version has to be made before this line, as the main music is set to continue it.
    sounds.music->continues = sounds.pregameMusic;
    sounds.musicCrossFade = sounds.musicFadeIn;
    sounds.buttonTapped = sound("tap");
    sounds.tileLanded = sound("land-soft-01");
    sounds.landings = engine::AudioClip::series("land-soft");
    sounds.tileSwap = sound("swap");
    sounds.tileSwapFail = sound("swap-back");
    sounds.match3 = sound("merge-01");
    sounds.match3Cascade = sound("merge-02");
    sounds.tileFill = sound("pop-01");
    sounds.powerupCreateRocket = sounds.powerupCreateBomb = sounds.powerupCreateSpin = sound("power-up");
    sounds.powerupTriggerRocket = sounds.powerupTriggerRocketDouble = sounds.powerupTriggerRocketTriple =
        sound("rocket");
    sounds.powerupTriggerSpin = sound("spinner");
    sounds.powerupTriggerBomb = sound("explode-small");
    sounds.powerupTriggerBombDouble = sound("explode-large");
    sounds.poweruStartRocketTriple = sounds.powerupStartBombDouble = sound("fuse");
    sounds.comboScoreRocketDouble = sound("streak-03");
    sounds.comboScoreRocketTriple = sound("streak-04");
    sounds.comboScoreBombDouble = sound("streak-05");
    sounds.powerupTriggerSpinRocket = sounds.powerupTriggerSpinBomb = sound("magic");
    sounds.powerupTriggerSpinSpin = sound("rainbow");
    sounds.objectiveOverlayPop = sound("pop-08");
    sounds.objectiveTileSpawned = sound("coin");
    sounds.objectiveIceCrack = sound("break-01");
    sounds.objectivePowerupDamageHit = sound("lock");
    sounds.objectiveCreeperCreep = sound("fire");
    sounds.goalAdvance = sound("score-arrive");
    sounds.goalComplete = sound("star-03");
    sounds.goalCompleteAll = sound("complete");
    sounds.moveBonus = sound("bonus-12");
    sounds.collectStar1 = sound("star-01"), sounds.collectStar2 = sound("star-02"),
    sounds.collectStar3 = sound("star-03");
    sounds.timesUp = sound("time-up");
    sounds.gameDoneTimeout = sounds.gameDoneManual = sound("round-end");
    sounds.gameDoneNoMoves = sound("out-of-moves");
    sounds.gameDoneComplete = sound("win");
    // Clip numbers run against the count: ten moves left play 01, a single one 05.
    sounds.warnMoves10 = sound("moves-left-01"), sounds.warnMoves5 = sound("moves-left-02");
    sounds.warnMoves3 = sound("moves-left-03"), sounds.warnMoves2 = sound("moves-left-04");
    sounds.warnMoves1 = sound("moves-left-05");
    // The rows of this table must have the same type, so each needs exactly two names; Fire, being
    // alone, follows after the loop.
    for (const auto& [clip, names] : {std::pair("pop-10", std::array{"Balloon", "TwinBalloons"}),
                                      std::pair("squish", std::array{"SmallTray", "LargeTray"}),
                                      std::pair("unlock", std::array{"Strongbox", "OpenBox"})})
        for (const char* name : names) sounds.tileSpecificSounds[&boards.tile(name)] = sound(clip);
    sounds.tileSpecificSounds[&boards.tile("Fire")] = sound("fire-out");
    return sounds;
}

} // namespace

Image& addGroundPicture(SceneObject& screen, std::string_view picture)
{
    SceneObject& layer = addLayer(screen, "GroundPicture");
    // Index 0 stays with the plain ground; a higher index than 1 would put the picture over other
    // parts of the screen.
    layer.transform().setSiblingIndex(1); // right over the plain one
    Image& ground = addPicture(layer, picture, {});
    auto& fitter = ground.object().add<AspectFitter>();
    // A picture of 900 by 1600 gives 0.5625; where the sprite isn't found, 1 stands in and avoids
    // reading through null.
    fitter.aspect = ground.sprite ? ground.sprite->size.x / ground.sprite->size.y : 1;
    // The picture covers its parent and may stick out: at 0.5625 on a screen of 1000 by 1600 it
    // becomes 1000 by about 1778.
    fitter.envelopes = true;
    return ground;
}

void addMatchGround(GameFrame& frame, std::string_view picture)
{
    addGroundPicture(frame.help->object(), picture);
    // The play screen is reached two levels above the board, so this depends on how the frame
    // nests them.
    addGroundPicture(*frame.board->parent()->parent(), picture);
}

void buildMatchRound(GameFrame& frame, MatchRoundController& controller, const MatchSceneRows& rows)
{
    // The controller shares ownership of the boards, which keeps the tiles alive for the sounds
    // that are looked up by their addresses.
    controller.boards = std::make_shared<MatchBoards>();
    MatchBoards& boards = *controller.boards;
    controller.gameGrid = addBoard(frame, boards, rows);
    controller.audioModel = addSounds(frame, boards, rows.music);
    // The frame's timer view must really be a MatchTimerView: the cast gives null for another
    // type, and the next line dereferences the result.
    controller.matchTimerView = Ref<MatchTimerView>(dynamic_cast<MatchTimerView*>(controller.timerView.get()));
    fillMatchHud(frame, *controller.matchTimerView);
    controller.matchTimerView->matchAudioModel = controller.audioModel;
    // The panel comes before the cards because buildGoalCards takes the goal view; the link back
    // to the cards can be set only after that.
    MatchGoalView& goals = buildGoalPanel(frame, controller);
    addHost(goals.object(), {-141, 8, 76});
    controller.goalView = goals;
    controller.pregameView = buildGoalCards(frame, boards, goals, rows.showsMoves);
    goals.pregameView = controller.pregameView;
}
