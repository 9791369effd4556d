/*
 * Keeps a true score, which changes at once, and a shown one, which update() moves towards
 * collectTarget. An animated setScore() adds the difference to collectTarget and sends a text with
 * it on one of several ways; without animation the shown score jumps. setScoreWithBonus() changes
 * the true score first and counts only when the bonus effect calls back with a position. The ways
 * are chains of animations in which a callback starts the next leg, so it first tests whether the
 * counter and the text are still there.
 */
#include "frame/hud/ScoreCounter.hpp"
#include "core/helpers/ColorController.hpp"
#include "core/helpers/Extensions.hpp"
#include "core/helpers/Formatter.hpp"
#include "core/helpers/Tools.hpp"
#include "engine/base/Random.hpp"
#include "engine/draw/Camera.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/draw/Particles.hpp"
#include "engine/scene/Time.hpp"
#include "presentation/kit/SmartCanvas.hpp"
#include "presentation/sound/SoundSets.hpp"
#include <algorithm>

using engine::Graphic;
using engine::Rect;
using engine::Ref;
using engine::SceneObject;
using engine::Transform;
using Modes = Anims::Modes;
using Vec3 = engine::Vec3;

namespace {

constexpr float scoreAnimSlideTime = 0.5f, scoreSideOffsetMin = 75, scoreSideOffsetMax = 120;
// `nowhere` marks a missing place of origin. A real position of exactly (0, 0, 0) can't be told
// from it.
constexpr Vec3 up{0, 1, 0}, right{1, 0, 0}, nowhere{0};

// Where effects scatter decides nothing in play, so it must not use up numbers that do.
float scatter(float from, float to) { return engine::blend(from, to, engine::Random::cosmetic().value()); }

} // namespace

void ScoreCounter::update()
{
    if (collecting) updateScoreCollection();
}

float ScoreCounter::setScore(float newScore, bool animated, ScoreDeltaStyle style)
{
    return setScore(newScore, animated, nowhere, style);
}

float ScoreCounter::setScore(float newScore, bool animated, Vec3 atPos, ScoreDeltaStyle style)
{
    const float delta = newScore - currentScore;
    if (delta == 0) return 0;
    // trueScore() gives the new value from here on, while the shown number may still be on its
    // way.
    currentScore = newScore;
    if (animated) {
        startCollecting(delta);
        spawnScoreDeltaEffect(delta, atPos, style);
    } else {
        // Has to be set first: stopCollecting() copies collectTarget into the shown score, so an
        // older target would come back otherwise.
        collectTarget = newScore;
        stopCollecting();
        SetScoreText(Formatter::commaSep(engine::roundedInt(newScore)));
    }
    return delta;
}

// Leaves currentScore alone, because setScoreWithBonus() has already changed it by the time its
// effect calls this.
void ScoreCounter::collectScoreDelta(Vec3 pos, float delta)
{
    if (delta == 0) return;
    spawnScoreDeltaEffect(delta, pos);
    startCollecting(delta);
}

void ScoreCounter::setScoreWithBonus(float newScore, int bonusIndex, bool combo, float extraScale)
{
    const float delta = newScore - std::exchange(currentScore, newScore);
    if (delta == 0) return;
    spawnBonusEffect(delta, bonusIndex, combo, extraScale, [self = Ref(this), delta](Vec3 position) {
        if (self) self->collectScoreDelta(position, delta);
    });
}

// ---- counting

// The whole distance left is counted in about a second, as far as the bounds of the rate allow.
void ScoreCounter::startCollecting(float delta)
{
    // Added to, not replaced, so changes that overlap are counted as one distance. With 40 shown,
    // a target of 100 and a gain of 50, 110 points are left and the rate becomes 110 a second.
    // With the default bounds, 10 points run at 50 a second and take 0.2 s, and 10000 run at 2000
    // and take 5 s.
    collectTarget += delta;
    collectionRate = std::clamp(std::abs(collectTarget - displayScore), collectionRateMin, collectionRateMax);
    collecting = true;
    if (colorScoreCounting && score) score->color = scoreColor(delta > 0);
    if (audioModel) audioModel->PlayLoop(audioModel->scoreCountingLoop, false);
}

void ScoreCounter::updateScoreCollection()
{
    const float step = collectionRate * engine::Time::unscaledDelta(); // also behind a dialog that holds the round
    const float left = collectTarget - displayScore;
    // A last step that would overshoot ends the count instead. The test for 0 is needed as well: a
    // gain and a loss can cancel out, and in a frame of no length the step is 0, which nothing is
    // less than.
    if (left == 0 || std::abs(left) < step)
        stopCollecting();
    else {
        displayScore += std::copysign(step, left);
        // Counting down is coloured even with colorScoreCounting off. The sign is that of the
        // distance left, so a small loss during a large gain turns the number back to the colour
        // of a gain here.
        if (score && (colorScoreCounting || left < 0)) score->color = scoreColor(left > 0);
    }
    // After stopCollecting() the shown score equals the target, so this also writes the exact
    // final number.
    SetScoreText(Formatter::commaSep(engine::roundedInt(displayScore)));
}

void ScoreCounter::stopCollecting()
{
    // Restores colour, value and sound but not the text; both callers write that right after.
    if (score) score->color = ColorController::textPrimary();
    collecting = false;
    displayScore = collectTarget;
    if (audioModel) audioModel->StopLoop(audioModel->scoreCountingLoop, false);
}

void ScoreCounter::SetScoreText(const std::string& text)
{
    if (score) score->text = text;
}

engine::Color ScoreCounter::scoreColor(bool isGain) const
{
    if (customScoreColors) return isGain ? colorScoreAdd : colorScoreRemove;
    return isGain ? Colors::green() : Colors::redLt();
}

// ---- the texts on their way

void ScoreCounter::spawnScoreDeltaEffect(float delta, Vec3 fromPos, ScoreDeltaStyle style)
{
    const int points = engine::roundedInt(delta);
    // Only a gain needs its sign put in front, since to_string() brings the minus of a loss along.
    spawnDeltaEffect(delta > 0 ? "+" + Formatter::commaSep(points) : std::to_string(points), scoreColor(delta > 0),
                     fromPos, style);
}

void ScoreCounter::spawnDeltaEffect(const std::string& content, Color color, Vec3 fromPos, ScoreDeltaStyle style)
{
    // Indexed by the value of ScoreDeltaStyle, so the order has to follow the enum; entry 0 serves
    // Default. Pointers to virtual methods still call the override of a subclass, which is how its
    // FloatDown and StaticSpring are reached.
    static constexpr decltype(&ScoreCounter::animateDeltaEffectStatic) ways[] = {
        &ScoreCounter::animateDeltaEffectFlyToScore,   &ScoreCounter::animateDeltaEffectStatic,
        &ScoreCounter::animateDeltaEffectFlyToScore,   &ScoreCounter::animateDeltaEffectFloatUp,
        &ScoreCounter::animateDeltaEffectFloatFly,     &ScoreCounter::animateDeltaEffectFloatMid,
        &ScoreCounter::animateDeltaEffectFlyToScore3D, &ScoreCounter::animateDeltaEffectFlyToScoreDelayed,
        &ScoreCounter::animateDeltaEffectStaticSpring, &ScoreCounter::animateDeltaEffectFloatDown};
    SceneObject* go = spawnScoreAdd();
    // Without a text the change is still counted: setScore() starts the counting before it comes
    // here.
    if (!go) return;
    engine::Label* got = setText(*go, content);
    got->color = color;
    const float delay = Tools::getDelayTime(lastEffectTime, minEffectTime);
    // If scoreStyleDefault is itself Default, this gives 0 and the text flies to the score. A
    // value outside the enum ends there too, a negative one because it becomes huge as a size_t.
    const auto way = std::size_t(style == ScoreDeltaStyle::Default ? scoreStyleDefault : style);
    (this->*ways[way < std::size(ways) ? way : 0])(*go, got, delay, fromPos);
}

SceneObject* ScoreCounter::spawnScoreAdd()
{
    SceneObject* go = spawnEffect(scoreAddTemplate);
    if (go) go->transform().setLastSibling();
    return go;
}

// Texts that are seen together land on two lines in turn: "+100" over "+30" reads "+1000".
Vec3 ScoreCounter::nextLine()
{
    constexpr float fromMiddle = 11;
    // With the default times a text counts as gone 1.5 s after its start. If one starts at 10 s on
    // the upper line, one at 10.5 s takes the lower, one at 11 s the upper again, and one after a
    // longer pause the upper. Each call moves this on, so a text must ask once and keep the
    // answer.
    const float lastIsGone = lastLandingTime + scoreAnimTime + scoreAnimSlideTime;
    landsLower = engine::Time::scene() < lastIsGone && !landsLower;
    lastLandingTime = lastEffectTime;
    return up * (landsLower ? -fromMiddle : fromMiddle) * unit();
}

// Below the score, which stays readable.
Vec3 ScoreCounter::scorePoint()
{
    constexpr float distance = 25; // from the lower end of the score's line
    const Rect box = Extensions::worldRect(score->transform());
    // With the line's 11 up or down, the text lands 14 or 36 units under the lower edge.
    const Vec3 below = nextLine() - up * distance * unit();
    // The sign of scoreOffsetSide chooses the side, and 0 keeps the text under the score.
    const Vec3 aside = right * scoreOffsetSide * scatter(scoreSideOffsetMin, scoreSideOffsetMax) * unit();
    // Three quarters of the way from the left edge to the middle: a box from 100 to 300 gives 175,
    // before the offset to the side.
    return Vec3(engine::lerp(box.x, box.center().x, 0.75f), box.y, 0) + below + aside;
}

void ScoreCounter::fadeInAndOut(SceneObject& go, Graphic* got, float delay)
{
    start(Anims::fadeIn(
        Ref(got), scoreFadeTime, delay, Modes::EaseInOut, [self = Ref(this), go = Ref(go), got = Ref(got), delay] {
            if (!self || !go) return;
            // The wait makes up for the delay. With the default times the fade-in ends at delay +
            // 0.3 s and 1 - (delay + 0.3) s remain, so the fade-out begins 1 s after the spawn,
            // whether the delay was 0 or 0.15.
            self->start(Anims::fadeOut(got, 0.2f, self->scoreAnimTime - (delay + 0.3f), Modes::EaseIn, turnOff(*go)));
        }));
}

void ScoreCounter::animateDeltaEffectStatic(SceneObject& go, Graphic* got, float delay, Vec3 fromPos)
{
    Transform& at = go.transform();
    // Grows from scoreScaleMin to scoreScaleMax, the other way round than in appear().
    start(Anims::scale(at, scoreScaleMin, scoreScaleMax, scoreAnimTime, delay, scoreScaleMode));
    start(Anims::move(at, fromPos, fromPos + up * scatter(0, 10) * unit(), scoreAnimTime, delay, Modes::EaseOut));
    fadeInAndOut(go, got, delay);
}

void ScoreCounter::animateDeltaEffectFloatUp(SceneObject& go, Graphic* got, float delay, Vec3 fromPos)
{
    Transform& at = go.transform();
    const Vec3 end = fromPos + up * scatter(scoreFloatDistMin, scoreFloatDistMax) * unit();
    start(Anims::scale(at, scoreScaleMin, scoreScaleMax, scoreScaleTime, delay, scoreScaleMode));
    start(Anims::move(at, fromPos, end, scoreAnimTime, delay, scoreFloatMode));
    fadeInAndOut(go, got, delay);
}

// Same as the static way unless a subclass overrides it.
void ScoreCounter::animateDeltaEffectStaticSpring(SceneObject& go, Graphic* got, float delay, Vec3 fromPos)
{
    animateDeltaEffectStatic(go, got, delay, fromPos);
}

void ScoreCounter::animateDeltaEffectFloatDown(SceneObject& go, Graphic* got, float delay, Vec3 fromPos)
{
    animateDeltaEffectFloatUp(go, got, delay, fromPos);
}

// Shrinks to its size while it flies.
void ScoreCounter::appear(SceneObject& go, Graphic* got, float delay, float scaleTime, Modes scaleMode)
{
    start(Anims::scale(go.transform(), scoreScaleMax, 1, scaleTime, delay, scaleMode));
    start(Anims::fadeIn(Ref(got), scoreFadeTime, delay));
}

void ScoreCounter::flyIntoScore(SceneObject& go, Graphic* got, float delay, Vec3 from, Vec3 to)
{
    start(Anims::move(go.transform(), from, to, scoreAnimTime, delay, Modes::EaseOut,
                      [self = Ref(this), go = Ref(go), got = Ref(got), to] {
                          if (!self || !go) return;
                          // Back towards the score, against the side offset of the landing point;
                          // the burst plays at the x where this slide ends.
                          const Vec3 inside = to - right * 30.f * self->scoreOffsetSide * self->unit();
                          self->burstAt(inside.x);
                          self->start(Anims::move(go->transform(), to, inside, scoreAnimSlideTime, 0, Modes::Linear));
                          // Ends 0.05 s after the slide, so turnOff() hangs on this one and the
                          // text isn't switched off while it still moves.
                          self->start(Anims::fadeOut(got, scoreAnimSlideTime, 0.05f, Modes::EaseIn, turnOff(*go)));
                      }));
}

void ScoreCounter::burstAt(float x)
{
    if (!arrivalBurst) return;
    // Takes its height from the score and not from the text, so bursts of both lines play level
    // with the score.
    arrivalBurst->transform().setPosition({x, score->transform().position().y, 0});
    arrivalBurst->play();
}

void ScoreCounter::animateDeltaEffectFloatFly(SceneObject& go, Graphic* got, float delay, Vec3 fromPos)
{
    appear(go, got, delay, scoreAnimTime, Modes::EaseOut);
    // The text shows at its origin first and sets off scoreAnimFloatDelay later.
    flyIntoScore(go, got, delay + scoreAnimFloatDelay, fromPos, scorePoint());
}

void ScoreCounter::animateDeltaEffectFloatMid(SceneObject& go, Graphic* got, float delay, Vec3 fromPos)
{
    // Asked once and used for start and end, so that a text without an origin slides along a
    // single line.
    const Vec3 onLine = Vec3(Extensions::worldRect(score->transform()).center(), 0) + nextLine();
    const Vec3 aside = right * scoreOffsetSide * scoreSideOffsetMin * unit();
    appear(go, got, delay, scoreAnimTime, scoreScaleMode);
    flyIntoScore(go, got, delay, fromPos == nowhere ? onLine : fromPos, onLine + aside);
}

void ScoreCounter::animateDeltaEffectFlyToScore(SceneObject& go, Graphic* got, float delay, Vec3 fromPos)
{
    if (fromPos == nowhere) return dropBesideScore(go, got, delay);
    // Both are worked out before the animations start, because keptInWindow() moves the text and
    // resets its scale to measure it.
    const Vec3 from = keptInWindow(go, fromPos), to = keptInWindow(go, scorePoint());
    appear(go, got, delay, scoreScaleTime, scoreScaleMode);
    flyIntoScore(go, got, delay, from, to);
}

void ScoreCounter::animateDeltaEffectFlyToScoreDelayed(SceneObject& go, Graphic* got, float delay, Vec3 fromPos)
{
    if (fromPos == nowhere) return dropBesideScore(go, got, delay);
    const Vec3 aside = right * scatter(scoreFloatSide.x, scoreFloatSide.y) * unit();
    const Vec3 rest = fromPos + aside + up * scatter(scoreFloatVert.x, scoreFloatVert.y) * unit();
    appear(go, got, delay, scoreScaleTime, scoreScaleMode);
    // The landing point is taken now and not on arrival, so lines are given out in the order of
    // spawning. The delay is waited for twice, once before each leg: with 0.15 s and the default
    // times the text reaches the score after 2.3 s.
    start(Anims::move(go.transform(), fromPos, rest, scoreAnimTime, delay, Modes::EaseOut,
                      [self = Ref(this), go = Ref(go), got = Ref(got), delay, rest, to = scorePoint()] {
                          if (self && go) self->flyIntoScore(*go, got.get(), delay, rest, to);
                      }));
}

void ScoreCounter::animateDeltaEffectFlyToScore3D(SceneObject& go, Graphic* got, float delay, Vec3 worldPos)
{
    appear(go, got, delay, scoreAnimTime, scoreScaleMode);
    // The position is a point of the game world, so (0, 0, 0) gets no special treatment here.
    flyIntoScore(go, got, delay, seenByUI(worldPos), scorePoint());
}

// A change without a place of origin: the text comes out of the score to its right and sinks away.
void ScoreCounter::dropBesideScore(SceneObject& go, Graphic* got, float delay)
{
    const Rect box = Extensions::worldRect(score->transform());
    const Vec3 from = Vec3(box.center(), 0) + up * scatter(-10, 10) * unit();
    // For a box 200 wide this is 140 to 200 right of its middle, so 40 to 100 past its right edge.
    // Only this point is kept in the window; the way down from it isn't.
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
Vec3 ScoreCounter::keptInWindow(SceneObject& go, Vec3 position) const
{
    // A text without a rectangle, or with no SmartCanvas above it, keeps its position as given.
    const auto* canvas = go.asRect() ? go.getAbove<SmartCanvas>() : nullptr;
    if (!canvas) return position;
    // The text is really put there at its final size to be measured, and stays there, so call this
    // before animating it.
    go.transform().setLocalScale(1);
    go.transform().setPosition(position);
    return position + ClampToWindow(canvas->rect().worldRect(), go.rect().worldRect());
}

// The way that brings a rectangle inside again where it sticks out of the panel.
Vec3 ScoreCounter::ClampToWindow(const Rect& fitInsidePanel, const Rect& wsRect)
{
    // One axis at a time: a span from -20 to 80 in a panel from 0 to 500 gives 20, one from 430 to
    // 530 gives -30, and one that fits gives 0.
    const auto inside = [](float low, float high, float lowest, float highest) {
        return std::max(lowest - low, 0.f) - std::max(high - highest, 0.f);
    };
    return {inside(wsRect.x, wsRect.xMax(), fitInsidePanel.x, fitInsidePanel.xMax()),
            inside(wsRect.y, wsRect.yMax(), fitInsidePanel.y, fitInsidePanel.yMax()), 0};
}

Vec3 ScoreCounter::seenByUI(Vec3 worldPos) const
{
    const Vec3 screen = camera3D->toScreen(worldPos);
    // Follows the line of sight of the UI camera to the plane on which the score lies, so the text
    // starts where the player sees the thing. If the ray misses that plane, the depth seen by
    // camera3D is used instead.
    if (auto hit = cameraUI->ray(screen).meetsPlane(score->transform().position())) return *hit;
    return cameraUI->toWorld(screen, screen.z);
}
