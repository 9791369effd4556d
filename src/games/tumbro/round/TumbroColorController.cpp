#include "games/tumbro/round/TumbroColorController.hpp"
#include "games/tumbro/board/GameGrid.hpp"

void TumbroColorController::setThemeColors(ColorTheme& theme)
{
    grid->updateOpenColor(theme.gridColor);
    Colors::randomH = 0;
    Colors::randomHStep = theme.randomHStep;
    Colors::randomSat = theme.randomSat;
    Colors::randomVal = theme.randomVal;
}
