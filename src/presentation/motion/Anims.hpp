// The one tween library. An operation reads its target when it is called and only makes a routine: start it on a
// component of yours, keep the handle to stop it, or wait for it in a routine of your own.
//
//   start(Anims::scale(badge, 0, 1, 0.26f, 0, Anims::Modes::Spring));
//
// A routine first shows the start value and waits a frame, then waits for its delay, then moves. `onDone` is called one
// frame after the end value was shown; never, if the routine is stopped. Springs go beyond the end value on their way.
#pragma once
#include "engine/base/Curve.hpp"
#include "engine/base/Math.hpp"
#include "engine/base/Object.hpp"
#include "engine/base/Routine.hpp"
#include <functional>

namespace engine {
class AudioSource;
class Graphic;
class SceneObject;
class SpriteRenderer;
class Transform;
} // namespace engine

struct Anims {
    enum class Modes : int {
        None,
        EaseIn,
        EaseOut,
        EaseInOut,
        Exp,
        Sqrt,
        Linear,
        Spring,
        SpringLoose,
        SpringTight,
        Clamp, // jumps at the very end
        Sine,  // out and back, to both sides
        ExpSCurve,
        CustomCurve
    };
    enum class SlideDir : int { None = -1, Left, Right, Up, Down, Top, Bottom, Center };

    using Vec2 = engine::Vec2;
    using Vec3 = engine::Vec3;
    using Color = engine::Color;
    using Routine = engine::Routine;
    using Item = engine::Ref<engine::SceneObject>;
    using Xform = engine::Ref<engine::Transform>;
    using Graphic = engine::Ref<engine::Graphic>;
    using Sprite = engine::Ref<engine::SpriteRenderer>;
    using Audio = engine::Ref<engine::AudioSource>;
    using Curve = engine::Curve;
    using Step = std::function<void(float eased)>;
    using Action = std::function<void()>;

    static constexpr float defaultAnimTime = 0.3f; // for colours whose time is 0 or less

    // The driver of all. Without `begin` the first `update` runs at once, already one frame into the tween.
    static Routine interp(float animTime, float animDelay, Modes mode, Step update, Step begin = {}, Action onDone = {},
                          Curve curve = {});
    // For what also moves while the game's time stands still: by the unscaled clock, at once.
    static Routine interpUnscaled(float animTime, Modes mode, Step update, Action onDone = {});
    static Routine delay(float delayTime, Action onDone);

    static Routine move(Xform xform, Vec3 start, Vec3 end, float animTime, float animDelay, Modes mode,
                        Action onDone = {}, Curve curve = {});
    static Routine localMove(Xform xform, Vec3 start, Vec3 end, float animTime, float animDelay, Modes mode,
                             Action onDone = {}, Curve curve = {});
    static Routine rotate(Xform xform, Vec3 start, Vec3 end, float animTime, float animDelay, Modes mode,
                          Action onDone = {});
    static Routine spin(Xform xform, float start, float end, float animTime, float animDelay, Modes mode,
                        Action onDone = {}); // about z only
    static Routine scale(Xform xform, float start, float end, float animTime, float animDelay, Modes mode,
                         Action onDone = {}, Curve curve = {});
    static Routine scale2(Xform xform, Vec2 start, Vec2 end, float animTime, float animDelay, Modes mode,
                          Action onDone = {});

    static Routine color(Sprite item, Color start, Color end, float animTime = 0, float animDelay = 0,
                         Modes mode = Modes::EaseInOut, Action onDone = {});
    static Routine color(Graphic item, Color start, Color end, float animTime = 0, float animDelay = 0,
                         Modes mode = Modes::EaseInOut, Action onDone = {});
    static Routine color(Graphic item, Color end, float animTime = 0, float animDelay = 0,
                         Modes mode = Modes::EaseInOut, Action onDone = {});

    // Up to full alpha, from nothing; down to nothing, from the alpha it has.
    static Routine fadeIn(Graphic item, float animTime = 0.3f, float animDelay = 0, Modes mode = Modes::EaseInOut,
                          Action onDone = {});
    static Routine fadeIn(Sprite item, float animTime = 0.3f, float animDelay = 0, Modes mode = Modes::EaseInOut,
                          Action onDone = {});
    static Routine fadeOut(Graphic item, float animTime = 0.3f, float animDelay = 0, Modes mode = Modes::EaseInOut,
                           Action onDone = {});
    static Routine fadeOut(Graphic item, Action onDone);
    static Routine fadeOut(Sprite item, float animTime = 0.3f, float animDelay = 0, Modes mode = Modes::EaseInOut,
                           Action onDone = {});
    // The object's canvas group, else its graphic, else its sprite. With none of them: no routine.
    static Routine fadeIn(Item item, float animTime = 0.3f, float animDelay = 0, Modes mode = Modes::EaseInOut,
                          Action onDone = {});
    static Routine fadeOut(Item item, float animTime = 0.3f, float animDelay = 0, Modes mode = Modes::EaseInOut,
                           Action onDone = {});
    static Routine fadeOut(Item item, Action onDone);
    // Volumes follow the perceived loudness: `volumeControl` is a slider's value. The source keeps playing.
    static Routine fadeIn(Audio src, float volumeControl, float animTime = 0.3f, float animDelay = 0,
                          Modes mode = Modes::EaseIn, Action onDone = {});
    static Routine fadeOut(Audio src, float animTime = 0.3f, float animDelay = 0, Modes mode = Modes::EaseIn,
                           Action onDone = {});

    // A fade with a short way of 50 units. What slid out is put back in its place, invisible.
    static Routine slideIn(Xform xform, SlideDir dir, float animTime, float animDelay = 0,
                           Modes mode = Modes::EaseInOut, Action onDone = {});
    static Routine slideIn(Graphic item, SlideDir dir, float animTime, float animDelay = 0,
                           Modes mode = Modes::EaseInOut, Action onDone = {});
    static Routine slideOut(Xform xform, SlideDir dir, float animTime, float animDelay = 0,
                            Modes mode = Modes::EaseInOut, Action onDone = {});
    static Routine slideOut(Graphic item, SlideDir dir, float animTime, float animDelay = 0,
                            Modes mode = Modes::EaseInOut, Action onDone = {});

    // The eased fraction at `time` of `maxTime`; the end value where there is no time at all.
    static float getPct(float time, float maxTime, Modes mode, const Curve& animationCurve = noCurve());
    static float getPctReflected(float time, float maxTime, Modes mode); // every other period runs backwards
    static float getPctRepeated(float time, float maxTime, Modes mode, bool reflected); // over and over
    static float computeCubicBezier(float pct, float cp0, float cp1, float cp2, float cp3);
    static float computeElastic(float pct, float falloff = 10, int oscillations = 3, float preExponent = 1);
    static float computeExpSCurve(float pct);

    static SlideDir flip(SlideDir dir);
    static Vec3 toVector(SlideDir dir);

private:
    static const Curve& noCurve();
};
