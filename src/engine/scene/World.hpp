// The running program: scenes, copies, destruction, frames.
#pragma once
#include "engine/base/Static.hpp"
#include "engine/scene/SceneObject.hpp"
#include <algorithm>
#include <string>
#include <vector>

namespace engine {

// What a scene function fills. The tree is built first and woken afterwards, so every field is set before `created`.
class Scene {
public:
    std::string name;
    Vec2 screen{375, 667}; // the logical screen, in canvas units; set it before adding canvases
    float meter = 32;      // world units that physics takes for a metre: about the size of what moves
    // For games whose boards would depend on the frame rate: 1 / 60.f plays all time in frames of that many seconds and
    // carries the rest over. 0: frames as long as they come.
    float frameStep = 0;

    SceneObject& add(std::string name);         // at the root, with a plain transform
    SceneObject& addRect(std::string name);     // at the root, with a UI rectangle as large as the screen
    SceneObject& addTemplate(std::string name); // outside the scene: never active, its own flag on; for copy()
    SceneObject& addRectTemplate(std::string name);
    SceneObject& addRectTemplate(std::string name, Vec2 size);
};

using SceneBuilder = void (*)(Scene&);
bool registerScene(std::string name, SceneBuilder builder);
template <std::size_t size> struct SceneName {
    char text[size];
    consteval SceneName(const char (&name)[size]) { std::copy_n(name, size, text); }
};
// Titles register theirs beside the scene:  template struct engine::RegisteredScene<"GolfGame", buildGolfGame>;
template <SceneName name, SceneBuilder builder> struct RegisteredScene {
    static inline const bool isKnown = registerScene(name.text, builder);
};
bool hasScene(const std::string& name);
// Takes effect at the end of the frame: the old objects go, the new scene is built, laid out and woken.
// An unknown name is logged, and the scene stays.
void loadScene(const std::string& name);
const std::string& sceneName();
// Where the program goes if a scene can't be built: its files may be missing or damaged.
void setRefuge(std::string scene);

// A copy of the whole subtree. References into the template point into the copy. It keeps the template's own active
// flag; created and enabled run inside the call if it becomes active.
SceneObject& copy(const SceneObject& original, Transform* parent = nullptr);
template <class T> T& copy(const T& original, Transform* parent = nullptr) requires std::derived_from<T, Component>
{
    return *copy(original.object(), parent).template get<T>();
}

void destroy(SceneObject& object); // at the end of the frame
void destroy(Component& component);
void destroyNow(SceneObject& object); // reads as empty at once
void destroyNow(Component& component);
void keepAlive(SceneObject& object); // moves it to the root; it and all below it outlive the scene
SceneObject& newObject(std::string name, Transform* parent = nullptr); // an empty one, active

SceneObject* findObject(std::string_view path); // "Canvas/Board/Cell", or any object of that name; also inactive ones
const std::vector<std::unique_ptr<SceneObject>>& rootObjects();
template <class T> T* findComponent(bool withInactive = false)
{
    for (const auto& root : rootObjects())
        if (T* found = root->getBelow<T>(withInactive)) return found;
    return nullptr;
}

// ---- for the program's loop and for tests

// One frame of `unscaled` seconds: time, physics, input, started, update, routines, late, layout, drawing, destruction,
// scene load. In a scene with a frame step as many as are due, none included, of which the last is drawn.
void step(float unscaled);

// The program leaves or regains the foreground: active components hear of it. Meanwhile no frames run.
void setAppPaused(bool paused);
void addRealTime(double seconds); // time that passed without frames

// Everything as at program start: no objects, no scene, clocks at 0, statics at their first value. For tests.
void resetWorld();

} // namespace engine
