// How the pieces behind a home screen move: by the names that content/homes.tsv uses.
#pragma once
#include "engine/scene/SceneObject.hpp"
#include <string_view>

// `number` keeps neighbours out of step. Names that only one title knows are left to its home screen.
void addSceneryMove(engine::SceneObject& piece, std::string_view name, int number);
