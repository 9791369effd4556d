// A list of listeners. Listeners that are methods of a component fall silent when the component is gone, and follow it
// when it is copied together with the event's owner.
#pragma once
#include "engine/base/Object.hpp"
#include <algorithm>
#include <functional>
#include <vector>

namespace engine {

template <class... Args> class Event {
public:
    using Listener = std::function<void(Args...)>;

    // Returns a number for `remove`. Capture a Ref in a function, never a bare pointer to a component.
    int add(Listener listener)
    {
        // An event may outlive thousands of scenes, and the listeners of each.
        if (listeners.size() == listeners.capacity() && !depth) tidy();
        listeners.push_back({.number = ++last, .listener = std::move(listener)});
        return last;
    }
    template <class T, class Base, class Result, class... Taken> int add(T& target, Result (Base::*method)(Taken...))
    {
        add([ref = Ref<T>(target), method](Args... args) {
            if constexpr (sizeof...(Taken) == 0)
                (*ref.*method)();
            else
                (*ref.*method)(args...);
        });
        listeners.back().isMethod = true;
        listeners.back().target = Ref<T>(target);
        return last;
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
        return std::all_of(listeners.begin(), listeners.end(), [](const Entry& entry) { return entry.isSilent(); });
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
            if (listeners[i].isSilent()) continue;
            Listener listener = listeners[i].listener; // the list may move while it runs
            listener(args...);
        }
    }

private:
    struct Entry {
        int number;
        bool isMethod = false;
        Reference target{}; // of a method
        Listener listener;  // none: removed
        bool isSilent() const { return !listener || (isMethod && !target.object()); }
    };
    void tidy()
    {
        std::erase_if(listeners, [](const Entry& entry) { return entry.isSilent(); });
    }
    std::vector<Entry> listeners;
    int last = 0;
    int depth = 0;
};

} // namespace engine
