#include "games/chess/HelpPages.hpp"

HelpPages rookdashHelp()
{
    return {.name = "Rookdash",
            .lines = {{"icon-hand", "Tap a man, then a lit square."},
                      {"icon-trophy", "Mate the violet king."},
                      {"icon-clock", "Be quick: the clock is running."}}};
}

HelpPages pawnikHelp()
{
    return {.name = "Pawnik",
            .lines = {{"icon-hand", "Clear the way for your king."},
                      {"icon-star", "Bring him to the star."},
                      {"icon-clock", "Be quick: the clock is running."}}};
}
