// How parts of the engine, and what stands in for the world outside, take part in each frame. Games override
// Component's update and late.
#pragma once

namespace engine {

// They run in this order, with the updates of the scene between Input and Layout; work of one phase in the order of its
// registration. At SceneEnd the objects of a scene are gone; at SceneBegin the next one is built, but not awake.
enum class Phase { Physics, Input, Layout, Draw, FrameEnd, SceneEnd, SceneBegin };
struct AtPhase { // `const AtPhase follows(Phase::Input, follow);`
    AtPhase(Phase phase, void (*work)());
};

// Counts up whenever active objects or components come, go or change places; for caches.
unsigned sceneRevision();
float sceneMeter(); // see Scene::meter

} // namespace engine
