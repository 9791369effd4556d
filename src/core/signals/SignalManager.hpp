// Which signals a scene has, and who listens to them. Titles use both through GlobalContext.
#pragma once
#include "core/signals/Signal.hpp"
#include <typeindex>
#include <unordered_map>

namespace SimpleSignals {

// One instance of each signal of a scene. Derive from SignalContextCommon and register the title's signals in
// OnRegister.
class SignalContext {
public:
    virtual ~SignalContext() = default;
    virtual void OnRegister() {}

    template <class S> void RegisterSignal() { RegisterSignal(SignalType::of<S>()); }
    void RegisterSignal(const SignalType& type); // keeps the instance that is there already
    void Register();                             // every signal that anything in the program listens to or raises
    // None if the signal isn't registered.
    template <class S> S* GetSignal() const { return static_cast<S*>(GetSignal(SignalType::of<S>())); }
    ISignal* GetSignal(const SignalType& type) const
    {
        return type.number < signalByType.size() ? signalByType[type.number].get() : nullptr;
    }

private:
    std::vector<std::unique_ptr<ISignal>> signalByType; // by the type's number
};

class SignalManager : public engine::Component {
public:
    using Context = std::shared_ptr<SimpleSignals::SignalContext>;
    const Context& SignalContext() const { return context; }
    template <class S> S* GetSignal() const { return context ? context->GetSignal<S>() : nullptr; }
    // Installs a context and fills it; without one, a new one with every signal.
    void RegisterSignalTypes(Context newContext);

    // Binds what the component's class marks with ListenTo. Throws if there is no manager or a signal isn't registered.
    static void BindSignals(SignalManager* manager, engine::Component& object);
    // While a signal is being raised the listeners stay until that is done.
    static void UnbindSignals(SignalManager* manager, engine::Component& object);

    template <class S, class... A> void Invoke(const A&... payload)
    {
        {
            const Invoking invoking(*this);
            S* signal = GetSignal<S>();
            if (!signal) failUnknown(SignalType::of<S>());
            try {
                signal->Invoke(payload...);
            } catch (const engine::InvalidCastError&) {
                if (signal->ParameterCount() == 0) throw;
                failCast(*signal);
            }
        }
        if (!objectsToUnbind.empty()) unbindQueued();
    }

private:
    struct SignalListener {
        ISignal* signal;
        SignalDelegate listener;
    };
    struct Invoking { // leaves the flag down on every way out
        SignalManager& manager;
        explicit Invoking(SignalManager& manager) : manager(manager) { manager.isInvoking = true; }
        ~Invoking() { manager.isInvoking = false; }
    };

    void bind(engine::Component& object);
    void unbind(std::uint64_t object);
    void unbindQueued();
    [[noreturn]] static void failUnknown(const SignalType& type);
    [[noreturn]] static void failCast(const ISignal& signal);

    Context context;
    std::unordered_map<std::uint64_t, std::vector<SignalListener>> signalListenersByObject; // by the object's id
    std::unordered_map<std::type_index, std::vector<ListenerMark>> marksByClass;
    std::vector<std::uint64_t> objectsToUnbind;
    bool isInvoking = false; // one flag, also for signals raised by listeners: the inner raise takes it down
};

} // namespace SimpleSignals
