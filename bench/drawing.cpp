// What a drawn frame costs: a crowd of moving pictures, labels whose figures change, and a board under a dim layer.
#include "engine/base/Random.hpp"
#include "engine/draw/Camera.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/draw/Window.hpp"
#include "engine/scene/World.hpp"
#include <benchmark/benchmark.h>
#include <epoxy/gl.h>
#include <fmt/format.h>

using namespace engine;

namespace {

constexpr Vec2 screen{375, 667}; // in canvas units

const Sprite* gem(int index) { return Sprite::find(fmt::format("gem-{}", index % 6 + 1)); }

// Runs along, and back at the edges.
class Runner : public Component {
public:
    Vec2 speed{0};
    float turn = 0;

private:
    void update() override
    {
        const Vec3 at = transform().localPosition() + Vec3(speed, 0);
        if (std::abs(at.x) > screen.x / 2) speed.x = -speed.x;
        if (std::abs(at.y) > screen.y / 2) speed.y = -speed.y;
        transform().setLocalPosition(at);
        transform().setLocalAngles(transform().localAngles() + Vec3(0, 0, turn));
    }
};

class Ticking : public Component {
    int frames = 0;
    void update() override { object().need<Label>().text = fmt::format("Score {:07}", 170 * frames++); }
};

void buildCrowd(Scene& scene)
{
    scene.add("Camera").add<Camera>();
    Random random(1);
    for (int i = 0; i < 1000; i++) {
        SceneObject& object = scene.add("Thing");
        object.add<SpriteRenderer>().sprite = gem(i);
        Runner& runner = object.add<Runner>();
        runner.speed.x = random.range(-4.f, 4.f);
        runner.speed.y = random.range(-4.f, 4.f);
        runner.turn = random.range(-6.f, 6.f);
    }
}

template <class T> T& put(SceneObject& canvas, Vec2 at, Vec2 size)
{
    SceneObject& object = canvas.add("Thing");
    object.rect().setAnchoredPosition(at);
    object.rect().setSize(size);
    return object.add<T>();
}

void buildLabels(Scene& scene)
{
    SceneObject& canvas = scene.addRect("Canvas");
    canvas.add<Canvas>();
    for (int i = 0; i < 40; i++)
        put<Label>(canvas, {i % 2 * 180 - 90, 310 - i / 2 * 32}, {170, 30}).object().add<Ticking>();
}

void buildBoard(Scene& scene)
{
    constexpr int side = 9, cell = 40;
    SceneObject& canvas = scene.addRect("Canvas");
    canvas.add<Canvas>();
    for (int i = 0; i < side * side; i++)
        put<Image>(canvas, {(i % side - side / 2) * cell, (i / side - side / 2) * cell}, {cell, cell}).sprite = gem(i);
    put<Label>(canvas, {0, 300}, {250, 30}).object().add<Ticking>();
    put<Image>(canvas, {0, 0}, screen).color = {0, 0, 0, .5f};
}

void drawn(benchmark::State& state, SceneBuilder build)
{
    if (!Window::open(Window::Kind::Offscreen, {540, 960})) return state.SkipWithError("there is nothing to draw with");
    registerScene("Bench", build);
    loadScene("Bench");
    step(0);
    for (auto _ : state) {
        step(1 / 60.f);
        Window::present();
        glFinish(); // a frame nobody waits for may never be drawn
    }
    resetWorld();
    Window::close();
}

} // namespace

BENCHMARK_CAPTURE(drawn, crowd, buildCrowd)->UseRealTime()->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(drawn, labels, buildLabels)->UseRealTime()->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(drawn, board, buildBoard)->UseRealTime()->Unit(benchmark::kMillisecond);
