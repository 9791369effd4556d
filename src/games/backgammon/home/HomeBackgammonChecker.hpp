// A checker for the home screen: it looks like one and flies between the stacks of a board, but nobody plays with it.
#pragma once
#include "engine/draw/Graphics.hpp"
#include "engine/scene/Transform.hpp"
#include "games/backgammon/board/CheckerFlight.hpp"

class HomeBackgammonChecker : public engine::Component {
public:
    template <class T> using Ref = engine::Ref<T>;
    using Vec3 = engine::Vec3;
    enum class State { Static, Shifting, MovingAlongPath };

    Ref<engine::Image> image;
    Ref<engine::TrailRenderer> trail;
    Ref<CheckerStack> parent, parentPrev; // where it belongs, and where it came from
    State state = State::Static;
    Vec3 targetPos{0}; // in the world
    float shiftTime = 0.3f, shiftDistMin = 1;
    float targetScale = 1;
    static inline engine::Static<Ref<engine::Transform>> AnimationPanel; // holds it while it flies

    void reset();
    void setState(State newState);
    Vec3 getPosition() const { return transform().position(); }
    void setScale(float newScale);
    void addToStack(CheckerStack& stack); // flies there, unless it comes from nowhere
    void shiftOnStack(Vec3 localPos);

protected:
    void created() override;
    void update() override;

private:
    void shift();
    void fly();

    CheckerFlight flight;
    Vec3 shiftVel{0};
};
