// A round without a game, to begin another block title from: it lays out a drag panel.
#pragma once
#include "core/helpers/Colors.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/SceneObject.hpp"
#include "engine/ui/Layout.hpp"
#include "frame/covers/TransitionView.hpp"
#include "frame/round/TimedGameController.hpp"
#include <cmath>

class DraggableShape;

class GameScreenController : public TimedGameController {
public:
    static inline engine::Static<engine::Ref<GameScreenController>> instance; // of the running scene

    std::shared_ptr<GameSession> game;
    engine::Ref<engine::Label> scoreLabel;
    engine::Ref<engine::SceneObject> textPanel, dropPanel, dragPanel;
    engine::Vec2 touchPos{0};
    engine::Ref<engine::GridLayout> dragLayout;
    int gridRows = 10, gridCols = 10;

    // The tray knows by itself what it holds.
    DraggableShape* pickupItem(DraggableShape&) { return nullptr; }
    DraggableShape* dropItem(DraggableShape&) { return nullptr; }
    void saveGame()
    {
        GameSession::setActiveGame(game);
        TransitionView::LoadScene(true, "summaryScene", Colors::black());
    }

protected:
    void created() override
    {
        instance = engine::Ref(this);
        const float width = dragPanel->rect().width();
        const engine::Vec2 room = engine::Vec2(width) - dragLayout->spacing * 2.f;
        const engine::Vec2 cell{std::floor(room.x / float(gridCols)) - 4, std::floor(room.y / float(gridRows)) - 4};
        dragLayout->cellSize = cell;
        dragLayout->spacing = engine::Vec2((width - 3 * cell.x) * 0.5f);
    }
};
