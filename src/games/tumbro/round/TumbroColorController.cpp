/*
 * Copies a theme's colours into the scene parts that are wired and passes over those that are
 * null, then resets the shared values in Colors for random colours, which do not belong to this
 * controller alone.
 */
#include "games/tumbro/round/TumbroColorController.hpp"
#include "engine/draw/Camera.hpp"
#include "engine/draw/Graphics.hpp"
#include "frame/hud/GameTimerView.hpp"
#include "frame/summary/ScoreSummaryView.hpp"
#include "games/tumbro/board/GameGrid.hpp"

void TumbroColorController::setThemeColors(ColorTheme& theme)
{
    if (mainCam) mainCam->background = theme.backgroundGradient1;
    if (gradientImg) gradientImg->color = theme.backgroundGradient2;
    if (scoreView) scoreView->setColors(theme.textPrimary, theme.background);
    if (timerView) timerView->setColors(theme.textPrimary, theme.background);
    if (grid) grid->updateOpenColor(theme.gridColor);
    Colors::randomH = 0;
    Colors::randomHStep = theme.randomHStep;
    Colors::randomSat = theme.randomSat;
    Colors::randomVal = theme.randomVal;
}
