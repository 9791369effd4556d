/*
 * Gives the program one way to its signal manager: binding and raising go through static state
 * shared by all callers. A registration creates a fresh manager on a child of the host object,
 * fills it with signals and then binds the components that queued up while there was none. From
 * then on components bind directly.
 */
#include "core/signals/GlobalContext.hpp"
#include "engine/base/Log.hpp"
#include <algorithm>

using Manager = SimpleSignals::SignalManager;

void GlobalContext::created()
{
    if (*theInstance) {
        engine::destroy(object());
        engine::destroyNow(*this);
        return;
    }
    engine::keepAlive(object());
    theInstance = engine::Ref<GlobalContext>(this);
}

// The boot scene brings one; a scene opened without it gets one on demand.
GlobalContext& GlobalContext::host()
{
    if (!*theInstance) engine::newObject("GlobalContext").add<GlobalContext>();
    return **theInstance;
}

engine::SceneObject& GlobalContext::addChild(std::string type)
{
    // Without a colon rfind gives npos, and npos + 1 wraps to 0, so nothing is erased;
    // SimpleSignals::SignalManager becomes SignalManager.
    type.erase(0, type.rfind(':') + 1); // its namespace
    engine::Log::info("Create {0}", type);
    return engine::newObject(type, &host().transform());
}

void GlobalContext::RegisterSignals(std::shared_ptr<SimpleSignals::SignalContext> context)
{
    manager = engine::Ref<Manager>(CreateChildObject<Manager>());
    SignalManager()->RegisterSignalTypes(std::move(context));
    // The signals must be registered by now, because binding throws for a signal the manager
    // doesn't have.
    for (const engine::Ref<engine::Component>& waiting : *instanceList)
        if (waiting) Manager::BindSignals(SignalManager(), *waiting);
    instanceList->clear();
}

void GlobalContext::BindSignals(engine::Component& object)
{
    if (SignalManager())
        Manager::BindSignals(SignalManager(), object);
    else
        instanceList->emplace_back(object);
}

void GlobalContext::UnbindSignals(engine::Component& object)
{
    if (SignalManager()) return Manager::UnbindSignals(SignalManager(), object);
    const auto waiting = std::find(instanceList->begin(), instanceList->end(), &object);
    if (waiting != instanceList->end()) instanceList->erase(waiting);
}

Manager& GlobalContext::need()
{
    if (Manager* current = SignalManager()) return *current;
    throw engine::ApplicationError("Attempted to invoke a signal with no SignalManager initialized");
}
