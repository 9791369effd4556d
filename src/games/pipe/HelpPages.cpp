#include "frame/screens/HowToPlay.hpp"
#include "games/pipe/Scenes.hpp"

HelpPages pipeHelp()
{
    return {.name = "Pipe",
            .lines = {{"icon-hand", "Lay pipes from START to END."},
                      {"icon-star", "Long ways pay more."},
                      {"icon-clock", "Be quick: the clock is running."}}};
}
