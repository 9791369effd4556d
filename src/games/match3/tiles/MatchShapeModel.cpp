/*
 * Sorts specials into classes and tiles into kinds, from constant tables and the model's own
 * flags. plainOf() and isCombination() both build on PowerupClass(), so its two tables must follow
 * the order of the enum.
 */
#include "games/match3/tiles/MatchShapeModel.hpp"

int MatchShapeModel::PowerupClass(PowerupType type, bool strict)
{
    constexpr int strictClass[] = {0, 1, 1, 2, 3, 4, 5, 6, 7, 8, 9};
    constexpr int looseClass[] = {0, 1, 1, 1, 1, 2, 2, 3, 3, 3, 3};
    const int index = int(type);
    // Values outside the enum count as None.
    if (index < 0 || index > int(PowerupType::DoubleSpinner)) return 0;
    return (strict ? strictClass : looseClass)[index];
}

MatchShapeModel::PowerupType MatchShapeModel::plainOf(PowerupType type)
{
    constexpr PowerupType plain[] = {PowerupType::None, PowerupType::RocketX, PowerupType::Bomb, PowerupType::Spinner};
    return plain[PowerupClass(type, false)];
}

bool MatchShapeModel::isCombination(PowerupType type)
{
    // DoubleBomb has strict class 5 and its plain Bomb 4, so it is a combination; RocketY shares
    // class 1 with RocketX and isn't.
    return PowerupClass(type, true) != PowerupClass(plainOf(type), true);
}

MatchShapeModel::Kind MatchShapeModel::kind() const
{
    // The first flag that fits wins, so a creeper that also takes damage is still a Creeper.
    if (popAtBottom) return Kind::Digger;
    if (willCreep) return Kind::Creeper;
    if (powerupDamageOnly) return swapOnDamage ? Kind::PowerupDamageFirst : Kind::PowerupDamage;
    if (spawnOnDamage) return Kind::Spawner;
    if (!canDamage || canMerge) return Kind::Default;
    return hitsToBreak == 1 ? Kind::Pop2 : canMove ? Kind::Pop1 : Kind::Crate;
}
