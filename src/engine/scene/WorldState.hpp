// The running world as the sources of this room see it: what is alive, and how it comes to life, changes and leaves.
// Nobody else includes it; what others may ask for stands in World.hpp, SceneObject.hpp, Component.hpp and Time.hpp.
#pragma once
#include "engine/base/Log.hpp"
#include "engine/scene/Frame.hpp"
#include "engine/scene/Scheduler.hpp"
#include "engine/scene/Time.hpp"
#include "engine/scene/World.hpp"
#include <algorithm>
#include <map>
#include <optional>
#include <queue>

namespace engine {

struct Clocks {
    float delta = 0, unscaled = 0, scale = 1;
    float nextScale = 1; // from the next frame on: all of one frame goes by the same
    float meter = Scene{}.meter;
    float frameStep = 0;
    double carried = 0; // time that hasn't filled a frame step; below 0: played ahead
    int framesDue = 0;  // of this step()
    double sceneTime = 0, realTime = 0;
    double routineTime = 0; // scaled, never set back: waits go on across a scene load
    int frame = -1, frameRate = 60;
    std::optional<Time::Date> date;
    std::optional<long long> utc;
};

class World : public Clocks {
public:
    using Ticks = std::vector<Component*>; // sorted by rank, then by activation; removed ones leave a gap for a while
    struct Waiting {
        int rank;
        long order;
        Ref<Component> component;
        bool operator<(const Waiting& o) const { return rank != o.rank ? rank > o.rank : order > o.order; }
    };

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
    std::string scene, nextScene, refuge;
    Scheduler scheduler;

    static World& get()
    {
        static World& world = *new World; // never destroyed: components may outlive any order of statics
        return world;
    }
    static std::map<std::string, SceneBuilder>& builders();
    static std::vector<void (*)()>& phaseWork(Phase phase);

    SceneObject& put(std::vector<std::unique_ptr<SceneObject>>& into, std::string name, bool isRect);
    static std::unique_ptr<SceneObject> make(std::string name, bool isRect);

    // ---- coming to life and leaving it

    void wake(SceneObject& top);
    void greetAll(std::vector<Ref<Component>>& woken);
    template <class List> static void sortByRank(List& list)
    {
        const auto isBefore = [](const auto& a, const auto& b) { return a->rank() < b->rank(); };
        // Mostly it is in order, and sorting takes memory.
        if (!std::is_sorted(list.begin(), list.end(), isBefore)) std::stable_sort(list.begin(), list.end(), isBefore);
    }
    static void markLive(SceneObject& object, std::vector<Ref<Component>>& woken);
    void greet(Component& component);
    void enlist(Component& component);
    void delist(Component& component);
    void enter(Ticks& ticks, Component& component, int Component::*slot);
    void leave(Ticks& ticks, Component& component, int Component::*slot);
    void tidy(Ticks& ticks, int Component::*slot);

    void sleep(SceneObject& object);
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

    void bury(Component& component);
    void buryTree(SceneObject& object);
    void remove(SceneObject& object);
    void emptyGraves();

    // ---- a frame

    void startPending();
    void run(Ticks& ticks, void (Component::*method)());
    static void run(Phase phase);
    bool moves(const Component& who); // not while time stands still, unless it goes on; sets its step

    void step(float seconds);
    int wholeFrames(float seconds);
    void play(float seconds);
    void endFrame();
    void clearScene();
    void changeScene(const std::string& name);
    void reset();

    // ---- copies

    std::unique_ptr<SceneObject> copyTree(const SceneObject& original, Copying& copying);
    SceneObject& copy(const SceneObject& original, SceneObject* parent);

    // ---- places in the tree

    static void setLasting(SceneObject& object) { object.isLasting = true; }
    static void condemn(SceneObject& object) { object.isCondemned = true; }
    static void pause(Component& component, bool isPaused);
    static const SceneObject& rootOf(const SceneObject& object);
    bool isInWorld(const SceneObject& object);
    void move(SceneObject& object, SceneObject* parent);
    void place(SceneObject& object, std::size_t index);
    std::size_t indexOf(const SceneObject& object);
    std::vector<std::unique_ptr<SceneObject>>& siblings(const SceneObject& object);
    std::unique_ptr<SceneObject> release(SceneObject& object); // out of the tree
};

} // namespace engine
