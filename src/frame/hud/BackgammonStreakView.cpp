/*
 * Shows an award that can grow while it is up, and pays it once when it leaves. show() sets texts
 * and total, appear() or reappear() scales the popup up, and scheduleRemove() stores how and when
 * it goes. update() counts that delay down to removeNow(), which shrinks the popup and hands its
 * total to the callback.
 */
#include "frame/hud/BackgammonStreakView.hpp"
#include "core/helpers/Extensions.hpp"
#include "core/helpers/Formatter.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/Time.hpp"
#include <algorithm>

using engine::Ref;

void BackgammonStreakView::showAt(float scale)
{
    const std::pair<engine::Label*, float> parts[] = {
        {streakLabel.get(), 22.f}, {subtextLabel.get(), 0.f}, {valueLabel.get(), -24.f}};
    for (const auto& [part, height] : parts) {
        if (!part) continue;
        // Undoes the popup's own scale: at 0.5 the height 22 becomes 44 and the text doubles, so
        // both look as they would at full size. The scale must not be 0.
        part->rect().setAnchoredPosition({0, height / scale});
        part->transform().setLocalScale(1 / scale);
    }
    subtextLabel->letterSpacing = 0.08f;
}

void BackgammonStreakView::show(float score, const std::string& streakText, const std::string& subtext,
                                engine::Color c1, engine::Color c2, bool isViewUpdate)
{
    scoreValue = isViewUpdate ? scoreValue + score : score;
    streakLabel->text = streakText;
    streakLabel->color = c1;
    subtextLabel->text = subtext;
    subtextLabel->color = c2;
    if (!valueLabel) return;
    valueLabel->text = "+" + Formatter::commaSep(scoreValue, 0);
    valueLabel->object().setActive(scoreValue != 0);
}

void BackgammonStreakView::customize(engine::Color newColor, float)
{
    if (streakLabel) streakLabel->color = newColor;
}

void BackgammonStreakView::appear(float delay, float fadeInLabelTime, float scaleStart, float scaleMax, float scaleTime,
                                  Anims::Modes scaleMode)
{
    fadeInLabel(fadeInLabelTime, delay);
    reappear(delay, scaleStart, scaleMax, scaleTime, scaleMode);
}

void BackgammonStreakView::reappear(float delay, float scaleStart, float scaleMax, float scaleTime,
                                    Anims::Modes scaleMode)
{
    // Ends the earlier growth, or two tweens would write the same scale.
    scaling.stop();
    scaling = start(Anims::scale(transform(), scaleStart, scaleMax, scaleTime, delay, scaleMode));
}

void BackgammonStreakView::scheduleRemove(float delay, float fullScale, float scaleTime, float fadeTime, Done onDone)
{
    // A new schedule also replaces the callback; the old one is dropped without being called.
    removeDelay = delay;
    scaleMax = fullScale;
    scaleOutTime = scaleTime;
    fadeOutLabelTime = fadeTime;
    onDoneCallback = std::move(onDone);
}

void BackgammonStreakView::update()
{
    if (!removeDelay) return;
    *removeDelay -= engine::Time::delta();
    // With a delay of 0 it goes in the next update that has time to subtract, not within
    // scheduleRemove().
    if (*removeDelay < 0) removeNow();
}

void BackgammonStreakView::removeNow()
{
    // Cleared first, so isWaiting() is false from here on and update() can't remove it twice.
    removeDelay = std::nullopt;
    fadeOutLabel(fadeOutLabelTime, 0);
    scaling.stop(); // it may leave before it is up
    // A popup still growing at 0.3 shrinks from 0.3 instead of jumping to full size; one that
    // springs beyond scaleMax starts from scaleMax.
    const float scale = std::min(scaleMax, transform().localScale().x);
    start(Anims::scale(transform(), scale, 0, scaleOutTime, 0, Anims::Modes::EaseIn, [self = Ref(this)] {
        if (self) Extensions::Deactivate(Ref(self->object()));
    }));
    // The member is emptied before the call, so a total is handed over once and the callback may
    // schedule anew. This happens as the shrinking starts, not at its end.
    if (const Done done = std::exchange(onDoneCallback, {})) done(getLabelPosition(), scoreValue);
}

void BackgammonStreakView::fadeInLabel(float time, float delay)
{
    if (valueLabel) start(Anims::fadeIn(valueLabel, time, delay));
}

void BackgammonStreakView::fadeOutLabel(float time, float delay)
{
    if (valueLabel) start(Anims::fadeOut(valueLabel, time, delay));
}

engine::Vec3 BackgammonStreakView::getLabelPosition() const
{
    return (valueLabel ? valueLabel : streakLabel)->transform().position();
}
