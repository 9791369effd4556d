/*
 * Hands a ball that enters a zone to the zone's doAction(), which tells the ball; colliders
 * without a GolfBall are ignored.
 */
#include "games/golf/course/GolfTrigger.hpp"
#include "games/golf/course/GolfBall.hpp"

void GolfTrigger::triggerEntered(engine::Collider& other)
{
    if (hitMax >= 0 && hitCount >= hitMax) return;
    if (GolfBall* ball = other.object().get<GolfBall>()) doAction(*ball);
}

void GolfTriggerHole::doAction(GolfBall& ball) { ball.enteredHole(); }
void GolfTriggerKill::doAction(GolfBall& ball) { ball.enteredKillZone(); }
