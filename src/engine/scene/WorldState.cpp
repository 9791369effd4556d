/*
 * Runs the frames and leads objects and components through their lives. step cuts the time it gets
 * into frames, play takes one frame through its phases, and endFrame buries what was condemned and
 * changes the scene if asked. Waking marks a whole subtree live, then greets its components by
 * rank; `started` follows from a queue. Hooks may change the tree while it is being walked, so
 * gone components keep their place in the list, and removed objects wait in graves until
 * emptyGraves.
 */
#include "engine/scene/WorldState.hpp"
#include "engine/scene/Screen.hpp"
#include "engine/scene/Standstill.hpp"
#include <cmath>

namespace engine {

std::map<std::string, SceneBuilder>& World::builders()
{
    // Made on first use, because scenes register from static initializers, whose order across
    // source files isn't fixed. The same holds for the phase work below.
    static std::map<std::string, SceneBuilder> all;
    return all;
}

std::vector<void (*)()>& World::phaseWork(Phase phase)
{
    static std::vector<void (*)()> work[7];
    // The phase's number is the index, so the array must be at least as long as there are phases.
    return work[int(phase)];
}

SceneObject& World::put(std::vector<std::unique_ptr<SceneObject>>& into, std::string name, bool isRect)
{
    into.push_back(make(std::move(name), isRect));
    return *into.back();
}

std::unique_ptr<SceneObject> World::make(std::string name, bool isRect)
{
    std::unique_ptr<SceneObject> made(new SceneObject(std::move(name)));
    if (isRect) {
        made->layer = Layer::UI; // so that a camera can see the world alone, or the screens
        made->add<RectTransform>();
    } else
        made->add<Transform>();
    return made;
}

void World::wake(SceneObject& top)
{
    std::vector<Ref<Component>> woken;
    // All are marked before the first hook runs, so `created` finds its siblings and children
    // live, whatever their rank.
    markLive(top, woken);
    greetAll(woken);
}

void World::greetAll(std::vector<Ref<Component>>& woken)
{
    sortByRank(woken);
    // Held as Ref, since the hook of one component may destroy another further on.
    for (auto& component : woken)
        if (component) greet(*component);
}

void World::markLive(SceneObject& object, std::vector<Ref<Component>>& woken)
{
    // Stops at an object that is switched off, so what lies below it stays asleep too.
    if (!object.isOn || object.isLive) return;
    object.isLive = true;
    for (auto& component : object.components)
        if (!component->isGone()) woken.emplace_back(*component);
    for (auto& child : object.below) markLive(*child, woken);
}

void World::greet(Component& component)
{
    // An earlier hook may have put the owner to sleep again; `created` then waits for the next
    // waking. It also runs for a component that is switched off itself, as that flag is first
    // asked for in enlist.
    if (!component.owner->isLive) return;
    if (!component.wasCreated) {
        component.wasCreated = true;
        Log::attempt([&] { component.created(); });
    }
    enlist(component);
}

void World::enlist(Component& component)
{
    // Asked again here because `created` may have removed the component or put its owner to sleep.
    if (component.isGone() || !component.owner->isLive || !component.isOn || component.isLive) return;
    component.isLive = true;
    revision++;
    if (component.overrides & OverridesUpdate) enter(updates, component, &Component::updateSlot);
    if (component.overrides & OverridesLate) enter(lates, component, &Component::lateSlot);
    // A component switched off and on before its start stands in the queue twice; startPending
    // drops the second by wasStarted.
    if (!component.wasStarted) waiting.push({component.rank(), activations++, component});
    Log::attempt([&] { component.enabled(); });
}

void World::delist(Component& component)
{
    if (!component.isLive) return;
    // Cleared before the hook, so that a call from `disabled` back to here ends at once.
    component.isLive = false;
    revision++;
    leave(updates, component, &Component::updateSlot);
    leave(lates, component, &Component::lateSlot);
    Log::attempt([&] { component.disabled(); });
}

void World::enter(Ticks& ticks, Component& component, int Component::*slot)
{
    // What stands behind one of a higher rank gets its place at the next tidy.
    if (!ticks.empty() && ticks.back() && ticks.back()->rank() > component.rank()) hasGaps = true;
    // The component keeps its index, so leave finds the entry without a search.
    component.*slot = int(ticks.size());
    ticks.push_back(&component);
}

void World::leave(Ticks& ticks, Component& component, int Component::*slot)
{
    if (component.*slot < 0) return;
    // Leaves a hole instead of erasing: run may be going through this list, and the slots of the
    // others must stay right.
    ticks[std::size_t(component.*slot)] = nullptr;
    component.*slot = -1;
    hasGaps = true;
}

void World::tidy(Ticks& ticks, int Component::*slot)
{
    std::erase(ticks, nullptr);
    sortByRank(ticks);
    // Erasing and sorting have both moved entries, so each slot is written anew.
    for (std::size_t i = 0; i < ticks.size(); i++) ticks[i]->*slot = int(i);
}

void World::sleep(SceneObject& object)
{
    if (!object.isLive) return;
    object.isLive = false;
    for (std::size_t i = 0; i < object.components.size() && !object.isLive; i++) { // `disabled` may wake it again
        Component& component = *object.components[i];
        // Ended apart from delist, which returns early for a component that isn't live and doesn't
        // touch routines.
        if (component.routines) scheduler.endAll(component);
        delist(component);
    }
    forEachBelow(object, [&](SceneObject& child) {
        if (!object.isLive) sleep(child);
    });
}

void World::bury(Component& component)
{
    if (component.isGone()) return;
    delist(component);
    if (std::exchange(component.wasCreated, false)) Log::attempt([&] { component.destroyed(); }); // once
    if (component.routines) scheduler.endAll(component); // also those that it has started just now
    component.vanish();
    revision++;
    // The emptied component stays in its owner's list until emptyGraves, because callers walk that
    // list by index.
    untidy.emplace_back(*component.owner);
}

void World::buryTree(SceneObject& object)
{
    if (object.isGone()) return;
    for (std::size_t i = 0; i < object.components.size(); i++) bury(*object.components[i]);
    forEachBelow(object, [&](SceneObject& child) { buryTree(child); });
    object.vanish();
}

void World::remove(SceneObject& object)
{
    if (object.isGone()) return;
    // The whole subtree sleeps first, so its `disabled` hooks run before the first `destroyed`.
    sleep(object);
    buryTree(object);
    if (auto held = release(object)) {
        object.above = nullptr;
        // The memory is kept because the call may come from a method of this very object.
        graves.push_back(std::move(held));
    }
}

std::vector<std::unique_ptr<SceneObject>>& World::siblings(const SceneObject& object)
{
    if (object.above) return object.above->below;
    for (auto& root : templates)
        if (root.get() == &object) return templates;
    // Also the answer for an object that is in no list; indexOf then returns the list's size and
    // release nothing.
    return roots;
}

std::unique_ptr<SceneObject> World::release(SceneObject& object)
{
    auto& list = siblings(object);
    const std::size_t at = indexOf(object);
    if (at == list.size()) return nullptr;
    auto held = std::move(list[at]);
    list.erase(list.begin() + std::ptrdiff_t(at));
    return held;
}

void World::emptyGraves()
{
    for (std::size_t i = 0; i < untidy.size(); i++) {
        SceneObject* object = untidy[i].get();
        if (!object) continue;
        // Backwards, so that erasing doesn't shift those still to be looked at. copiers runs
        // parallel to components and must lose the same entry.
        for (std::size_t k = object->components.size(); k-- > 0;)
            if (object->components[k]->isGone()) {
                object->components.erase(object->components.begin() + std::ptrdiff_t(k));
                object->copiers.erase(object->copiers.begin() + std::ptrdiff_t(k));
            }
    }
    untidy.clear();
    // Moved out first, so that graves is empty and ready if a destructor adds to it. The objects
    // die at the end of this function.
    auto objects = std::move(graves);
    graves.clear();
}

void World::startPending()
{
    // What a `started` hook wakes lands in the same queue and is started in this same call.
    while (!waiting.empty()) {
        Ref<Component> next = waiting.top().component;
        waiting.pop();
        Component* component = next.get();
        // One that was switched off meanwhile is dropped here; enlist queues it again when it
        // comes back.
        if (!component || !component->isLive || component->wasStarted) continue;
        component->wasStarted = true;
        Log::attempt([&] { component->started(); });
    }
}

void World::run(Ticks& ticks, void (Component::*method)())
{
    // The count is taken before the loop, so what enters meanwhile waits for the next frame.
    for (std::size_t i = 0, n = ticks.size(); i < n; i++)
        if (Component* component = ticks[i]; component && component->wasStarted) {
            // Called for its effect on delta. At scale 0 the method still runs, with a delta of 0
            // unless the root goes on.
            moves(*component);
            Log::attempt([&] { (component->*method)(); });
        }
}

bool World::moves(const Component& who)
{
    if (scale == 1) return true;
    const bool goesOn = rootOf(*who.owner).get<GoesOn>();
    // With a scale of .5 and a frame of .02 seconds, delta is .01, or .02 below a root with
    // GoesOn.
    delta = goesOn ? unscaled : unscaled * scale;
    return goesOn || scale > 0;
}

void World::run(Phase phase)
{
    const auto& all = phaseWork(phase);
    for (std::size_t i = 0; i < all.size(); i++) Log::attempt(*all[i]); // may grow meanwhile
}

void World::step(float seconds)
{
    // A step of 0 seconds plays one frame of that length even in a scene with a frame step;
    // otherwise it might play none.
    const bool isWhole = frameStep > 0 && seconds > 0;
    framesDue = isWhole ? wholeFrames(seconds) : 1;
    if (framesDue == 0) run(Phase::Draw); // the same picture again: a window always shows the latest drawn
    while (framesDue > 0) play(isWhole ? frameStep : seconds);
}

// The nearest number, as long as no more than a frame is carried: a display of nearly the same rate then shows each
// frame once.
int World::wholeFrames(float seconds)
{
    // With a frame step of .02, calls of .029 seconds each give 1 frame and carry .009, then .018.
    // The third would carry .027, so it gives 2 frames and leaves .007. A negative carry is time
    // already played ahead.
    int count = int(std::lround(seconds / frameStep));
    carried += seconds - double(count) * frameStep;
    if (std::abs(carried) < frameStep) return count;
    const int late = carried > 0 ? 1 : -1;
    carried -= late * double(frameStep);
    return count + late;
}

void World::play(float seconds)
{
    // Counted down first, so that 0 at the Draw check marks the last frame due. changeScene sets
    // it to 0 as well, which drops the frames left over from the old scene.
    framesDue--;
    frame++;
    unscaled = seconds;
    // Taken once a frame, so a setScale in the middle doesn't split it into two speeds.
    scale = nextScale;
    delta = seconds * scale;
    sceneTime += delta;
    realTime += seconds;
    routineTime += delta;
    scheduler.beginFrame(frame, routineTime);
    startPending(); // or a new scene would get presses before it is ready
    run(Phase::Physics);
    run(Phase::Input);
    // Physics and input may have woken more, which must be started before the updates, as run
    // passes over what isn't.
    startPending();
    // Must stay outside run: tidy moves entries that a running loop counts by index.
    if (hasGaps) {
        hasGaps = false;
        tidy(updates, &Component::updateSlot);
        tidy(lates, &Component::lateSlot);
    }
    run(updates, &Component::update);
    scheduler.step();
    run(lates, &Component::late);
    // moves has left the delta of the last component that ran; Layout and what follows need the
    // common one.
    delta = seconds * scale;
    run(Phase::Layout);
    // A scene change drops the frames still due, so this one is then the last to be drawn.
    if (framesDue == 0 || !nextScene.empty()) run(Phase::Draw);
    scheduler.stepFrameEnd();
    run(Phase::FrameEnd);
    endFrame();
}

void World::endFrame()
{
    // The size is read anew each round, so what a `destroyed` hook condemns here still goes in
    // this pass.
    for (std::size_t i = 0; i < condemnedComponents.size(); i++)
        if (Component* component = condemnedComponents[i].get()) bury(*component);
    condemnedComponents.clear();
    for (std::size_t i = 0; i < condemned.size(); i++)
        if (SceneObject* object = condemned[i].get()) remove(*object);
    condemned.clear();
    emptyGraves();
    // Emptied before the change, so that a loadScene from a hook of the new scene is kept for the
    // next frame.
    if (!nextScene.empty()) changeScene(std::exchange(nextScene, {}));
}

void World::clearScene()
{
    // Gathered first, because remove erases from roots. The pointers hold even if one hook removes
    // another root, as its memory waits in the graves.
    std::vector<SceneObject*> leaving;
    for (auto& root : roots)
        if (!root->isLasting) leaving.push_back(root.get());
    for (auto* object : leaving) remove(*object);
    for (auto& root : templates) buryTree(*root);
    templates.clear();
    emptyGraves();
    run(Phase::SceneEnd);
}

void World::changeScene(const std::string& name)
{
    clearScene();
    scene = name;
    // nextScale is reset too, or the next frame would bring back the old scene's scale, such as 0
    // from a paused game.
    sceneTime = 0, scale = nextScale = 1;
    Scene fresh{.name = name};
    Screen::enterScene(fresh.screen);
    fresh.screen = Screen::size(); // may be fixed; builders measure with either
    bool isBuilt = false;
    Log::attempt([&] {
        builders().at(name)(fresh);
        isBuilt = true;
    });
    if (!isBuilt) {
        clearScene(); // half a scene would only fail further
        // The comparison keeps a refuge that can't be built itself from calling this without end.
        // Without a refuge the program goes on in an empty scene.
        if (hasScene(refuge) && name != refuge) return changeScene(refuge);
    }
    // The builder may have chosen another screen, and canvases it made before that get the size
    // now.
    Screen::enterScene(fresh.screen);
    revision++;
    meter = fresh.meter;
    frameStep = fresh.frameStep;
    carried = framesDue = 0;
    run(Phase::SceneBegin);
    // Rectangles are laid out before anyone wakes, so that `created` can measure them.
    run(Phase::Layout);
    std::vector<Ref<Component>> woken;
    for (auto& root : roots) markLive(*root, woken); // those that have outlived the last scene are awake
    greetAll(woken);
}

void World::reset()
{
    // Without the mark, clearScene takes these along as well.
    for (auto& root : roots) root->isLasting = false;
    clearScene();
    // Emptied after the clearing, since hooks that ran there may have queued more.
    waiting = {}, condemned.clear(), condemnedComponents.clear();
    updates.clear(), lates.clear();
    scene.clear(), nextScene.clear(), refuge.clear();
    // Assigns the Clocks part of World alone; the other members are cleared one by one above.
    Clocks::operator=({});
    scheduler.beginFrame(frame, routineTime);
    resetStatics();
}

std::unique_ptr<SceneObject> World::copyTree(const SceneObject& original, Copying& copying)
{
    std::unique_ptr<SceneObject> made(new SceneObject(original.name));
    made->layer = original.layer;
    made->isOn = original.isOn;
    // Notes which copy stands for which original; copy needs the pairs to redirect references.
    copying.twins[original.life] = made->life;
    for (std::size_t i = 0; i < original.components.size(); i++) {
        const Component& component = *original.components[i];
        if (component.isGone()) continue;
        auto twin = original.copiers[i](component);
        copying.twins[component.life] = twin->life;
        made->adopt(std::move(twin), original.copiers[i], component.overrides);
    }
    for (auto& child : original.below) {
        made->below.push_back(copyTree(*child, copying));
        made->below.back()->above = made.get();
    }
    return made;
}

SceneObject& World::copy(const SceneObject& original, SceneObject* parent)
{
    Copying copying;
    std::unique_ptr<SceneObject> made;
    {
        // Copying a component may itself start another copy. The destructor puts the outer one
        // back, also when copyTree throws.
        struct Nested {
            Copying* outer;
            ~Nested() { Copying::current = outer; }
        } nested{std::exchange(Copying::current, &copying)};
        made = copyTree(original, copying);
    }
    // Waits until the tree is complete, because a reference may point to something that is copied
    // later than its holder.
    for (Reference* reference : copying.references) reference->redirect(copying.twins);
    SceneObject& twin = *made;
    twin.above = parent;
    (parent ? parent->below : roots).push_back(std::move(made));
    // Setting the same size again makes the screen fit all root canvases, this new one included,
    // before its hooks run.
    if (!parent) Screen::setSize(Screen::size()); // a canvas takes it
    if (!parent || parent->isLive) wake(twin);
    return twin;
}

void World::pause(Component& component, bool isPaused)
{
    if (component.isLive) Log::attempt([&] { component.appPaused(isPaused); });
}

const SceneObject& World::rootOf(const SceneObject& object)
{
    const SceneObject* top = &object;
    while (top->above) top = top->above;
    return *top;
}

bool World::isInWorld(const SceneObject& object)
{
    const SceneObject* top = &rootOf(object);
    return std::any_of(roots.begin(), roots.end(), [&](auto& root) { return root.get() == top; });
}

void World::move(SceneObject& object, SceneObject* parent)
{
    auto held = release(object);
    if (!held) return;
    revision++;
    auto& list = parent ? parent->below : roots;
    object.above = parent;
    list.push_back(std::move(held));
    // Life follows the new place: an object that is on falls asleep under a sleeping parent and
    // wakes under a live one.
    bool shouldLive = object.isOn && (parent ? parent->isLive : true);
    if (shouldLive && !object.isLive)
        wake(object);
    else if (!shouldLive && object.isLive)
        sleep(object);
}

void World::place(SceneObject& object, std::size_t index)
{
    // Looked up before the release, since a template no longer in its list would be taken for a
    // root.
    auto& list = siblings(object);
    auto held = release(object);
    if (!held) return;
    revision++;
    // The size is read after the release, so SIZE_MAX ends up as the last place.
    list.insert(list.begin() + std::ptrdiff_t(std::min(index, list.size())), std::move(held));
}

std::size_t World::indexOf(const SceneObject& object)
{
    auto& list = siblings(object);
    auto at = std::find_if(list.begin(), list.end(), [&](auto& each) { return each.get() == &object; });
    // Gives the list's size if the object isn't in it, which release takes as not found.
    return std::size_t(at - list.begin());
}

} // namespace engine
