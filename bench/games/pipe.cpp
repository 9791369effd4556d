// The busiest frames of the pipe title: a full board of 9 x 9 while the water runs fast and the light runs along the
// closed path. First without drawing, then drawn.
#include "engine/draw/Window.hpp"
#include "tests/games/pipe/PipePlayer.hpp"
#include <benchmark/benchmark.h>

// Leaves one cell open, into which a piece of the rack fits.
static void fillBoard(PipePlayer& player)
{
    PipeGameGrid& grid = *player.grid;
    const auto lay = [&](PipeShape::ShapeType type, GridPosition cell) {
        PipeShape& shape = player.rack->spawnShape(type);
        shape.place(grid, cell, false);
        grid.placeShape(shape, cell);
    };
    const auto needs = player.plan();
    const auto fits = [](const PipeShape& shape, const PipePlayer::Need& need) {
        return shape.canEnterFromDir(need.enter) && shape.getExitDirection(need.enter) == need.exit;
    };
    std::optional<GridPosition> left;
    for (const auto& need : needs) {
        for (const auto& shape : player.rack->shapes)
            if (!left && fits(*shape, need)) left = need.cell;
        for (int type = 0; type < 7 && need.cell != left; type++) {
            if (!fits(*player.rack->gameShapeTemplates[std::size_t(type)], need)) continue;
            lay(PipeShape::ShapeType(type), need.cell);
            break;
        }
    }
    for (int slot = 0; slot < grid.cols * grid.rows; slot++) {
        const GridPosition cell = grid.getPosForSlot(slot);
        if (cell != left && grid.canPlaceShape(cell, false)) lay(PipeShape::ShapeType(slot % 7), cell);
    }
}

static void pipe(benchmark::State& state, bool isDrawn)
{
    if (isDrawn) engine::Window::open(engine::Window::Kind::Offscreen, {750, 1334});
    std::optional<PipePlayer> player;
    int frames = 0;
    for (auto _ : state) {
        if (frames-- == 0) {
            state.PauseTiming();
            player.emplace(7);
            player->beginStage();
            while (!player->isPathClosed()) player->layWhenReady();
            player->session->stage = player->session->stageMax = 6; // the next one has the largest board
            player->session->stageMax += 5;
            player->finishStage();
            player->beginStage();
            player->leastPipes = 24;
            fillBoard(*player);
            player->layPiece();
            player->controller->requestFastForward();
            frames = 120;
            state.ResumeTiming();
        }
        engine::step(1 / 60.f);
    }
    state.counters["pieces"] = benchmark::Counter(player->grid->cols * player->grid->rows);
    state.counters["closed"] = player->isPathClosed();
    if (isDrawn) engine::Window::close();
}

BENCHMARK_CAPTURE(pipe, still, false)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(pipe, drawn, true)->Unit(benchmark::kMicrosecond);
