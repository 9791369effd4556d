/*
 * Writes the stroke counts and the last shot into labels, and turns a picture of the ball by
 * copying the real one's angles in each update. setSpin and stopSpin switch that copying through
 * spinningBall and fade the picture in and out.
 */
#include "games/golf/round/GolfShotMeter.hpp"
#include "core/helpers/Formatter.hpp"
#include "core/helpers/Tools.hpp"
#include "games/golf/course/GolfBall.hpp"
#include "presentation/motion/Anims.hpp"

using engine::Ref;
using Modes = Anims::Modes;

void GolfShotMeter::reset()
{
    for (const Label& label : {strokeValueAll, strokeValueStage, lastShotPower, lastShotAngle}) label->text = "";
}

void GolfShotMeter::setStrokes(int all, int stage)
{
    // The strokes of this hole stand apart from the earlier ones: 15 in all with 3 here reads 12
    // and +3.
    strokeValueAll->text = Formatter::commaSep(all - stage);
    strokeValueStage->text = stage > 0 ? "+" + std::to_string(stage) : "";
}

void GolfShotMeter::setLastStroke(int power, int angle)
{
    Tools::Show(lastShotParent);
    lastShotPower->text = Formatter::commaSep(power);
    lastShotAngle->text = Formatter::commaSep(angle);
}

void GolfShotMeter::hideLastStroke() { lastShotPower->text = lastShotAngle->text = "-"; }

void GolfShotMeter::setSpin(GolfBall& ball)
{
    // A stopSpin still under way would go on shrinking the icon. Its last step no longer runs once
    // stopped, so the next line puts the scale back.
    stopRoutines();
    ballMovingIcon->transform().setLocalScale(1);
    spinningBall = ball;
    start(Anims::fadeIn(ballMovingGroup, 0.3f));
}

void GolfShotMeter::stopSpin()
{
    spinningBall = nullptr;
    start(Anims::fadeOut(ballMovingGroup, 0.3f));
    // The shrinking outlasts the fade by 0.03 seconds, so the icon returns to full size only when
    // its group has faded out.
    start(Anims::scale(ballMovingIcon->transform(), 1, 0, 0.33f, 0, Modes::EaseIn,
                       [icon = ballMovingIcon] { icon->transform().setLocalScale(1); }));
}

void GolfShotMeter::update()
{
    if (spinningBall) ballMovingIcon->transform().setLocalAngles(spinningBall->transform().localAngles());
}
