// What ball and club tell the round, and what they ask it.
#pragma once
#include "engine/base/Math.hpp"

class GolfBall;

class IGolfGameDelegate {
public:
    virtual ~IGolfGameDelegate() = default;

    virtual bool fireBall(engine::Vec3 dir, float forcePct) = 0; // a direction of length 1, and 0 to 1

    virtual void ballCollided(GolfBall& ball, engine::Vec3 moveDelta) = 0;
    virtual bool ballAudioActive(GolfBall& ball) = 0;       // no: its bounces are silent
    virtual void ballBounced(GolfBall& ball, int size) = 0; // 0 small, 1 medium, 2 large
    virtual void ballStopped(GolfBall& ball) = 0;           // has come to rest
    virtual void ballEnteredHole(GolfBall& ball) = 0;
    virtual void killBall(GolfBall& ball, bool nearGround) = 0; // is out of bounds

    virtual void clubPullStart() = 0;
    virtual void clubPullCancel() = 0; // whenever aiming stops, after a shot as well
    virtual void clubAimUpdate(int degrees) = 0;
    virtual void clubAimLoosened() = 0;
    virtual void clubAimTightened() = 0;

    virtual bool isInputActive() const = 0;
    virtual bool isShotInputActive() const = 0;
    virtual bool allowInputResume() const = 0; // a press that was held across a pause may go on
};
