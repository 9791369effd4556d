/*
 * Builds children in the scene and hands back a reference, so that the caller can set the rest.
 */
#include "games/golf/course/GolfThings.hpp"
#include "engine/draw/Graphics.hpp"

using engine::SceneObject;
using engine::Vec2;
using engine::Vec3;

SceneObject& addThing(SceneObject& parent, const char* name, Vec3 place, Vec3 scale)
{
    SceneObject& thing = parent.add(name);
    thing.transform().setLocalPosition(place);
    thing.transform().setLocalScale(scale);
    return thing;
}

engine::SpriteRenderer& addSprite(SceneObject& parent, std::string_view sprite, Vec3 place, float scale)
{
    // The picture gets a child of its own, so its scale leaves the parent's alone.
    auto& picture = addThing(parent, "Picture", place, Vec3(scale, scale, 1)).add<engine::SpriteRenderer>();
    picture.sprite = engine::Sprite::find(sprite);
    return picture;
}
