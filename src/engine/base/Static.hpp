// Statics that begin anew with resetWorld(), so that one test or run in a process leaves nothing to the next.
#pragma once
#include <utility>
#include <vector>

namespace engine {

// Work for resetWorld(), for what keeps state in another way than below: `const AtReset forgets([] { ... });`
struct AtReset {
    explicit AtReset(void (*work)());
};
void resetStatics();

// A static that resetWorld() sets back: `static inline engine::Static<int> seed{-69};`
template <class T> class Static {
public:
    Static(T first = {}) : first(first), value(std::move(first))
    {
        static const AtReset resets([] {
            for (Static* each : all()) each->value = each->first;
        });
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
    const T first;
    T value;
};

} // namespace engine
