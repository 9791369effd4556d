/*
 * Shows finished stacks as done / total beside the inherited score, and lets an effect rise for
 * the change when asked to.
 */
#include "shelf/cards/SpiderGameTimerView.hpp"
#include "core/helpers/Formatter.hpp"
#include "engine/base/Description.hpp"
#include "engine/draw/Graphics.hpp"

void SpiderGameTimerView::started()
{
    displayScore = currentScore = 0;
    if (score) score->text = "0";
    if (stackLabel) stackLabel->text = "-";
}

void SpiderGameTimerView::setMaxStacks(int stacks)
{
    stacksMax = stacks;
    // Comes after the new total is stored, since the label shows both.
    setStacks(0);
}

void SpiderGameTimerView::setStacks(int newStacks, bool animated, Vec3 atPos)
{
    // Stores the new count and keeps the difference: from 3 to 4 the effect says +1.
    const int delta = newStacks - std::exchange(stacksDone, newStacks);
    if (stackLabel) stackLabel->text = std::to_string(stacksDone) + " / " + std::to_string(stacksMax);
    if (animated) spawnStackDeltaEffect(delta, atPos);
}

void SpiderGameTimerView::spawnStackDeltaEffect(int delta, Vec3 fromPos)
{
    spawnDeltaEffect("+" + Formatter::commaSep(delta), Colors::green(), fromPos);
}

void SpiderGameTimerView::describe(engine::Description& values) const
{
    GameTimerView::describe(values);
    values("stacksDone", stacksDone);
}
