// The balls to choose from: six colours and white. The one picked on the home screen flies there and in every round.
#pragma once
#include "engine/base/Math.hpp"

inline constexpr int golfBallCount = 7;
engine::Color golfBallColor(int index);
engine::Color golfTrailColor(int index); // on the course
int chosenGolfBall();
void chooseGolfBall(int index);
