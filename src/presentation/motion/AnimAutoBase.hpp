// Idle motion that runs by itself while its object is on: a period played forwards, then backwards if reflected, over
// and over if looping. The kinds differ in what they move.
#pragma once
#include "engine/scene/Component.hpp"
#include "presentation/motion/Anims.hpp"
#include <vector>

namespace Varnel {

class AnimAutoBase : public engine::Component {
public:
    using Vec3 = engine::Vec3;

    bool looping = true;
    bool autoPlay = false;      // when switched on, also if it isn't looping
    float animPeriod = 1;       // of one pass
    float animPeriodOffset = 0; // where in the period it begins, 0 to 1
    Anims::Modes animMode = Anims::Modes::Linear;
    engine::Curve animCurve; // for CustomCurve
    bool animReflected = true;

    virtual void play();
    virtual void stop() { playing = false; }
    bool isPlaying() const { return playing; }
    float getTimeDelta() const; // since play()

protected:
    bool playing = true;

    void created() override { init(); }
    void enabled() override;
    void update() override;

    virtual void init() {}
    virtual void updateLocalTime();
    virtual void apply(float /*time*/) {} // the seconds into the period

    float getPct(float time) const { return Anims::getPct(time, animPeriod, animMode, animCurve); }
    // For motion by scene time: stops it after `period`, twice that if reflected, unless it loops.
    virtual bool updateTime(float period, bool reflected);
    Vec3 updateVector(float period, Anims::Modes mode, bool reflected, Vec3 minVec, Vec3 maxVec,
                      float periodOffset = 0) const;

private:
    float startTime = 0, localTime = 0;
    bool animReverse = false;

    float getOffsetTime() const;
};

// Between two values: local positions, angles (in degrees) or scales.
class AnimAutoBetween : public AnimAutoBase {
public:
    Vec3 animMin{0}, animMax{1};

protected:
    Vec3 at(float time) const { return engine::blend(animMin, animMax, getPct(time)); }
};
class AnimAutoMove : public AnimAutoBetween {
    void apply(float time) override;
};
class AnimAutoRotate : public AnimAutoBetween {
    void apply(float time) override;
};
class AnimAutoScale : public AnimAutoBetween {
    void apply(float time) override;
};

} // namespace Varnel

// A position with a curve of its own for each axis; y and z follow x where theirs is empty.
class AnimAutoMoveCurve : public Varnel::AnimAutoBetween {
public:
    engine::Curve animCurveX, animCurveY, animCurveZ;

protected:
    void apply(float time) override;
};

// Runs a gradient over graphics and sprites: all alike, or each a step further than the one before.
class AnimAutoColorGradient : public Varnel::AnimAutoBase {
public:
    bool offsetEachElement = false;
    float fitOffsetsToPercent = 1; // the part of the gradient that the group spans
    std::vector<engine::Ref<engine::Graphic>> graphics;
    std::vector<engine::Ref<engine::SpriteRenderer>> sprites;
    engine::Gradient gradient;
    bool useAlphaOverride = false;
    float forceAlpha = 1;

    void setAllColors(engine::Color color);
    void setOffsetColors(float pct);
    void setAlpha(float newAlpha);

protected:
    void apply(float time) override;

private:
    engine::Color lastColor;

    template <class Show> void visit(Show show) const;
};
