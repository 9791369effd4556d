/*
 * Gives out one shared instance, whose recordScore() drops the score.
 */
#include "shelf/frame/Leaderboards.hpp"
#include "sdk/Social.hpp"

Leaderboards& Leaderboards::Instance()
{
    static Leaderboards only;
    return only;
}

void Leaderboards::recordScore(int) { (void)sdk::Social::isSignedIn(); }
