// The dice of both sides: the same for both players of a match, as long as nothing else draws in between.
#pragma once
#include "core/chance/MatchRandom.hpp"

struct DiceModel {
    static int roll() { return MultiplayerModel::Random::Range(1, 7); }
};
