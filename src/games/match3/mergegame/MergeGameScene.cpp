// The game scene of Merge Game.
#include "engine/draw/Particles.hpp"
#include "engine/scene/Screen.hpp"
#include "frame/GameFrame.hpp"
#include "games/match3/MatchScene.hpp"
#include "games/match3/goals/MatchGoalView.hpp"
#include "games/match3/mergegame/ComboBonusScoreView.hpp"
#include "games/match3/mergegame/MergeGameController.hpp"
#include "games/match3/mergegame/MergeHelp.hpp"
#include "games/match3/mergegame/MergeScoreSummaryView.hpp"
#include "games/match3/mergegame/MultiplierStar.hpp"
#include "games/match3/mergegame/StarProgressBarView.hpp"
#include "games/match3/round/MatchTimerView.hpp"
#include "presentation/kit/Effects.hpp"

using namespace engine;

namespace {

// ---- the star bar

// Where the bar's own places are counted from.
void anchorToCorner(RectTransform& rect, Vec2 pivot)
{
    // With both anchors at zero, places set later count from the parent's lower left corner. The
    // pivot picks the point that lands there: fills pass their own lower left corner, so a wider
    // fill grows to the right, while stars and sparkle pass their middle.
    rect.setAnchors({0, 0}, {0, 0});
    rect.setPivot(pivot);
    rect.setAnchoredPosition({0, 0});
}

Image& addFill(SceneObject& bar, const char* name, Color color, float height, float alpha)
{
    SceneObject& layer = addLayer(bar, name);
    layer.add<CanvasGroup>().alpha = alpha;
    Image& fill = addPicture(layer, "bar-fill", {0, 0, 1, height}, color, 1.2f);
    anchorToCorner(fill.rect(), {0, 0});
    return fill;
}

Particles& addSparks(SceneObject& parent, int burst)
{
    auto& sparks = addBox(parent, "Sparks", {}).add<Particles>();
    sparks.sprite = Sprite::find("fx-spark");
    sparks.startColor = Colors::sunRamp.light;
    sparks.burst = burst;
    sparks.most = 40;
    // A burst goes off at once and needs no duration. Burst 0 gets a second of emission for the
    // caller to loop: at 30 sparks a second and at most 0.6 seconds of life, about 18 are alive,
    // well under the cap of 40.
    sparks.duration = burst ? 0 : 1;
    sparks.speed = {60, 150}, sparks.drag = 3;
    sparks.lifetime = {0.3f, 0.6f};
    sparks.size = {5, 9};
    sparks.fliesHeadFirst = true;
    return sparks;
}

// Dark, then it rocks when it will be reached, then it is lit.
Animator& addBarStar(SceneObject& bar, int multiplier)
{
    constexpr float size = 42, rockTime = 0.5f, lightTime = 0.35f;
    const MultiplierStar star = addMultiplierStar(bar, multiplier, {0, 0, size, size}, Type::note);
    anchorToCorner(star.object.rect(), {0.5f, 0.5f});
    // The sparks hang below the lit part and are switched on with it, so their burst marks the
    // moment of lighting.
    addSparks(star.lit, 8);
    const Ref<Transform> node = star.object.transform();
    // A constant angle of 0. Lit runs it too, since a star can leave Reached in the middle of a
    // swing and would otherwise stay tilted.
    const Animator::Track upright{{{0, 0}, {1, 0}}, [node](float angle) { node->setLocalAngles({0, 0, angle}); }};
    const Animator::Track rocking{
        Curve::smooth({{0, 0}, {0.08f, 14}, {0.2f, -11}, {0.32f, 7}, {0.42f, -4}, {rockTime, 0}}), upright.set};
    const auto light = [lit = Ref(star.lit)](float on) {
        if (lit->isActive() != (on > 0)) lit->setActive(on > 0);
    };
    const Animator::Track swelling{Curve::smooth({{0, 1.4f}, {0.2f, 0.94f}, {lightTime, 1}}),
                                   [node](float scale) { node->setLocalScale(scale); }};
    auto& animator = star.object.add<Animator>();
    // Off sets angle, light and scale, so it restores whatever the other states have touched.
    // Reached moves the angle alone and leaves the star dark.
    animator.states = {
        {.name = "Off", .tracks = {upright, {{{0, 0}, {1, 0}}, light}, {{{0, 1}, {1, 1}}, swelling.set}}},
        {.name = "Reached", .length = rockTime, .tracks = {rocking}},
        {.name = "Lit", .length = lightTime, .tracks = {upright, {{{0, 1}, {1, 1}}, light}, swelling}}};
    // Rocking starts from Off alone, so a lit star does not rock again. Lighting names no source
    // state, so a star can be lit without having rocked first.
    animator.transitions = {{"Off", "ActivateTrigger", "Reached"}, {"", "CollectTrigger", "Lit"}};
    return animator;
}

StarProgressBarView& addStarBar(GameFrame& frame)
{
    constexpr float width = 311, height = 17, top = -155, sparkleWidth = 25;
    SceneObject& object = popIn(addBox(*frame.hudLayer, "StarBar", {0, top, width, height, From::Top}), 2);
    addPicture(object, "bar-track", {0, 0, width + 8, height + 7}, {}, 1.2f);
    auto& bar = object.add<StarProgressBarView>();
    // Later children are drawn over earlier ones, so the pale target goes in first and shows where
    // it reaches beyond the solid fill. Sparkle and stars come after both.
    bar.TargetBarFillImage = addFill(object, "Target", 0xFFE0A8_rgb, height, 0.7f);
    bar.TargetBarFill = bar.TargetBarFillImage->rect();
    bar.BarFill = addFill(object, "Fill", Colors::sunRamp.base, height, 1).rect();
    bar.SparkleImage = addPicture(object, "fx-glint", {0, 0, sparkleWidth, sparkleWidth});
    anchorToCorner(bar.SparkleImage->rect(), {0.5f, 0.5f});
    Particles& sparks = addSparks(bar.SparkleImage->object(), 0);
    sparks.isLooping = true;
    sparks.rate = 30;
    bar.SparkleSystem = sparks;
    // The star at index i stands for multiplier i + 2, in the order of starMultipliers in the
    // session. StarOffsets takes its size from this list and so has to come after it.
    for (const int multiplier : {2, 3, 4}) bar.Stars.emplace_back(addBarStar(object, multiplier));
    bar.BarCurve = {{0, 0.56f}, {1, 0.56f}};
    bar.StarOffsets.resize(bar.Stars.size());
    return bar;
}

// ---- the combo

ComboBonusScoreView& addCombo(GameFrame& frame, MatchAudioModel& sounds)
{
    constexpr float hudHeight = 170, grownHeight = 200;
    SceneObject& object = addBox(*frame.fxLayer, "Combo", {0, 0, 159, 150});
    object.transform().setSiblingIndex(0); // below points and banners
    auto& view = object.add<ComboBonusScoreView>();
    // The highest middle, counted from the middle of the layer, at which the combo still clears
    // the HUD when grown to 200. On a layer 1334 high that is 667 - 170 - 100 = 397.
    view.highest = frame.fxLayer->rect().height() / 2 - hudHeight - grownHeight / 2;
    view.audioModel = sounds;
    object.add<CanvasGroup>().blocksInput = false;
    view.ComboBannerImage = addPicture(object, "mergegame/combo", {0, 4, 148});
    view.FlavorLabel = addText(object, "", {-8, 14, 140}, {.size = 48, .rim = 3.6f, .rimColor = 0x2A0B22_rgb});
    addText(object, "COMBO", {0, -18, 100}, {.size = Type::caption}).letterSpacing = 0.08f;
    SceneObject& plate = addPicture(object, "chip", {0, -47, 82, 42}, 0x4A1838_rgb).object();
    view.pointsPlate = plate;
    view.PointsLabel = addText(plate, "", {0, 2, 74}, {.size = Type::primary});
    const Sounds streaks = addSounds(sounds.object(), "streak");
    // The first tier starts at a single block and has no sound. The other starts repeat
    // comboLengths in the session, and their colors recur in drawCombos of the score guide, so the
    // three places change together.
    const std::pair<int, const Colors::Ramp*> tiers[] = {{1, &Colors::steelRamp},
                                                         {5, &Colors::tealRamp},
                                                         {10, &Colors::orangeRamp},
                                                         {15, &Colors::pinkRamp},
                                                         {20, &Colors::violetRamp}};
    for (std::size_t i = 0; i < std::size(tiers); i++)
        view.tiers.push_back({tiers[i].first, tiers[i].second->base, Colors::white(), i ? streaks.at(i) : Sound()});
    return view;
}

// The points of taps that collect several blocks: many at a time, so without a burst of their own.
SceneObject& addPointsTemplate(GameFrame& frame)
{
    SceneObject& object = frame.scene.addRectTemplate("ComboPoints", {160, 50});
    object.add<CanvasGroup>().blocksInput = false;
    addText(object, "+500", {0, 0, 160}, {.size = 36, .rim = 3.6f, .rimColor = 0x2A0B22_rgb});
    return object;
}

// ---- results

// Glad or worried; the host hops once when it is glad.
Animator& addMoods(Image& host)
{
    constexpr float time = 0.6f, hop = 14;
    const Ref<Transform> node = host.transform();
    // Read once, here; the moods then set the position from it while they run. Put the host where
    // it belongs before this call, or a mood moves it back.
    const Vec3 rest = node->localPosition();
    const auto mood = [&](const char* name, const char* picture, float height) {
        const auto* sprite = Sprite::find(std::string("match3/host-") + picture);
        // The hop peaks at 0.15 seconds and again, half as high, at 0.45: 14 and then 7 for Happy.
        // Worried passes height 0, so its track keeps the host at rest and serves to swap the
        // picture.
        return Animator::State{
            .name = name,
            .length = time,
            .tracks = {{Curve::smooth({{0, 0}, {0.15f, height}, {0.3f, 0}, {0.45f, height / 2}, {time, 0}}),
                        [image = Ref(host), node, rest, sprite](float y) {
                            image->sprite = sprite;
                            node->setLocalPosition(rest + Vec3(0, y, 0));
                        }}}};
    };
    auto& animator = host.object().add<Animator>();
    animator.states = {mood("Worried", "worried", 0), mood("Happy", "happy", hop)};
    animator.transitions = {{"", "TriggerHappy", "Happy"}, {"", "TriggerSad", "Worried"}};
    return animator;
}

Label& addDetail(SceneObject& panel, const Look& look)
{
    return addText(panel, "", {0, 0, 60},
                   {.size = Type::note, .color = look.theme.highlight, .align = Label::Align::Left});
}

void fillSummary(GameFrame& frame, MergeScoreSummaryView& view)
{
    SummaryParts& parts = frame.summary;
    constexpr Place stars[] = {{-66, 143, 52, 52}, {0, 149, 66, 66}, {66, 143, 52, 52}};
    for (int i = 0; i < 3; i++) {
        const MultiplierStar star =
            addMultiplierStar(*parts.panel, i + 2, stars[i], i == 1 ? Type::primary : Type::label);
        star.object.add<CanvasGroup>();
        view.stars.emplace_back(star.object);
        view.litStars.emplace_back(star.lit);
    }
    // The stages row carries the star bonus, the first further row the time bonus. front() needs
    // that row to exist, which is why buildMergeGame names three summary rows.
    view.bonusLabel = parts.stages.label, view.bonusValue = parts.stages.value;
    view.timeLabel = parts.more.front().label, view.timeValue = parts.more.front().value;
    view.starsDetail = addDetail(*parts.panel, frame.look);
    view.timeDetail = addDetail(*parts.panel, frame.look);
    view.moreRows = {{view.bonusLabel, view.bonusValue}, {view.starsDetail, view.timeDetail}};
    parts.emblem->rect().setSize({118, 106});
    view.dialogAnimator = addMoods(*parts.emblem);
    view.addRatings(parts, frame.look);
}

// ---- the round

// The same place behind the board and all pages.
void addGround(GameFrame& frame, MergeGameController& controller)
{
    // One view holds the pictures of all three screens, so a change of ground can reach them
    // together. The help and the score guide must exist by now; they come from the pages passed to
    // the frame.
    auto& ground = frame.system->add<MergeBackgroundView>();
    for (SceneObject* screen : {frame.board->parent()->parent(), &frame.help->object(), &frame.scoreGuide->object()})
        ground.background.emplace_back(addGroundPicture(*screen, "mergegame/ground-1"));
    ground.sprites = Sprite::series("mergegame/ground");
    controller.backgroundView = ground;
}

void wireCatalogs(MergeGameController& controller)
{
    // The controller keeps bare pointers to these catalogs, so controller.boards has to be set
    // before this runs and the catalogs must live as long as the controller uses them.
    const MatchGameBoardLayoutCatalog &all = controller.boards->catalog("All"),
                                      &easy = controller.boards->catalog("Easy");
    controller.versionedCatalogs = {{.Version = "1.0", .Easy = &easy, .All = &all}};
    controller.boardCatalog = &all;
}

void buildMergeGame(Scene& scene)
{
    constexpr float lowest = 1.6f; // height to width, with room for a button below the board
    // A screen of 750 by 1334 has a ratio of 1.78 and gets the button, with 132 units below the
    // board. At 768 by 1024 the ratio is 1.33: the button goes and the margin shrinks to 16.
    const bool isLow = Screen::size().y < lowest * Screen::size().x;
    scene.screen = {750, 1334};
    scene.frameStep = 1 / 60.f; // whether a charge meets a tile before it falls must not hang on the frame rate
    GameFrame frame(scene, {.hasEndRound = !isLow, // the pause dialog has it, too
                            .summaryRows = {"Score", "Star Bonus", "Time Bonus"},
                            .summaryPlaces = MatchSummaryView::places({100, 68, 36}, -39),
                            .ends = {.complete = "All Goals Met!"},
                            .help = mergeHelp(),
                            .scoreGuide = mergeScoreGuide()});
    // Order matters from here on. The controller has to exist before views are wired to it, and
    // the steps after buildMatchRound reach through gameGrid, goalView, boards and audioModel,
    // which must be set by then.
    auto& controller = frame.system->add<MergeGameController>();
    const auto views = frame.wire<MatchTimerView, MergeScoreSummaryView>(controller);
    buildMatchRound(frame, controller,
                    {.art = {.basics = "mergegame/block-",
                             .showsSigns = true,
                             .atoms = "mergegame/atom-",
                             .collapseTimeScalar = 0.5f},
                     .above = 332,
                     .below = isLow ? 16.f : 132.f,
                     .music = "mergegame",
                     .showsMoves = false});
    // Goes with rowsToFall in the session, which counts the rows a digger falls as steps of the
    // goal. Changing one without the other would make the step total differ from what is scored.
    controller.gameGrid->onlyScoreDiggersAsTheyFall = true;
    controller.goalView->fewMoves = -1; // running out of them costs nothing
    controller.goalView->parentMoves->add<CanvasGroup>();
    wireCatalogs(controller);

    controller.starProgressBar = addStarBar(frame);
    controller.starProgressBar->AudioModel = controller.audioModel;
    // Boards of three, four and five colors share the same star places. The help draws its bar
    // from the same constant, so picture and game agree.
    for (auto* positions : {&controller.FiveColorBoardStarPositions, &controller.FourColorBoardStarPositions,
                            &controller.ThreeColorBoardStarPositions})
        positions->assign(multiplierStarPlaces.begin(), multiplierStarPlaces.end());
    controller.PowerupBarCurve = Curve::smooth({{0, 1}, {1, 1.5f}});
    controller.comboBonusScoreView = addCombo(frame, *controller.audioModel);
    controller.comboBonusScoreView->points = views.hud.fxParentCombo;
    views.hud.scoreAddComboTemplate = addPointsTemplate(frame);
    views.hud.clockAnimOffsetY = 0.5f;    // from the top of any screen:
    views.hud.clockAnimOffsetYPos = -175; // just below the star bar
    controller.mergeSummaryView = views.summary;
    fillSummary(frame, views.summary);
    addGround(frame, controller);
}

} // namespace

// The builder has internal linkage, so this explicit instantiation is what makes it reachable,
// under the name MergeGame.
template struct engine::RegisteredScene<"MergeGame", buildMergeGame>;
