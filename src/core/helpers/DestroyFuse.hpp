// Ends its object a time after it was shown. In pooled objects set `deactivateInsteadOfDestroy`.
#pragma once
#include "engine/scene/Component.hpp"

class DestroyFuse : public engine::Component {
public:
    bool deactivateInsteadOfDestroy = false;
    float timeToLive = 1;

    void restart() { timeRemain = timeToLive; }
    void setBlock(bool newBlock) { blockEnd = newBlock; } // the time runs on, but the end waits

    static void end(engine::SceneObject& object, bool deactivates); // or destroys

protected:
    void enabled() override;
    void update() override;

private:
    float timeRemain = 1;
    bool blockEnd = false;
};
