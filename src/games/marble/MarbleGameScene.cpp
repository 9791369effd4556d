// The game scene: table, track, hole and cannon, all below an area whose marbles are 50 wide.
#include "core/helpers/BezierSpline.hpp"
#include "engine/scene/Time.hpp"
#include "frame/GameFrame.hpp"
#include "games/marble/MarbleHelp.hpp"
#include "games/marble/board/Cannon.hpp"
#include "games/marble/board/MarbleAudioModel.hpp"
#include "games/marble/board/MarbleDebugView.hpp"
#include "games/marble/board/MarbleElement.hpp"
#include "games/marble/board/MarbleFace.hpp"
#include "games/marble/board/MarbleFx.hpp"
#include "games/marble/board/MarbleSpawner.hpp"
#include "games/marble/board/MovePath.hpp"
#include "games/marble/board/ShootBehavior.hpp"
#include "games/marble/board/SpacerElement.hpp"
#include "games/marble/round/MarbleGameController.hpp"
#include "games/marble/round/MarbleScoreSummaryView.hpp"
#include "games/marble/round/MarbleTimerView.hpp"
#include "presentation/kit/Effects.hpp"
#include "presentation/kit/JoinBursts.hpp"

using namespace engine;

namespace {

// Whatever hangs below the play area is measured in the area's units; a place taken from the track
// for use outside that scale has to be multiplied by this first, as in addHole.
constexpr float areaScale = 0.54f; // a marble of 50 is 27 wide
// The inner table, its inlay and the play area share this centre, so they move together.
constexpr float areaY = -23;

// The corners of the track. It folds itself into three lanes a side, so soon there are marbles on two of them, and gaps
// to shoot through; unhindered, the first one takes three quarters of a minute to the hole. The lanes lie 56 apart, in
// the corners too.
struct Corner {
    Vec3 place;
    // The last corner has to keep 0, because a turn reads the corner after it. The first one's
    // value isn't read.
    float rounding = 0; // the turn begins so far before it, and ends so far behind
};
// Outer, middle and inner turns have radii of 157, 101 and 45, each 56 less than the one before,
// and so share a centre such as (134, 330); that keeps the lanes apart evenly through the bends.
// The roundings at both ends of a piece have to fit into its length: between (28, -487) and (28,
// -431) they take 28 + 28 = 56, which is all of it. Neighbours must differ, as the direction
// between them is normalized.
const std::vector<Corner> track = {
    {{-190, 487, 0}},      {{291, 487, 0}, 157},   {{291, -487, 0}, 157}, {{28, -487, 0}, 28},  {{28, -431, 0}, 28},
    {{235, -431, 0}, 101}, {{235, 431, 0}, 101},   {{28, 431, 0}, 28},    {{28, 375, 0}, 28},   {{179, 375, 0}, 45},
    {{179, -375, 0}, 45},  {{-179, -375, 0}, 45},  {{-179, 375, 0}, 45},  {{-28, 375, 0}, 28},  {{-28, 431, 0}, 28},
    {{-235, 431, 0}, 101}, {{-235, -431, 0}, 101}, {{-28, -431, 0}, 28},  {{-28, -487, 0}, 28}, {{-291, -487, 0}, 157},
    {{-291, 406, 0}, 20},  {{-273, 466, 0}}};

// Joints and handles of its curves: a straight piece and a turn for each corner.
std::vector<Vec3> trackPoints()
{
    // One start, then three points for each curve: 21 straight pieces and 20 turns make 1 + 3 * 41
    // = 124 points.
    std::vector<Vec3> points{track.front().place};
    const auto addCurve = [&](Vec3 corner, Vec3 end) {
        constexpr float handle = 0.552f; // a quarter circle's
        // Both handles lean towards the corner: from (134, 487) to (291, 330) around (291, 487)
        // they are about (220.7, 487) and (291, 416.7).
        points.insert(points.end(), {blend(points.back(), corner, handle), blend(end, corner, handle), end});
    };
    for (std::size_t i = 1; i < track.size(); i++) {
        const auto& [corner, rounding] = track[i];
        // Where the straight piece ends and the turn begins: 157 before the corner (291, 487) is
        // (134, 487).
        const Vec3 turn = corner - normalized(corner - track[i - 1].place) * rounding;
        // With the midpoint as its corner both handles lie on the line itself, so this curve is
        // straight.
        addCurve((points.back() + turn) / 2.f, turn);
        if (rounding > 0) addCurve(corner, corner + normalized(track[i + 1].place - corner) * rounding);
    }
    return points;
}

// ---- templates

MarbleElement& addMarbleTemplate(Scene& scene, float size)
{
    SceneObject& object = scene.addRectTemplate("Marble", Vec2(size));
    auto& element = object.add<MarbleElement>();
    MarbleParts parts = addMarbleFace(object, {0, 0}, size, MarbleColor::yellow);
    element.body = parts.object->add<CanvasGroup>();
    // Taps on a marble go through to what lies below it, such as the play area.
    element.body->blocksInput = false;
    element.marbleImage = parts.ball;
    element.swirl = parts.swirl->transform();
    element.face = parts.face;
    auto& shot = object.add<ShootBehavior>();
    // Marble and shot point at each other, so either component can reach the other.
    shot.marble = element;
    element.shootBehavior = shot;
    auto& trail = object.add<TrailRenderer>();
    trail.fadeTime = 0.2f;
    trail.startWidth = 14;
    trail.order = 1;
    // Both switches are off in the template, so it draws no trail until something turns them on.
    trail.isEmitting = false;
    trail.setEnabled(false);
    shot.trail = trail;
    return element;
}

SpacerElement& addSpacerTemplate(Scene& scene)
{
    SceneObject& object = scene.addRectTemplate("Spacer");
    auto& spacer = object.add<SpacerElement>();
    spacer.spline = object.add<BezierSpline>();
    return spacer;
}

struct FxPicture {
    std::string_view picture;
    Color color;
    std::vector<float> widths;
    bool stays = false;
};
SceneObject& addFxTemplate(Scene& scene, std::string name, float time, std::initializer_list<FxPicture> pictures)
{
    SceneObject& object = scene.addRectTemplate(std::move(name));
    auto& view = object.add<FxView>();
    view.time = time;
    // The pictures are added in the order of the list, so a later one lies over an earlier one: in
    // Meeting the glint comes over the ring.
    for (const FxPicture& each : pictures)
        view.parts.push_back({addPicture(object, each.picture, {0, 0, 10, 10}, each.color), each.widths, each.stays});
    return object;
}

SceneObject& addBrokenChainTemplate(Scene& scene, const Look& look)
{
    SceneObject& object = scene.addRectTemplate("ChainBroken");
    object.add<CanvasGroup>().blocksInput = false;
    addPicture(object, "marble/chain-broken", {0, 0, 72});
    addText(object, "Chain broken", {0, -34}, {.color = look.theme.secondText, .rim = 2, .rimColor = look.theme.rim});
    return object;
}

// ---- the board

MovePath& addTrack(SceneObject& area)
{
    SceneObject& object = addLayer(area, "Track");
    auto& spline = object.add<BezierSpline>();
    spline.samplesPerCurve = 24; // with more of them the track's own ribbon would lose its soft edges
    // The spline needs its points, and the path its spline, before the loop below has the path
    // draw ribbons along it.
    spline.SetPath(trackPoints());
    auto& path = object.add<MovePath>();
    path.spline = spline;
    path.restitution = 5;
    // Ribbons wider than the 56 between lanes also get two patches. Their heights lie midway
    // between two lanes: 403 between 375 and 431, -459 between -487 and -431. The width of 268
    // reaches from -134 to 134, where the outer turns begin. A ribbon 60 wide gets a patch 117.5
    // high: its own width, the 56 between the lanes and a little over.
    for (const GrooveRibbon& ribbon : grooveRibbons) {
        // The ribbon's offset is meant in units outside the area, so the scale is divided out: 2
        // becomes 3.7 here and is 2 again once scaled.
        SceneObject& layer = addBox(object, "Ribbon", {0, ribbon.y / areaScale, 1, 1});
        auto& mesh = layer.add<MeshGraphic>();
        mesh.takesHits = false;
        mesh.color = ribbon.color;
        // The last ribbon is told by its address, so the loop has to go by reference; with a copy
        // no ribbon would match. Only that one is left for the path to fill, so the order of
        // grooveRibbons matters.
        if (&ribbon == std::end(grooveRibbons) - 1)
            path.canvasMesh = mesh; // which the track draws
        else
            path.drawRibbon(mesh.mesh, ribbon.width, true);
        // Where the lanes turn back in the middle they share one wide groove: no table shows between the turns.
        if (ribbon.width > 56)
            for (float y : {403.f, -459.f}) addPicture(layer, "white", {0, y, 268, ribbon.width + 57.5f}, ribbon.color);
    }
    return path;
}

// The hole's light pulses as soon as the first marble is near, and rings leave it.
class HoleDanger : public Component {
public:
    Ref<MovePath> path;
    Ref<Image> light, ring;

protected:
    void update() override
    {
        constexpr float nearPart = 0.8f, pulse = 0.6f, calm = 0.4f, bright = 0.9f, from = 50, to = 94;
        const auto& blocks = path->marbleBlocks;
        // The last marble of the last block counts as the foremost. The two checks come first,
        // since neither an empty list nor an empty block has a last entry to ask for.
        const bool isNear =
            !blocks.empty() && !blocks.back()->isEmpty() && blocks.back()->GetLastElement()->pathPosition > nearPart;
        // Goes from 0 to 1 and back every 0.6 seconds: 0 at the start, 1 after 0.3.
        const float beat = 0.5f - 0.5f * std::cos(Time::scene() * 2 * pi / pulse);
        light->color.a = isNear ? blend(calm, bright, beat) : calm;
        // A ring sets out each second and grows even while it can't be seen; after a quarter it is
        // 61 wide with an alpha of 0.75. Only the alpha depends on isNear, so at the first sign of
        // danger the ring may show halfway through its growth.
        const float gone = std::fmod(Time::scene(), 1.f);
        ring->rect().setSize(Vec2(blend(from, to, gone)));
        ring->color.a = isNear ? 1 - gone : 0;
    }
};

void addHole(SceneObject& fit, MovePath& path)
{
    // The layer given here undoes the area's scale, so the sizes below are plain ones, but the end
    // of the track has to be scaled by hand: (-273, 466) becomes about (-147.4, 251.6).
    const Vec3 end = track.back().place * areaScale;
    SceneObject& hole = addBox(fit, "Hole", {end.x, end.y, 102, 102});
    auto& danger = hole.add<HoleDanger>();
    danger.path = path;
    // Starts with the same alpha as the calm light in HoleDanger, so the first update makes no
    // jump.
    danger.light = addPicture(hole, "fx-disc", {0, 0, 102, 102}, Colors::coralRamp.light.withAlpha(.4f));
    danger.ring = addPicture(hole, "fx-ring", {0, 0, 50, 50}, Colors::coralRamp.light.withAlpha(0));
    addPicture(hole, "marble/hole", {0, 0, 60});
}

Cannon& addCannon(SceneObject& area)
{
    SceneObject& object = addBox(area, "Cannon", {0, 0, 120, 120});
    object.add<Image>().color.a = 0; // takes the taps
    auto& cannon = object.add<Cannon>();
    // In the area's units: 157.5 by 185.6 comes out at about 85 by 100 on the table.
    SceneObject& face = addPicture(object, "marble/cannon", {0, 0, 157.5f, 185.6f}).object();
    cannon.face = face.transform();
    // The slot hangs on the cannon's box and not on its face, so what moves or turns the face
    // alone leaves it in place.
    cannon.nextMarbleSlot = addBox(object, "Slot", {0, -47, 1, 1}).transform();
    cannon.nextMarbleScale = 0.52f;
    cannon.shotSpeed = 1600;
    return cannon;
}

void addTable(SceneObject& fit, const Look& look)
{
    addPicture(fit, "board", {0, -27.5f, 374, 594}, look.accent.base);
    // Slightly larger than the play area, which comes to about 347.8 by 560 once scaled, so a
    // narrow edge of it stays around the area.
    addPicture(fit, "box", {0, areaY, 350, 562}, 0x5A2F69_rgb, 1.4f);
    addPicture(fit, "fx-disc", {0, -17, 330, 460}, Color(0xFFB98A_rgb).withAlpha(.16f));
    addPicture(fit, "marble/inlay", {0, areaY, 156});
}

MarbleSpawner& addSpawner(Scene& scene, SceneObject& area)
{
    SceneObject& marbles = addLayer(area, "Marbles");
    // This layer lies over the area and the cannon, whose images take the taps, so it has to let
    // them through.
    marbles.add<CanvasGroup>().blocksInput = false;
    auto& spawner = marbles.add<MarbleSpawner>();
    spawner.poolTransform = marbles.transform();
    // The template takes its size from the spawner, so a change of marbleSize there reaches the
    // picture as well.
    spawner.marbleElementTemplate = addMarbleTemplate(scene, float(spawner.marbleSize));
    spawner.spacerElementTemplate = addSpacerTemplate(scene);
    spawner.namedColors = marbleColors();
    spawner.poolSizeMarbles = 150; // as many as fit on the track
    return spawner;
}

void addEffects(Scene& scene, SceneObject& fit)
{
    // Hangs below the fitted group and not the scaled area, so the widths are in units in which a
    // marble is 27 wide: 60 for a ring is a little over two marbles.
    SceneObject& layer = addLayer(fit, "Fx");
    layer.setActive(false); // until its templates are known
    auto& fx = layer.add<MarbleFx>();
    fx.animationParent = layer.transform();
    fx.pathBonusFxTemplate = addFxTemplate(scene, "PathStar", 0.26f,
                                           {{"fx-disc", Colors::sunRamp.light, {40, 110}},
                                            {"fx-ring", Paint::gold, {20, 70}},
                                            {"gem-2", {}, {1, 46, 26}, true}});
    fx.gapShotFxTemplate = addFxTemplate(scene, "GapShot", 0.4f,
                                         {{"fx-ring", Colors::aquaRamp.light, {30, 66}},
                                          {"fx-ring", Colors::aquaRamp.glow, {20, 44}},
                                          {"fx-glint", {}, {10, 40, 30}}});
    fx.meetFxTemplate = addFxTemplate(scene, "Meeting", 0.3f,
                                      {{"fx-ring", Colors::coralRamp.light, {20, 60}}, {"fx-glint", {}, {10, 46, 30}}});
    fx.glowFxTemplate = addFxTemplate(scene, "Glow", 0.3f, {{"fx-disc", {}, {40, 60}}});
    layer.setActive(true);
}

// ---- HUD, summary, sounds

void fillHud(MarbleTimerView& hud, const GameFrame& frame)
{
    hud.chainBrokenTemplate = addBrokenChainTemplate(frame.scene, frame.look);
    // This scales the value already there, so a second call on the same HUD would shrink the move
    // again.
    hud.bonusMove *= areaScale;
    hud.poolSizeScoreAdd = 16;
    hud.scoreScaleMin = 0.4f, hud.scoreScaleMax = 0.8f;
    hud.comboTextStrings = {"Nice!", "Great!", "Super!", "Awesome!", "Amazing!", "Fantastic!", "Unreal!", "Legendary!"};
    hud.comboTextColors = {0xFFE070_rgb, 0xFFB65A_rgb, 0xFF9AC4_rgb, 0xFF7F63_rgb, 0xD783D0_rgb,
                           0xB28FF8_rgb, 0x86DD6E_rgb, 0xFFD166_rgb, 0xFFB65A_rgb};
    // Nine colors are listed. This fills places 9 to 23 with the same gold, and the push below
    // then puts a color of its own at 24, so the two steps can't change places.
    hud.comboTextColors.resize(24, 0xFFD166_rgb);
    hud.comboTextColors.push_back(0x7FE3F2_rgb);
}

SummaryPlaces summaryPlaces()
{
    // What isn't set below keeps the default of SummaryPlaces.
    SummaryPlaces places;
    places.emblem = 250, places.ribbon = 194;
    places.panel = -35, places.panelHeight = 476;
    places.rows = {35, 8};
    places.plate = -60, places.plateHeight = 96;
    places.today = -129, places.allTime = -160;
    places.buttons = -217;
    return places;
}

void fillSummary(MarbleScoreSummaryView& view, const GameFrame& frame)
{
    view.statsWindow = addLayer(*frame.summary.panel, "Stats");
    view.statsWindow->add<CanvasGroup>();
    float x = -117;
    // Each call takes the column at x and moves x on by 78, so the order of the calls is the order
    // on screen: -117, -39, 39 and 117, even about the middle. The row goes back through the
    // reference, its number label as the result.
    const auto addStat = [&](const char* picture, const char* name, Color color, Ref<SceneObject>& row) {
        row = addBox(*view.statsWindow, name, {x, 0});
        x += 78;
        // With a group for each column, one can be faded without the others.
        row->add<CanvasGroup>();
        addPicture(*row, picture, {0, 115, 72});
        Label& value = addText(*row, "0", {0, 93, 52}, {.size = 14, .color = color});
        addText(*row, name, {0, 66, 76}, {.size = Type::note, .color = frame.look.theme.secondText, .font = "Medium"});
        return Ref(value);
    };
    view.chainScoreLabel = addStat("bonus-streak", "Chains", Colors::coralRamp.ink, view.statParentChain);
    view.comboScoreLabel = addStat("bonus-combo", "Combos", Colors::violetRamp.ink, view.statParentCombo);
    view.gapScoreLabel = addStat("bonus-accuracy", "Gap shots", Colors::pinkRamp.ink, view.statParentGap);
    view.pathScoreLabel = addStat("bonus-clear", "Path", Colors::tealRamp.ink, view.statParentPath);
}

MarbleAudioModel& addTitleSounds(SceneObject& system)
{
    SceneObject& object = system.add("TitleSounds");
    auto& sounds = object.add<MarbleAudioModel>();
    sounds.buttonTapped = addSound(object, "tap");
    sounds.checkMoved = {addSound(object, "shot")};
    sounds.cpuCheckPlaced = addSounds(object, "checker");
    sounds.captureStreak = addSounds(object, "streak");
    sounds.goalOpen = addSound(object, "magic");
    sounds.streakBroken = addSound(object, "streak-lost");
    sounds.timesUp = addSound(object, "time-up");
    sounds.gameDoneComplete = addSound(object, "complete");
    sounds.swapMarbles = addSound(object, "load");
    sounds.fellIntoHole = addSound(object, "hole");
    sounds.pathStars = addSounds(object, "bonus");
    return sounds;
}

void buildMarbleGame(Scene& scene)
{
    scene.frameStep = 1 / 60.f;
    GameFrame frame(scene, {.hasEndRound = false,
                            .summaryRows = {"Marbles", "Bonuses"},
                            .summaryPlaces = summaryPlaces(),
                            .ends = {.noMoves = "Down the Hole"},
                            .help = marbleHelp()});
    SceneObject& fit = addMiddleGroup(*frame.board, "Fit", 267.5f, -322.5f, 66, 11);
    // What is added later lies over what came before, so the order of these calls builds the scene
    // from the table up: track, hole, cannon, marbles, gate, then effects and bursts.
    addTable(fit, frame.look);

    SceneObject& area = addBox(fit, "PlayArea", {0, areaY, 644, 1037});
    area.transform().setLocalScale(areaScale);
    area.add<Image>().color.a = 0; // takes the taps
    auto& controller = area.add<MarbleGameController>();
    MovePath& path = addTrack(area);
    controller.movePaths.emplace_back(path);
    SceneObject& holeLayer = addLayer(area, "HoleLayer");
    // Cancels the area's scale, as 0.54 * (1 / 0.54) = 1, while the hole keeps its place in the
    // area's order, above the track and below the marbles.
    holeLayer.transform().setLocalScale(1 / areaScale);
    addHole(holeLayer, path);
    controller.cannon = addCannon(area);
    addSpawner(scene, area);
    const Vec3 start = track.front().place;
    // Added after the marbles, so the gate covers the start of the track and they come out from
    // under it.
    addPicture(addLayer(area, "GateLayer"), "marble/gate", {start.x + 34, start.y - 1.5f, 137});
    addLayer(area, "Debug").add<MarbleDebugView>().takesHits = false;
    addEffects(scene, fit);
    controller.bursts = addJoinBursts(scene, addLayer(fit, "Bursts"));
    SceneObject& confetti = addConfetti(*frame.fxLayer);
    // Off at first; the controller gets it below and can turn it on.
    confetti.setActive(false);
    controller.confetti = confetti;

    // The controller has its track, cannon, bursts and confetti by now. The two views that come
    // back are needed by the fill steps below.
    const auto views = frame.wire<MarbleTimerView, MarbleScoreSummaryView>(controller);
    views.hud.board = fit.transform();
    fillHud(views.hud, frame);
    fillSummary(views.summary, frame);
    // One model serves both, so the cannon and the round share the same sounds.
    controller.audioModel = controller.cannon->audioModel = addTitleSounds(*frame.system);
    addSceneMusic(*frame.system, {"marble"});
}

} // namespace

// The scene's name is part of the type. This instantiation ties it to the builder, which nothing
// else here calls, so without it the scene would not be registered from this code.
template struct engine::RegisteredScene<"MarbleGame", buildMarbleGame>;
