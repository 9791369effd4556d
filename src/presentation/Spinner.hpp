// Turns its object for ever.
#pragma once
#include "engine/Component.hpp"
#include "engine/Math.hpp"

class Spinner : public engine::Component {
public:
    engine::Vec3 spin{0}; // degrees a second

protected:
    void update() override;
};
