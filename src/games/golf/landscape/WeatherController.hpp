// The wind of the whole scene. Clouds and balls still have winds of their own.
#pragma once
#include "engine/base/Math.hpp"
#include "engine/base/Static.hpp"
#include "engine/scene/Component.hpp"

class WeatherController : public engine::Component {
public:
    static inline engine::Static<engine::Ref<WeatherController>> instance;
    float windMax = 0;
    engine::Vec2 windAngRange{0}; // degrees

protected:
    void created() override { instance = engine::Ref(this); }
};
