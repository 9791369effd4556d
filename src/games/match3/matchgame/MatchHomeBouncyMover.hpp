// Hops on a line, with a rest and a squash at each landing: the gems on the home screen.
#pragma once
#include "engine/scene/Component.hpp"

class MatchHomeBouncyMover : public engine::Component {
public:
    float groundHeight = 0; // in the parent
    int delayFrames = 0;    // before it begins

protected:
    void started() override { start(hop()); }
    void update() override;

private:
    engine::Routine hop();
    bool landAnimActive = false;
    float landAnimTime = 0;
};
