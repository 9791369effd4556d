/*
 * Shows the goals of a round as counters, keeps them and the move label up to date, and lets
 * collected tiles fly to them. show() comes first: it stores the goal instance that the later
 * updates read, picks an icon and a place for each counter, and fills the pregame cards with the
 * same data. During play the update methods copy progress from that instance into the counters. A
 * collected tile borrows an icon from the pool, flies along a curve and ends in a burst and a bump
 * at its counter.
 */
#include "games/match3/goals/MatchGoalView.hpp"
#include "core/helpers/Extensions.hpp"
#include "core/helpers/Formatter.hpp"
#include "engine/draw/Graphics.hpp"
#include "games/match3/pregame/MatchPregameGoalView.hpp"
#include "games/match3/tiles/MatchTileSpawner.hpp"

using engine::Ref;
using engine::SceneObject;
using engine::Vec3;

namespace {

// Accepts null, so a tile type without a model ends up with no icon.
MatchShapeModel::Sprite goalSprite(const MatchShapeModel* model) { return model ? model->goalSprite : nullptr; }

} // namespace

void MatchGoalView::created()
{
    // The pool has to be built on animParent before the warmups, which fill it with instances
    // ahead of the first flight.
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
    // updateMoves, updateGoal and the flights use `inst` without a null check, so none of them may
    // run before this.
    inst = newInstance;
    pregameView->hideAll();
    const int limit = inst->model->getMoveLimit();
    parentMoves->setActive(limit > 0);
    // Zero moves made writes the whole limit. Without a limit the call returns early and the
    // label's parent stays hidden.
    updateMoves(0);
    pregameView->showMoves(limit);

    const int count = int(inst->model->subgoals.size());
    // at() throws for more than three subgoals, which also keeps the unchecked indexing of the
    // three counters below in range.
    const auto& places = counterPlaces.at(std::size_t(count));
    for (int which = 0; which < count; which++) {
        const auto& subgoal = inst->model->subgoals[std::size_t(which)];
        // Has to be a reference: showFirst may put another look into slot 0, and the lines after
        // it must then reach the new counter, not the one just hidden.
        Counter& counter = subgoalViews[std::size_t(which)];
        const auto& progress = inst->subgoals[std::size_t(which)];
        if (!progress.isActive) {
            counter->hide();
            continue;
        }
        // `cardSwap` is set to null before iconFor may fill it. What iconFor puts there reaches
        // only the pregame card; `swap`, for the counter in the panel, stays null unless an
        // objective sets it.
        Sprite cardSwap = nullptr, swap = nullptr, icon = iconFor(subgoal, which, cardSwap);
        // A current objective overrides the icon of the goal type, and what its tile turns into on
        // damage appears on both the counter and the card.
        if (progress.objective >= 0) {
            const MatchShapeModel& model = *inst->objectiveModels[std::size_t(progress.objective)];
            icon = model.goalSprite;
            if (model.swapOnDamage) swap = cardSwap = model.swapOnDamage->goalSprite;
        }
        // showCombo fills slot 0 and reads the count of subgoal 0, so a combination has to be the
        // first subgoal. It fills the card too, hence the skip.
        if (subgoal.isCombination()) {
            showCombo(subgoal.powerupType);
            continue;
        }
        if (which == 0) showFirst(swap ? subgoalView1Pupop : subgoalView1Basic);
        // A list with too few places is allowed; the counter then stays where it is.
        if (std::size_t(which) < places.size())
            counter->object().rect().setAnchoredPosition(places[std::size_t(which)]);
        const int wanted = inst->getSubgoalCount(which);
        counter->show(icon, swap, wanted);
        pregameView->show(which, subgoal.type, subgoal.powerupType, progress.tile, wanted, icon, cardSwap);
    }
    // Counters left over from a round with more subgoals would otherwise stay visible: with one
    // subgoal, slots 1 and 2 are hidden.
    for (std::size_t which = std::size_t(count); which < subgoalViews.size(); which++) subgoalViews[which]->hide();
}

// Swaps the counter behind slot 0 and hides the other two looks. The chosen one becomes visible
// only when it is filled.
void MatchGoalView::showFirst(const Counter& look)
{
    for (const Counter& each : {subgoalView1Basic, subgoalView1Combo, subgoalView1Pupop})
        if (each != look) each->hide();
    subgoalViews[0] = look;
}

// `cardSwap`: what the card shows instead.
MatchGoalView::Sprite MatchGoalView::iconFor(const MatchGoalModel::SubGoal& subgoal, int which, Sprite& cardSwap) const
{
    const MatchTileSpawner& spawner = MatchTileSpawner::get();
    switch (subgoal.type) {
    case Type::CollectRandomTile:
    case Type::AccumulateRandomTile:
        // The random type was drawn for this instance, so it is read from `inst` and not from the
        // subgoal of the model.
        return goalSprite(spawner.getModel(inst->subgoals[std::size_t(which)].randomType));
    case Type::CollectSpecificTile:
    case Type::AccumulateSpecificTile:
        return goalSprite(spawner.getModel(subgoal.tileType));
    case Type::PowerupClass:
        return powerupSprites[std::size_t(MatchShapeModel::plainOf(subgoal.powerupType))];
    case Type::Powerup:
        return powerupSprites[std::size_t(subgoal.powerupType)];
    case Type::BreakAny:
        return breakAnySprite;
    case Type::BreakOverlay:
        return breakOverlaySprite;
    case Type::SpawnTile:
        // The counter shows the block that spawns and the card also gets what comes out of it. If
        // the spawner has no such model, the tile itself is the icon.
        if (const MatchShapeModel* source = spawner.getModel(MatchShapeModel::Type::SpawnerBlock)) {
            cardSwap = goalSprite(source->spawnOnDamage);
            return source->goalSprite;
        }
        return goalSprite(spawner.getModel(subgoal.tileType));
    }
    return nullptr;
}

// Splits a joined powerup into its two parts and shows both beside the result: RocketTriple
// becomes RocketX and Bomb. A type without a case shows the sprite of None for both parts.
void MatchGoalView::showCombo(PowerupType type)
{
    using enum PowerupType;
    const auto parts = [&]() -> std::pair<PowerupType, PowerupType> {
        switch (type) {
        case RocketDouble:
            return {RocketX, RocketY};
        case RocketTriple:
            return {RocketX, Bomb};
        case DoubleBomb:
            return {Bomb, Bomb};
        case SpinnerBomb:
            return {Bomb, Spinner};
        case SpinnerRocket:
            return {RocketX, Spinner};
        case DoubleSpinner:
            return {Spinner, Spinner};
        default:
            return {None, None};
        }
    }();
    const auto sprite = [this](PowerupType each) { return powerupSprites[std::size_t(each)]; };
    const int wanted = inst->getSubgoalCount(0);
    showFirst(subgoalView1Combo);
    subgoalView1Combo->showCombo(sprite(parts.first), sprite(parts.second), sprite(type), wanted);
    pregameView->showCombo(type, sprite(type), wanted);
}

void MatchGoalView::updateMoves(int moves)
{
    const int limit = inst->model->getMoveLimit();
    if (!labelMoves || limit <= 0) return;
    const int left = limit - moves;
    labelMoves->text = Formatter::commaSep(left);
    // With a limit of 20 and `fewMoves` at 5, the 14th move leaves 6 in the normal colour and the
    // 15th leaves 5 in the warning colour.
    labelMoves->color = left <= fewMoves ? colorFewMoves : colorMoves;
}

void MatchGoalView::updateGoalSprites()
{
    for (std::size_t i = 0; i < inst->subgoals.size(); i++) {
        const auto& subgoal = inst->subgoals[i];
        if (!subgoal.isActive) continue;
        // Sets the number at once, without counting towards it. Endless goals are left out because
        // they show progress, not a count that is left.
        if (!subgoal.goal->isEndless()) subgoalViews[i]->updateCount(subgoal.count, false);
        if (subgoal.goal->isObjective() && subgoal.tile && !inst->objectiveModels.empty())
            subgoalViews[i]->updateSprite(subgoal.tile->goalSprite, goalSprite(subgoal.tile->swapOnDamage));
    }
}

// Copies progress into the counters and can be called repeatedly, since a counter ignores a done
// state it already has.
void MatchGoalView::updateGoal()
{
    for (std::size_t i = 0; i < inst->subgoals.size(); i++) {
        const auto& subgoal = inst->subgoals[i];
        if (!subgoal.isActive) continue;
        MatchSubgoalView& counter = *subgoalViews[i];
        if (subgoal.goal->isEndless()) {
            counter.updateCount(subgoal.progress, true);
        } else if (subgoal.left() > 0) {
            // A finished goal can open again when more tiles appear, so the tick is taken back
            // before the new number is set.
            counter.setDone(false);
            counter.updateCount(subgoal.left(), true);
            const MatchShapeModel* model = subgoal.tile;
            // What was there at the start is collected but some is still left, so the icon changes
            // to the one for completion.
            if (model && model->goalCompleteSprite && subgoal.collected >= subgoal.startCount)
                counter.updateSprite(model->goalCompleteSprite, nullptr);
        } else {
            // The number gets no new target here; the label shrinks away while the tick appears.
            counter.setDone(true);
        }
    }
}

// Reads the progress after the wait, so it shows what has been collected by then and not at the
// time of the call.
engine::Routine MatchGoalView::delayedUpdateGoal(float seconds)
{
    co_await engine::seconds(seconds);
    updateGoal();
}

Vec3 MatchGoalView::getMovePosition() const { return labelMoves->transform().position(); }

// Index 1 gives the position of the second counter and -1 that of the panel. Any other index
// outside the counters sets the position to zero and returns false, so callers have to check the
// result.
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
    if (inst && inst->audioModel) inst->audioModel->Play(inst->audioModel->buttonTapped);
    pregameView->object().setActive(true);
    pregameView->showTips();
}

// ---- what flies to them

void MatchGoalView::animateTileToGoal(int which, const MatchShapeModel* tileModel, Vec3 worldPos)
{
    // With the animations switched off there is neither flight nor bump. Below this line `which`
    // must also be a subgoal of the model, as it is used there unchecked.
    if (!performGoalTileAnimations || which < 0 || which >= int(subgoalViews.size())) return;
    const Type type = inst->model->subgoals[std::size_t(which)].type;
    const bool flies = !(tileModel && tileModel->blockGoalAnimation) &&
                       (type != Type::SpawnTile || performGoalTileAnimationSpawner) &&
                       (type != Type::BreakOverlay || performGoalTileAnimationOverlay);
    SceneObject* icon = flies ? pool.getInstance(templateTileCollected) : nullptr;
    // Also taken when the pool gives no instance, so the counter still reacts.
    if (!icon) return spawnTileCollectFX(subgoalViews[std::size_t(which)]->getGoalPosition(), which);
    // Has to be set before the routine starts, which takes the beginning of the path from the
    // icon's position.
    icon->transform().setPosition(worldPos);
    icon->find("Icon")->get<engine::Image>()->sprite = subgoalViews[std::size_t(which)]->getSprite();
    start(animateToGoal(*icon, which));
}

void MatchGoalView::spawnTileCollectFX(Vec3 pos, int which)
{
    MatchSubgoalView& counter = *subgoalViews.at(std::size_t(which));
    // Without a template the time of the last burst is not touched. The bump below is not limited
    // and follows each arrival.
    if (templateTileCollectFinishFX && counter.tryToShowBumpFX())
        if (SceneObject* burst = pool.getInstance(templateTileCollectFinishFX)) burst->transform().setPosition(pos);
    counter.animateBump();
}

engine::Routine MatchGoalView::animateToGoal(Ref<SceneObject> icon, int which)
{
    const auto place = [this](Vec3 worldPos) { return animParent->toLocal(worldPos); };
    const Vec3 from = icon->transform().position(), to = subgoalViews[std::size_t(which)]->getGoalPosition();
    // Turns an angle from straight up and a distance into an offset for a control point. 45
    // degrees and 150 give about 106 sideways and 106 up. From the right half (x above 0) the
    // sideways part is forced to the left, whatever the sign of the angle.
    const auto handle = [isRight = from.x > 0](float angle, float dist) {
        const float turn = engine::radians(angle), side = std::sin(turn);
        return Vec3(isRight ? -std::abs(side) : side, std::cos(turn), 0) * dist;
    };
    // Start, two control points and end, all in the local space of animParent. Both offsets are
    // added after the conversion, so their distances are in local units.
    co_await fly(icon, {place(from), place(from) + handle(goalBotSplineOffsetAng, goalBotSplineOffsetDist),
                        place(to) + handle(goalTopSplineOffsetAng, goalTopSplineOffsetDist), place(to)});
    spawnTileCollectFX(icon->transform().position(), which);
    icon->setActive(false);
}
