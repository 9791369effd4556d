// What a person would see of the running scene, and what its components tell about themselves: for play scripts.
#pragma once
#include "engine/draw/Graphics.hpp"
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Camera;

struct SeenText {
    std::string text; // without tags, in one line
    const Label* label;
    Vec2 position; // of its middle, on the screen
};
// Texts on the screen: not faded out, not cut off, in drawing order.
std::vector<SeenText> seenTexts();

// Where an object stands on the screen: the bounds of its rectangle, without size for things of the world.
Rect screenRect(const SceneObject& object);
// The camera through which it is seen; none for overlays.
const Camera* eyeOf(const SceneObject& object);

// "Canvas/Board/Cell".
std::string pathOf(const SceneObject& object);
// By the end of its path: "Cell", "Board/Cell". Active ones come first.
SceneObject* findByPath(std::string_view path);

// The value that something reports about itself: "score", "GolfGameSession.strokes", "Board/Cell.count". Before the dot
// stands a type, the name of something described or an object's path. Active ones come first.
std::optional<std::string> reportedValue(std::string_view name);
// The names of all values that are reported now: "GolfGameSession.strokes".
std::vector<std::string> reportedNames();

// The object tree with active flags, screen rectangles, texts and reported values, as JSON with one object a line. The
// same scene gives the same text on every machine.
std::string describeState();

} // namespace engine
