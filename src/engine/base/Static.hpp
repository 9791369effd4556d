// Statics that begin anew with resetWorld(), so that one test or run in a process leaves nothing to the next.
#pragma once
#include <utility>
#include <vector>

namespace engine {

// Called by resetWorld(); for what keeps state in another way than below.
void atReset(void (*work)());
void resetStatics();

// A static that resetWorld() sets back: `static inline engine::Static<int> seed{-69};`
template <class T> class Static {
public:
    Static(T first = {}) : first(first), value(std::move(first))
    {
        static const bool isRegistered = (atReset([] { again(); }), true);
        (void)isRegistered;
        all().push_back(this);
    }
    Static(const Static&) = delete;
    Static& operator=(T next)
    {
        value = std::move(next);
        return *this;
    }
    operator const T&() const { return value; }
    const T& get() const { return value; }
    T& operator*() { return value; }
    T* operator->() { return &value; }

private:
    static std::vector<Static*>& all()
    {
        static std::vector<Static*> every;
        return every;
    }
    static void again()
    {
        for (Static* each : all()) each->value = each->first;
    }
    const T first;
    T value;
};

} // namespace engine
