/*
 * Fills Marble's score table with fixed texts, so a change in the scoring does not reach it until
 * these strings are edited by hand.
 */
#include "games/marble/ScoreGuide.hpp"
#include "frame/home/ScoreGuide.hpp"

HelpPages marbleScoreGuide()
{
    return scoreTable(Look::of("marble"), {{"samples/marble", "Marble", "10"},
                                           {"bonus-combo", "Combo", "100, 200, 300"},
                                           {"bonus-streak", "Five shots in a row", "100 and up"},
                                           {"bonus-accuracy", "Shot through a gap", "10 to 500"},
                                           {"bonus-clear", "Way left, each star", "100"}});
}
