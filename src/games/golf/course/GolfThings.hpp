// What course, garden and home screen are made of: things of the world and their pictures.
#pragma once
#include "engine/base/Math.hpp"
#include "engine/scene/SceneObject.hpp"

namespace engine {
class SpriteRenderer;
}

engine::SceneObject& addThing(engine::SceneObject& parent, const char* name, engine::Vec3 place = engine::Vec3(0),
                              engine::Vec3 scale = engine::Vec3(1));
engine::SpriteRenderer& addSprite(engine::SceneObject& parent, std::string_view sprite, engine::Vec3 place,
                                  float scale = 1);
