/*
 * Runs timed shows as routines on their own components. The element list starts a step and waits
 * only for its delay, so steps can overlap; letters start a fade and a move each, a little apart;
 * messages wait for each fade to end. Letters and messages begin when they are switched on, while
 * the element list is started from outside, after a reset if it is to be seen again.
 */
#include "shelf/motion/AnimSequence.hpp"
#include "core/helpers/Extensions.hpp"
#include "engine/base/Utf8.hpp"
#include "engine/draw/Graphics.hpp"
#include "services/DeviceMonitor.hpp"
#include <algorithm>

using engine::seconds;
using engine::Vec3;
using enum Anims::Modes;

engine::Routine AnimSequence::AnimSequenceElem::show(float defaultSpeed) const
{
    // Zero is a speed of its own; only a negative value falls back to the sequence's.
    const float time = customSpeed >= 0 ? customSpeed : defaultSpeed;
    const Anims::Xform xform = obj ? &obj->transform() : nullptr;
    switch (action) {
    case AnimAction::FadeIn:
        return Anims::fadeIn(obj, time, 0, EaseInOut);
    case AnimAction::FadeOut:
        return Anims::fadeOut(obj, time, 0, EaseInOut);
    case AnimAction::SlideIn:
        return Anims::slideIn(xform, dir, time, 0, EaseInOut);
    case AnimAction::SlideOut:
        return Anims::slideOut(xform, dir, time, 0, EaseInOut);
    case AnimAction::Scale:
        return Anims::scale(xform, 0, 1, time, 0, mode);
    case AnimAction::FadeInOut:
        return {};
    }
    return {};
}

void AnimSequence::AnimSequenceElem::reset() const
{
    if (action == AnimAction::FadeIn) Tools::setAlpha(obj, 0);
    if (action == AnimAction::FadeOut) Tools::setAlpha(obj, 1);
    if (action == AnimAction::Scale && obj) obj->transform().setLocalScale(Vec3(0));
}

engine::Routine AnimSequence::show()
{
    for (std::size_t i = 0; i < elements.size(); i++) {
        // The step runs beside this loop. At animSpeed 0.3 without custom values the next step
        // begins as this one ends; a customDelay of 0.1 brings it 0.2 s forward, and 0 starts both
        // at once.
        start(elements[i].show(animSpeed));
        const float wait = elements[i].duration(animSpeed);
        if (wait > 0) co_await seconds(wait);
    }
}

void AnimSequence::reset()
{
    for (const auto& element : elements) element.reset();
}

float AnimSequence::duration() const
{
    float sum = 0;
    // No default is passed, so customDelay values of 0.5, -1 and 0.2 add up to 0.7, although
    // show() waits animSpeed for the middle one.
    for (const auto& element : elements) sum += element.duration();
    return sum;
}

void AnimSequenceLetters::created()
{
    positions.clear();
    // Must be taken before fly() moves the letters. fly() reads these places by the index of
    // elems, so both lists have to keep the same length.
    for (const auto& letter : elems) positions.push_back(letter->transform().localPosition());
}

void AnimSequenceLetters::enabled() { start(animDirDown ? animateDown() : animate()); }

void AnimSequenceLetters::hide() { Extensions::Deactivate(object()); }

std::vector<Vec3> AnimSequenceLetters::placesAside(float way) const
{
    std::vector<Vec3> places = positions;
    for (Vec3& place : places) place.x += way;
    return places;
}

engine::Routine AnimSequenceLetters::animate() { return fly(placesAside(-moveOffset), placesAside(moveOffset)); }

engine::Routine AnimSequenceLetters::animateDown()
{
    const std::vector<Vec3> origin(positions.size(), Vec3(0));
    return fly(origin, origin);
}

engine::Routine AnimSequenceLetters::fly(std::vector<Vec3> from, std::vector<Vec3> to)
{
    // Letters start moveDelay apart: eight of them at 0.025 s give 0.2 s, plus 1 s of moveTime for
    // the last one's flight.
    const float stagger = moveDelay * elems.size();
    for (const auto& letter : elems) Tools::Hide(letter);
    DeviceMonitor::highFPS(stagger + moveTime);
    for (std::size_t i = 0; i < elems.size(); i++) {
        start(Anims::fadeIn(elems[i], 0.3f, 0, EaseInOut));
        start(Anims::localMove(elems[i]->transform(), from[i], positions[i], moveTime, 0, moveMode));
        co_await seconds(moveDelay);
    }
    // Counts from one moveDelay after the last letter's start. With moveTime and moveOutDelay both
    // 1, the first letter leaves 0.025 s after the last has arrived.
    co_await seconds(moveOutDelay);
    DeviceMonitor::highFPS(stagger + moveOutTime);
    for (std::size_t i = 0; i < elems.size(); i++) {
        start(Anims::fadeOut(elems[i], fadeTime, fadeOutDelay, EaseInOut));
        start(Anims::localMove(elems[i]->transform(), positions[i], to[i], moveOutTime, 0, moveOutMode));
        co_await seconds(moveDelay);
    }
    // Has to outlast the last letter's fadeOutDelay + fadeTime and its moveOutTime, 0.6 s each by
    // default, because hide() then switches the object off.
    co_await seconds(outroDelay);
    hide();
}

void AnimSequenceText::enabled()
{
    // Stops an earlier run first, or two routines would write to the same label.
    reset();
    start(displayMessages());
}

void AnimSequenceText::reset()
{
    stopRoutines();
    if (label) label->text.clear();
}

engine::Routine AnimSequenceText::displayMessages()
{
    Tools::Hide(label);
    for (std::size_t i = 0; i < messages.size(); i++) {
        // A copy, as the list may change while the routine is suspended.
        const std::string message = messages[i];
        label->text = message;
        co_await Anims::fadeIn(label, 0.3f, 0, EaseInOut);
        // Six letters hold for 2 + 6 × 0.01 = 2.06 s by default, not counting the fades.
        co_await seconds(displayTime + delayChar * float(engine::countLetters(message)));
        co_await Anims::fadeOut(label, 0.3f, 0, EaseInOut);
        co_await seconds(delayTime);
    }
}
