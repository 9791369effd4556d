// A title without a game, for developers: a round runs from the lobby to the reported score with nothing in the way,
// and a page opens everything that is around a game. Registered by the program like any title's scenes.
#pragma once

namespace engine {
class Scene;
}
struct HelpPages;

void buildFrameHome(engine::Scene& scene);
void buildFrameGame(engine::Scene& scene);
void buildFrameGameWide(engine::Scene& scene); // the same round across a wide screen
void buildFrameGallery(engine::Scene& scene);

HelpPages trialHelp();
