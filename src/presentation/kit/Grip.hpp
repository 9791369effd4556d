// How a held piece follows its pointer. A finger hides what lies below it and doesn't reach everywhere: the piece
// floats above it and goes further than it does. A mouse hides nothing: the point at which it took the piece stays
// under it, also while the piece grows.
#pragma once
#include "engine/base/Math.hpp"
#include "engine/scene/Transform.hpp"

class Grip {
public:
    using Vec2 = engine::Vec2;

    // `gain`: the piece's way for one unit of the finger's. `body`: what is seen of the piece, in its own units; a
    // mouse that took it beside that takes it at its edge.
    void take(engine::RectTransform& piece, int pointer, Vec2 gain, const engine::Rect& body);
    void take(engine::RectTransform& piece, int pointer, Vec2 gain) { take(piece, pointer, gain, piece.rect()); }
    void move(float lift = 0);                      // the pointer has moved, and the piece with it
    void hold(float lift) const;                    // puts the piece in its place, `lift` above a finger
    engine::Vec3 velocity() const { return speed; } // of the piece, when it last moved

private:
    Vec2 read() const;

    engine::Ref<engine::RectTransform> piece;
    int pointer = 0;
    Vec2 gain{1}, input{0};
    engine::Vec3 last{0}, speed{0};
    Vec2 offset{0}; // from a finger's place to the piece's; with a mouse the point taken
};
