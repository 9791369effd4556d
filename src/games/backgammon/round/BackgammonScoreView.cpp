/*
 * Keeps the panel in step with the race: a bar for the moves, and two rows of icons for hits and
 * blocks. showTotalMoves derives the bar's value, colours, labels and medals from the session on
 * each call. The vectors caps and blocks hold the icons that count at present; addIcon takes them
 * from templatePool, arrange spaces them, and clear empties a row at once while drop still
 * animates what was in it.
 */
#include "games/backgammon/round/BackgammonScoreView.hpp"
#include "core/helpers/Extensions.hpp"
#include "core/helpers/Formatter.hpp"
#include "core/helpers/Tools.hpp"
#include "engine/ui/Widgets.hpp"
#include "presentation/motion/Anims.hpp"

using engine::Ref;

void BackgammonScoreView::created()
{
    // The pool is built here, so icons can be added only after created has run.
    templatePool = TemplatePool(transform());
    templatePool.warmup(templatePlayer, 2);
}

void BackgammonScoreView::reset()
{
    // A bar movement still running would write its own values over the full bar set next.
    draining.stop();
    moveBarSlider->setValue(moveBarSlider->max);
    colorBar(colorTiers.at(0));
    for (const auto& medal : moveBarMedals) medal->color.a = 1;
    for (Icons* row : {&caps, &blocks}) {
        // Icons vanish at once here, without the fall that clear gives them.
        for (const auto& icon : *row) Extensions::Deactivate(icon);
        row->clear();
    }
    labelCapPlayer->text = labelBlocks->text = "-";
}

// ---- the move bar

// Each tier takes an equal part of it, and so do the moves after the last one.
void BackgammonScoreView::showTotalMoves(const BackgammonGameSession& game)
{
    const auto& tiers = game.moveTiers;
    const int tier = game.getMoveTier(), count = int(tiers.size());
    const float low = tier > 0 ? float(tiers[std::size_t(tier - 1)]) : 0;
    // After the last tier there is no next threshold, so the range ends at twice the last one:
    // with 200 as the last, 250 moves lie between 200 and 400 and give a part of 0.25.
    const float high = tier < count ? float(tiers[std::size_t(tier)]) : 2 * float(tiers.back());
    const float part = engine::clamp01((float(game.totalMoves) - low) / (high - low));
    // Five tiers make six equal sections. Tier 2 with a part of 0.5 puts the bar 2.5 / 6, or about
    // 0.42, of the way from max to min.
    setBar(engine::lerp(moveBarSlider->max, moveBarSlider->min, (float(tier) + part) / float(count + 1)));

    colorBar(Tools::atOrLast(colorTiers, tier));
    labelTotalMoves->text = Formatter::commaSep(game.totalMoves);
    labelNextBonusThreshold->text = Formatter::commaSep(Tools::atOrLast(tiers, tier));
    colorMedals(moveBarMedals, tier, inactiveColor, medalSize);
}

void BackgammonScoreView::colorBar(Color color)
{
    moveBarFill->color = labelNextBonusThreshold->color = color;
    // The separator takes the colour but keeps its own transparency.
    separatorNextBonusThreshold->color = color.withAlpha(separatorNextBonusThreshold->color.a);
}

void BackgammonScoreView::setBar(float value)
{
    constexpr float time = 0.2f;
    // Starting from the value on show lets a new move take over smoothly from a movement that is
    // not finished.
    const float now = moveBarSlider->value();
    draining.stop();
    draining = start(Anims::interp(time, 0, Anims::Modes::EaseOut, [bar = moveBarSlider, now, value](float part) {
        if (bar) bar->setValue(engine::blend(now, value, part));
    }));
}

void BackgammonScoreView::colorMedals(const Medals& medals, int tier, Color later, float size) const
{
    for (int i = 0; i < int(medals.size()); i++) {
        engine::Label& medal = *medals[std::size_t(i)];
        // For tier 2 of five, medals 0 and 1 are expired, 2 is active, and 3 and 4 take `later`.
        medal.color = i == tier ? activeColor : i < tier ? expiredColor : later;
        medal.size = i == tier ? 16 : size;
    }
}

// ---- hits and blocks

void BackgammonScoreView::showCap(Team team, int num)
{
    if (team == Team::Computer || num == 0) return clearCaps();
    labelCapPlayer->text = Formatter::commaSep(num);
    // The count may also fall: going from 3 to 2 removes the newest icon at once.
    while (int(caps.size()) > num) {
        Extensions::Deactivate(caps.back());
        caps.pop_back();
    }
    while (int(caps.size()) < num) addIcon(caps, parentCapPlayer);
    arrange(caps);
}

void BackgammonScoreView::showBlock(int num)
{
    labelBlocks->text = std::to_string(num);
    // Adds one icon a call whatever num is, so row and number agree only when this is called once
    // for each block.
    addIcon(blocks, parentBlockPlayer);
    arrange(blocks);
}

void BackgammonScoreView::addIcon(Icons& row, const Ref<engine::Transform>& parent)
{
    engine::SceneObject* const icon = templatePool.getInstance(templatePlayer);
    if (!icon) return;
    icon->transform().setParent(parent.get(), false);
    icon->transform().setLastSibling();
    Tools::Show(engine::Ref(icon));
    row.emplace_back(icon);
}

void BackgammonScoreView::arrange(const Icons& row)
{
    constexpr float usual = 11, room = 38;
    // Up to four icons stand 11 apart. From five on they share a width of 38, so five stand 9.5
    // apart and twenty stand 2 apart.
    const float step = row.size() > 4 ? room / float(row.size() - 1) : usual;
    for (std::size_t i = 0; i < row.size(); i++) row[i]->transform().setLocalPosition({step * float(i), 0, 0});
}

void BackgammonScoreView::clear(Icons& row, engine::Label& count)
{
    constexpr float stagger = 0.04f;
    count.text = "-";
    // Each drop holds its own reference to its icon, so the row can be emptied, and filled anew,
    // while the old icons still fall.
    for (std::size_t i = 0; i < row.size(); i++) start(drop(row[i], stagger * float(i)));
    row.clear();
}

engine::Routine BackgammonScoreView::drop(TemplatePool::Template icon, float delay)
{
    constexpr float time = 0.3f;
    const engine::Vec3 place = icon->transform().localPosition(), way{0, -20, 0};
    // Fall and fade share delay and length, so awaiting the fade alone is enough before the icon
    // is turned off.
    start(Anims::localMove(icon->transform(), place, place + way, time, delay, Anims::Modes::EaseIn));
    co_await Anims::fadeOut(icon, time, delay);
    Extensions::Deactivate(icon);
}
