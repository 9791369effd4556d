// Gives the board a theme's colours, and starts the pieces' colours afresh.
#pragma once
#include "core/helpers/ColorController.hpp"

class GameGrid;

class TumbroColorController : public ColorController {
public:
    engine::Ref<GameGrid> grid;

    void setThemeColors(ColorTheme& theme) override;
};
