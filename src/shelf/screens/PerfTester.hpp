// Probes how many moving copies of an object the device can draw.
#pragma once
#include "engine/base/Math.hpp"
#include "engine/scene/Component.hpp"
#include <array>

namespace engine {
class Label;
}

class PerfTester : public engine::Component {
public:
    engine::Ref<engine::SceneObject> templateObject;
    engine::Ref<engine::Label> fps; // the mean of the last frames
    int templateTarget = 0;         // how many copies

protected:
    void started() override;
    void update() override;

private:
    std::array<float, 16> lastFrames{};
    std::size_t lastFrameIndex = 0;
};

// Falls and bounces in a box, by frames and not by time.
class PerfMover : public engine::Component {
public:
    engine::Vec3 moveMin{0}, moveMax{0}, velMin{0}, velMax{0};
    float gravity = 100;

protected:
    void started() override;
    void update() override;

private:
    engine::Vec3 vel{0};
};
