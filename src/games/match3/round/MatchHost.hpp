// The host beside the goals: happy about chains and goals, worried when it gets tight, asleep when nobody plays.
#pragma once
#include "presentation/kit/ScreenKit.hpp"

class MatchGameFlavorView;

MatchGameFlavorView& addHost(engine::SceneObject& parent, const Place& place);
