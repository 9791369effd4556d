#include "games/match3/goals/MatchGoalPanel.hpp"
#include "core/helpers/BezierSpline.hpp"
#include "core/helpers/DestroyFuse.hpp"
#include "engine/draw/Particles.hpp"
#include "games/match3/board/MatchGameFlavorView.hpp"
#include "games/match3/goals/MatchGoalView.hpp"
#include "games/match3/goals/MatchPregameGoalView.hpp"
#include "games/match3/round/MatchHost.hpp"
#include "games/match3/round/MatchLessonView.hpp"
#include "games/match3/round/MatchTimerView.hpp"
#include "games/match3/tiles/MatchTileArt.hpp"
#include "presentation/kit/BackdropBlur.hpp"
#include "presentation/kit/Effects.hpp"

using namespace engine;
using Modes = Anims::Modes;
using PowerupType = MatchShapeModel::PowerupType;

namespace {

// ---- the panel: places from its own middle

constexpr float iconY = 11, countY = -20, tickY = -18;

MatchSubgoalView& addCounter(SceneObject& panel, const Look& look, const char* name)
{
    SceneObject& object = addBox(panel, name, {0, 0, 60, 80});
    auto& counter = object.add<MatchSubgoalView>();
    counter.icon1 = addPicture(object, "gem-1", {0, iconY, 42, 42});
    counter.countLabel = addText(object, "0", {0, countY, 60},
                                 {.size = Type::primary, .color = look.theme.text, .figures = Label::Figures::Steady});
    counter.doneParent = addSeal(object, "icon-submit", {0, tickY, 26}, Colors::leafRamp.base, Colors::white());
    return counter;
}

MatchSubgoalView& addOpeningCounter(SceneObject& panel, const Look& look)
{
    MatchSubgoalView& counter = addCounter(panel, look, "OpeningCounter");
    counter.icon3 = addPicture(counter.object(), "gem-1", {15, -1, 24, 24});
    return counter;
}

MatchSubgoalView& addJoinedCounter(SceneObject& panel, const Look& look)
{
    MatchSubgoalView& counter = addCounter(panel, look, "JoinedCounter");
    SceneObject& object = counter.object();
    constexpr float resultX = 26;
    put(counter.icon1->rect(), {-82, iconY, 32, 32});
    counter.icon2 = addPicture(object, "gem-1", {-44, iconY, 32, 32});
    addPicture(object, "icon-arrow-right", {-14, iconY, 16, 16}, look.theme.secondText);
    counter.icon3 = addPicture(object, "gem-1", {resultX, iconY, 46, 46});
    counter.countLabel->rect().setAnchoredPosition({resultX, countY});
    counter.doneParent->rect().setAnchoredPosition({resultX, tickY});
    return counter;
}

void addMoves(MatchGoalView& goals, SceneObject& panel, const Look& look)
{
    SceneObject& moves = addBox(panel, "Moves", {128, 2, 78, 60});
    addPicture(moves, "box", {0, 0, 78, 60}, look.theme.well);
    addText(moves, "MOVES", {0, 17, 70}, {.size = Type::caption, .color = look.theme.secondText}).letterSpacing = 0.08f;
    goals.labelMoves = addText(moves, "50", {0, -7, 70},
                               {.size = Type::score, .color = look.theme.highlight, .figures = Label::Figures::Steady});
    goals.parentMoves = moves;
    goals.colorMoves = look.theme.highlight;
    goals.colorFewMoves = Colors::coralRamp.light;
}

// What is collected flies to its counter, in the units of the canvas.
void addFlights(GameFrame& frame, MatchGoalView& goals)
{
    SceneObject& layer = addBox(*frame.fxLayer, "Flights", {});
    layer.transform().setLocalScale(1 / frame.fxLayer->transform().localScale().x);
    layer.transform().setSiblingIndex(0); // below the points
    goals.animParent = layer.transform();

    SceneObject& flying = frame.scene.addRectTemplate("Collected");
    flying.rect().setSize(Vec2(68));
    addPicture(flying, "fx-disc", {0, 0, 110, 110}, Colors::white(0.4f));
    addPicture(flying, "gem-1", {0, 0, 68, 68}).object().name = "Icon";
    addBox(flying, "Path", {}).add<BezierSpline>();
    goals.templateTileCollected = flying;

    SceneObject& burst = frame.scene.addRectTemplate("Arrival");
    auto& fuse = burst.add<DestroyFuse>();
    fuse.deactivateInsteadOfDestroy = true;
    fuse.timeToLive = 0.6f;
    auto& sparks = addBox(burst, "Sparks", {}).add<Particles>();
    sparks.sprite = Sprite::find("fx-spark");
    sparks.startColor = Colors::sunRamp.light;
    sparks.burst = sparks.most = 7;
    sparks.duration = 0;
    sparks.speed = {200, 420}, sparks.drag = 5;
    sparks.lifetime = {0.25f, 0.5f};
    sparks.size = {10, 16};
    sparks.fliesHeadFirst = true;
    sparks.staysBehind = false;
    goals.templateTileCollectFinishFX = burst;
}

void fillIcons(MatchGoalView& goals)
{
    constexpr const char* pictures[] = {"bolt-h",    "bolt-h", "bolt-v",    "bolt-bolt", "bolt-bomb", "bomb",
                                        "bomb-bomb", "atom",   "atom-bomb", "atom-bolt", "atom-atom"};
    for (std::size_t i = 0; i < std::size(pictures); i++)
        goals.powerupSprites[i] = Sprite::find(std::string("match3/") + pictures[i]);
    goals.powerupSprites[0] = nullptr;
    goals.breakOverlaySprite = Sprite::find("match3/bubble");
}

// ---- cards

constexpr float cardY = 6, cardHeight = 200;

MatchSubgoalCardView& addCard(const Look& look, SceneObject& slot)
{
    SceneObject& object = addBox(slot, "Card", {0, 0, 112, cardHeight});
    object.add<CanvasGroup>();
    addPicture(object, "board", {}, look.accent.base, 0.72f).rect().stretch(-6, -5, -6, -5);
    addPicture(object, "box", {}, look.theme.card, 0.9f).rect().stretch(4, 9, 4, 4);
    auto& card = object.add<MatchSubgoalCardView>();
    card.labelType = addText(object, "TILE", {0, 77, 100}, {.size = Type::caption, .color = look.theme.secondText});
    card.labelType->letterSpacing = 0.08f;
    addPicture(object, "fx-disc", {0, 35, 118, 118}, look.accent.base.withAlpha(0.75f));
    card.image = addPicture(object, "gem-1", {0, 34, 66, 66});
    card.labelTitle = addText(object, "Gems", {0, -14, 100}, {.size = Type::primary, .color = look.theme.text});
    card.labelBody =
        addText(object, "", {0, -46, 104, 40}, {.size = Type::note, .color = look.theme.secondText, .font = "Medium"});
    SceneObject& count = addPicture(object, "chip", {0, -89, 62, 42}, Paint::gold).object();
    card.labelCount = addText(count, "0", {0, 2, 56}, {.size = Type::primary, .color = Paint::onGold});
    return card;
}

SceneObject& addHostPicture(SceneObject& parent, float y, const char* mood)
{
    return addPicture(parent, std::string("match3/host-") + mood, {0, y, 112}).object();
}

void addCards(GameFrame& frame, MatchPregameGoalView& view, bool showsMoves)
{
    const Look& look = frame.look;
    SceneObject& cards = addMiddleGroup(view.object(), "Cards", 262, -164);
    view.cardsParent = cards;
    SceneObject& heading = addLayer(cards, "Heading");
    heading.add<CanvasGroup>();
    view.heading = heading;
    popIn(addHostPicture(heading, 210, "idle"), 1);
    Label& title = addRibbon(heading, "Your goals", {0, 152, 250, 60}, look.accent.base, look.onAccent);
    popIn(title.object().parent()->transform(), 1);
    for (int i = 0; i < 3; i++) {
        SceneObject& slot = addBox(cards, "Slot", {0, cardY, 112, cardHeight});
        view.cardViews.emplace_back(addCard(look, slot));
    }
    if (!showsMoves) return;
    SceneObject& moves = popIn(addPicture(heading, "chip", {0, -136, 150, 42}, look.theme.chip).object(), 5);
    addPicture(moves, "icon-hand", {-39, 2, 20, 20}, look.theme.highlight);
    view.movesLabel = addText(moves, "50 moves", {14, 2, 90}, {.color = look.theme.text});
}

// ---- lessons

void addLessons(GameFrame& frame, MatchBoards& boards, MatchPregameGoalView& view)
{
    const Look& look = frame.look;
    SceneObject& object = addLayer(view.object(), "Lessons");
    auto& explainer = object.add<MatchPregameMechanicExplainerView>();
    view.explainerView = explainer;
    SceneObject& fit = addMiddleGroup(object, "Fit", 282, -227);
    fit.add<CanvasGroup>();
    auto& lesson = fit.add<MatchLessonView>();
    explainer.panel = lesson;
    lesson.host = addHostPicture(fit, 229, "idle").get<Image>();
    lesson.hostIdle = Sprite::find("match3/host-idle");
    lesson.hostWorried = Sprite::find("match3/host-worried");
    addPicture(fit, look.theme.panel, {0, -28, 335, 398});
    lesson.title = addRibbon(fit, "Fire", {0, 168, 230, 60}, look.accent.base, look.onAccent);
    addPicture(fit, "box", {0, 47, 299, 192}, look.theme.well);
    SceneObject& picture = addBox(fit, "Picture", {0, 49, 299, 192});

    for (auto& cell : lesson.cells)
        cell.light = addPicture(picture, "match3/select", {0, 0, 86, 86}, Paint::gold.withAlpha(0));
    for (auto& cell : lesson.cells) cell.tile = addPicture(picture, "gem-1", {0, 0, 62, 62});
    for (auto& cell : lesson.cells) cell.bubble = addPicture(picture, "match3/bubble", {0, 0, 58, 58});
    for (int i = 0; i < int(lesson.cells.size()); i++) {
        const Vec2 place((float(i % 4) - 1.5f) * lesson.pitch, (float(i / 4) - 1) * lesson.pitch);
        for (const auto& image : {lesson.cells[std::size_t(i)].light, lesson.cells[std::size_t(i)].bubble})
            image->rect().setAnchoredPosition(place);
    }
    for (std::size_t i = 0; i < lesson.spreads.size(); i++) {
        SceneObject& spread =
            addSeal(picture, "icon-arrow-right", {0, 0, 28}, Colors::orangeRamp.base, Colors::orangeRamp.ink);
        spread.transform().setLocalAngles({0, 0, 90 - 90 * float(i)});
        lesson.spreads[i] = spread;
    }
    SceneObject& cupcakes = addBox(picture, "Cupcakes", {});
    for (const Vec2 place : smallTray)
        addPicture(cupcakes, "match3/cupcake", {place.x * lesson.pitch, place.y * lesson.pitch, 0.86f * lesson.pitch});
    lesson.cupcakes = cupcakes;
    SceneObject& flights = addLayer(picture, "Flights");
    flights.add<Clip>();
    for (auto& spark : lesson.sparks) spark = addPicture(flights, "match3/charge", {});
    SceneObject& hand = addBox(picture, "Hand", {0, 0, 10, 10});
    lesson.hand = addPicture(hand, "guide-hand", {9, -23, 52});
    lesson.handParent = hand.transform();
    for (const MatchShapeModel& tile : boards.tiles())
        if (tile.letter) lesson.sprites.emplace(tile.letter, tile.goalSprite); // variants come later
    lesson.sprites['t'] = Sprite::find("match3/tray");

    lesson.text =
        addText(fit, "", {0, -87, 310, 48}, {.size = Type::label, .color = look.theme.text, .font = "Medium"});
    addButton(fit, {.label = "Got it", .icon = "icon-submit", .size = Type::primary}, {0, -163, 291, 68})
        .clicked.add(explainer, &MatchPregameMechanicExplainerView::skip);
    fit.setActive(false);
}

// ---- the HUD's texts

SceneObject& addPopupTemplate(Scene& scene, const char* name, Vec2 size)
{
    SceneObject& object = scene.addRectTemplate(name);
    object.rect().setSize(size);
    object.add<CanvasGroup>().blocksInput = false;
    return object;
}

SceneObject& addBonusTemplate(GameFrame& frame, const char* picture)
{
    SceneObject& object = addPopupTemplate(frame.scene, "Bonus", {96, 102});
    addPicture(object, picture, {0, 0, 96});
    addText(object, "0", {0, -28.5f, 74},
            {.color = frame.look.theme.text, .rim = 1.5f, .rimColor = frame.look.theme.rim});
    return object;
}

SceneObject& addComboTemplate(GameFrame& frame)
{
    SceneObject& object = addPopupTemplate(frame.scene, "ComboPoints", {240, 140});
    addPicture(object, "match3/burst", {0, 0, 132, 132}, Colors::orangeRamp.base);
    addPicture(object, "match3/burst", {0, 0, 112, 112}, Colors::sunRamp.base);
    addText(object, "+500", {0, 0, 240}, {.size = 48, .rim = 4.5f, .rimColor = Paint::onGold});
    return object;
}

SceneObject& addWarningTemplate(GameFrame& frame)
{
    SceneObject& object = addPopupTemplate(frame.scene, "MovesLeft", {130, 42});
    addPicture(object, "chip", {0, 0, 130, 42}, Colors::coralRamp.base);
    auto& view = object.add<MatchMoveWarningView>();
    SceneObject &moves = addLayer(object, "Moves"), &last = addLayer(object, "Last");
    view.parentMoves = moves;
    view.parentFinal = last;
    view.labelCount = addText(moves, "5", {-44, 2, 30}, {.size = Type::primary});
    addText(moves, "moves left", {14, 2, 86});
    addText(last, "Last move!", {0, 2, 116});
    return object;
}

} // namespace

MatchGoalView& buildGoalPanel(GameFrame& frame)
{
    const Look& look = frame.look;
    SceneObject& panel = popIn(addBox(*frame.hudLayer, "GoalPanel", {0, -103, 359, 84, From::Top}), 1);
    Image& back = addPicture(panel, look.theme.panel, {0, 0, 359, 84});
    back.takesHits = true;
    auto& goals = panel.add<MatchGoalView>();
    goals.subgoalView1Basic = addCounter(panel, look, "Counter1");
    goals.subgoalView1Pupop = addOpeningCounter(panel, look);
    goals.subgoalView1Combo = addJoinedCounter(panel, look);
    goals.subgoalViews = {goals.subgoalView1Basic, addCounter(panel, look, "Counter2"),
                          addCounter(panel, look, "Counter3")};
    addMoves(goals, panel, look);
    addHost(panel, {-141, 8, 76});
    addFlights(frame, goals);
    fillIcons(goals);
    back.object().add<Button>().clicked.add(goals, &MatchGoalView::showTip);
    return goals;
}

MatchPregameGoalView& buildGoalCards(GameFrame& frame, MatchBoards& boards, MatchGoalView& goals, bool showsMoves)
{
    SceneObject& object = addLayer(*frame.overlay, "PregameGoals");
    object.transform().setAfter(frame.end.object->transform()); // help, sound and summary lie above
    object.add<CanvasGroup>();
    auto& view = object.add<MatchPregameGoalView>();
    SceneObject& veil = addLayer(object, "Veil");
    veil.add<CanvasGroup>();
    view.veil = veil;
    view.blur = addDim(veil, 0.66f).object().add<BackdropBlur>();
    view.blur->camera = frame.gameCamera;
    addRays(veil, {0, 30, 620, 620}, frame.look.accent.base.withAlpha(0.5f));
    view.mainGoalView = goals;
    addCards(frame, view, showsMoves);
    addLessons(frame, boards, view);
    return view;
}

void fillMatchHud(GameFrame& frame, MatchTimerView& view)
{
    view.fxParent = addLayer(*frame.fxLayer, "Points").transform();
    view.fxParentCombo = addLayer(*frame.fxLayer, "ComboPoints").transform();
    view.fxParentBonus = addLayer(*frame.fxLayer, "Bonuses").transform();
    view.scoreScaleMin = 0.6f, view.scoreScaleMax = 1;
    view.scoreAddComboTemplate = addComboTemplate(frame);
    view.bonusTemplates = {addBonusTemplate(frame, "bonus-clear"), addBonusTemplate(frame, "bonus-perfect"),
                           addBonusTemplate(frame, "bonus-moves")};
    view.warnMovesTemplate = addWarningTemplate(frame);
    view.boardLockedTemplate = addBannerTemplate(frame.scene, "Shuffle!", "icon-restart", Colors::steelRamp.base);
}
