/*
 * Builds the table of points by scoring sample moves on a session of its own, so most amounts come
 * from the session and not from numbers written here.
 */
#include "games/backgammon/ScoreGuide.hpp"
#include "frame/help/ScoreGuide.hpp"
#include "games/backgammon/round/BackgammonGameSession.hpp"

HelpPages backgammonScoreGuide()
{
    BackgammonGameSession race;
    // Braces run the three calls from left to right on one session.
    const auto hit = [&] { return race.scoreCaptureForPlayer(); };
    return scoreTable(Look::of("backgammon"),
                      {{"samples/checker-light", "Checker home", points({race.scoreGoalForPlayer()})},
                       {"bonus-streak", "Hits in a row", points({hit(), hit(), hit()})},
                       {"samples/checker-dark", "Block", points({race.scoreBlockForPlayer(1)})},
                       {"icon-trophy", "All home in 30 moves", points({race.moveTierScores.front()})},
                       {"icon-star", "Never hit", points({race.capBonusTierScores.front()})},
                       {"icon-clock", "Each second left", "10"}});
}
