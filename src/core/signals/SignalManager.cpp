/*
 * Holds the signals of one context and connects components to them. Binding looks up the marks of
 * the component's class, adds a listener to each marked signal and records it under the
 * component's id; unbinding follows that record back. A context must be installed first, since
 * without one the first mark throws. Unbinding during a raise only queues the id, and Invoke works
 * off the queue after a raise that completes.
 */
#include "core/signals/SignalManager.hpp"

namespace SimpleSignals {

void SignalContext::RegisterSignal(const SignalType& type)
{
    // Sized for all types known so far, so that a run of registrations needn't grow it each time.
    if (type.number >= signalByType.size()) signalByType.resize(SignalType::all().size());
    std::unique_ptr<ISignal>& signal = signalByType[type.number];
    if (!signal) signal = type.make();
}

void SignalContext::Register()
{
    // Skips types declared in the signal library itself, such as SimpleSignals::Signal<int>.
    for (const SignalType* type : SignalType::all())
        if (!type->name.starts_with("SimpleSignals::")) RegisterSignal(*type);
}

void SignalManager::RegisterSignalTypes(Context newContext)
{
    // Noted before the move, which leaves newContext empty.
    const bool isGiven = bool(newContext);
    context = isGiven ? std::move(newContext) : std::make_shared<SimpleSignals::SignalContext>();
    if (isGiven)
        context->OnRegister();
    else
        context->Register();
}

void SignalManager::BindSignals(SignalManager* manager, engine::Component& object)
{
    if (!manager) throw engine::ArgumentError("Attempting to bind signals to a null signalManager");
    manager->bind(object);
}

void SignalManager::UnbindSignals(SignalManager* manager, engine::Component& object)
{
    if (!manager) return;
    if (manager->isInvoking)
        manager->objectsToUnbind.push_back(object.id());
    else
        manager->unbind(object.id());
}

void SignalManager::bind(engine::Component& object)
{
    // Keyed by the object's dynamic type, so the marks are worked out once for each class, with
    // its first object.
    const auto [marks, isNew] = marksByClass.try_emplace(typeid(object));
    if (isNew) marks->second = ListenerClass::marksOf(object);

    for (const ListenerMark& mark : marks->second) {
        ISignal* signal = context ? context->GetSignal(*mark.signal) : nullptr;
        if (!signal)
            throw engine::InvalidOperationError("Unable to Bind Singals for an instance of '" +
                                                typeName(typeid(object)) + "'. The Signal '" + mark.signal->name +
                                                "' is not registered with the SignalManager.");
        const SignalDelegate listener(object, *mark.method);
        signal->AddListener(listener, mark.type);
        // Recorded only after AddListener succeeds; a duplicate throws there and leaves no second
        // record.
        signalListenersByObject[object.id()].push_back({signal, listener});
    }
}

void SignalManager::unbind(std::uint64_t object)
{
    const auto bound = signalListenersByObject.find(object);
    if (bound == signalListenersByObject.end()) return;
    for (const SignalListener& each : bound->second) each.signal->RemoveListener(each.listener);
    signalListenersByObject.erase(bound);
}

void SignalManager::unbindQueued()
{
    for (std::uint64_t object : objectsToUnbind) unbind(object);
    objectsToUnbind.clear();
}

void SignalManager::failUnknown(const SignalType& type)
{
    throw engine::InvalidOperationError("The Signal '" + type.name + "' is not registered with the SignalManager.");
}

void SignalManager::failCast(const ISignal& signal)
{
    throw engine::InvalidCastError(
        "The type of an Invoke() argument did not match the type defined in the Signal.\nPlease "
        "check your Invoke() argument to see that they match the ones defined by " +
        typeName(signal.Form()));
}

} // namespace SimpleSignals
