// A list of listeners. Listeners that are methods of a component fall silent when the component is gone, and follow it
// when it is copied together with the event's owner.
#pragma once
#include "engine/Reference.hpp"
#include <algorithm>
#include <functional>
#include <memory>

namespace engine {

template <class... Args> class Event {
public:
    using Listener = std::function<void(Args...)>;

    // Returns a number for `remove`. Capture a Ref in a function, never a bare pointer to a component.
    int add(Listener listener)
    {
        listeners.push_back({++last, std::move(listener)});
        return last;
    }
    template <class T, class Base, class Result, class... Taken> int add(T& target, Result (Base::*method)(Taken...))
    {
        return add([ref = Ref<T>(target), method](Args... args) {
            T* target = ref.get();
            if (!target) return;
            if constexpr (sizeof...(Taken) == 0)
                (target->*method)();
            else
                (target->*method)(args...);
        });
    }
    void remove(int number)
    {
        for (Entry& entry : listeners)
            if (entry.number == number) entry.listener = nullptr;
        if (!depth) tidy();
    }
    void clear()
    {
        for (Entry& entry : listeners) entry.listener = nullptr;
        if (!depth) tidy();
    }
    bool empty() const
    {
        return std::none_of(listeners.begin(), listeners.end(), [](const Entry& e) { return bool(e.listener); });
    }

    // Listeners added meanwhile are not called this time. The owner may be destroyed by a listener only at frame's end.
    void operator()(Args... args)
    {
        ++depth;
        struct Leave {
            Event& event;
            ~Leave()
            {
                if (!--event.depth) event.tidy();
            }
        } leave{*this};
        for (std::size_t i = 0, n = listeners.size(); i < n; i++) {
            if (!listeners[i].listener) continue;
            Listener listener = listeners[i].listener; // the list may move while it runs
            listener(args...);
        }
    }

private:
    struct Entry {
        int number;
        Listener listener;
    };
    void tidy()
    {
        std::erase_if(listeners, [](const Entry& entry) { return !entry.listener; });
    }
    std::vector<Entry> listeners;
    int last = 0;
    int depth = 0;
};

} // namespace engine
