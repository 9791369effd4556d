#include "games/match3/goals/MatchGoalTipView.hpp"
#include "engine/draw/Graphics.hpp"
#include "games/match3/goals/MatchGoalView.hpp"
#include "presentation/screens/AlertDialog.hpp"

using GoalType = MatchGoalModel::Type;
using PowerupType = MatchShapeModel::PowerupType;

namespace {

struct Words {
    std::string title, text;
};

Words wordsFor(const MatchShapeModel* tile)
{
    if (!tile) return {"Match 3", "Collect the tiles by matching them together."};
    if (tile->popAtBottom) return {tile->title, "Get to the bottom of the board to collect."};
    if (tile->willCreep) return {tile->title, "Match tiles next to these before they spread."};
    if (tile->powerupDamageOnly)
        return {tile->title, tile->swapOnDamage ? "Hit with powerups to open, then match tiles next to them."
                                                : "Hit these with powerups to damage them."};
    if (tile->spawnOnDamage) return {tile->title, "Activate these by matching other tiles next to them."};
    if (tile->canDamage && !tile->canMerge) return {tile->title, "Collect tiles by matching other tiles next to them."};
    return {tile->title, "Collect the tiles by matching them together."};
}

Words wordsFor(PowerupType powerup)
{
    using enum PowerupType;
    switch (powerup) {
    case RocketX:
    case RocketY:
        return {"Bolt", "Combine 4 tiles to make a Lightning Bolt."};
    case RocketDouble:
        return {"Double Bolt", "Combine 2 Lightning Bolts."};
    case RocketTriple:
        return {"Triple Bolt", "Combine a Lightning Bolt with a Bomb."};
    case Bomb:
        return {"Bomb", "Combine 2 runs to make a Bomb."};
    case DoubleBomb:
        return {"Double Bomb", "Combine 2 Bomb powerups."};
    case Spinner:
        return {"Atom", "Combine 5 tiles in a row to make an Atom."};
    case SpinnerBomb:
        return {"Atom + Bomb", "Combine an Atom with a Bomb."};
    case SpinnerRocket:
        return {"Atom + Lightning", "Combine an Atom with a Lightning Bolt."};
    case DoubleSpinner:
        return {"Double Atom", "Combine 2 Atom powerups."};
    default:
        return {};
    }
}

Words wordsFor(GoalType type, const MatchShapeModel* tile, PowerupType powerup)
{
    switch (type) {
    case GoalType::CollectRandomTile:
    case GoalType::CollectSpecificTile:
        return wordsFor(tile);
    case GoalType::PowerupClass:
        if (powerup == PowerupType::RocketX) return {"Rockets", "Collect any Rocket powerups."};
        if (powerup == PowerupType::Bomb) return {"Bombs", "Collect any Bomb powerups."};
        if (powerup == PowerupType::Spinner) return {"Spinners", "Collect any Spinner powerups."};
        return {};
    case GoalType::Powerup:
        return wordsFor(powerup);
    case GoalType::BreakAny:
        return {tile ? tile->title : "Pop", "Collect tiles by matching other tiles next to them."};
    case GoalType::BreakOverlay:
        return {tile ? tile->title : "Bubbles", "Collect these by matching tiles inside of them."};
    case GoalType::SpawnTile:
        return {"Coin Purse", "Match tiles next to these to spawn a coin"};
    default:
        return {};
    }
}

} // namespace

void MatchSubgoalTipView::show(Sprite icon, const std::string& title, const std::string& text)
{
    object().setActive(true);
    goalIcon->sprite = icon;
    labelGoal->text = title;
    labelDesc->text = text;
}

void MatchSubgoalTipView::show(const MatchGoalInstance& goal, int which, const MatchShapeModel* tile,
                               PowerupType powerup, Sprite icon)
{
    const Words words = wordsFor(goal.model->subgoals.at(std::size_t(which)).type, tile, powerup);
    show(icon, words.title, words.text);
}

int MatchGoalTipView::kindOf(const MatchGoalModel::SubGoal& subgoal, const MatchShapeModel* tile)
{
    constexpr PowerupType classes[] = {PowerupType::None, PowerupType::RocketX, PowerupType::Bomb,
                                       PowerupType::Spinner};
    if (subgoal.shouldShowPowerup()) {
        const PowerupType powerup = subgoal.type == GoalType::Powerup
                                        ? subgoal.powerupType
                                        : classes[MatchShapeModel::PowerupClass(subgoal.powerupType, false)];
        return powerup == PowerupType::None ? -1 : PowerupFirst + int(powerup) - 1;
    }
    if (subgoal.type == GoalType::BreakOverlay) return BreakOverlay;
    if (subgoal.type == GoalType::SpawnTile) return Spawner;
    if (!tile) return Default;
    if (tile->popAtBottom) return Digger;
    if (tile->willCreep) return Creeper;
    if (tile->powerupDamageOnly) return tile->swapOnDamage ? PowerupDamageFirst : PowerupDamage;
    if (tile->spawnOnDamage) return Spawner;
    if (!tile->canDamage || tile->canMerge) return Default;
    return tile->hitsToBreak == 1 ? Pop2 : tile->canMove ? Pop1 : Crate;
}

void MatchGoalTipView::show(const MatchGoalInstance& goal, const MatchGoalView& panel)
{
    dialog->show(true);
    for (std::size_t which = 0; which < subTips.size(); which++) {
        const bool isShown = which < goal.model->subgoals.size() && goal.subgoals[which].isActive;
        subShades.at(which)->setActive(isShown);
        if (!isShown) {
            subTips[which]->hide();
            continue;
        }
        showSubView(int(which), goal, panel.subgoalViews.at(which)->getSprite());
    }
}

void MatchGoalTipView::showSubView(int which, const MatchGoalInstance& goal, MatchSubgoalTipView::Sprite icon)
{
    const std::size_t at = std::size_t(which);
    const int kind = kindOf(goal.model->subgoals.at(at), goal.subgoals[at].tile);
    const Tip tip = kind < 0 ? Tip{} : tips[std::size_t(kind)];
    subTips.at(at)->show(icon, tip.title, tip.message);
}

void MatchGoalTipView::hide() { dialog->hide(true); }
