#include "games/match3/goals/MatchGoalView.hpp"
#include "core/helpers/BezierSpline.hpp"
#include "core/helpers/Formatter.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/Time.hpp"
#include "games/match3/pregame/MatchPregameGoalView.hpp"
#include "games/match3/tiles/MatchTileSpawner.hpp"

using engine::Ref;
using engine::SceneObject;
using engine::Vec3;

void MatchGoalView::created()
{
    pool = TemplatePool(animParent);
    pool.warmup(templateTileCollected, 4);
    pool.warmup(templateTileCollectFinishFX, 4);
    // Nothing to count before the first round.
    for (const Counter& counter :
         {subgoalView1Basic, subgoalView1Combo, subgoalView1Pupop, subgoalViews[1], subgoalViews[2]})
        counter->hide();
}

// ---- the counters

void MatchGoalView::show(MatchGoalInstance& newInstance)
{
    constexpr float middle = -9, pitch = 64;
    inst = newInstance;
    pregameView->hideAll();
    pregameView->showMoves(inst->model->getMoveLimit());
    parentMoves->setActive(inst->model->getMoveLimit() > 0);
    updateMoves(0);
    const int count = int(inst->subgoals.size());
    for (int which = 0; which < int(subgoalViews.size()); which++) {
        Counter& counter = subgoalViews[std::size_t(which)];
        if (which >= count || !inst->subgoals[std::size_t(which)].isActive) {
            counter->hide();
            continue;
        }
        const auto& subgoal = inst->subgoals[std::size_t(which)];
        const Pictures pictures = picturesOf(subgoal);
        if (which == 0)
            showFirst(pictures.joined ? subgoalView1Combo : pictures.result ? subgoalView1Pupop : subgoalView1Basic);
        if (!pictures.joined)
            counter->rect().setAnchoredPosition({middle + pitch * (float(which) - float(count - 1) / 2), 0});
        counter->show(pictures.first, pictures.joined, pictures.result, subgoal.count);
        pregameView->show(which, subgoal, pictures.card);
    }
}

void MatchGoalView::showFirst(const Counter& look)
{
    for (const Counter& each : {subgoalView1Basic, subgoalView1Combo, subgoalView1Pupop})
        if (each != look) each->hide();
    subgoalViews[0] = look;
}

MatchGoalView::Pictures MatchGoalView::picturesOf(const MatchGoalInstance::Subgoal& subgoal) const
{
    using enum MatchShapeModel::PowerupType;
    static const std::map<PowerupType, std::pair<PowerupType, PowerupType>> parts{
        {RocketDouble, {RocketX, RocketY}}, {RocketTriple, {RocketX, Bomb}},     {DoubleBomb, {Bomb, Bomb}},
        {SpinnerBomb, {Bomb, Spinner}},     {SpinnerRocket, {RocketX, Spinner}}, {DoubleSpinner, {Spinner, Spinner}}};
    const auto special = [this](PowerupType type) { return powerupSprites[std::size_t(type)]; };
    const auto& goal = *subgoal.goal;
    const MatchShapeModel* tile = subgoal.tile;
    if (goal.type == MatchGoalModel::Type::SpawnTile) {
        const MatchShapeModel& source = *MatchTileSpawner::get().getModel(MatchShapeModel::Type::SpawnerBlock);
        return {.first = source.goalSprite, .card = source.spawnOnDamage->goalSprite};
    }
    if (goal.isCombination()) {
        const auto [one, other] = parts.at(goal.powerupType);
        const Sprite result = special(goal.powerupType);
        return {special(one), special(other), result, result};
    }
    if (tile && tile->swapOnDamage)
        return {.first = tile->goalSprite,
                .result = tile->swapOnDamage->goalSprite,
                .card = tile->swapOnDamage->goalSprite};
    const Sprite plain = tile                       ? tile->goalSprite
                         : goal.shouldShowPowerup() ? special(goal.powerupType)
                                                    : breakOverlaySprite;
    return {.first = plain, .card = plain};
}

void MatchGoalView::updateMoves(int moves)
{
    const int limit = inst->model->getMoveLimit();
    if (!labelMoves || limit <= 0) return;
    const int left = limit - moves;
    labelMoves->text = Formatter::commaSep(left);
    labelMoves->color = left <= fewMoves ? colorFewMoves : colorMoves;
}

void MatchGoalView::updateGoal()
{
    for (std::size_t i = 0; i < inst->subgoals.size(); i++) {
        const auto& subgoal = inst->subgoals[i];
        if (!subgoal.isActive) continue;
        subgoalViews[i]->setDone(subgoal.left() <= 0);
        if (subgoal.left() > 0) subgoalViews[i]->updateCount(subgoal.left());
    }
}

engine::Routine MatchGoalView::delayedUpdateGoal(float seconds)
{
    co_await engine::seconds(seconds);
    updateGoal();
}

Vec3 MatchGoalView::getMovePosition() const { return labelMoves->transform().position(); }

bool MatchGoalView::getGoalPosition(int which, Vec3& position) const
{
    const bool isCounter = which >= 0 && which < int(subgoalViews.size());
    position = isCounter     ? subgoalViews[std::size_t(which)]->getGoalPosition()
               : which == -1 ? transform().position()
                             : Vec3(0);
    return isCounter || which == -1;
}

void MatchGoalView::showTip()
{
    if (!inst) return;
    inst->sounds().Play(inst->sounds().buttonTapped);
    pregameView->object().setActive(true);
    pregameView->showTips();
}

// ---- what flies to them

void MatchGoalView::animateTileToGoal(int which, const MatchShapeModel* tileModel, Vec3 worldPos)
{
    const bool isSpawned = inst->subgoals.at(std::size_t(which)).goal->type == MatchGoalModel::Type::SpawnTile;
    SceneObject& icon = *pool.getInstance(templateTileCollected);
    icon.transform().setPosition(worldPos);
    icon.find("Icon")->get<engine::Image>()->sprite =
        isSpawned ? tileModel->goalSprite : subgoalViews[std::size_t(which)]->getSprite();
    start(animateToGoal(icon, which));
}

void MatchGoalView::arrive(int which)
{
    MatchSubgoalView& counter = *subgoalViews[std::size_t(which)];
    if (counter.tryToShowBumpFX())
        pool.getInstance(templateTileCollectFinishFX)->transform().setPosition(counter.getGoalPosition());
    counter.animateBump();
    updateGoal(); // a long chain is counted as it comes in
}

engine::Routine MatchGoalView::animateToGoal(Ref<SceneObject> icon, int which)
{
    constexpr float nearest = 400, farthest = 800, shortest = 0.55f, longest = 0.85f, handle = 150;
    auto* path = icon->getBelow<BezierSpline>(true);
    const Vec3 from = icon->transform().position(), to = subgoalViews[std::size_t(which)]->getGoalPosition();
    const Vec3 bend = Vec3(from.x > 0 ? -1 : 1, 1, 0) * (handle * std::sqrt(0.5f));
    path->transform().setParent(animParent.get(), false);
    path->transform().setPosition(Vec3(0));
    path->SetPath({from, from + bend, to + bend, to});
    const float share = engine::clamp01((path->getLength() - nearest) / (farthest - nearest));
    const float duration = engine::blend(shortest, longest, share);
    for (float time = 0; time < duration;) {
        time += engine::Time::delta();
        const float at = std::min(1.f, Anims::getPct(time, duration, Anims::Modes::EaseIn));
        icon->transform().setPosition(path->GetPoint(at, true, true));
        co_await engine::frame();
    }
    arrive(which);
    path->transform().setParent(&icon->transform(), false);
    icon->setActive(false);
}
