// What the home screens cost: the milliseconds that each takes to open, and those of a drawn frame, beside Halvek in
// play. Players see them first and most often, on phones.
#include "core/titles/AppModel.hpp"
#include "engine/draw/Window.hpp"
#include "tests/games/sliding/SlidingPlayer.hpp"
#include <chrono>
#include <cstdio>
#include <epoxy/gl.h>

using namespace engine;
using Clock = std::chrono::steady_clock;

namespace {

double since(Clock::time_point start)
{
    return std::chrono::duration<double, std::milli>(Clock::now() - start).count();
}

void drawFrame()
{
    step(1 / 60.f);
    glFinish(); // a frame nobody waits for may never be drawn
}

// The best of some runs: other programs are busy, too.
double frameTime()
{
    constexpr int runs = 15, frames = 15;
    double best = 1e9;
    for (int run = 0; run < runs; run++) {
        const auto start = Clock::now();
        for (int i = 0; i < frames; i++) drawFrame();
        best = std::min(best, since(start) / frames);
    }
    return best;
}

void measureHome(AppModel::GameConfig title)
{
    const std::string scene = AppModel::SceneList(title).front();
    if (!hasScene(scene)) return;
    double opening = 1e9;
    for (int run = 0; run < 3; run++) { // the first one also reads the pictures
        resetWorld();
        AppModel::setActiveConfig(title);
        loadScene(scene);
        const auto start = Clock::now();
        drawFrame();
        drawFrame();
        opening = std::min(opening, since(start));
    }
    for (int i = 0; i < 300; i++) drawFrame(); // until all that drifts is on its way
    std::printf("%-14s %7.1f ms to open %7.2f ms a frame\n", AppModel::ProductName(title).c_str(), opening,
                frameTime());
}

} // namespace

// The titles to measure by their words, or all.
int main(int count, char** words)
{
    if (!Window::open(Window::Kind::Offscreen, {750, 1334})) return 1;
    {
        SlidingPlayer player("HalvekGame", 1);
        for (int i = 0; i < 20; i++) player.move(), drawFrame();
        std::printf("%-36s %7.2f ms a frame\n", "Halvek in play", frameTime());
    }
    for (int i = 1; i < count; i++) measureHome(AppModel::GetGameConfigForAppTitle(words[i]));
    if (count > 1) return 0;
    for (const AppModel::GameConfig title : AppModel::GameConfigs()) measureHome(title);
    Window::close();
}
