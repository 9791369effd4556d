/*
 * Picks a number and its colours by chance and writes them on the tile, once when it is created
 * and again whenever it is asked.
 */
#include "games/sliding/HomeDorvoNumbers.hpp"
#include "core/helpers/Colors.hpp"
#include "engine/base/Random.hpp"
#include "games/sliding/TileFace.hpp"

void HomeDorvoNumbers::setRandomValue()
{
    const engine::Color white = Colors::white(), gray = Colors::gray();
    const engine::Color blue = Colors::lighter(Colors::blue(), 1), orange = Colors::lighter(Colors::orange(), 1);
    engine::Random& chance = engine::Random::cosmetic();
    const int percent = chance.range(0, 100), power = chance.range(0, 10);
    // The bands overlap, so the order of the tests matters: 45 is small and usual too, and gives 2
    // in either style.
    const bool isCommon = percent < 30, isSmall = percent < 60, isUsual = percent < 90;
    if (useThreeStyle) {
        if (isCommon) return show(1, blue, white);
        if (isSmall) return show(2, orange, white);
        // A power of 4 gives 48, and 0 gives 3 again.
        return show(isUsual ? 3 : 3 << power, white, gray);
    }
    if (isSmall) return show(2, white, gray);
    if (isUsual) return show(4, orange, white);
    show(4 << power, Colors::random(), white);
}

void HomeDorvoNumbers::show(int value, engine::Color face, engine::Color number)
{
    faceValue = value;
    background->color = face;
    faceLabel->color = number;
    writeNumber(*faceLabel, value);
}
