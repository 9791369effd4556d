/*
 * Keeps each signal's list of listeners and the program-wide registers of signal types and
 * listener classes. ListenTo fields and signal types fill those registers as they are constructed,
 * and marksOf reads them to find what a component listens to. A raise walks the listeners in
 * place, so each edit of the list bumps a counter that the raise checks at every step.
 */
#include "core/signals/Signal.hpp"
#include "engine/scene/SceneObject.hpp"
#include <algorithm>
#include <cstdlib>
#include <cxxabi.h>
#include <deque>

namespace SimpleSignals {
namespace {

std::deque<ListenerClass>& classes()
{
    // A deque, because ListenerClass::of keeps a reference to its entry, and emplace_back on a
    // deque leaves references to the other entries valid.
    static std::deque<ListenerClass> all;
    return all;
}

std::vector<const SignalType*>& types()
{
    // Made on first use, since signal types register during static initialization, whose order
    // between source files is not fixed.
    static std::vector<const SignalType*> all;
    return all;
}

} // namespace

void ISignal::AddListener(const SignalDelegate& listener, ListenerType type)
{
    for (const SignalListenerItem& item : listeners) {
        // The listener type isn't compared: a method that listens as Once can't be added again as
        // Every.
        if (item.listener != listener) continue;
        const engine::Component& owner = *listener.owner;
        throw engine::Error("Attempted to add a duplicate " + std::string(listener.method->name) + " listener for " +
                            owner.name() + " (" + typeName(typeid(owner)) + ")");
    }
    // Invoke casts the method back to a call with its own payload types, so a method of another
    // form would get the wrong arguments.
    if (listener.method->form != Form())
        throw engine::InvalidCastError("The listener " + std::string(listener.method->name) + " takes what a " +
                                       typeName(listener.method->form) + " carries, not a " + typeName(Form()));
    listeners.push_back({listener, type});
    changes++;
}

void ISignal::RemoveListener(const SignalDelegate& listener)
{
    const auto found = std::find_if(listeners.begin(), listeners.end(),
                                    [&](const SignalListenerItem& item) { return item.listener == listener; });
    if (found == listeners.end()) return;
    listeners.erase(found);
    changes++;
}

void ISignal::RemoveDiscardedSignalListenerItems()
{
    // Equal items can't stand in the list twice.
    changes += std::erase_if(listeners, [this](const SignalListenerItem& item) {
        return std::find(listenersToRemove.begin(), listenersToRemove.end(), item) != listenersToRemove.end();
    });
    listenersToRemove.clear();
}

void ISignal::failChanged()
{
    throw engine::InvalidOperationError("A signal's listeners were changed while it was being raised");
}

void ISignal::failCount(std::size_t provided) const
{
    throw engine::ArgumentError("Incorrect number of arguments provided to Invoke<" + typeName(typeid(*this)) +
                                ">().\nExpected " + std::to_string(ParameterCount()) + " arguments but " +
                                std::to_string(provided) + " arguments were provided.");
}

void ISignal::failNull() const
{
    throw engine::ArgumentError(
        "You provided a NULL argument for a prameter than cannot be null.\nCheck your Invoke<" +
        typeName(typeid(*this)) +
        ">() arguments and make sure you're not passing NULL for a parameter with a value type.");
}

// The number is taken before the type is added, so it is the type's index in all(): the first gets
// 0, the second 1.
SignalType::SignalType(const std::type_info& type, std::unique_ptr<ISignal> (*make)())
    : number(types().size()), name(typeName(type)), make(make)
{
    types().push_back(this);
}

const std::vector<const SignalType*>& SignalType::all() { return types(); }

ListenerClass& ListenerClass::add(bool (*matches)(const engine::Component&))
{
    return classes().emplace_back(ListenerClass{matches, {}});
}

std::vector<ListenerMark> ListenerClass::marksOf(const engine::Component& component)
{
    std::vector<ListenerMark> found;
    // A class becomes known when the first object is made of it, and a base is made before what derives from it.
    for (auto known = classes().rbegin(); known != classes().rend(); ++known) {
        if (!known->matches(component)) continue;
        // Only marks of more derived classes are compared. If Derived::show overrides Base::show
        // for the same signal, binding both would call the override twice in one raise.
        const std::size_t derived = found.size();
        for (const ListenerMark& mark : known->marks) {
            const auto isSame = [&](const ListenerMark& other) {
                return other.signal == mark.signal && other.method->name == mark.method->name;
            };
            if (std::none_of(found.begin(), found.begin() + std::ptrdiff_t(derived), isSame)) found.push_back(mark);
        }
    }
    return found;
}

std::string typeName(const std::type_info& type)
{
    int status = 0;
    // The demangled text is allocated with malloc, hence std::free; on failure it is null and the
    // raw name serves instead.
    const std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, &status),
                                                      std::free);
    return status == 0 ? name.get() : type.name();
}

} // namespace SimpleSignals
