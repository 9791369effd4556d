/*
 * Runs the clock and the input gate of a round and takes it to its end. Each frame's time comes
 * first off a start buffer, then off timeNow, and at zero timeout() is called once canTimeout()
 * agrees. Going to the background notes which of clock and input were on, and coming back restarts
 * only those. The two ways out share one latch, and a static flag set by trackGameDone() tells
 * programEnds() whether a match has a final score.
 */
#include "frame/round/TimedGameController.hpp"
#include "core/titles/AppModel.hpp"
#include "engine/base/Log.hpp"
#include "engine/scene/Time.hpp"
#include "engine/scene/World.hpp"
#include "engine/ui/Input.hpp"
#include "frame/covers/TransitionView.hpp"
#include "frame/hud/GameTimerView.hpp"
#include "frame/session/MultiplayerModel.hpp"
#include "services/Analytics.hpp"
#include "services/CrashHandler.hpp"
#include <algorithm>

using engine::Time;

// Frames only run in the foreground, so a new scene is in it, whatever the last one had noted.
TimedGameController::TimedGameController()
{
    GameSession::appInForeground = true;
    // Shared by all controllers: left set from the last scene, it would let programEnds() report a
    // score for a round that isn't over.
    isRoundOver = false;
}

void TimedGameController::setRoundTime(float newTimeMax)
{
    constexpr float day = 24 * 3600;
    timeMax = std::min(newTimeMax, day);
}

void TimedGameController::programEnds()
{
    constexpr float longest = 300, step = 1 / 60.f;
    const engine::Ref<TimedGameController> round = engine::findComponent<TimedGameController>();
    if (round) round->allowTimePause = false; // it runs on behind a dialog, too
    const int exceptions = engine::Log::exceptionCount();
    const auto goesOn = [&] { // what breaks would do so again in each frame
        return round && round->isDecided() && engine::Log::exceptionCount() == exceptions;
    };
    // Simulates at most 300 seconds in about 18000 steps and stops early once isDecided() turns
    // false, as it does when the summary comes.
    for (float time = 0; time < longest && goesOn(); time += step) engine::step(step);
    if (!MultiplayerModel::IsMatchInProgress()) return;
    if (isRoundOver && GameSession::ActiveGame())
        MultiplayerModel::ReportScore(GameSession::ActiveGame()->roundedScore());
    else
        MultiplayerModel::AbortMatch();
}

void TimedGameController::appPaused()
{
    // A second notice would note the input as off, because the first has just paused it, and the
    // return would then leave it blocked.
    if (!GameSession::appInForeground) return;
    GameSession::appInForeground = false;
    inputResumeOnForeground = inputActive;
    timeResumeOnForeground = timeFlowing;
    if (allowTimePause)
        timerPause();
    else
        lastPauseTime = Time::real();
    inputPause(true);
}

void TimedGameController::appResumed()
{
    if (GameSession::appInForeground) return;
    GameSession::appInForeground = true;
    // Where the clock may not be paused, timeFlowing was never cleared, so only the missed seconds
    // have to be settled.
    if (timeResumeOnForeground) {
        if (allowTimePause)
            timerStart();
        else
            chargeTimeAway();
    }
    if (inputResumeOnForeground) inputStart();
}

void TimedGameController::chargeTimeAway()
{
    const float away = float(Time::real() - lastPauseTime);
    if (timeBuffer <= 0) {
        timeNow = std::max(timeNow - away, 0.f);
        return;
    }
    // Away 5 s with 2 s of buffer left: the buffer becomes -3 and timeNow loses 3. updateTimer()
    // treats a negative buffer as spent.
    timeBuffer -= away;
    if (timeBuffer < 0) timeNow += timeBuffer;
}

bool TimedGameController::isInputActive() const
{
    return inputActive && Time::scene() >= inputDelayTime && !engine::Input::wasInterrupted();
}

void TimedGameController::inputDelay(float time) { inputDelayTime = Time::scene() + time; }

void TimedGameController::inputPause(bool allowResume)
{
    inputAllowResume = allowResume;
    inputActive = false;
}

void TimedGameController::inputStart()
{
    inputDelayTime = 0;
    inputAllowResume = true;
    inputActive = true;
}

void TimedGameController::conditionalTimerPause()
{
    if (allowTimePause) timeFlowing = false;
}

void TimedGameController::timerReset()
{
    timeNow = timeMax;
    timeBuffer = timeBufferMax;
    if (timerView) timerView->setTimer(timeMax, timeMax);
    inputDelayTime = 0;
}

void TimedGameController::update()
{
    if (timeFlowing) updateTimer();
}

void TimedGameController::updateTimer()
{
    const float step = Time::delta();
    bool ticks = timeFlowing;
    if (ticks && timeBuffer > 0) {
        timeBuffer -= step;
        ticks = timeBuffer <= 0;
        if (timeBuffer < 0) {
            // With 0.010 left and a step of 0.016 the buffer reaches -0.006; timeNow gains 0.010
            // here and loses 0.016 below, 0.006 in all.
            timeNow += timeBuffer + step; // only what the buffer didn't cover comes off below
            timeBuffer = 0;
        }
    }
    if (ticks) {
        timeNow -= step;
        if (timeNow <= 0) {
            timeNow = 0;
            if (canTimeout()) {
                // The clock is stopped here even if timeout() does nothing; still running, it
                // would call timeout() again in the next frame.
                timeout();
                timerPause();
                inputPause(true);
            }
        }
    }
    if (timerView) timerView->setTimer(timeNow, timeMax, true);
}

void TimedGameController::submitRound(std::shared_ptr<GameSession> session, engine::Color cover)
{
    if (isLeaving) return;
    GameSession::setActiveGame(session);
    // leaveRound() checks the same latch, so isLeaving may only be set after this line.
    if (!MultiplayerModel::IsMatchInProgress()) return leaveRound(cover);
    isLeaving = true;
    CrashHandler::GameInProgress = false;
    TransitionView::ShowBlocker(cover, [score = session->roundedScore()] { MultiplayerModel::ReportScore(score); });
}

void TimedGameController::leaveRound(engine::Color cover)
{
    if (isLeaving) return;
    isLeaving = true;
    CrashHandler::GameInProgress = false;
    TransitionView::LoadScene(true, AppModel::HomeScene(), cover);
}

void TimedGameController::trackGameDone(Analytics::Properties props, GameSession::EndGameReason reason)
{
    props.add("reason", GameSession::nameOf(reason));
    VarnelTourneyDelegateCommon::TrackMatchInfo(props);
    Analytics::track("game Done", props);
    isRoundOver = true;
}

void TimedGameController::describe(engine::Description& values) const
{
    values("timeNow", timeNow);
    values("timeMax", timeMax);
    // Not the bare flag: this is also false while a dialog or pages hold the clock.
    values("timeFlowing", isClockRunning());
    values("inputActive", isInputActive());
}
