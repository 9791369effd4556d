// Sparks, confetti, smoke: many small pictures that fly off and fade. Decoration only: nothing in a game may depend on
// where one of them is. On a canvas they are drawn in its order, elsewhere as things of the world.
#pragma once
#include "engine/base/Curve.hpp"
#include "engine/base/Math.hpp"
#include "engine/draw/Sprite.hpp"
#include "engine/scene/Component.hpp"
#include <string_view>
#include <vector>

namespace engine {

class Painter;

class Particles : public Component {
public:
    struct Span { // each particle gets a value between the two
        float from = 0, to = 0;
        Span(float both = 0) : from(both), to(both) {}
        Span(float from, float to) : from(from), to(to) {}
    };
    const Sprite* sprite = nullptr; // none: small squares
    Color startColor;
    std::vector<Color> colors; // more than one: each particle takes one of them, multiplied with the start colour

    // When they come.
    int burst = 0;                 // at once when it starts, and again at each round of a loop
    float rate = 0;                // a second, while it emits
    float duration = 1;            // seconds of emitting
    bool isLooping = false;        //
    int most = 100;                // at a time; room for them is made once
    bool playsWhenShown = true;    // whenever its object is activated
    bool deactivatesAtEnd = false; // for one-shot effects from a pool

    // Where and how they fly. Lengths are in the object's units: its scale makes all larger, and mirrors it.
    float shapeRadius = 0;       // they start anywhere in this circle,
    float shapeHeight = 1;       // which is so many times as high as it is wide
    Span speed = 100;            // a second
    float direction = 90;        // degrees; 90 is up
    float spread = 360;          // degrees in all, around the direction
    float gravity = 0, drag = 0; // pull down, in units per second squared; share of the speed lost in a second
    bool staysBehind = true;     // when the object moves

    // What they look like.
    Span lifetime{0.5f, 1};      // seconds
    Span size = 10;              // the picture's width; its shape is kept
    Span angle = 0;              // degrees
    Span spin = 0;               // degrees a second
    bool fliesHeadFirst = false; // the picture's upper end goes ahead; instead of angle and spin
    Curve sizeOverLife{{0, 1}, {1, 1}};
    Gradient colorOverLife{{}, {{0, 1}, {0.6f, 1}, {1, 0}}};

    std::string_view sortingLayer = "default"; // in the world
    int order = 0;

    void play(); // from the beginning; those that fly go on
    void stop(); // no new ones; those that fly go on
    void clear();
    bool isPlaying() const { return isRunning; } // until the last one is gone
    bool isEmitting() const { return emits; }
    void setEmitting(bool on) { emits = on; } // off: no new ones, whatever starts and ends meanwhile; time goes on
    std::size_t count() const { return flying.size(); }
    void paint(Painter& painter) const;
    void describe(Description&) const override;

protected:
    void created() override;
    void enabled() override;
    void late() override;
    void disabled() override;

private:
    struct Particle {
        Vec3 position;
        Vec2 velocity;
        float size, angle, spin, age, lifetime;
        Color color;
    };
    void emitBurst();
    void emit();
    Mat4 space() const; // from where particles live to the world

    std::vector<Particle> flying;
    float time = 0, owed = 0;
    bool isRunning = false, hasStopped = false, emits = true;
};

} // namespace engine
