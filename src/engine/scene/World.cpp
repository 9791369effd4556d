#include "engine/scene/World.hpp"
#include "engine/base/Log.hpp"
#include "engine/scene/Frame.hpp"
#include "engine/scene/Scheduler.hpp"
#include "engine/scene/Screen.hpp"
#include "engine/scene/Time.hpp"
#include <algorithm>
#include <cmath>
#include <ctime>
#include <map>
#include <queue>

namespace engine {

namespace {

using Ticks = std::vector<Component*>; // sorted by rank, then by activation; removed ones leave a gap for a while

struct Waiting {
    int rank;
    long order;
    Ref<Component> component;
    bool operator<(const Waiting& o) const { return rank != o.rank ? rank > o.rank : order > o.order; }
};

std::map<std::string, SceneBuilder>& builders()
{
    static std::map<std::string, SceneBuilder> all;
    return all;
}
std::vector<void (*)()>& phaseWork(Phase phase)
{
    static std::vector<void (*)()> work[7];
    return work[int(phase)];
}

} // namespace

class World {
public:
    std::vector<std::unique_ptr<SceneObject>> roots, templates;
    std::vector<std::unique_ptr<SceneObject>> graves; // gone, but their code may still be on the stack
    std::vector<Ref<SceneObject>> untidy;             // objects that hold gone components
    std::vector<Ref<SceneObject>> condemned;
    std::vector<Ref<Component>> condemnedComponents;
    std::priority_queue<Waiting> waiting;
    Ticks updates, lates;
    bool hasGaps = false;
    long activations = 0;
    unsigned revision = 0;
    std::string scene, nextScene;
    Scheduler scheduler;

    float delta = 0, unscaled = 0, scale = 1;
    float meter = Scene{}.meter;
    float frameStep = 0;
    double carried = 0; // time that hasn't filled a frame step; below 0: played ahead
    int framesDue = 0;  // of this step()
    double sceneTime = 0, realTime = 0;
    double routineTime = 0; // scaled, never set back: waits go on across a scene load
    int frame = -1, frameRate = 60;
    std::optional<Time::Date> date;
    std::optional<long long> utc;

    static World& get()
    {
        static World& world = *new World; // never destroyed: components may outlive any order of statics
        return world;
    }

    SceneObject& put(std::vector<std::unique_ptr<SceneObject>>& into, std::string name, bool isRect)
    {
        into.push_back(make(std::move(name), isRect));
        return *into.back();
    }
    static std::unique_ptr<SceneObject> make(std::string name, bool isRect)
    {
        std::unique_ptr<SceneObject> made(new SceneObject(std::move(name)));
        if (isRect) {
            made->layer = Layer::UI; // so that a camera can see the world alone, or the screens
            made->add<RectTransform>();
        } else
            made->add<Transform>();
        return made;
    }

    // ---- coming to life and leaving it

    void wake(SceneObject& top)
    {
        std::vector<Ref<Component>> woken;
        markLive(top, woken);
        greetAll(woken);
    }
    void greetAll(std::vector<Ref<Component>>& woken)
    {
        sortByRank(woken);
        for (auto& component : woken)
            if (component) greet(*component);
    }
    template <class List> static void sortByRank(List& list)
    {
        const auto isBefore = [](const auto& a, const auto& b) { return a->rank() < b->rank(); };
        // Mostly it is in order, and sorting takes memory.
        if (!std::is_sorted(list.begin(), list.end(), isBefore)) std::stable_sort(list.begin(), list.end(), isBefore);
    }
    static void markLive(SceneObject& object, std::vector<Ref<Component>>& woken)
    {
        if (!object.isOn || object.isLive) return;
        object.isLive = true;
        for (auto& component : object.components)
            if (!component->isGone()) woken.emplace_back(*component);
        for (auto& child : object.below) markLive(*child, woken);
    }
    void greet(Component& component)
    {
        if (!component.owner->isLive) return;
        if (!component.wasCreated) {
            component.wasCreated = true;
            Log::attempt([&] { component.created(); });
        }
        enlist(component);
    }
    void enlist(Component& component)
    {
        if (component.isGone() || !component.owner->isLive || !component.isOn || component.isLive) return;
        component.isLive = true;
        revision++;
        if (component.overrides & OverridesUpdate) enter(updates, component, &Component::updateSlot);
        if (component.overrides & OverridesLate) enter(lates, component, &Component::lateSlot);
        if (!component.wasStarted) waiting.push({component.rank(), activations++, component});
        Log::attempt([&] { component.enabled(); });
    }
    void delist(Component& component)
    {
        if (!component.isLive) return;
        component.isLive = false;
        revision++;
        leave(updates, component, &Component::updateSlot);
        leave(lates, component, &Component::lateSlot);
        Log::attempt([&] { component.disabled(); });
    }
    void enter(Ticks& ticks, Component& component, int Component::*slot)
    {
        component.*slot = int(ticks.size());
        ticks.push_back(&component);
        if (component.rank()) hasGaps = true; // gets its place at the next tidy
    }
    void leave(Ticks& ticks, Component& component, int Component::*slot)
    {
        if (component.*slot < 0) return;
        ticks[std::size_t(component.*slot)] = nullptr;
        component.*slot = -1;
        hasGaps = true;
    }
    void tidy(Ticks& ticks, int Component::*slot)
    {
        std::erase(ticks, nullptr);
        sortByRank(ticks);
        for (std::size_t i = 0; i < ticks.size(); i++) ticks[i]->*slot = int(i);
    }

    void sleep(SceneObject& object)
    {
        if (!object.isLive) return;
        object.isLive = false;
        for (std::size_t i = 0; i < object.components.size() && !object.isLive; i++) { // `disabled` may wake it again
            Component& component = *object.components[i];
            if (component.routines) scheduler.endAll(component);
            delist(component);
        }
        forEachBelow(object, [&](SceneObject& child) {
            if (!object.isLive) sleep(child);
        });
    }
    // The callbacks may destroy or move siblings. Then it begins anew, so that none is left out: the work must do
    // nothing the second time.
    template <class Work> static void forEachBelow(SceneObject& object, Work work)
    {
        const auto& below = object.below;
        for (std::size_t i = 0; i < below.size();) {
            const SceneObject* child = below[i].get();
            work(*below[i]);
            i = i < below.size() && below[i].get() == child ? i + 1 : 0;
        }
    }

    void bury(Component& component)
    {
        if (component.isGone()) return;
        delist(component);
        if (std::exchange(component.wasCreated, false)) Log::attempt([&] { component.destroyed(); }); // once
        if (component.routines) scheduler.endAll(component); // also those that it has started just now
        component.vanish();
        revision++;
        untidy.emplace_back(*component.owner);
    }
    void buryTree(SceneObject& object)
    {
        if (object.isGone()) return;
        for (std::size_t i = 0; i < object.components.size(); i++) bury(*object.components[i]);
        forEachBelow(object, [&](SceneObject& child) { buryTree(child); });
        object.vanish();
    }
    void remove(SceneObject& object)
    {
        if (object.isGone()) return;
        sleep(object);
        buryTree(object);
        if (auto held = release(object)) graves.push_back(std::move(held));
    }
    std::vector<std::unique_ptr<SceneObject>>& siblings(const SceneObject& object)
    {
        if (object.above) return object.above->below;
        for (auto& root : templates)
            if (root.get() == &object) return templates;
        return roots;
    }
    std::unique_ptr<SceneObject> release(SceneObject& object)
    {
        auto& list = siblings(object);
        auto found = std::find_if(list.begin(), list.end(), [&](auto& each) { return each.get() == &object; });
        if (found == list.end()) return nullptr;
        auto held = std::move(*found);
        list.erase(found);
        object.above = nullptr;
        return held;
    }

    void emptyGraves()
    {
        for (std::size_t i = 0; i < untidy.size(); i++) {
            SceneObject* object = untidy[i].get();
            if (!object) continue;
            for (std::size_t k = object->components.size(); k-- > 0;)
                if (object->components[k]->isGone()) {
                    object->components.erase(object->components.begin() + std::ptrdiff_t(k));
                    object->copiers.erase(object->copiers.begin() + std::ptrdiff_t(k));
                }
        }
        untidy.clear();
        auto objects = std::move(graves);
        graves.clear();
    }

    // ---- a frame

    void startPending()
    {
        while (!waiting.empty()) {
            Ref<Component> next = waiting.top().component;
            waiting.pop();
            Component* component = next.get();
            if (!component || !component->isLive || component->wasStarted) continue;
            component->wasStarted = true;
            Log::attempt([&] { component->started(); });
        }
    }
    void run(Ticks& ticks, void (Component::*method)())
    {
        for (std::size_t i = 0, n = ticks.size(); i < n; i++)
            if (Component* component = ticks[i]; component && component->wasStarted)
                Log::attempt([&] { (component->*method)(); });
    }
    void callUpdate() { run(updates, &Component::update); }
    void callLate() { run(lates, &Component::late); }

    static void run(Phase phase)
    {
        const auto& all = phaseWork(phase);
        for (std::size_t i = 0; i < all.size(); i++) Log::attempt(*all[i]); // may grow meanwhile
    }

    void step(float seconds)
    {
        const bool isWhole = frameStep > 0 && seconds > 0;
        framesDue = isWhole ? wholeFrames(seconds) : 1;
        if (framesDue == 0) run(Phase::Draw); // the same picture again: a window always shows the latest drawn
        while (framesDue > 0) play(isWhole ? frameStep : seconds);
    }
    // The nearest number, as long as no more than a frame is carried: a display of nearly the same rate then shows each
    // frame once.
    int wholeFrames(float seconds)
    {
        int count = int(std::lround(seconds / frameStep));
        carried += seconds - double(count) * frameStep;
        if (std::abs(carried) < frameStep) return count;
        const int late = carried > 0 ? 1 : -1;
        carried -= late * double(frameStep);
        return count + late;
    }
    void play(float seconds)
    {
        framesDue--;
        frame++;
        unscaled = seconds;
        delta = seconds * scale;
        sceneTime += delta;
        realTime += seconds;
        routineTime += delta;
        scheduler.beginFrame(frame, routineTime);
        run(Phase::Physics);
        run(Phase::Input);
        startPending();
        if (hasGaps) {
            hasGaps = false;
            tidy(updates, &Component::updateSlot);
            tidy(lates, &Component::lateSlot);
        }
        callUpdate();
        scheduler.step();
        callLate();
        run(Phase::Layout);
        if (framesDue == 0 || !nextScene.empty()) run(Phase::Draw);
        scheduler.stepFrameEnd();
        run(Phase::FrameEnd);
        endFrame();
    }
    void endFrame()
    {
        for (std::size_t i = 0; i < condemnedComponents.size(); i++)
            if (Component* component = condemnedComponents[i].get()) bury(*component);
        condemnedComponents.clear();
        for (std::size_t i = 0; i < condemned.size(); i++)
            if (SceneObject* object = condemned[i].get()) remove(*object);
        condemned.clear();
        emptyGraves();
        if (!nextScene.empty()) changeScene(std::exchange(nextScene, {}));
    }

    void clearScene()
    {
        std::vector<SceneObject*> leaving;
        for (auto& root : roots)
            if (!root->isLasting) leaving.push_back(root.get());
        for (auto* object : leaving) remove(*object);
        for (auto& root : templates) buryTree(*root);
        templates.clear();
        emptyGraves();
        run(Phase::SceneEnd);
    }

    void changeScene(const std::string& name)
    {
        clearScene();
        scene = name;
        sceneTime = 0;
        Scene fresh{.name = name};
        Screen::enterScene(fresh.screen);
        fresh.screen = Screen::size(); // may be fixed; builders measure with either
        Log::attempt([&] { builders().at(name)(fresh); });
        Screen::enterScene(fresh.screen);
        revision++;
        meter = fresh.meter;
        frameStep = fresh.frameStep;
        carried = framesDue = 0;
        run(Phase::SceneBegin);
        run(Phase::Layout);
        std::vector<Ref<Component>> woken;
        for (auto& root : roots) markLive(*root, woken); // those that have outlived the last scene are awake
        greetAll(woken);
    }

    void reset()
    {
        for (auto& root : roots) root->isLasting = false;
        clearScene();
        waiting = {}, condemned.clear(), condemnedComponents.clear();
        updates.clear(), lates.clear();
        scene.clear(), nextScene.clear();
        delta = unscaled = 0, scale = 1, meter = Scene{}.meter, frameStep = 0, sceneTime = realTime = routineTime = 0;
        frame = -1, frameRate = 60;
        scheduler.beginFrame(frame, routineTime);
        date.reset(), utc.reset();
        resetStatics();
    }

    // ---- copies

    std::unique_ptr<SceneObject> copyTree(const SceneObject& original, Copying& copying)
    {
        std::unique_ptr<SceneObject> made(new SceneObject(original.name));
        made->layer = original.layer;
        made->isOn = original.isOn;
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

    SceneObject& copy(const SceneObject& original, SceneObject* parent)
    {
        Copying copying;
        std::unique_ptr<SceneObject> made;
        {
            struct Nested {
                Copying* outer;
                ~Nested() { Copying::current = outer; }
            } nested{std::exchange(Copying::current, &copying)};
            made = copyTree(original, copying);
        }
        for (Reference* reference : copying.references) reference->redirect(copying.twins);
        SceneObject& twin = *made;
        twin.above = parent;
        (parent ? parent->below : roots).push_back(std::move(made));
        if (!parent) Screen::setSize(Screen::size()); // a canvas takes it
        if (!parent || parent->isLive) wake(twin);
        return twin;
    }

    static void setLasting(SceneObject& object) { object.isLasting = true; }
    static void pauseAll(SceneObject& object, bool isPaused)
    {
        if (!object.isLive) return;
        for (std::size_t i = 0; i < object.components.size(); i++)
            if (Component& component = *object.components[i]; component.isLive)
                Log::attempt([&] { component.appPaused(isPaused); });
        for (std::size_t i = 0; i < object.below.size(); i++) pauseAll(*object.below[i], isPaused);
    }
    static void condemn(SceneObject& object) { object.isCondemned = true; }
    bool isInWorld(const SceneObject& object)
    {
        const SceneObject* top = &object;
        while (top->above) top = top->above;
        return std::any_of(roots.begin(), roots.end(), [&](auto& root) { return root.get() == top; });
    }
    void move(SceneObject& object, SceneObject* parent)
    {
        auto held = release(object);
        if (!held) return;
        revision++;
        auto& list = parent ? parent->below : roots;
        object.above = parent;
        list.push_back(std::move(held));
        bool shouldLive = object.isOn && (parent ? parent->isLive : true);
        if (shouldLive && !object.isLive)
            wake(object);
        else if (!shouldLive && object.isLive)
            sleep(object);
    }
    void place(SceneObject& object, std::size_t index)
    {
        auto& list = siblings(object);
        auto at = std::find_if(list.begin(), list.end(), [&](auto& each) { return each.get() == &object; });
        if (at == list.end()) return;
        revision++;
        auto held = std::move(*at);
        list.erase(at);
        list.insert(list.begin() + std::ptrdiff_t(std::min(index, list.size())), std::move(held));
    }
    std::size_t indexOf(const SceneObject& object)
    {
        auto& list = siblings(object);
        auto at = std::find_if(list.begin(), list.end(), [&](auto& each) { return each.get() == &object; });
        return std::size_t(at - list.begin());
    }
};

Scheduler& scheduler() { return World::get().scheduler; }

// ---- Component

void Component::failOutside() { throw NullReferenceError("a component outside every object"); }
Transform& Component::transform() const { return object().transform(); }
RectTransform& Component::rect() const { return object().rect(); }
const std::string& Component::name() const { return object().name; }
bool Component::isActiveAndEnabled() const { return isOn && owner && owner->isActiveInScene() && !isGone(); }

void Component::setEnabled(bool on)
{
    if (isOn == on) return;
    isOn = on;
    if (!owner || !owner->isActiveInScene() || !wasCreated) return;
    if (on)
        World::get().enlist(*this);
    else
        World::get().delist(*this);
}

RoutineHandle Component::start(Routine routine)
{
    if (!routine) return {};
    if (!owner || !owner->isActiveInScene() || isGone()) {
        Log::warning("a routine was started on the inactive object '{}'; it doesn't run", owner ? owner->name : "");
        return {};
    }
    return scheduler().start(*this, std::move(routine));
}
void Component::stopRoutines()
{
    if (routines) scheduler().endAll(*this);
}

// ---- SceneObject

SceneObject::~SceneObject() = default;

RectTransform* SceneObject::asRect() const { return castTo<RectTransform>(placement); }
RectTransform& SceneObject::rect() const
{
    if (RectTransform* found = asRect()) return *found;
    throw InvalidCastError("'" + name + "' is no UI rectangle");
}

void SceneObject::setActive(bool on)
{
    if (isOn == on || isGone()) return;
    isOn = on;
    World& world = World::get();
    if (!on)
        world.sleep(*this);
    else if (above ? above->isLive : world.isInWorld(*this))
        world.wake(*this);
}

SceneObject& SceneObject::add(std::string childName)
{
    below.push_back(World::make(std::move(childName), asRect()));
    SceneObject& child = *below.back();
    child.above = this;
    child.layer = layer;
    if (isLive) World::get().wake(child);
    return child;
}

SceneObject* SceneObject::find(std::string_view path) const
{
    std::size_t cut = path.find('/');
    std::string_view first = path.substr(0, cut);
    for (const auto& child : below) {
        if (child->name != first) continue;
        if (cut == path.npos) return child.get();
        if (SceneObject* found = child->find(path.substr(cut + 1))) return found;
    }
    return nullptr;
}

void SceneObject::adopt(std::unique_ptr<Component> component, Copier copier, unsigned char overrides)
{
    Component& added = *component;
    added.owner = this;
    added.overrides = overrides;
    if (auto* transform = castTo<Transform>(&added)) {
        if (placement) throw InvalidOperationError("'" + name + "' has a transform already");
        placement = transform;
    }
    components.push_back(std::move(component));
    copiers.push_back(copier);
    if (isLive) World::get().greet(added);
}

// ---- World.hpp

SceneObject& Scene::add(std::string name) { return World::get().put(World::get().roots, std::move(name), false); }
SceneObject& Scene::addRect(std::string name)
{
    if (screen != Screen::size()) { // so that builders can measure at once, also where the screen is fixed
        Screen::enterScene(screen);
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

bool registerScene(std::string name, SceneBuilder builder)
{
    return builders().insert_or_assign(std::move(name), builder).second;
}
bool hasScene(const std::string& name) { return builders().contains(name); }
void loadScene(const std::string& name)
{
    if (!hasScene(name)) return Log::error("there is no scene '{}'", name);
    World::get().nextScene = name;
}
const std::string& sceneName() { return World::get().scene; }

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
void destroy(Component& component) { World::get().condemnedComponents.emplace_back(separable(component)); }
void destroyNow(SceneObject& object) { World::get().remove(object); }
void destroyNow(Component& component) { World::get().bury(separable(component)); }
void keepAlive(SceneObject& object)
{
    if (object.parent()) object.transform().setParent(nullptr);
    World::setLasting(object);
}
SceneObject& newObject(std::string name, Transform* parent)
{
    if (parent) return parent->object().add(std::move(name));
    World& world = World::get();
    SceneObject& made = world.put(world.roots, std::move(name), false);
    world.wake(made);
    return made;
}

const std::vector<std::unique_ptr<SceneObject>>& rootObjects() { return World::get().roots; }
unsigned sceneRevision() { return World::get().revision; }
float sceneMeter() { return World::get().meter; }

static SceneObject* findBelow(const SceneObject& top, std::string_view path)
{
    if (SceneObject* found = top.find(path)) return found;
    for (const auto& child : top.children())
        if (SceneObject* found = findBelow(*child, path)) return found;
    return nullptr;
}
SceneObject* findObject(std::string_view path)
{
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
void atPhase(Phase phase, void (*work)()) { phaseWork(phase).push_back(work); }
void setAppPaused(bool isPaused)
{
    auto& roots = World::get().roots;
    for (std::size_t i = 0; i < roots.size(); i++) World::pauseAll(*roots[i], isPaused);
}
void addRealTime(double seconds) { World::get().realTime += seconds; }
void resetWorld() { World::get().reset(); }

// ---- Transform's family

std::size_t Transform::childCount() const { return object().children().size(); }
Transform& Transform::child(std::size_t index) const
{
    if (index >= childCount()) throw IndexError("'" + name() + "' has no such child");
    return object().children()[index]->transform();
}
void Transform::setParent(Transform* parent, bool keepWorld)
{
    for (Transform* at = parent; at; at = at->parent())
        if (at == this) throw InvalidOperationError("'" + name() + "' can't be its own ancestor");
    if (parent && parent == this->parent()) return; // it keeps its place among its siblings
    Vec3 position = this->position(), angles = this->angles(), scale = worldScale();
    World::get().move(object(), parent ? &parent->object() : nullptr);
    touch();
    if (!keepWorld) return;
    Vec3 outer = parent ? parent->worldScale() : Vec3(1);
    setLocalScale({outer.x ? scale.x / outer.x : scale.x, outer.y ? scale.y / outer.y : scale.y,
                   outer.z ? scale.z / outer.z : scale.z});
    setAngles(angles);
    setPosition(position);
}
std::size_t Transform::siblingIndex() const { return World::get().indexOf(object()); }
void Transform::setSiblingIndex(std::size_t index) { World::get().place(object(), index); }
void Transform::setAfter(const Transform& sibling)
{
    std::size_t mine = siblingIndex(), other = sibling.siblingIndex();
    setSiblingIndex(mine < other ? other : other + 1);
}

// ---- Time

float Time::delta() { return World::get().delta; }
float Time::unscaledDelta() { return World::get().unscaled; }
float Time::scene() { return float(World::get().sceneTime); }
double Time::real() { return World::get().realTime; }
int Time::frame() { return std::max(0, World::get().frame); }
float Time::scale() { return World::get().scale; }
void Time::setScale(float scale) { World::get().scale = std::max(0.f, scale); }
int Time::targetFrameRate() { return World::get().frameRate; }
void Time::setTargetFrameRate(int rate) { World::get().frameRate = rate; }
long long Time::utcSeconds() { return World::get().utc.value_or(std::time(nullptr)); }
void Time::setUtcSeconds(long long seconds) { World::get().utc = seconds; }
void Time::setLocalDate(Date date) { World::get().date = date; }
Time::Date Time::localDate()
{
    if (World::get().date) return *World::get().date;
    std::time_t now = std::time(nullptr);
    std::tm local{};
    localtime_r(&now, &local);
    return {local.tm_year + 1900, local.tm_yday + 1};
}

} // namespace engine
