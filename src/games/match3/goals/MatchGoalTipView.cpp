/*
 * Fills the dialog that explains the subgoals of a round, with an icon, a title and a text in each
 * slot. The dialog view walks its slots, hides those without an active subgoal, takes the icons
 * from the goal panel and looks the words up in its own tip tables. A slot can also be filled
 * straight from the goal; its words then come from the literals in wordsFor, chosen by goal type
 * and then by tile kind or powerup.
 */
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
    constexpr const char* matched = "Collect the tiles by matching them together.";
    constexpr const char* beside = "Collect tiles by matching other tiles next to them.";
    // Indexed by int(tile->kind()), so the order has to follow Kind and a new kind needs an entry
    // at its place; an index of nine or more would read past the end.
    constexpr const char* texts[] = {matched,
                                     "Match tiles next to these before they spread.",
                                     "Get to the bottom of the board to collect.",
                                     "Activate these by matching other tiles next to them.",
                                     "Hit these with powerups to damage them.",
                                     "Hit with powerups to open, then match tiles next to them.",
                                     beside,
                                     beside,
                                     beside};
    if (!tile) return {"Match 3", matched};
    return {tile->title, texts[int(tile->kind())]};
}

Words wordsFor(PowerupType powerup)
{
    const Words bolt{"Bolt", "Combine 4 tiles to make a Lightning Bolt."};
    // Indexed by the number of the powerup: 5 gives "Bomb", 1 and 2 share the words of the single
    // bolt, and 0 has empty ones.
    const Words words[] = {{},
                           bolt,
                           bolt,
                           {"Double Bolt", "Combine 2 Lightning Bolts."},
                           {"Triple Bolt", "Combine a Lightning Bolt with a Bomb."},
                           {"Bomb", "Combine 2 runs to make a Bomb."},
                           {"Double Bomb", "Combine 2 Bomb powerups."},
                           {"Atom", "Combine 5 tiles in a row to make an Atom."},
                           {"Atom + Bomb", "Combine an Atom with a Bomb."},
                           {"Atom + Lightning", "Combine an Atom with a Lightning Bolt."},
                           {"Double Atom", "Combine 2 Atom powerups."}};
    return words[std::size_t(powerup)];
}

// Goal types without a case, such as the accumulating ones, get an empty title and text, and so
// does a powerup class other than the three compared below.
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
        // The title of the tile wins; the fixed word only stands in when the goal comes without a
        // tile.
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
    // at() throws if `which` is no subgoal of the model, before anything in this slot has changed.
    const Words words = wordsFor(goal.model->subgoals.at(std::size_t(which)).type, tile, powerup);
    show(icon, words.title, words.text);
}

MatchGoalTipView::Tip MatchGoalTipView::tipFor(const MatchGoalInstance::Subgoal& subgoal) const
{
    using Kind = MatchShapeModel::Kind;
    // A key that is not in the table gives an empty Tip, and find() adds no entry, which
    // operator[] would.
    const auto in = [](const auto& from, auto key) {
        const auto found = from.find(key);
        return found == from.end() ? Tip{} : found->second;
    };
    switch (subgoal.goal->type) {
    case GoalType::PowerupClass:
        // plainOf comes before the lookup, so a class needs just the entry of its plain powerup.
        return in(powerupTips, MatchShapeModel::plainOf(subgoal.goal->powerupType));
    case GoalType::Powerup:
        return in(powerupTips, subgoal.goal->powerupType);
    case GoalType::BreakOverlay:
        return breakOverlayTip;
    case GoalType::SpawnTile:
        return in(tips, Kind::Spawner);
    default:
        return in(tips, subgoal.tile ? subgoal.tile->kind() : Kind::Default);
    }
}

void MatchGoalTipView::show(const MatchGoalInstance& goal, const MatchGoalView& panel)
{
    dialog->show(true);
    for (std::size_t which = 0; which < subTips.size(); which++) {
        // The size is tested first because there may be more slots than subgoals: with three slots
        // and two active subgoals, the third is hidden together with its shade.
        const bool isShown = which < goal.model->subgoals.size() && goal.subgoals[which].isActive;
        subShades.at(which)->setActive(isShown);
        if (!isShown) {
            subTips[which]->hide();
            continue;
        }
        // The icon is whatever the counter in the panel shows now, so the panel has to be showing
        // this goal already.
        showSubView(int(which), goal, panel.subgoalViews.at(which)->getSprite());
    }
}

void MatchGoalTipView::showSubView(int which, const MatchGoalInstance& goal, MatchSubgoalTipView::Sprite icon)
{
    const Tip tip = tipFor(goal.subgoals.at(std::size_t(which)));
    subTips.at(std::size_t(which))->show(icon, tip.title, tip.message);
}

void MatchGoalTipView::hide() { dialog->hide(true); }
