// Turns its object for ever.
#pragma once
#include "engine/base/Math.hpp"
#include "engine/scene/Component.hpp"

class Spinner : public engine::Component {
public:
    engine::Vec3 spin{0}; // degrees a second

protected:
    void update() override;
};
