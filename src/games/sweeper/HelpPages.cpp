// How to play, and what is worth how much.
#include "games/sweeper/Scenes.hpp"

HelpPages sweeperHelp()
{
    return {.name = "Sweeper",
            .lines = {{"icon-hand", "Open every safe tile."},
                      {"icon-flag", "Flag the hidden mines."},
                      {"icon-warning", "Three strikes end the round."}},
            .rules = {{"Read the numbers", "A number counts the mines\naround its tile."},
                      {"Flag the mines", "Hold a tile until the ring is full,\nor hold the bar below and tap."},
                      {"Open the rest", "All mines flagged? Tap the number\nto open the tiles around it."},
                      {"Mind the strikes", "A mine costs 899 points.\nThe third one ends the round."}}};
}

HelpPages sweeperScoreGuide() { return {.heading = "Score guide"}; }
