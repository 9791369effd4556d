// What every scene has on top of everything else.
#pragma once
#include "frame/covers/LoadingScreenView.hpp"
#include "frame/covers/TransitionView.hpp"
#include "presentation/kit/ScreenKit.hpp"

// Both hide themselves as soon as the scene wakes. The transition belongs last, above all others.
TransitionView& buildTransition(engine::SceneObject& parent);
LoadingScreenView& buildLoadingScreen(engine::SceneObject& parent);
