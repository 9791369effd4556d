// Signals let game logic tell what happens without knowing who reacts.
//
//   struct BombsLeftSignal : Signal<int> {};          // a kind of event, with what it carries
//
//   class BombsLabel : public SignalListenerComponent {
//   public:
//       void show(int left);
//       ListenTo<BombsLeftSignal, &BombsLabel::show> bombsLeft{this};
//   };
//
//   GlobalContext::Invoke<BombsLeftSignal>(12);
//
// That is all: the line in the class binds the method as long as the component lives. A method that doesn't take what
// the signal carries is an error at compile time. Listeners are called in the order in which they were bound.
//
// Each signal exists once in a scene's SignalContext, where the title registers it; see SignalContextCommon.
#pragma once
#include "engine/base/Errors.hpp"
#include "engine/scene/Component.hpp"
#include <any>
#include <memory>
#include <string>
#include <string_view>
#include <tuple>
#include <typeinfo>
#include <utility>
#include <vector>

namespace SimpleSignals {

enum class ListenerType { Every = 0, Once = 1 };

// A type's name as people write it, for messages.
std::string typeName(const std::type_info& type);

// A method as signals call it. There is one of these for each method and payload, so its address tells methods apart.
struct ListenerMethod {
    std::string_view name;
    void (*call)();             // really takes the owner and the payload
    const std::type_info& form; // of the signals that carry this payload
};

// An owner's method.
struct SignalDelegate {
    SignalDelegate(engine::Component& owner, const ListenerMethod& method)
        : owner(owner), id(owner.id()), method(&method)
    {
    }
    bool operator==(const SignalDelegate& other) const { return id == other.id && method == other.method; }

    engine::Ref<engine::Component> owner;
    std::uint64_t id; // the owner's, also when it is gone
    const ListenerMethod* method;
};

struct SignalListenerItem {
    SignalDelegate listener;
    ListenerType type;
    bool operator==(const SignalListenerItem&) const = default;
};

// Loose values for a signal; an empty one stands for no object.
using Arguments = std::vector<std::any>;

class ISignal {
public:
    ISignal() = default;
    ISignal(const ISignal&) = delete;
    virtual ~ISignal() = default;

    // Throws engine::Error if the owner's method listens already, and InvalidCastError if it takes another payload.
    // Adding to a signal that is being raised makes that raise fail.
    void AddListener(const SignalDelegate& listener, ListenerType type = ListenerType::Every);
    void RemoveListener(const SignalDelegate& listener); // nothing if it isn't there
    virtual int ParameterCount() const = 0;
    virtual const std::type_info& Form() const = 0; // SimpleSignals::Signal<int>
    // Raises the signal with loose values: no list gives each its default, surplus ones are ignored.
    virtual void Invoke(const Arguments* list) = 0;
    const std::vector<SignalListenerItem>& Listeners() const { return listeners; }

protected:
    // The listener's owner; none if it is gone. Notes who is to leave the list after this raise.
    engine::Component* ValidateSignalListener(const SignalListenerItem& item)
    {
        engine::Component* owner = item.listener.owner.get();
        if (!owner || item.type == ListenerType::Once) listenersToRemove.push_back(item);
        return owner;
    }
    void RemoveDiscardedSignalListenerItems();
    [[noreturn]] static void failChanged();
    [[noreturn]] void failCount(std::size_t provided) const;
    [[noreturn]] void failNull() const;

    std::vector<SignalListenerItem> listeners, listenersToRemove;
    unsigned changes = 0; // of the list of listeners
};

namespace detail {

// "&BombsLabel::show" as the compiler writes it, cut down to "show".
template <auto Method> constexpr std::string_view methodName()
{
    std::string_view text = __PRETTY_FUNCTION__;
    text.remove_prefix(text.find("Method = ") + 9);
    text = text.substr(0, text.find_first_of(";]"));
    text = text.substr(text.rfind("::") + 2);
    return text.substr(0, text.find_first_of("()"));
}

template <class M> struct MethodTraits;
template <class C, class R, class... P> struct MethodTraits<R (C::*)(P...)> {
    // The same types, but for references to them and pointers to a base.
    template <class... T> static constexpr bool takes()
    {
        if constexpr (sizeof...(T) != sizeof...(P))
            return false;
        else
            return ((std::is_same_v<std::remove_cvref_t<P>, T> ||
                     (!std::is_arithmetic_v<T> && std::is_convertible_v<const T&, P>)) &&
                    ...);
    }
};
template <class C, class R, class... P> struct MethodTraits<R (C::*)(P...) const> : MethodTraits<R (C::*)(P...)> {
};

} // namespace detail

template <class... T> class Signal : public ISignal {
public:
    static constexpr int parameterCount = sizeof...(T);
    using Call = void (*)(engine::Component& owner, const T&... payload);

    int ParameterCount() const override { return parameterCount; }
    const std::type_info& Form() const override { return typeid(Signal); }

    // Calls every listener. One that throws ends it; then Once listeners stay until a later raise completes.
    void Invoke(const T&... payload)
    {
        const unsigned before = changes;
        for (std::size_t i = 0;; i++) {
            if (changes != before) failChanged();
            if (i >= listeners.size()) break;
            const ListenerMethod& method = *listeners[i].listener.method;
            if (engine::Component* owner = ValidateSignalListener(listeners[i]))
                reinterpret_cast<Call>(method.call)(*owner, payload...);
        }
        if (!listenersToRemove.empty()) RemoveDiscardedSignalListenerItems();
    }

    void Invoke(const Arguments* list) override
    {
        if constexpr (parameterCount == 0) return Invoke();
        if (!list) return Invoke(T{}...);
        [&]<std::size_t... I>(std::index_sequence<I...>)
        {
            const std::tuple<T...> payload{unpack<T>(*list, I)...}; // braces: in this order
            Invoke(std::get<I>(payload)...);
        }
        (std::index_sequence_for<T...>());
    }

    // An owner's method as this signal calls it.
    template <auto Method, class Owner> static const ListenerMethod& method()
    {
        static constexpr Call call = [](engine::Component& owner, const T&... payload) {
            (static_cast<Owner&>(owner).*Method)(payload...);
        };
        static const ListenerMethod method{detail::methodName<Method>(), reinterpret_cast<void (*)()>(call),
                                           typeid(Signal)};
        return method;
    }

private:
    template <class V> V unpack(const Arguments& list, std::size_t at) const
    {
        constexpr bool mayBeNone = std::is_constructible_v<V, std::nullptr_t>;
        if (at >= list.size()) {
            if (parameterCount == 1) throw engine::IndexError("Index was out of range");
            failCount(list.size());
        }
        const std::any& value = list[at];
        if (value.has_value()) {
            if (const V* held = std::any_cast<V>(&value)) return *held;
            throw engine::InvalidCastError("Specified cast is not valid");
        }
        if constexpr (!mayBeNone) {
            if (parameterCount == 1) throw engine::NullReferenceError("There is no value");
            failNull();
        }
        return V{};
    }
};

// One kind of signal. Each makes itself known as soon as anything in the program listens to it or raises it.
struct SignalType {
    std::size_t number;
    std::string name;
    std::unique_ptr<ISignal> (*make)();

    template <class S> static const SignalType& of();
    static const std::vector<const SignalType*>& all();

    SignalType(const std::type_info& type, std::unique_ptr<ISignal> (*make)());
};
namespace detail {
template <class S>
inline const SignalType known{typeid(S), []() -> std::unique_ptr<ISignal> { return std::make_unique<S>(); }};
}
template <class S> const SignalType& SignalType::of() { return detail::known<S>; }

// What a class declares with ListenTo.
struct ListenerMark {
    const SignalType* signal;
    const ListenerMethod* method;
    ListenerType type;
};

// The marks of one class; what its bases declare stands in classes of their own.
struct ListenerClass {
    bool (*matches)(const engine::Component& component);
    std::vector<ListenerMark> marks;

    template <class C> static ListenerClass& of()
    {
        static ListenerClass& known =
            add([](const engine::Component& component) { return dynamic_cast<const C*>(&component) != nullptr; });
        return known;
    }
    // The marks that hold for a component: its own class's first, in their order, then inherited ones; an overridden
    // method once.
    static std::vector<ListenerMark> marksOf(const engine::Component& component);

private:
    static ListenerClass& add(bool (*matches)(const engine::Component&));
};

// A field that marks a method as a listener, for objects of the class that has the field: `this` tells which one, since
// the method may be inherited. It holds nothing and costs nothing.
template <class S, auto Method, ListenerType Type = ListenerType::Every> class ListenTo {
public:
    template <class Owner> explicit ListenTo(Owner*)
    {
        static_assert(std::is_base_of_v<ISignal, S>,
                      "Attempted to bind to unknown signal. Did you mean to ListenTo it?");
        static_assert(std::is_base_of_v<engine::Component, Owner>, "Only components can listen");
        static_assert(fits(static_cast<S*>(nullptr)), "SignalManager was unable to bind the signal to its listener "
                                                      "method: it doesn't take what the signal carries");
        static const bool isKnown = (remember<Owner>(static_cast<S*>(nullptr)), true);
        static_cast<void>(isKnown);
    }

    template <class... T> static constexpr bool fits(const Signal<T...>*)
    {
        return detail::MethodTraits<decltype(Method)>::template takes<T...>();
    }

private:
    template <class Owner, class... T> static void remember(const Signal<T...>*)
    {
        const ListenerMethod& method = Signal<T...>::template method<Method, Owner>();
        ListenerClass::of<Owner>().marks.push_back({&SignalType::of<S>(), &method, Type});
    }
};

} // namespace SimpleSignals

using SimpleSignals::ListenerType;
using SimpleSignals::ListenTo;
using SimpleSignals::Signal;
