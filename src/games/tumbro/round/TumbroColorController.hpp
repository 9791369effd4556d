// Puts a theme's colours into the round's scene, as far as its parts are wired, and starts the pieces' colours afresh.
#pragma once
#include "core/helpers/ColorController.hpp"

namespace engine {
class Camera;
class Image;
} // namespace engine
class GameGrid;
class GameTimerView;
class ScoreSummaryView;

class TumbroColorController : public ColorController {
public:
    engine::Ref<engine::Camera> mainCam;
    engine::Ref<engine::Image> gradientImg;
    engine::Ref<GameGrid> grid;
    engine::Ref<ScoreSummaryView> scoreView;
    engine::Ref<GameTimerView> timerView;

    void setThemeColors(ColorTheme& theme) override;
};
