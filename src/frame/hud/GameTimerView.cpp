/*
 * Drives the clock of a HUD, its stage or round display and the banners at the end of a round.
 * setTimer() takes the time as often as it comes but acts only on a new whole second, passing the
 * old and new readings on to the warnings. setStage() and setRound() update the count and announce
 * the round after a delay. Effects come from the pool, so clearEffects() can stop and hide them
 * together.
 */
#include "frame/hud/GameTimerView.hpp"
#include "core/helpers/ColorController.hpp"
#include "core/helpers/Extensions.hpp"
#include "core/helpers/Formatter.hpp"
#include "engine/base/Description.hpp"
#include "engine/draw/Graphics.hpp"
#include "presentation/sound/SoundSets.hpp"
#include "services/DeviceMonitor.hpp"
#include <cmath>
#include <fmt/format.h>

using engine::Graphic;
using engine::Ref;
using engine::SceneObject;
using Modes = Anims::Modes;
using Color = engine::Color;
using Vec3 = engine::Vec3;

// Parts that a HUD doesn't have are skipped, so callers needn't test for them.
static void tint(const Ref<Graphic>& graphic, Color color)
{
    if (graphic) graphic->color = color;
}

void GameTimerView::started()
{
    stagesDone = 0;
    displayScore = currentScore = collectTarget = 0;
    if (stageLabel) stageLabel->text = "-";
    SetScoreText("0");
}

void GameTimerView::warmup()
{
    pool().prepare(infoTemplate, poolSizeInfo);
    pool().prepare(scoreAddTemplate, poolSizeScoreAdd);
    pool().prepare(bonusAddTemplate, poolSizeBonusAdd);
    for (const Template& once : {outOfMovesTemplate, timesUpTemplate, warnSecsTemplate}) pool().prepare(once, 1);
}

void GameTimerView::clearEffects()
{
    stopRoutines();
    lastInfoEffectTime = lastEffectTime = 0;
    // Stopping the routines may cut off the timer's pulse halfway, so its size is set back by
    // hand. Round banners that still wait for their delay are dropped too.
    if (timer) timer->transform().setLocalScale(1);
    pool().deactivateAll();
}

void GameTimerView::describe(engine::Description& values) const
{
    values("score", currentScore);
    values("shownScore", displayScore);
    values("time", lastTime);
    values("stage", stagesDone);
}

// ---- the clock

void GameTimerView::setDelegate(ITimerViewDelegate* del) { timeDelegate = del; }

void GameTimerView::setTimer(float time, float timeMax, bool animated)
{
    // A hidden time shows a dash until the clock has begun to run down. lastTime is left as it
    // was.
    if (time >= timeMax && timeHidden && timer) {
        timer->text = "-";
        return;
    }
    // From 59.9 to 59.2 only lastTime changes, so each warning below is given once and not in
    // every frame.
    if (std::floor(time) == std::floor(lastTime)) return void(lastTime = time); // nothing new to show, or to warn of
    const auto minutes = [](float t) { return int(std::floor(t / 60)); };
    // 125.7 gives 2 minutes and 5 seconds.
    const auto seconds = [&](float t) { return int(std::floor(t - minutes(t) * 60)); };
    // Read before lastTime is overwritten below; the warnings need both readings to see a minute
    // pass.
    const int minsLast = minutes(lastTime), secsLast = seconds(lastTime);
    const int mins = minutes(time), secs = seconds(time);
    if (time > 0 && animated) updateTimeWarnings(mins, secs, minsLast, secsLast, minutes(timeMax));
    lastTime = time;

    // 125 shows as "2:05", 45 as ":45".
    if (timer) timer->text = mins > 0 ? fmt::format("{}:{:02}", mins, secs) : fmt::format(":{:02}", secs);
    if (!colorTimer) return;
    const float left = time / timeMax;
    // With 120 s in all, the colour changes below 60 s and again below 24 s. The frame keeps its
    // own.
    setTimerColor(left < 0.2f ? colorTimeMin : left < 0.5f ? colorTimeMid : ColorController::textPrimary(), false);
}

void GameTimerView::updateTimeWarnings(int mins, int secs, int minsLast, int secsLast, int minsMax)
{
    if (mins < minsLast) {
        // With two minutes in all, the step from 2:00 to 1:59 is passed over.
        if (minsLast >= minsMax) return; // the round has only just begun
        constexpr int almostFull = 50;   // after time away the words would promise up to a minute too much
        // In a longer round, 2:00 to 1:59 says "2 minutes left", as nearly two remain. If the
        // clock jumps to 1:20 instead, the text is empty, but sound, delegate and pulse still
        // come.
        const std::string text = mins == 0 ? "1 minute left" : Formatter::commaSep(mins + 1) + " minutes left";
        return warnOfTime(secs < almostFull ? "" : text, minsLast, secs);
    }
    if (mins > 0 || secs == secsLast) return;
    if (secs >= 1 && secs <= 3 && showSecondWarnings) spawnSecondWarnings(secs);
    // These need the exact second: a jump from 31 to 28 passes without a warning.
    if (secs == 30 || secs == 10) warnOfTime(Formatter::commaSep(secs) + " seconds left", minsLast, secs);
}

// `minsLast` is the minute before the step: 1 as the last minute begins, 0 for the warnings at 30
// and 10 seconds. playWarning() and the delegate tell the cases apart by it.
void GameTimerView::warnOfTime(const std::string& text, int minsLast, int secs)
{
    constexpr float timeScaleMax = 1.5f;
    playWarning(minsLast, secs);
    if (timeDelegate) timeDelegate->warnTime(minsLast, secs);
    if (timer) start(Anims::scale(timer->transform(), timeScaleMax, 1, 0.7f, 0, Modes::Spring));
    if (showMinuteWarnings && !text.empty()) spawnTimeEffect(text);
}

void GameTimerView::playWarning(int minsLast, int secs)
{
    if (!audioModel) return;
    if (minsLast >= 2) {
        // Only the sound for two minutes or more depends on this switch; the later ones play even
        // when the words are turned off.
        if (showMinuteWarnings) audioModel->Play(audioModel->timeWarnMinutes);
    } else if (minsLast == 1)
        audioModel->Play(audioModel->timeWarnMinute1);
    else if (secs >= 30)
        audioModel->Play(audioModel->timeWarn30s);
    else if (secs <= 10)
        audioModel->Play(audioModel->timeWarn10s);
}

void GameTimerView::spawnTimeEffect(const std::string& text)
{
    const float wait = bookInfoEffect();
    SceneObject* go = spawnScoreAdd();
    if (!go) return;
    engine::Label* label = setText(*go, text);
    label->color = ColorController::textPrimary();
    slideThrough(*go, {wait, clockAnimDist, clockAnimOffsetY, clockAnimOffsetYPos, clockAnimScaleMin, clockAnimScaleMax,
                       clockAnimTimeIn, clockAnimTimeOut, clockAnimDelay, label});
}

void GameTimerView::spawnSecondWarnings(int secs)
{
    SceneObject* go = pool().getInstance(warnSecsTemplate);
    if (!go) return;
    setText(*go, Formatter::commaSep(secs));
    if (timer) go->transform().setPosition(timer->transform().position());
    const Vec3 from = go->transform().position();
    // Runs when the fade-in is done; the HUD or the number may be gone by then. With 0.2 s in, 0.5
    // s of waiting and 0.3 s out, a number lasts one second, just until the next one.
    const auto fadeOut = [self = Ref(this), go = Ref(go)] {
        if (self && go) self->start(Anims::fadeOut(go, 0.3f, 0.5f));
    };
    start(Anims::fadeIn(Ref(go), 0.2f, 0, Modes::EaseInOut, fadeOut));
    start(Anims::scale(go->transform(), 0, 1, 0.7f, 0, Modes::Spring));
    start(Anims::move(go->transform(), from, from - Vec3(0, 70 * unit(), 0), 0.3f, 0, Modes::EaseOut));
}

void GameTimerView::clearTimer()
{
    if (timer) timer->text = "-";
}

// Needs a timer, unlike the methods that test for it.
Vec3 GameTimerView::getTimerPosition() const { return timer->transform().position(); }

void GameTimerView::setTimerColor(Color color, bool colorFrame)
{
    // Colours either the frame or the text with its icon, never both in one call.
    if (colorFrame) return tint(timeBG, color);
    tint(timer, color);
    tint(timeIcon, color);
}

void GameTimerView::setColors(Color colorText, Color colorBackground)
{
    for (const Ref<Graphic>& text : {Ref<Graphic>(timer), Ref<Graphic>(timeIcon), Ref<Graphic>(stageLabel),
                                     Ref<Graphic>(stageIcon), Ref<Graphic>(score), Ref<Graphic>(scoreIcon)})
        tint(text, colorText);
    for (const auto& background : {timeBG, stageBG, scoreBG}) tint(background, colorBackground);
}

// ---- stages and rounds

void GameTimerView::setStage(int newStage, bool animated, Vec3 atPos, float delay)
{
    // Taken before stagesDone is overwritten, or it would be 0 each time and the effect below
    // would never show.
    const int delta = newStage - stagesDone;
    stagesDone = newStage;
    if (stageLabel) {
        // A negative stage hides the label and its background; from 0 on they are shown again.
        for (Graphic* part : {static_cast<Graphic*>(stageBG.get()), static_cast<Graphic*>(stageLabel.get())})
            if (part) part->object().setActive(newStage >= 0);
        if (newStage >= 0) stageLabel->text = std::to_string(newStage);
        const Color color = colorStage && newStage > 0 ? Colors::green() : ColorController::textPrimary();
        tint(stageLabel, color);
        tint(stageIcon, color);
        if (delta != 0 && animated) spawnStageDeltaEffect(float(delta), newStage, atPos);
    }
    // Here the stage counts what is left: with stagesMax 5, stage 5 announces "Round 1", 2 "Round
    // 4", and 1 or 0 "Final Round".
    if (animated && showStages) showRoundBanner(newStage < 2, stagesMax - newStage + 1, delay);
}

void GameTimerView::setRound(int round, bool animated, float delay)
{
    // Rounds count up from 0, the other way from setStage(). With stagesMax 5, round 0 shows 5 and
    // announces "Round 1"; round 4 shows 1 and announces "Final Round".
    const int turns = stagesMax - round;
    stagesDone = round;
    if (stageLabel) stageLabel->text = std::to_string(turns);
    if (animated) showRoundBanner(turns < 2, round + 1, delay);
}

void GameTimerView::showRoundBanner(bool isLast, int number, float delay)
{
    // The values are captured now, so a later change of stage doesn't alter a banner that waits.
    start(Anims::delay(delay, [self = Ref(this), isLast, number] {
        if (!self) return;
        if (isLast)
            self->spawnInfoEffect("Final Round", 0);
        else
            self->spawnInfoEffect("Round " + std::to_string(number), -1);
    }));
}

void GameTimerView::spawnStageDeltaEffect(float, int stage, Vec3 atPos)
{
    spawnDeltaEffect("Streak " + std::to_string(stage + 1), Colors::green(), atPos);
}

// ---- the end

void GameTimerView::spawnTimesUp(AtPosition) { spawnRoundEnd(timesUpTemplate); }
void GameTimerView::spawnOutOfMoves(const std::string& words) { spawnRoundEnd(outOfMovesTemplate, words); }
void GameTimerView::spawnGameComplete(const std::string& words) { spawnRoundEnd(gameCompleteTemplate, words); }

void GameTimerView::hideRoundEnd() { Extensions::Deactivate(roundEnd); }

void GameTimerView::spawnRoundEnd(const Template& banner, const std::string& words)
{
    DeviceMonitor::highFPS();
    // The earlier banner goes first, so at most one is up.
    hideRoundEnd();
    SceneObject* go = pool().getInstance(banner);
    // Stored before the test, so that without an instance roundEnd doesn't keep pointing at the
    // old banner.
    roundEnd = go;
    if (!go) return;
    // Empty words leave the text that the banner has.
    if (!words.empty()) setText(*go, words);
    go->transform().setParent(bannerParent ? bannerParent.get() : effectParent(), false);
    go->transform().setLastSibling();
}
