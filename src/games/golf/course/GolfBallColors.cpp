/*
 * Gives each ball its colour and trail from one table, and keeps the chosen index in the store.
 */
#include "games/golf/course/GolfBallColors.hpp"
#include "core/helpers/Colors.hpp"
#include "engine/system/Store.hpp"

static constexpr const char* ballKey = "GOLF_custom_ball_index";

static constexpr const Colors::Ramp* ramps[] = {&Colors::coralRamp, &Colors::orangeRamp, &Colors::sunRamp,
                                                &Colors::aquaRamp,  &Colors::violetRamp, &Colors::pinkRamp};

// Index 6 lies past the table and gives white; a negative one isn't caught and must not be passed.
engine::Color golfBallColor(int index) { return index < int(std::size(ramps)) ? ramps[index]->base : Colors::white(); }
engine::Color golfTrailColor(int index)
{
    return index < int(std::size(ramps)) ? ramps[index]->light : Colors::white();
}

int chosenGolfBall()
{
    // A stored number outside 0 to 6 counts as 0.
    const int stored = engine::Store::getInt(ballKey, 0);
    return stored >= 0 && stored < golfBallCount ? stored : 0;
}
void chooseGolfBall(int index) { engine::Store::setInt(ballKey, index); }
