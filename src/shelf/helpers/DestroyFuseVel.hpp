// Ends its object once its body has hardly moved for a while.
#pragma once
#include "engine/scene/Component.hpp"

class DestroyFuseVel : public engine::Component {
public:
    bool deactivateInsteadOfDestroy = false;
    float minVel = 0.5f; // units a second
    float minVelTime = 0.5f;

protected:
    void enabled() override;
    void update() override;

private:
    float timeRemain = 1;
};
