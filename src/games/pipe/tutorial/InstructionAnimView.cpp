/*
 * Runs the common course of a tutorial page and offers its subclasses the moves they build play()
 * from. show() fades the page in, brings the first texts, waits for play(), holds, and then hides
 * the page and asks the controller for the next one. reset() has to come before each showing,
 * since it hides the parts that show() fades in.
 */
#include "games/pipe/tutorial/InstructionAnimView.hpp"
#include "core/helpers/Extensions.hpp"
#include "engine/scene/Time.hpp"
#include "games/pipe/tutorial/PipeIntroController.hpp"

using namespace engine;

void InstructionAnimView::reset()
{
    skipped = skipAllowed = tapDone = false;
    // hideTouchHint() leaves the hand inactive, so it is woken here before it is hidden, or it
    // could not appear in a second showing.
    Extensions::Activate(tapHandParent);
    for (const Object& part : {Object(object()), skipBtn, tapHandParent}) Tools::Hide(part);
    for (const Texts& texts : {textPhase1, textPhase2})
        for (const auto& text : texts) Tools::Hide(text);
}

Routine InstructionAnimView::show()
{
    // Runs beside the page, so the player may leave while play() is still going. Without a button,
    // leaving is allowed only after play().
    if (skipBtn) start(allowSkip());
    fadeIn(object());
    co_await seconds(animSpeed);
    co_await showTexts(textPhase1, textPhase1Speed);
    co_await play();
    if (!skipBtn) skipAllowed = true;
    co_await seconds(holdTime());
    if (hideAtEnd) co_await hide(false);
}

Routine InstructionAnimView::hide(bool showPrev)
{
    fadeOut(object());
    // The page turns only when the fade has had its time.
    co_await seconds(animSpeed);
    PipeIntroController& tutorial = *PipeIntroController::instance->get();
    showPrev ? tutorial.prevStage() : tutorial.nextStage();
}

Routine InstructionAnimView::allowSkip()
{
    // With the default values this takes a delay of 1 second and a fade of 1, so skipping is
    // allowed after about 2 seconds.
    co_await Anims::fadeIn(skipBtn, skipShowSpeed, skipDelay);
    skipAllowed = true;
}

Routine InstructionAnimView::showTexts(Texts texts, float step)
{
    for (const auto& text : texts) {
        start(Anims::fadeIn(Ref<Graphic>(text), animSpeed));
        co_await seconds(step);
    }
}

void InstructionAnimView::showTouchHint()
{
    // A player who has already touched a piece gets no hint, even if its time comes later.
    if (!tapDone) fadeIn(tapHandParent);
}

void InstructionAnimView::hideTouchHint()
{
    // Only the first touch starts the fade; later calls find tapDone set.
    if (!std::exchange(tapDone, true))
        start(Anims::fadeOut(tapHandParent, [hand = tapHandParent] { Extensions::Deactivate(hand); }));
}

void InstructionAnimView::slideIn(PipeShape& pipe, Side from, float time)
{
    pipe.object().setActive(true);
    start(Anims::slideIn(Ref<Transform>(pipe.transform()), from, time));
}

Routine InstructionAnimView::slideInAll(Pipes pipes, Side from, float step)
{
    for (const Pipe& pipe : pipes) {
        // Pipes that are already there cost no waiting time either.
        if (pipe.shape->object().isActive()) continue;
        slideIn(*pipe.shape, from, pipeSlideSpeed);
        co_await seconds(step);
    }
}

void InstructionAnimView::putAway(const Pipes& pipes)
{
    for (const auto& [shape, from] : pipes) {
        shape->setColors(PipeColorModel::getColorBlockFromBase(0));
        shape->resetFills(true);
        shape->showText(false);
        shape->orientFillsToDir(from, shape->isPrimaryAxis(from));
        // Inactive is also the sign by which slideInAll() knows that a pipe has yet to come.
        shape->object().setActive(false);
        shape->transform().setLocalPosition(Vec3(0));
    }
}

Routine InstructionAnimView::fillAll(Pipes pipes)
{
    for (const Pipe& pipe : pipes) co_await fill(pipe);
}

Routine InstructionAnimView::fill(Pipe pipe)
{
    pipe.shape->setState(PipeShape::ShapeState::BoardFilling, true);
    for (float flowTime = 0; flowTime < flowTimeMax;) {
        // Time is added before the fill is set, so the last step reaches the maximum or passes it:
        // 0.81 of 0.8 is clamped to 1, and the pipe ends full.
        flowTime += Time::delta();
        pipe.shape->setFill(clamp01(flowTime / flowTimeMax), pipe.from, pipe.shape->isPrimaryAxis(pipe.from));
        co_await frame();
    }
}
