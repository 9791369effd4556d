/*
 * Returns the help text as plain data: three short lines and one rule, which has no drawing.
 */
#include "games/bubble/HelpPages.hpp"

HelpPages bubbleHelp()
{
    return {.name = "Bubble",
            .lines = {{"icon-hand", "Drag to aim, let go to shoot."},
                      {"icon-star", "Match three of a color."},
                      {"icon-clock", "Clear whole colors for more."}},
            .rules = {{"Aim and shoot", "Drag to aim, let go to shoot.\nBubbles bounce off the walls."}}};
}
