// More motion that runs by itself while its object is on.
#pragma once
#include "presentation/motion/AnimAutoBase.hpp"

namespace Varnel {

// Turns on and on with `spinSpeed` degrees a second; without a speed it swings between two angles.
class AnimAutoSpin : public AnimAutoBase {
public:
    Vec3 animMin{0}, animMax{engine::pi};
    Vec3 spinSpeed{0};

protected:
    void init() override;
    void enabled() override;
    void update() override;

private:
    Vec3 startAngles{0};
};

// Shows one of its images after the other; with n of them each for 1/n² s, whatever the period.
class AnimAutoImageCycle : public AnimAutoBase {
public:
    std::vector<engine::Ref<engine::SceneObject>> images;

protected:
    void init() override;
    void apply(float time) override;

private:
    engine::Ref<engine::SceneObject> activeImage;
};

} // namespace Varnel

// Keeps exactly one of its objects on, walking through the list.
class AutoAnimObjectSwitcher : public Varnel::AnimAutoBase {
public:
    std::vector<engine::Ref<engine::SceneObject>> toggleObjects;

    void resetTime() { play(); } // back to the first object; also when it is switched on

protected:
    void apply(float time) override;

private:
    int activeObject = -1;
};
