// Draws a few scenes with the engine's own objects and prints how long a frame takes, in milliseconds:
//   bench_drawing SCENE COUNT WIDTH HEIGHT        empty | crowd | labels | phone | start | headless
// "start" prints the time since START (seconds of the wall clock, set by the caller) and the peak memory instead.
#include "engine/base/Random.hpp"
#include "engine/draw/Camera.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/draw/Window.hpp"
#include "engine/scene/Screen.hpp"
#include "engine/scene/World.hpp"
#include <SDL.h>
#include <algorithm>
#include <array>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <fmt/format.h>
#include <sys/resource.h>

using namespace engine;

namespace {

// Builds one of several test scenes, picked by name, and times its frames after a first step that
// is left out of the figures. main() stores the object count in a global before it loads the
// scene, since the builders receive only the Scene. They fill the lists of movers and labels;
// showFrame() changes what is in those lists, steps the engine and presents the result. median()
// calls it for each measured frame, whereas "start" shows a single frame and reports through
// tellStart().
constexpr Vec2 screen{540, 960};

// Eight round pictures with soft edges.
const std::vector<const Sprite*>& pictures(int size)
{
    // Made once and kept, so the size of the first call holds for later ones. Each scene here asks
    // for one size only.
    static std::vector<const Sprite*> made;
    for (int i = 0; made.size() < 8; i++) {
        std::vector<unsigned char> pixels(std::size_t(size * size) * 4);
        for (int y = 0; y < size; y++)
            for (int x = 0; x < size; x++) {
                // Takes the middle of the pixel into a square from -1 to 1: at size 32, x = 0
                // gives -0.97 and x = 31 gives 0.97.
                const Vec2 at = Vec2(float(x) + .5f, float(y) + .5f) / float(size) * 2.f - Vec2(1);
                const float wave = .15f * std::cos(std::atan2(at.y, at.x) * float(i + 2));
                // The edge lies between .6 and .9 from the middle, with i + 2 bulges. Opacity
                // rises from 0 to 1 over 4 / size, which is two pixels at any size.
                const float inside = clamp01((.75f + wave - length(at)) * float(size) / 4);
                unsigned char* pixel = &pixels[std::size_t(y * size + x) * 4];
                pixel[0] = static_cast<unsigned char>(255 - 20 * i);
                pixel[1] = static_cast<unsigned char>(160 + 40 * at.y);
                pixel[2] = static_cast<unsigned char>(90 + 20 * i);
                pixel[3] = static_cast<unsigned char>(255 * inside);
            }
        made.push_back(Sprite::make("picture", size, size, pixels.data()));
    }
    return made;
}

std::string score(int label, int frame)
{
    // Grows by 17 a frame, so each text changes every time. Label 1 in frame 10 has 1161 and shows
    // "Time 0:11.61"; label 2 has 2152 and shows "Score 0021520".
    const int time = frame * 17 + label * 991;
    if (label % 2) return fmt::format("Time {}:{:02}.{:02}", time / 6000, time / 100 % 60, time % 100);
    return fmt::format("Score {:07}", time * 10);
}

// Places count from the upper left, as in the scenes of other programs.
template <class T> T& put(SceneObject& canvas, Vec2 at, Vec2 size)
{
    SceneObject& object = canvas.add("thing");
    object.rect().setAnchor({0, 1});
    object.rect().setPivot({0, 1});
    // Anchor and pivot are both the upper left corner, from where y grows upwards: 32 below the
    // top becomes -32.
    object.rect().setAnchoredPosition({at.x, -at.y});
    object.rect().setSize(size);
    return object.add<T>();
}

Label& putLabel(SceneObject& canvas, int number, float top)
{
    // Two columns, filled row by row: number 5 with top 740 lands at x 290, y 804.
    Label& label = put<Label>(canvas, {20 + float(number % 2) * 270, top + float(number / 2) * 32}, {250, 30});
    label.text = score(number, 0);
    label.font = "Medium";
    label.size = 24;
    label.align = Label::Align::Left;
    return label;
}

// Speed and turn are amounts for each frame, not for each second. The transform belongs to the
// scene, which must stay loaded while the mover is in use.
struct Mover {
    Transform* transform;
    Vec2 speed;
    float turn;
};
std::vector<Mover> movers;
std::vector<Label*> labels;
int count;

void buildCrowd(Scene& scene)
{
    scene.screen = screen;
    scene.add("camera").add<Camera>().background = {.12f, .12f, .24f, 1};
    // A fixed seed gives the same crowd in every run, so that results can be compared.
    Random random(1);
    for (int i = 0; i < count; i++) {
        SceneObject& object = scene.add("thing");
        auto& thing = object.add<SpriteRenderer>();
        thing.sprite = pictures(32)[std::size_t(i % 8)];
        thing.color = {random.range(.5f, 1.f), random.range(.5f, 1.f), random.range(.5f, 1.f), 1};
        // Half of the 540 by 960 screen less 16, half a picture's width. moveCrowd() turns things
        // around at the same limits.
        object.transform().setLocalPosition({random.range(-254.f, 254.f), random.range(-464.f, 464.f), 0});
        movers.push_back(
            {&object.transform(), {random.range(-4.f, 4.f), random.range(-4.f, 4.f)}, random.range(-6.f, 6.f)});
    }
}

void moveCrowd()
{
    for (Mover& mover : movers) {
        const Vec3 at = mover.transform->localPosition() + Vec3(mover.speed, 0);
        // The step beyond the limit is still taken, and the turned speed undoes it in the next
        // frame: 253 goes to 257 at speed 4, then back to 253.
        if (std::abs(at.x) > 254) mover.speed.x = -mover.speed.x;
        if (std::abs(at.y) > 464) mover.speed.y = -mover.speed.y;
        mover.transform->setLocalPosition(at);
        mover.transform->setLocalAngles(mover.transform->localAngles() + Vec3(0, 0, mover.turn));
    }
}

void buildLabels(Scene& scene)
{
    scene.screen = screen;
    SceneObject& canvas = scene.addRect("canvas");
    canvas.add<Canvas>();
    for (int i = 0; i < count; i++) labels.push_back(&putLabel(canvas, i, 0));
}

void buildPhone(Scene& scene)
{
    scene.screen = screen;
    SceneObject& canvas = scene.addRect("canvas");
    canvas.add<Canvas>();
    auto& ground = put<MeshGraphic>(canvas, {0, 0}, screen);
    const Color top{.16f, .47f, .78f, 1}, low{.35f, .16f, .47f, 1};
    // Two triangles that share the edge from corner 0 to corner 2. They reach down to -960 because
    // put() hangs the object by its upper left corner.
    ground.mesh = {
        {{0, 0, 0}, {540, 0, 0}, {540, -960, 0}, {0, -960, 0}}, {top, top, low, low}, {}, {0, 1, 2, 0, 2, 3}};
    // Eight columns of 64 leave 14 on both sides. Seven pictures on eight columns make each row
    // start one picture later than the row above.
    for (int i = 0; i < 64; i++)
        put<Image>(canvas, {14 + i % 8 * 64, 200 + i / 8 * 64}, {64, 64}).sprite = pictures(64)[std::size_t(i % 7)];
    for (int i = 0; i < 20; i++)
        put<Image>(canvas, {20 + i % 7 * 72, i / 7 * 66}, {64, 64}).sprite = pictures(64)[std::size_t(i % 8)];
    for (int i = 0; i < 12; i++) labels.push_back(&putLabel(canvas, i, 740));
    labels.resize(2); // the others stay as they are
    // Added last and as large as the screen, so that the frame has to blend a full layer on top.
    put<Image>(canvas, {0, 0}, screen).color = {0, 0, 0, .5f};
}

void buildEmpty(Scene& scene)
{
    scene.screen = screen;
    scene.add("camera").add<Camera>().background = {.12f, .12f, .24f, 1};
}

template <class Frame> double median(int frames, Frame frame)
{
    std::vector<double> times;
    for (int i = 0; i < frames; i++) {
        const auto start = std::chrono::steady_clock::now();
        frame(i);
        times.push_back(std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
    }
    // Drops the first fifth, where one-time work would show. Of 50 frames 40 remain, and the
    // result is the 21st in order of time.
    times.erase(times.begin(), times.begin() + frames / 5);
    std::nth_element(times.begin(), times.begin() + std::ptrdiff_t(times.size() / 2), times.end());
    return times[times.size() / 2];
}

void showFrame(int frame)
{
    moveCrowd();
    // Texts and places change before the step, so that this frame already shows them. Scenes
    // without movers or labels leave those lists empty.
    for (std::size_t i = 0; i < labels.size(); i++) labels[i]->text = score(int(i), frame);
    step(1 / 60.f);
    Window::present();
}

void tellStart()
{
    // The caller took START in another process, so only the wall clock can be compared with it.
    // Without START the time counts from the clock's epoch.
    const auto now = std::chrono::system_clock::now().time_since_epoch();
    const char* start = std::getenv("START");
    rusage use{};
    getrusage(RUSAGE_SELF, &use);
    std::printf("Varnel\t%.4f\t%.1f\n",
                (std::chrono::duration<double>(now).count() - std::atof(start ? start : "0")) * 1e3,
                double(use.ru_maxrss) / 1024);
}

} // namespace

int main(int argc, char** argv)
{
    if (argc < 5) return std::fputs("usage: bench_drawing SCENE COUNT WIDTH HEIGHT\n", stderr), 2;
    const std::string scene = argv[1];
    count = std::atoi(argv[2]);
    registerScene("empty", buildEmpty);
    registerScene("crowd", buildCrowd);
    registerScene("labels", buildLabels);
    registerScene("phone", buildPhone);
    registerScene("start", buildLabels);
    registerScene("headless", buildPhone);
    if (!hasScene(scene)) return 0;
    if (scene == "start") count = 1;

    if (scene != "headless") {
        if (!Window::open(Window::Kind::Shown, {std::atoi(argv[3]), std::atoi(argv[4])})) return 1;
        // Otherwise presenting could wait for the display, and the median would show its refresh
        // rate instead of the work. The call needs the GL context that the window brings.
        SDL_GL_SetSwapInterval(0);
    }
    loadScene(scene);
    step(0);
    if (scene == "start") {
        showFrame(0);
        tellStart();
        return 0;
    }
    const int frames = scene == "headless" ? 20000 : 50;
    std::printf("Varnel\t%.4f\n", median(frames, showFrame));
    // Saved after the measurement, so that it costs no frame any time, and before the window
    // closes.
    if (const char* file = std::getenv("PICTURE")) Window::savePicture(file);
    Window::close();
}
