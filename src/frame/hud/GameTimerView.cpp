#include "frame/hud/GameTimerView.hpp"
#include "core/helpers/ColorController.hpp"
#include "core/helpers/Extensions.hpp"
#include "core/helpers/Formatter.hpp"
#include "core/helpers/Tools.hpp"
#include "engine/base/Description.hpp"
#include "engine/base/Random.hpp"
#include "engine/draw/Camera.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/draw/Particles.hpp"
#include "engine/scene/Time.hpp"
#include "presentation/kit/SmartCanvas.hpp"
#include "presentation/sound/SoundSets.hpp"
#include "services/DeviceMonitor.hpp"
#include <algorithm>
#include <fmt/format.h>

using engine::blend;
using engine::Graphic;
using engine::Label;
using engine::Rect;
using engine::Ref;
using engine::Routine;
using engine::SceneObject;
using engine::Transform;
using Modes = Anims::Modes;
using Color = engine::Color;
using Vec3 = engine::Vec3;

namespace {

constexpr float timeScaleMax = 1.5f; // the clock's pulse at a warning
constexpr float infoAnimTimeIn = 1, infoAnimTimeOut = 0.5f, infoAnimDelay = 0.667f, infoAnimDist = 1.5f;
constexpr float bonusAnimTimeIn = 1, bonusAnimTimeOut = 0.5f, bonusAnimDelay = 0.5f, bonusAnimDist = 2;
constexpr float scoreAnimSlideTime = 0.5f, scoreSideOffsetMin = 75, scoreSideOffsetMax = 120;
constexpr Vec3 up{0, 1, 0}, right{1, 0, 0};

int rounded(float value) { return engine::roundedInt(value); }

// Where effects scatter decides nothing in play, so it must not use up numbers that do.
float scatter(float from, float to) { return blend(from, to, engine::Random::cosmetic().value()); }

void tint(const Ref<Graphic>& graphic, Color color)
{
    if (graphic) graphic->color = color;
}

// "From nowhere" is told by the origin itself.
bool isNowhere(Vec3 position) { return position == Vec3(0); }

Anims::Action turnOff(SceneObject& go)
{
    return [go = Ref<SceneObject>(go)] { Extensions::Deactivate(go.get()); };
}

} // namespace

// Clock

TemplatePool& GameTimerView::pool()
{
    if (!templatePool) templatePool.emplace(transform());
    return *templatePool;
}

void GameTimerView::started()
{
    stagesDone = 0;
    displayScore = currentScore = collectTarget = 0;
    if (stageLabel) stageLabel->text = "-";
    SetScoreText("0");
}

void GameTimerView::update()
{
    if (collecting) updateScoreCollection();
}

void GameTimerView::setDelegate(ITimerViewDelegate* del) { timeDelegate = del; }

void GameTimerView::setTimer(float time, float timeMax, bool animated)
{
    if (time >= timeMax && timeHidden && timer) {
        timer->text = "-";
        return;
    }
    const auto minutes = [](float t) { return int(std::floor(t / 60)); };
    const auto seconds = [&](float t) { return int(std::floor(t - minutes(t) * 60)); };
    const int minsLast = minutes(lastTime), secsLast = seconds(lastTime);
    const int mins = minutes(time), secs = seconds(time);
    if (time > 0 && animated) updateTimeWarnings(mins, secs, minsLast, secsLast, minutes(timeMax));
    lastTime = time;
    if (mins == minsLast && secs == secsLast) return;

    if (timer) timer->text = mins > 0 ? fmt::format("{}:{:02}", mins, secs) : fmt::format(":{:02}", secs);
    if (!colorTimer) return;
    const float left = time / timeMax;
    setTimerColor(left < 0.2f ? colorTimeMin : left < 0.5f ? colorTimeMid : ColorController::textPrimary(), false);
}

void GameTimerView::updateTimeWarnings(int mins, int secs, int minsLast, int secsLast, int minsMax)
{
    if (mins < minsLast) {
        if (minsLast >= minsMax) return; // the round has only just begun
        return warnOfTime(mins == 0 ? "1 minute left" : Formatter::commaSep(mins + 1) + " minutes left", minsLast,
                          secs);
    }
    if (mins > 0 || secs == secsLast) return;
    if (secs >= 1 && secs <= 3 && showSecondWarnings) spawnSecondWarnings(secs);
    if (secs == 30 || secs == 10) warnOfTime(Formatter::commaSep(secs) + " seconds left", minsLast, secs);
}

void GameTimerView::warnOfTime(const std::string& text, int minsLast, int secs)
{
    playWarning(minsLast, secs);
    if (timeDelegate) timeDelegate->warnTime(minsLast, secs);
    if (timer) start(Anims::scale(timer->transform(), timeScaleMax, 1, 0.7f, 0, Modes::Spring));
    if (showMinuteWarnings) spawnTimeEffect(text);
}

void GameTimerView::playWarning(int minsLast, int secs)
{
    if (!audioModel) return;
    if (minsLast >= 2) {
        if (showMinuteWarnings) audioModel->Play(audioModel->timeWarnMinutes);
    } else if (minsLast == 1)
        audioModel->Play(audioModel->timeWarnMinute1);
    else if (secs >= 30)
        audioModel->Play(audioModel->timeWarn30s);
    else if (secs <= 10)
        audioModel->Play(audioModel->timeWarn10s);
}

void GameTimerView::spawnSecondWarnings(int secs)
{
    SceneObject* go = pool().getInstance(warnSecsTemplate);
    if (!go) return;
    setText(*go, Formatter::commaSep(secs));
    if (timer) go->transform().setPosition(timer->transform().position());
    const Vec3 from = go->transform().position();
    const auto fadeOut = [self = Ref(this), go = Ref(go)] {
        if (self && go) self->start(Anims::fadeOut(go, 0.3f, 0.5f));
    };
    start(Anims::fadeIn(Ref(go), 0.2f, 0, Modes::EaseInOut, fadeOut));
    start(Anims::scale(go->transform(), 0, 1, 0.7f, 0, Modes::Spring));
    start(Anims::move(go->transform(), from, from - up * 70.f * unit(), 0.3f, 0, Modes::EaseOut));
}

void GameTimerView::clearTimer()
{
    if (timer) timer->text = "-";
}

Vec3 GameTimerView::getTimerPosition() const { return timer->transform().position(); }

// Colours

void GameTimerView::setTimerColor(Color color, bool colorFrame)
{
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

// Stages and rounds

void GameTimerView::setStage(int newStage, bool animated, Vec3 atPos, float delay)
{
    const int delta = newStage - stagesDone;
    stagesDone = newStage;
    if (stageLabel) {
        for (Graphic* part : {static_cast<Graphic*>(stageBG.get()), static_cast<Graphic*>(stageLabel.get())})
            if (part) part->object().setActive(newStage >= 0);
        if (newStage >= 0) stageLabel->text = std::to_string(newStage);
        const Color color = colorStage && newStage > 0 ? Colors::green() : ColorController::textPrimary();
        tint(stageLabel, color);
        tint(stageIcon, color);
        if (delta != 0 && animated) spawnStageDeltaEffect(float(delta), newStage, atPos);
    }
    if (animated && showStages) showRoundBanner(newStage < 2, stagesMax - newStage + 1, delay);
}

void GameTimerView::setRound(int round, bool animated, float delay)
{
    const int turns = stagesMax - round;
    stagesDone = round;
    if (stageLabel) stageLabel->text = std::to_string(turns);
    if (animated) showRoundBanner(turns < 2, round + 1, delay);
}

void GameTimerView::showRoundBanner(bool isLast, int number, float delay)
{
    start(Anims::delay(delay, [self = Ref(this), isLast, number] {
        if (!self) return;
        if (isLast)
            self->spawnInfoEffect("Final Round", 0);
        else
            self->spawnInfoEffect("Round " + std::to_string(number), -1);
    }));
}

// Banners

// What comes in from the left, rests in the middle and leaves to the right. The way is told in its own widths.
struct GameTimerView::SlideThrough {
    float wait;
    float dist, offsetY, offsetYPos, scaleMin, scaleMax;
    float timeIn, timeOut, delayOut;
    Ref<Graphic> label = {};         // fades in and out on the way
    bool hasLabelToHandOver = false; // the label goes when the rest is over, not on the way out
    AtPosition handOver = {};
};

void GameTimerView::spawnTimeEffect(const std::string& text)
{
    DeviceMonitor::highFPS();
    const float wait = bookInfoEffect();
    SceneObject* go = spawnScoreAdd();
    if (!go) return;
    Label* label = setText(*go, text);
    tint(label, ColorController::textPrimary());
    slideThrough(*go, {wait, clockAnimDist, clockAnimOffsetY, clockAnimOffsetYPos, clockAnimScaleMin, clockAnimScaleMax,
                       clockAnimTimeIn, clockAnimTimeOut, clockAnimDelay, label});
}

void GameTimerView::spawnInfoEffect(const std::string& text, int color)
{
    DeviceMonitor::highFPS();
    const float wait = bookInfoEffect();
    SceneObject* go = pool().getInstance(infoTemplate);
    if (!go) return;
    placeEffect(*go);
    Label* label = setText(*go, text);
    if (color == 0)
        tint(label, Colors::white());
    else if (color == 1)
        tint(label, Colors::fromHsv(0, 0.3f, 1)); // can be read on the ribbon, which is dark everywhere
    else if (color == -1)
        tint(label, infoTemplate->getBelow<Label>(true)->color); // a used banner has another one
    else
        tint(label, Colors::green());
    slideThrough(*go, {wait, infoAnimDist, infoAnimOffsetY, infoAnimOffsetYPos, infoAnimScaleMin, infoAnimScaleMax,
                       infoAnimTimeIn, infoAnimTimeOut, infoAnimDelay, label});
}

void GameTimerView::spawnBonusEffect(float delta, int bonusIndex, bool combo, float extraScale, AtPosition onDone)
{
    DeviceMonitor::highFPS();
    const float wait = bookInfoEffect();
    SceneObject* go = pool().getInstance(bonusAddTemplate);
    if (!go) return;
    placeEffect(*go);
    Label* label = setText(*go, "+" + Formatter::commaSep(rounded(delta)));
    tint(label, ColorController::textPrimary());
    const auto& sprites = combo ? comboSprites : streakSprites;
    auto* picture = go->getBelow<engine::Image>(true);
    if (picture && !sprites.empty()) picture->sprite = sprites[std::clamp(bonusIndex, 0, int(sprites.size()) - 1)];
    slideThrough(*go, {wait, bonusAnimDist, bonusAnimOffsetY, bonusAnimOffsetYPos, bonusAnimScaleMin,
                       bonusAnimScaleMax * extraScale, bonusAnimTimeIn, bonusAnimTimeOut, bonusAnimDelay, label, true,
                       std::move(onDone)});
}

void GameTimerView::spawnSpriteEffect(SceneObject& go, float extraScale, AtPosition)
{
    const float wait = bookInfoEffect();
    placeEffect(go);
    DeviceMonitor::highFPS(wait + bonusAnimTimeIn + bonusAnimDelay + bonusAnimTimeOut);
    slideThrough(go, {wait, bonusAnimDist, bonusAnimOffsetY, bonusAnimOffsetYPos, bonusAnimScaleMin,
                      bonusAnimScaleMax * extraScale, bonusAnimTimeIn, bonusAnimTimeOut, bonusAnimDelay});
}

void GameTimerView::slideThrough(SceneObject& go, SlideThrough how)
{
    const float width =
        (cameraUI ? Extensions::screenRect(go.transform(), *cameraUI).width : go.rect().worldRect().width) / unit();
    const float y = effectParent()->object().rect().height() * how.offsetY + how.offsetYPos;
    if (how.label) start(Anims::fadeIn(how.label, 0.25f, how.wait));
    start(Anims::scale(go.transform(), how.scaleMin, how.scaleMax, 0.25f, how.wait, Modes::EaseOut));
    start(Anims::localMove(go.transform(), {-how.dist * width, y, 0}, {0, y, 0}, how.timeIn, how.wait,
                           Modes::SpringTight, [self = Ref(this), go = Ref(go), how, width, y] {
                               if (self && go) self->leaveToTheRight(*go, how, width, y);
                           }));
}

void GameTimerView::leaveToTheRight(SceneObject& go, const SlideThrough& how, float width, float y)
{
    DeviceMonitor::highFPS();
    Transform& at = go.transform();
    const float half = how.timeOut / 2;
    if (how.label && !how.hasLabelToHandOver) {
        start(Anims::fadeOut(how.label, half, how.delayOut + half, Modes::EaseIn));
        start(Anims::scale(at, how.scaleMax, how.scaleMin, half, how.delayOut + half, Modes::EaseIn));
    } else {
        if (how.label) start(Anims::fadeOut(how.label, 0.1f, how.delayOut));
        start(Anims::scale(at, how.scaleMax, how.scaleMin, how.timeOut, how.delayOut, Modes::EaseIn));
    }
    if (how.handOver)
        start(Anims::delay(how.delayOut, [label = how.label, handOver = how.handOver] {
            if (label) handOver(label->transform().position());
        }));
    start(Anims::localMove(at, {0, y, 0}, {how.dist * width, y, 0}, how.timeOut, how.delayOut, Modes::EaseIn,
                           turnOff(go)));
}

// Notes the request, not the start: of three in one moment, the second and third wait equally long.
float GameTimerView::bookInfoEffect()
{
    const float since = engine::Time::scene() - lastInfoEffectTime;
    lastInfoEffectTime = engine::Time::scene();
    return std::max(minInfoEffectTime - since, 0.f);
}

void GameTimerView::spawnTimesUp(AtPosition) { spawnRoundEnd(timesUpTemplate); }
void GameTimerView::spawnOutOfMoves(const std::string& words) { spawnRoundEnd(outOfMovesTemplate, words); }
void GameTimerView::spawnGameComplete(const std::string& words) { spawnRoundEnd(gameCompleteTemplate, words); }

void GameTimerView::spawnRoundEnd(const Template& banner, const std::string& words)
{
    DeviceMonitor::highFPS();
    Extensions::Deactivate(roundEnd); // the last move may have won what the clock had ended
    SceneObject* go = pool().getInstance(banner);
    roundEnd = go;
    if (!go) return;
    if (!words.empty()) setText(*go, words);
    go->transform().setParent(bannerParent ? bannerParent.get() : effectParent(), false);
    go->transform().setLastSibling();
}

Transform* GameTimerView::effectParent() const
{
    if (fxParent) return fxParent.get();
    Transform* parent = transform().parent();
    return parent ? parent->parent() : nullptr;
}

void GameTimerView::placeEffect(SceneObject& go) const
{
    go.transform().setParent(effectParent(), false);
    go.transform().setLocalScale(1);
    go.transform().setLocalPosition({0, 0, 0});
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
    if (timer) timer->transform().setLocalScale(1);
    pool().deactivateAll();
}

Label* GameTimerView::setText(SceneObject& go, const std::string& str)
{
    Label* label = go.getBelow<Label>(true);
    if (label) label->text = str;
    return label;
}

// The counting score

float GameTimerView::setScore(float newScore, bool animated, ScoreDeltaStyle style)
{
    return setScore(newScore, animated, Vec3(0), style);
}

float GameTimerView::setScore(float newScore, bool animated, Vec3 atPos, ScoreDeltaStyle style)
{
    if (newScore == currentScore) return 0;
    const float delta = newScore - currentScore;
    if (animated) {
        startCollecting(delta);
        spawnScoreDeltaEffect(delta, atPos, style);
        currentScore = newScore;
    } else {
        currentScore = displayScore = collectTarget = newScore;
        SetScoreText(Formatter::commaSep(rounded(newScore)));
        stopCollecting();
    }
    return delta;
}

void GameTimerView::collectScoreDelta(Vec3 pos, float delta)
{
    if (delta == 0) return;
    spawnScoreDeltaEffect(delta, pos);
    startCollecting(delta);
}

void GameTimerView::setScoreWithBonus(float newScore, int bonusIndex, bool combo, float extraScale)
{
    if (newScore == currentScore) return;
    const float delta = newScore - currentScore;
    spawnBonusEffect(delta, bonusIndex, combo, extraScale, [self = Ref(this), delta](Vec3 position) {
        if (self) self->collectScoreDelta(position, delta);
    });
    currentScore = newScore;
}

// The whole distance left is counted in about a second, as far as the bounds of the rate allow.
void GameTimerView::startCollecting(float delta)
{
    collectTarget += delta;
    collectionRate = std::clamp(std::abs(collectTarget - displayScore), collectionRateMin, collectionRateMax);
    collecting = true;
    if (colorScoreCounting) tint(score, scoreColor(delta > 0));
    if (audioModel && !countsSilently) audioModel->PlayLoop(audioModel->scoreCountingLoop, false);
}

void GameTimerView::countSilently(bool isSilent)
{
    countsSilently = isSilent;
    if (isSilent && audioModel) audioModel->StopLoop(audioModel->scoreCountingLoop, false);
}

void GameTimerView::updateScoreCollection()
{
    const float step = collectionRate * engine::Time::unscaledDelta(); // also while golf's dialogs nearly stop the time
    if (collectTarget < displayScore) {
        displayScore -= step;
        if (displayScore < collectTarget)
            stopCollecting();
        else
            tint(score, scoreColor(false));
    } else if (collectTarget > displayScore) {
        displayScore += step;
        if (displayScore > collectTarget)
            stopCollecting();
        else if (colorScoreCounting)
            tint(score, scoreColor(true));
    } else
        stopCollecting();
    SetScoreText(Formatter::commaSep(rounded(displayScore)));
}

void GameTimerView::stopCollecting()
{
    tint(score, ColorController::textPrimary());
    collecting = false;
    displayScore = collectTarget;
    if (audioModel) audioModel->StopLoop(audioModel->scoreCountingLoop, false);
}

void GameTimerView::SetScoreText(const std::string& text)
{
    if (score) score->text = text;
}

Color GameTimerView::scoreColor(bool isGain) const
{
    if (customScoreColors) return isGain ? colorScoreAdd : colorScoreRemove;
    return isGain ? Colors::green() : Colors::redLt();
}

// Score texts

void GameTimerView::spawnScoreDeltaEffect(float delta, Vec3 fromPos, ScoreDeltaStyle style)
{
    const int points = rounded(delta);
    spawnDeltaEffect(delta > 0 ? "+" + Formatter::commaSep(points) : std::to_string(points), scoreColor(delta > 0),
                     fromPos, style);
}

void GameTimerView::spawnStageDeltaEffect(float, int stage, Vec3 atPos)
{
    spawnDeltaEffect("Streak " + std::to_string(stage + 1), Colors::green(), atPos);
}

void GameTimerView::spawnDeltaEffect(const std::string& content, Color color, Vec3 fromPos, ScoreDeltaStyle style)
{
    DeviceMonitor::highFPS();
    SceneObject* go = spawnScoreAdd();
    if (!go) return;
    Label* got = setText(*go, content);
    tint(got, color);
    const float delay = Tools::getDelayTime(lastEffectTime, minEffectTime);
    if (style == ScoreDeltaStyle::Default) style = scoreStyleDefault;
    switch (style) {
    case ScoreDeltaStyle::Static:
        return animateDeltaEffectStatic(*go, got, delay, fromPos);
    case ScoreDeltaStyle::FloatUp:
        return animateDeltaEffectFloatUp(*go, got, delay, fromPos);
    case ScoreDeltaStyle::FloatThenFly:
        return animateDeltaEffectFloatFly(*go, got, delay, fromPos);
    case ScoreDeltaStyle::FlyToMid:
        return animateDeltaEffectFloatMid(*go, got, delay, fromPos);
    case ScoreDeltaStyle::FlyToScore3D:
        return animateDeltaEffectFlyToScore3D(*go, got, delay, fromPos);
    case ScoreDeltaStyle::FlyToScoreDelayed:
        return animateDeltaEffectFlyToScoreDelayed(*go, got, delay, fromPos);
    case ScoreDeltaStyle::StaticSpring:
        return animateDeltaEffectStaticSpring(*go, got, delay, fromPos);
    case ScoreDeltaStyle::FloatDown:
        return animateDeltaEffectFloatDown(*go, got, delay, fromPos);
    default:
        return animateDeltaEffectFlyToScore(*go, got, delay, fromPos);
    }
}

SceneObject* GameTimerView::spawnScoreAdd()
{
    SceneObject* go = pool().getInstance(scoreAddTemplate);
    if (!go) return nullptr;
    placeEffect(*go);
    go->transform().setLastSibling();
    return go;
}

// Below the score, which stays readable, and scattered so that the texts of a burst don't cover each other.
Vec3 GameTimerView::scorePoint() const
{
    constexpr float nearest = 18, farthest = 30; // from the lower end of the score's line
    const Rect box = Extensions::worldRect(score->transform());
    const Vec3 below = -up * scatter(nearest, farthest) * unit();
    const Vec3 aside = right * scoreOffsetSide * scatter(scoreSideOffsetMin, scoreSideOffsetMax) * unit();
    return Vec3(engine::lerp(box.x, box.center().x, 0.75f), box.y, 0) + below + aside;
}

void GameTimerView::fadeInAndOut(SceneObject& go, Graphic* got, float delay)
{
    start(Anims::fadeIn(
        Ref(got), scoreFadeTime, delay, Modes::EaseInOut, [self = Ref(this), go = Ref(go), got = Ref(got), delay] {
            if (!self || !go) return;
            self->start(Anims::fadeOut(got, 0.2f, self->scoreAnimTime - (delay + 0.3f), Modes::EaseIn, turnOff(*go)));
        }));
}

void GameTimerView::animateDeltaEffectStatic(SceneObject& go, Graphic* got, float delay, Vec3 fromPos)
{
    Transform& at = go.transform();
    start(Anims::scale(at, scoreScaleMin, scoreScaleMax, scoreAnimTime, delay, scoreScaleMode));
    start(Anims::move(at, fromPos, fromPos + up * scatter(0, 10) * unit(), scoreAnimTime, delay, Modes::EaseOut));
    fadeInAndOut(go, got, delay);
}

void GameTimerView::animateDeltaEffectFloatUp(SceneObject& go, Graphic* got, float delay, Vec3 fromPos)
{
    Transform& at = go.transform();
    const Vec3 end = fromPos + up * scatter(scoreFloatDistMin, scoreFloatDistMax) * unit();
    start(Anims::scale(at, scoreScaleMin, scoreScaleMax, scoreScaleTime, delay, scoreScaleMode));
    start(Anims::move(at, fromPos, end, scoreAnimTime, delay, scoreFloatMode));
    fadeInAndOut(go, got, delay);
}

void GameTimerView::animateDeltaEffectStaticSpring(SceneObject& go, Graphic* got, float delay, Vec3 fromPos)
{
    animateDeltaEffectStatic(go, got, delay, fromPos);
}

void GameTimerView::animateDeltaEffectFloatDown(SceneObject& go, Graphic* got, float delay, Vec3 fromPos)
{
    animateDeltaEffectFloatUp(go, got, delay, fromPos);
}

// Shrinks to its size while it flies.
void GameTimerView::appear(SceneObject& go, Graphic* got, float delay, float scaleTime, Modes scaleMode)
{
    start(Anims::scale(go.transform(), scoreScaleMax, 1, scaleTime, delay, scaleMode));
    start(Anims::fadeIn(Ref(got), scoreFadeTime, delay));
}

void GameTimerView::flyIntoScore(SceneObject& go, Graphic* got, float delay, Vec3 from, Vec3 to)
{
    start(Anims::move(go.transform(), from, to, scoreAnimTime, delay, Modes::EaseOut,
                      [self = Ref(this), go = Ref(go), got = Ref(got), to] {
                          if (!self || !go) return;
                          const Vec3 inside = to - right * 30.f * self->scoreOffsetSide * self->unit();
                          self->burstAt(inside.x);
                          self->start(Anims::move(go->transform(), to, inside, scoreAnimSlideTime, 0, Modes::Linear));
                          self->start(Anims::fadeOut(got, scoreAnimSlideTime, 0.05f, Modes::EaseIn, turnOff(*go)));
                      }));
}

void GameTimerView::burstAt(float x)
{
    if (!arrivalBurst) return;
    arrivalBurst->transform().setPosition({x, score->transform().position().y, 0});
    arrivalBurst->play();
}

void GameTimerView::animateDeltaEffectFloatFly(SceneObject& go, Graphic* got, float delay, Vec3 fromPos)
{
    appear(go, got, delay, scoreAnimTime, Modes::EaseOut);
    flyIntoScore(go, got, delay + scoreAnimFloatDelay, fromPos, scorePoint());
}

void GameTimerView::animateDeltaEffectFloatMid(SceneObject& go, Graphic* got, float delay, Vec3 fromPos)
{
    const engine::Vec2 center = Extensions::worldRect(score->transform()).center();
    const Vec3 middle(center, 0), scattered = middle + up * scatter(-10, 10) * unit();
    const Vec3 aside = right * scoreOffsetSide * scoreSideOffsetMin * unit();
    appear(go, got, delay, scoreAnimTime, scoreScaleMode);
    if (isNowhere(fromPos))
        flyIntoScore(go, got, delay, scattered, middle + aside);
    else
        flyIntoScore(go, got, delay, fromPos, scattered + aside);
}

void GameTimerView::animateDeltaEffectFlyToScore(SceneObject& go, Graphic* got, float delay, Vec3 fromPos)
{
    if (isNowhere(fromPos)) return dropBesideScore(go, got, delay);
    const Vec3 from = keptInWindow(go, fromPos), to = keptInWindow(go, scorePoint());
    appear(go, got, delay, scoreScaleTime, scoreScaleMode);
    flyIntoScore(go, got, delay, from, to);
}

void GameTimerView::animateDeltaEffectFlyToScoreDelayed(SceneObject& go, Graphic* got, float delay, Vec3 fromPos)
{
    if (isNowhere(fromPos)) return dropBesideScore(go, got, delay);
    const Vec3 aside = right * scatter(scoreFloatSide.x, scoreFloatSide.y) * unit();
    const Vec3 rest = fromPos + aside + up * scatter(scoreFloatVert.x, scoreFloatVert.y) * unit();
    appear(go, got, delay, scoreScaleTime, scoreScaleMode);
    start(Anims::move(go.transform(), fromPos, rest, scoreAnimTime, delay, Modes::EaseOut,
                      [self = Ref(this), go = Ref(go), got = Ref(got), delay, rest, to = scorePoint()] {
                          if (self && go) self->flyIntoScore(*go, got.get(), delay, rest, to);
                      }));
}

void GameTimerView::animateDeltaEffectFlyToScore3D(SceneObject& go, Graphic* got, float delay, Vec3 worldPos)
{
    appear(go, got, delay, scoreAnimTime, scoreScaleMode);
    flyIntoScore(go, got, delay, seenByUI(worldPos), scorePoint());
}

// A change without a place of origin: the text comes out of the score to its right and sinks away.
void GameTimerView::dropBesideScore(SceneObject& go, Graphic* got, float delay)
{
    const Rect box = Extensions::worldRect(score->transform());
    const Vec3 from = Vec3(box.center(), 0) + up * scatter(-10, 10) * unit();
    const Vec3 beside = keptInWindow(go, from + right * scatter(0.7f * box.width, box.width));
    const Vec3 below = beside - up * box.height * 3.f;
    Transform& at = go.transform();
    start(Anims::scale(at, scoreScaleMax, 1, 0.3f, delay, scoreScaleMode));
    start(Anims::fadeIn(Ref(got), scoreFadeTime, delay));
    start(Anims::move(
        at, from, beside, 0.3f, delay, Modes::EaseOut, [self = Ref(this), go = Ref(go), got = Ref(got), beside, below] {
            if (!self || !go) return;
            self->start(Anims::fadeOut(got, self->scoreAnimTime, 0, Modes::EaseIn, turnOff(*go)));
            self->start(Anims::move(go->transform(), beside, below, self->scoreAnimTime, 0, Modes::Linear));
        }));
}

// The position, moved as far as the text needs to lie inside the screen's usable area.
Vec3 GameTimerView::keptInWindow(SceneObject& go, Vec3 position) const
{
    const auto* canvas = go.asRect() ? go.getAbove<SmartCanvas>() : nullptr;
    if (!canvas) return position;
    go.transform().setLocalScale(1);
    go.transform().setPosition(position);
    const Rect window = canvas->rect().worldRect(), text = go.rect().worldRect();
    const auto inside = [](float low, float high, float lowest, float highest) {
        return std::max(lowest - low, 0.f) - std::max(high - highest, 0.f);
    };
    return position + Vec3(inside(text.x, text.xMax(), window.x, window.xMax()),
                           inside(text.y, text.yMax(), window.y, window.yMax()), 0);
}

Vec3 GameTimerView::seenByUI(Vec3 worldPos) const
{
    const Vec3 screen = camera3D->toScreen(worldPos);
    if (auto hit = cameraUI->ray(screen).meetsPlane(score->transform().position())) return *hit;
    return cameraUI->toWorld(screen, screen.z);
}

void GameTimerView::describe(engine::Description& values) const
{
    values("score", currentScore);
    values("shownScore", displayScore);
    values("time", lastTime);
    values("stage", stagesDone);
}
