/*
 * Builds the goal panel at the top of the screen: the counters, the box with the moves left, and
 * the templates for what flies to a counter. buildGoalPanel creates the view first, and the
 * helpers then fill in its references, so that the view finds its parts without searching for
 * them. The places inside are measured from the panel's middle and fit together by hand, so
 * widening one part means moving its neighbours.
 */
#include "games/match3/goals/MatchGoalPanel.hpp"
#include "core/helpers/BezierSpline.hpp"
#include "core/helpers/DestroyFuse.hpp"
#include "engine/draw/Particles.hpp"
#include "games/match3/goals/MatchGoalView.hpp"
#include "games/match3/round/MatchRoundController.hpp"

using namespace engine;

namespace {

// ---- the panel: places from its own middle

constexpr float iconY = 14, iconSize = 38, countY = -15, tickY = -14;

MatchSubgoalView& addCounter(SceneObject& panel, const Look& look, const char* name)
{
    SceneObject& object = addBox(panel, name, {0, 0, 60, 80});
    auto& counter = object.add<MatchSubgoalView>();
    counter.icon1 = addPicture(object, "gem-1", {0, iconY, iconSize, iconSize});
    counter.countLabel = addText(object, "0", {0, countY, 60},
                                 {.size = Type::primary, .color = look.theme.text, .figures = Label::Figures::Steady});
    counter.doneParent = addSeal(object, "icon-submit", {0, tickY, 24}, Colors::leafRamp.base, Colors::white());
    counter.bumpAnimTimeMax = 0.25f;
    counter.bumpAnimCurve = Curve::smooth({{0, 1}, {0.4f, 1.25f}, {1, 1}});
    return counter;
}

MatchSubgoalView& addOpeningCounter(SceneObject& panel, const Look& look)
{
    MatchSubgoalView& counter = addCounter(panel, look, "OpeningCounter");
    // A small second picture at the lower right corner of the first, which reaches from -19 to 19
    // across.
    counter.icon3 = addPicture(counter.object(), "gem-1", {15, 3, 22, 22});
    return counter;
}

MatchSubgoalView& addJoinedCounter(SceneObject& panel, const Look& look)
{
    MatchSubgoalView& counter = addCounter(panel, look, "JoinedCounter");
    SceneObject& object = counter.object();
    // The result picture, the count and the seal share this x, so they stay in one column when it
    // changes.
    constexpr float resultX = 26;
    // From left to right the row holds two pictures, the arrow and the result. It reaches from -98
    // to 47, well past the 60 units of the counter's own box.
    put(counter.icon1->rect(), {-82, iconY, 32, 32});
    counter.icon2 = addPicture(object, "gem-1", {-44, iconY, 32, 32});
    addPicture(object, "icon-arrow-right", {-14, iconY, 16, 16}, look.theme.secondText);
    counter.icon3 = addPicture(object, "gem-1", {resultX, iconY, 42, 42});
    counter.countLabel->rect().setAnchoredPosition({resultX, countY});
    counter.doneParent->rect().setAnchoredPosition({resultX, tickY});
    return counter;
}

void addMoves(MatchGoalView& goals, SceneObject& panel, const Look& look)
{
    SceneObject& moves = addBox(panel, "Moves", {128, 2, 78, 60});
    addPicture(moves, "box", {0, 0, 78, 60}, look.theme.well);
    addText(moves, "MOVES", {0, 17, 70}, {.size = Type::caption, .color = look.theme.secondText}).letterSpacing = 0.08f;
    goals.labelMoves = addText(moves, "", {0, -7, 70},
                               {.size = Type::score, .color = look.theme.highlight, .figures = Label::Figures::Steady});
    goals.parentMoves = moves;
    goals.colorMoves = look.theme.highlight;
    goals.colorFewMoves = Colors::coralRamp.light;
}

// What is collected flies to its counter, in the units of the canvas.
void addFlights(GameFrame& frame, MatchGoalView& goals)
{
    SceneObject& layer = addBox(*frame.fxLayer, "Flights", {});
    // Undoes the scale of the effects layer: at 0.5 there, this one gets 2, and together they give
    // 1. The x scale is used for all axes, and it must not be 0.
    layer.transform().setLocalScale(1 / frame.fxLayer->transform().localScale().x);
    layer.transform().setSiblingIndex(0); // below the points
    goals.animParent = layer.transform();

    SceneObject& flying = frame.scene.addRectTemplate("Collected", Vec2(68));
    addPicture(flying, "fx-disc", {0, 0, 110, 110}, Colors::white(0.4f));
    addPicture(flying, "gem-1", {0, 0, 68, 68}).object().name = "Icon";
    addBox(flying, "Path", {}).add<BezierSpline>();
    goals.templateTileCollected = flying;

    SceneObject& burst = frame.scene.addRectTemplate("Arrival");
    auto& fuse = burst.add<DestroyFuse>();
    // The burst is switched off after 0.6 seconds, not destroyed. Its sparks live 0.5 seconds at
    // most, so they are gone by then.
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
    // The position in this list is the index into powerupSprites, so its order must follow
    // whatever the view looks up there. The first name only fills the slot, which is emptied after
    // the loop.
    constexpr const char* pictures[] = {"bolt-h",    "bolt-h", "bolt-v",    "bolt-bolt", "bolt-bomb", "bomb",
                                        "bomb-bomb", "atom",   "atom-bomb", "atom-bolt", "atom-atom"};
    for (std::size_t i = 0; i < std::size(pictures); i++)
        goals.powerupSprites[i] = Sprite::find(std::string("match3/") + pictures[i]);
    goals.powerupSprites[0] = nullptr;
    goals.breakOverlaySprite = Sprite::find("match3/bubble");
    goals.breakAnySprite = Sprite::find("match3/crate-1");
}

} // namespace

MatchGoalView& buildGoalPanel(GameFrame& frame, MatchRoundController& controller)
{
    const Look& look = frame.look;
    SceneObject& panel = popIn(addBox(*frame.hudLayer, "GoalPanel", {0, -103, 359, 84, From::Top}), 1);
    Image& back = addPicture(panel, look.theme.panel, {0, 0, 359, 84});
    // The button added at the end sits on this picture and needs it to take hits.
    back.takesHits = true;
    auto& goals = panel.add<MatchGoalView>();
    // The outer index is the number of counters shown. They stand 64 apart around -9, which is
    // left of the middle to make room for the moves: two at -41 and 23, three at -73, -9 and 55.
    // The third ends at 85, and the moves box begins at 89.
    goals.counterPlaces = {{{}, {{-9, 0}}, {{-41, 0}, {23, 0}}, {{-73, 0}, {-9, 0}, {55, 0}}}};
    goals.subgoalView1Basic = addCounter(panel, look, "Counter1");
    // The first counter exists in three forms, and only the basic one is also in subgoalViews. The
    // other two overlap it, so they aren't meant to be seen together.
    goals.subgoalView1Pupop = addOpeningCounter(panel, look);
    goals.subgoalView1Combo = addJoinedCounter(panel, look);
    goals.subgoalViews = {goals.subgoalView1Basic, addCounter(panel, look, "Counter2"),
                          addCounter(panel, look, "Counter3")};
    addMoves(goals, panel, look);
    addFlights(frame, goals);
    fillIcons(goals);
    back.object().add<Button>().clicked.add(controller, &MatchRoundController::showTips);
    return goals;
}
