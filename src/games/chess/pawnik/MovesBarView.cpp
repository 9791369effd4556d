/*
 * Maps the session's total of moves to a bar that gives each tier an equal share, whatever the
 * distance between its marks, and colours it by tier. Needs at least one mark and one colour.
 */
#include "games/chess/pawnik/MovesBarView.hpp"
#include "core/helpers/Formatter.hpp"
#include <algorithm>

namespace Pawnik {

void MovesBarView::showTotalMoves(const PawnikGameSession& session)
{
    const std::vector<int>& marks = session.moveTiers;
    const int tier = session.getMoveTier(), count = int(marks.size());
    const float low = tier ? float(marks[std::size_t(tier - 1)]) : 0;
    // Past the last mark there is no next one, so the top tier ends at twice the last.
    const float high = tier < count ? float(marks[std::size_t(tier)]) : 2 * float(marks.back());
    const float part = engine::clamp01((float(session.totalMoves) - low) / (high - low));
    labelTotalMoves->text = Formatter::commaSep(session.totalMoves);
    // With marks 10, 20, 30 and 15 moves in tier 1, part is 0.5 and the fill 1.5 / 4 = 0.375.
    moveBarFill->fillAmount = engine::clamp01((float(tier) + part) / float(count + 1));

    const int shown = std::min(tier, int(colorTiers.size()) - 1);
    setTierColor(colorTiers[std::size_t(shown)]);
    labelNextBonusThreshold->text = Formatter::commaSep(marks[std::size_t(std::min(shown, count - 1))]);
    for (int i = 0; i < int(moveBarMedals.size()); i++)
        moveBarMedals[std::size_t(i)]->color = tier == i ? activeColor : tier > i ? expiredColor : inactiveColor;
}

void MovesBarView::setTierColor(engine::Color color)
{
    moveBarFillParent->color = labelNextBonusThreshold->color = color;
    // The separator keeps its own alpha.
    separatorNextBonusThreshold->color = color.withAlpha(separatorNextBonusThreshold->color.a);
}

void MovesBarView::reset()
{
    moveBarFill->fillAmount = 0;
    setTierColor(colorTiers.front());
    for (const auto& medal : moveBarMedals) medal->color.a = 1;
}

} // namespace Pawnik
