#include "games/golf/GolfHelp.hpp"

HelpPages golfHelp()
{
    return {.rules = {{"Pull back, let go", "Drag anywhere. The longer\nthe pull, the harder the shot."},
                      {"Fewer strokes win", "A hole in one pays twice\nas much as two strokes."},
                      {"Keep the streak", "Every further hole in one\nin a row pays more."},
                      {"Stuck? Skip the hole", "End round, then Skip hole.\nA skipped hole scores nothing."}}};
}
