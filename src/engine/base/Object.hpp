// References that read as empty once their object is gone, and that follow their template's copy.
#pragma once
#include <concepts>
#include <cstdint>
#include <type_traits>
#include <typeinfo>
#include <unordered_map>
#include <unordered_set>
#include <utility>

namespace engine {

class Object;
class Reference;

// Shared by an object and all that refer to it; outlives the object while a reference is left.
struct Life {
    Object* object;
    std::uint64_t id;
    int holders = 1;
};

// Set while a subtree is being copied: the references that were copied, and which copy belongs to which original.
struct Copying {
    static inline Copying* current = nullptr;
    std::unordered_set<Reference*> references;
    std::unordered_map<const Life*, Life*> twins;
};

// Whatever others may refer to. A copy is an object of its own, with an id of its own; ids are never reused.
class Object {
public:
    Object();
    Object(const Object&) : Object() {}
    Object& operator=(const Object&) { return *this; }
    virtual ~Object();

    std::uint64_t id() const { return life->id; }
    // Every reference to this object reads as empty from now on, though its memory may live to the end of the frame.
    void vanish() { life->object = nullptr; }
    bool isGone() const { return !life->object; }

private:
    friend class Reference;
    friend class World;
    Life* const life;
};

class Reference {
public:
    Reference() = default;
    Reference(const Reference& other)
    {
        hold(other.life);
        if (Copying::current && life) Copying::current->references.insert(this);
    }
    Reference(Reference&& other) noexcept : life(std::exchange(other.life, nullptr))
    {
        if (Copying::current && Copying::current->references.erase(&other)) Copying::current->references.insert(this);
    }
    Reference& operator=(const Reference& other)
    {
        hold(other.life);
        return *this;
    }
    Reference& operator=(Reference&& other) noexcept
    {
        std::swap(life, other.life);
        return *this;
    }
    ~Reference()
    {
        if (Copying::current) Copying::current->references.erase(this);
        hold(nullptr);
    }

    Object* object() const { return life ? life->object : nullptr; }
    std::uint64_t id() const { return object() ? life->id : 0; }
    void redirect(const std::unordered_map<const Life*, Life*>& twins);

protected:
    explicit Reference(Object* object)
    {
        if (object) hold(object->life);
    }
    [[noreturn]] static void failEmpty();

private:
    void hold(Life* next)
    {
        if (next) ++next->holders;
        if (life && --life->holders == 0) delete life;
        life = next;
    }
    Life* life = nullptr;
};

// dynamic_cast, but quick: that one compares names up the whole class tree, though all objects of a class get the same
// answer. Here each class is asked once. For the main thread.
template <class T> T* castTo(Object* object)
{
    if (!object) return nullptr;
    constexpr std::ptrdiff_t none = PTRDIFF_MIN;
    static std::unordered_map<const std::type_info*, std::ptrdiff_t> places; // of the T in the whole object
    char* const whole = static_cast<char*>(dynamic_cast<void*>(object));
    const auto [known, isNew] = places.try_emplace(&typeid(*object), none);
    if (isNew)
        if (T* found = dynamic_cast<T*>(object)) known->second = reinterpret_cast<char*>(found) - whole;
    return known->second == none ? nullptr : reinterpret_cast<T*>(whole + known->second);
}

// Points at an object or at an interface that an object implements. Using an empty one throws NullReferenceError.
template <class T> class Ref : public Reference {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* target) : Reference(asObject(target)) {}
    Ref(T& target) : Ref(&target) {}
    template <class D>
    requires(std::derived_from<D, T> && !std::same_as<D, T>) Ref(const Ref<D>& other)
        : Ref(static_cast<T*>(other.get()))
    {
    }

    T* get() const
    {
        Object* target = object();
        if constexpr (std::is_base_of_v<Object, T>)
            return static_cast<T*>(target);
        else
            return castTo<T>(target);
    }
    explicit operator bool() const { return object(); }
    T* operator->() const { return &**this; }
    T& operator*() const
    {
        if (T* target = get()) return *target;
        failEmpty();
    }
    bool operator==(const Ref& other) const { return object() == other.object(); }
    bool operator==(const T* other) const { return get() == other; }
    bool operator==(std::nullptr_t) const { return !object(); }

private:
    static Object* asObject(T* target)
    {
        if constexpr (std::is_base_of_v<Object, T>)
            return target;
        else
            return dynamic_cast<Object*>(target);
    }
};

// A field that a copy doesn't take over: it starts afresh.
template <class T> struct Fresh {
    T value{};
    Fresh() = default;
    Fresh(T start) : value(std::move(start)) {}
    Fresh(const Fresh&) {}
    Fresh& operator=(const Fresh&) = default;
    Fresh& operator=(T next)
    {
        value = std::move(next);
        return *this;
    }
    operator const T&() const { return value; }
    T* operator->() { return &value; }
    T& operator*() { return value; }
};

} // namespace engine
