// How parts of the engine, and what stands in for the world outside, take part in each frame. Games override
// Component's update and late.
#pragma once

namespace engine {

// They run in this order, with the updates of the scene between Input and Layout; work of one phase in the order of its
// registration.
enum class Phase { Physics, Input, Layout, Draw, FrameEnd };
void atPhase(Phase phase, void (*work)());

// Counts up whenever active objects or components come, go or change places; for caches.
unsigned sceneRevision();

} // namespace engine
