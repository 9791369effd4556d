/*
 * Keeps one context alive and links components to the signal manager beneath it. Components bound
 * before there is a manager wait in instanceList; RegisterSignals() creates the manager, binds the
 * waiting ones and empties the list. From then on, binding and unbinding go straight to the
 * manager.
 */
#include "core/GlobalContext.hpp"
#include "engine/Log.hpp"
#include <algorithm>

using Manager = SimpleSignals::SignalManager;

void GlobalContext::created()
{
    // The first context stays; a later one removes itself and never becomes the instance.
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

void GlobalContext::RegisterSignals(std::shared_ptr<SimpleSignals::SignalContext> context)
{
    engine::Log::info("Create SignalManager");
    manager = engine::Ref<Manager>(engine::newObject("SignalManager", &host().transform()).add<Manager>());
    // Signal types go in before the waiting components are bound to them. Components destroyed
    // while waiting are skipped.
    SignalManager()->RegisterSignalTypes(std::move(context));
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
    const auto first = std::find_if(instanceList->begin(), instanceList->end(),
                                    [&](const auto& waiting) { return !waiting || waiting == &object; });
    if (first != instanceList->end()) instanceList->erase(first);
}

// For callers that can't go on without a manager: it throws instead of returning null.
Manager& GlobalContext::need()
{
    if (Manager* current = SignalManager()) return *current;
    throw engine::ApplicationError("Attempted to invoke a signal with no SignalManager initialized");
}
