/*
 * Counts the memory that the program requests and returns, by replacing the global operator new
 * and delete. One test demands that a frame like the ones before it requests none, the other that
 * loading scenes again and again leaves the number of live blocks as it was. Both warm up first,
 * so that what is set up once and kept doesn't count.
 */
#include "engine/draw/Camera.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/draw/Window.hpp"
#include "engine/scene/SceneObject.hpp"
#include "engine/scene/World.hpp"
#include <cstdlib>
#include <gtest/gtest.h>
#include <new>

using namespace engine;

static long allocations = 0, releases = 0;

// The standard array forms of new end up in these functions too, unless they are replaced
// themselves.
void* operator new(std::size_t size, const std::nothrow_t&) noexcept
{
    allocations++;
    return std::malloc(size);
}
void* operator new(std::size_t size)
{
    // Goes through the form above, which does the counting, so that each request is counted once.
    if (void* memory = operator new(size, std::nothrow)) return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept
{
    // Deleting null is allowed and returns nothing. Counted, it would make the balance of the
    // second test too low.
    releases += memory != nullptr;
    std::free(memory);
}
void operator delete(void* memory, std::size_t) noexcept { operator delete(memory); }

namespace {

// Things move, a score counts, letters are known: nothing of that needs new memory.
TEST(MemoryTest, ASteadyFrameAllocatesNone)
{
    resetWorld();
    // An offscreen window lets the frames be drawn as well, without a screen.
    ASSERT_TRUE(Window::open(Window::Kind::Offscreen, {375, 667}));
    registerScene("steady", [](Scene& scene) {
        scene.add("camera").add<Camera>();
        scene.add("gem").add<SpriteRenderer>().sprite = Sprite::find("gem-1");
        SceneObject& canvas = scene.addRect("canvas");
        canvas.add<Canvas>();
        canvas.add("button").add<Image>().sprite = Sprite::find("button-primary");
        auto& score = canvas.add("score").add<Label>();
        score.text = "Score 0";
        score.outline = 2;
    });
    loadScene("steady");
    step(0);
    Label& score = *findComponent<Label>();
    SpriteRenderer& gem = *findComponent<SpriteRenderer>();
    const auto play = [&](int frames) {
        for (int i = 0; i < frames; i++) {
            // Replaces the last digit in place: the label changes in every frame, but the test
            // itself needs no memory for it.
            score.text.back() = char('0' + i % 10);
            gem.transform().setLocalPosition({float(i), 0, 0});
            step(1 / 60.f);
        }
    };
    // Shows every digit twice and lets buffers grow to their size. The second run repeats exactly
    // these frames, so any request in it comes from ordinary work.
    play(20);
    const long before = allocations;
    play(20);
    EXPECT_EQ(allocations, before);
    Window::close();
    resetWorld();
}

// Events of the program outlive the scenes, whose components listen to them.
TEST(MemoryTest, AThousandScenesLeaveNothingBehind)
{
    static Event<> lasting;
    class Listener : public Component {
        // Each listener adds itself to an event that stays. If its entry remained after its scene,
        // the live blocks would grow with every load.
        void started() override { lasting.add(*this, &Listener::hear); }
        void hear() {}
    };
    resetWorld();
    registerScene("short", [](Scene& scene) { scene.add("listener").add<Listener>(); });
    const auto load = [](int times) {
        for (int i = 0; i < times; i++) {
            loadScene("short");
            step(0.1f);
        }
        return allocations - releases;
    };
    // After ten loads, whatever is kept for good exists. The scene loaded last is alive in both
    // numbers, so it cancels out, and 1000 more loads must end with the same balance.
    const long before = load(10);
    EXPECT_EQ(load(1000), before);
    resetWorld();
}

} // namespace
