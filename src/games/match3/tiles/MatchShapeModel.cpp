#include "games/match3/tiles/MatchShapeModel.hpp"

int MatchShapeModel::PowerupClass(PowerupType type, bool strict)
{
    constexpr int strictClass[] = {0, 1, 1, 2, 3, 4, 5, 6, 7, 8, 9};
    constexpr int looseClass[] = {0, 1, 1, 1, 1, 2, 2, 3, 3, 3, 3};
    const int index = int(type);
    if (index < 0 || index > int(PowerupType::DoubleSpinner)) return 0;
    return (strict ? strictClass : looseClass)[index];
}
