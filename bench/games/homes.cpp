// What the home screens cost: the milliseconds that each takes to open, and those of a drawn frame, beside Halvek in
// play. Players see them first and most often, on phones.
#include "bench/games/DrawnFrames.hpp"
#include "core/titles/AppModel.hpp"

using namespace engine;

namespace {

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
        drawnFrame(2);
        opening = std::min(opening, since(start));
    }
    drawnFrame(300); // until all that drifts is on its way
    std::printf("%7.1f ms to open  ", opening);
    tellFrame(AppModel::ProductName(title), [] { return drawnFrame(30); });
}

} // namespace

// The titles to measure by their words, or all.
int main(int count, char** words)
{
    if (!Window::open(Window::Kind::Offscreen, {750, 1334})) return 1;
    tellFrame("Halvek in play", halvekInPlay);
    for (int i = 1; i < count; i++) measureHome(AppModel::GetGameConfigForAppTitle(words[i]));
    if (count > 1) return 0;
    for (const AppModel::GameConfig title : AppModel::GameConfigs()) measureHome(title);
    Window::close();
}
