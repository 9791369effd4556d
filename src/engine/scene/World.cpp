/*
 * The free functions by which scenes are registered, built and loaded and objects are made, found
 * and destroyed; most pass straight on to the one World. loadScene and destroy only note a wish
 * that World carries out at the end of a frame, while destroyNow, copy and newObject act inside
 * the call. What a Scene adds stays asleep until its builder is done.
 */
#include "engine/scene/World.hpp"
#include "engine/scene/Screen.hpp"
#include "engine/scene/WorldState.hpp"

namespace engine {

Scheduler& scheduler() { return World::get().scheduler; }

SceneObject& Scene::add(std::string name) { return World::get().put(World::get().roots, std::move(name), false); }
SceneObject& Scene::addRect(std::string name)
{
    if (screen != Screen::size()) { // so that builders can measure at once, also where the screen is fixed
        Screen::enterScene(screen);
        // Read back because a fixed screen takes over the scale alone, and the rectangle below
        // must get the size that really holds.
        screen = Screen::size();
    }
    SceneObject& made = World::get().put(World::get().roots, std::move(name), true);
    made.rect().setSize(screen);
    return made;
}
SceneObject& Scene::addTemplate(std::string name)
{
    return World::get().put(World::get().templates, std::move(name), false);
}
SceneObject& Scene::addRectTemplate(std::string name)
{
    return World::get().put(World::get().templates, std::move(name), true);
}
SceneObject& Scene::addRectTemplate(std::string name, Vec2 size)
{
    SceneObject& object = addRectTemplate(std::move(name));
    object.rect().setSize(size);
    return object;
}

bool registerScene(std::string name, SceneBuilder builder)
{
    // A second builder under a known name replaces the first, and the answer is then false.
    return World::builders().insert_or_assign(std::move(name), builder).second;
}
bool hasScene(const std::string& name) { return World::builders().contains(name); }
void loadScene(const std::string& name)
{
    if (!hasScene(name)) return Log::error("there is no scene '{}'", name);
    // If several scenes are asked for within a frame, the last one wins.
    World::get().nextScene = name;
}
const std::string& sceneName() { return World::get().scene; }
void setRefuge(std::string scene) { World::get().refuge = std::move(scene); }

SceneObject& copy(const SceneObject& original, Transform* parent)
{
    return World::get().copy(original, parent ? &parent->object() : nullptr);
}

void destroy(SceneObject& object)
{
    if (object.isGone() || object.isDoomed()) return;
    World::condemn(object);
    World::get().condemned.emplace_back(object);
}
static Component& separable(Component& component)
{
    if (&component == &component.transform())
        throw InvalidOperationError("'" + component.name() + "' can't do without its transform");
    return component;
}
// May be queued twice, since bury passes over a component that is already gone.
void destroy(Component& component) { World::get().condemnedComponents.emplace_back(separable(component)); }
void destroyNow(SceneObject& object) { World::get().remove(object); }
void destroyNow(Component& component) { World::get().bury(separable(component)); }
void keepAlive(SceneObject& object)
{
    // Clearing a scene looks for the lasting mark at the roots, so a child has to become one
    // first.
    if (object.parent()) object.transform().setParent(nullptr);
    World::setLasting(object);
}
SceneObject& newObject(std::string name, Transform* parent)
{
    if (parent) return parent->object().add(std::move(name));
    World& world = World::get();
    SceneObject& made = world.put(world.roots, std::move(name), false);
    // put leaves its object asleep, so a root made here must be woken at once.
    world.wake(made);
    return made;
}

const std::vector<std::unique_ptr<SceneObject>>& rootObjects() { return World::get().roots; }
unsigned sceneRevision() { return World::get().revision; }
float sceneMeter() { return World::get().meter; }

static SceneObject* findBelow(const SceneObject& top, std::string_view path)
{
    // Depth first: the path is tried from this object before its children are asked in their
    // order.
    if (SceneObject* found = top.find(path)) return found;
    for (const auto& child : top.children())
        if (SceneObject* found = findBelow(*child, path)) return found;
    return nullptr;
}
SceneObject* findObject(std::string_view path)
{
    // First the path is read from the roots down. Roots may share a name, so a miss goes on to the
    // next one. Only then is it tried from each object, so a root called "Cell" wins over a "Cell"
    // deep in a canvas.
    std::size_t cut = path.find('/');
    for (const auto& root : rootObjects()) {
        if (root->name != path.substr(0, cut)) continue;
        if (cut == path.npos) return root.get();
        if (SceneObject* found = root->find(path.substr(cut + 1))) return found;
    }
    for (const auto& root : rootObjects())
        if (SceneObject* found = findBelow(*root, path)) return found;
    return nullptr;
}

void step(float unscaled) { World::get().step(unscaled); }
AtPhase::AtPhase(Phase phase, void (*work)()) { World::phaseWork(phase).push_back(work); }
void setAppPaused(bool isPaused)
{
    std::vector<Component*> all; // whatever they do, their memory stays until the end of a frame
    // Gathered before the first is told, since a handler may change the tree this walk goes
    // through.
    for (const auto& root : rootObjects()) std::ranges::copy(root->allBelow<Component>(), std::back_inserter(all));
    for (Component* component : all) World::pause(*component, isPaused);
}
void addRealTime(double seconds) { World::get().realTime += seconds; }
void resetWorld() { World::get().reset(); }

} // namespace engine
