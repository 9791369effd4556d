// The game scene of Match Game.
#include "frame/GameFrame.hpp"
#include "games/match3/MatchScene.hpp"
#include "games/match3/matchgame/MatchGameController.hpp"
#include "games/match3/matchgame/MatchHelp.hpp"
#include "games/match3/matchgame/MatchScoreSummaryView.hpp"
#include "games/match3/round/MatchTimerView.hpp"
#include "presentation/kit/Effects.hpp"

using namespace engine;

namespace {

// The dim stars stay in place whatever the result. Only the lit ones go to the bonus view, whose
// prepare() switches off those not earned, so their order from left to right must match its order
// of merit.
void addStars(MatchScoreSummaryBonusView& bonus, SceneObject& panel)
{
    constexpr Place stars[] = {{-66, 140, 56, 56}, {0, 146, 72, 72}, {66, 140, 56, 56}};
    for (const Place& place : stars) addPicture(panel, "match3/star-off", place);
    for (std::size_t i = 0; i < 3; i++) bonus.parentGoals[i] = addPicture(panel, "match3/star", stars[i]).object();
}

void addPips(MatchScoreSummaryBonusView& bonus, SceneObject& panel)
{
    constexpr float first = -134.5f, pitch = 11.2f, height = 27, size = 10.6f;
    // With 25 pips the row runs from -134.5 to -134.5 + 11.2 * 24 = 134.3, so it is centered on
    // the panel; another count needs another start or pitch.
    for (int i = 0; i < 25; i++)
        bonus.parentMovePips.emplace_back(
            addPicture(panel, "match3/pip", {first + pitch * float(i), height, size, size}));
    bonus.colorPipUsed = 0x4A5680_rgb;
    bonus.colorPipRemain = 0x86DD6E_rgb;
}

// Splits the summary into two groups that fade in one after the other: the figures as a whole, and
// within them the goals with their stars.
void fillSummary(GameFrame& frame, MatchScoreSummaryView& view)
{
    SummaryParts& parts = frame.summary;
    SceneObject& figures = addLayer(*parts.panel, "Figures");
    figures.add<CanvasGroup>();
    auto& bonus = figures.add<MatchScoreSummaryBonusView>();
    bonus.audioModel = frame.summarySounds;
    bonus.statsWindow = figures;
    SceneObject& goals = addLayer(figures, "Goals");
    goals.add<CanvasGroup>();
    bonus.parentGroupGoal = goals;
    addStars(bonus, goals);
    addPips(bonus, figures);
    // The rows are the frame's own, but this panel reveals them.
    for (const auto& label : {parts.score.label, parts.score.value}) label->transform().setParent(&goals.transform());
    // The score row hangs under the goals and so appears with the stars, while this one hangs
    // under the figures and shows as soon as they do.
    for (const auto& label : {parts.stages.label, parts.stages.value})
        label->transform().setParent(&figures.transform());
    bonus.labelGoalBonus = parts.score.value;
    bonus.labelMoveBonus = parts.stages.value;
    // The count of moves and the points for them share a row: showMoveGroup() shrinks this copy to
    // 0 while the original grows from 0 to 1.
    Label& moves = copy(*parts.stages.value, &figures.transform());
    bonus.labelMoves = moves;
    // Score and moves are now written and revealed by the bonus view, so the outer view gets no
    // labels of its own for them.
    view.scoreLabel = view.scoreValue = view.timeLabel = view.timeValue = nullptr;
    view.scoreWindow = parts.plate->object();
    view.bonusView = bonus;

    view.windowScaleMin = 0.3f, view.windowScaleTime = 0.8f, view.windowScaleMode = Anims::Modes::SpringTight;
    view.host = parts.emblem;
    view.hostHappy = Sprite::find("match3/host-happy");
    view.hostWorried = Sprite::find("match3/host-worried");
    parts.emblem->rect().setSize({118, 106});
    view.addRatings(parts, frame.look);
}

void buildMatchGame(Scene& scene)
{
    scene.screen = {750, 1334};
    scene.frameStep = 1 / 60.f; // whether a charge meets a tile before it falls must not hang on the frame rate
    GameFrame frame(scene, {.summaryRows = {"Goals", "Moves left"},
                            .summaryPlaces = MatchSummaryView::places({88, 54}, -42),
                            .ends = {.complete = "All Goals Met!"},
                            .help = matchHelp()});
    addMatchGround(frame, "matchgame/ground");
    auto& controller = frame.system->add<MatchGameController>();
    const auto views = frame.wire<MatchTimerView, MatchScoreSummaryView>(controller);
    buildMatchRound(frame, controller, {});
    // Warnings pass between goals and board; where that is narrow, over the board's edge: the goals stay readable.
    views.hud.clockAnimOffsetY = 0.32f, views.hud.clockAnimOffsetYPos = -60;
    // The controller needs the derived type as well, since wire() hands back this very view.
    controller.matchSummaryView = views.summary;
    fillSummary(frame, views.summary);
    controller.showMoveBonusEarly = true;
    controller.chainLight = frame.look.accent.light;
}

} // namespace

template struct engine::RegisteredScene<"MatchGame", buildMatchGame>;
