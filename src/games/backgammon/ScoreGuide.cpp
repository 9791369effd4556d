#include "games/backgammon/ScoreGuide.hpp"
#include "frame/home/ScoreGuide.hpp"

HelpPages backgammonScoreGuide()
{
    return scoreTable(Look::of("backgammon"), {{"samples/checker-light", "Checker home", "50"},
                                               {"bonus-streak", "Hits in a row", "500, 1,000, 1,500"},
                                               {"samples/checker-dark", "Block", "250"},
                                               {"icon-trophy", "All home in 30 moves", "10,000"},
                                               {"icon-star", "Never hit", "2,500"},
                                               {"icon-clock", "Each second left", "10"}});
}
