#include "games/pipe/tutorial/InstructionAnimView.hpp"
#include "core/helpers/Extensions.hpp"
#include "engine/scene/Time.hpp"

using namespace engine;

void InstructionAnimView::reset()
{
    skipAllowed = tapDone = false;
    Extensions::Activate(tapHandParent);
    for (const Object& part : {Object(object()), skipBtn, tapHandParent}) Tools::Hide(part);
    for (const Texts& texts : {textPhase1, textPhase2})
        for (const auto& text : texts) Tools::Hide(text);
}

Routine InstructionAnimView::show()
{
    if (skipBtn) start(allowSkip());
    fadeIn(object());
    co_await seconds(animSpeed);
    co_await showTexts(textPhase1);
    co_await play();
    if (!skipBtn) skipAllowed = true;
    if (!hideAtEnd) co_return;
    co_await seconds(endPageDelay);
    fadeOut(object());
    co_await seconds(animSpeed);
}

Routine InstructionAnimView::allowSkip()
{
    co_await Anims::fadeIn(skipBtn, skipShowSpeed, skipDelay);
    skipAllowed = true;
}

Routine InstructionAnimView::showTexts(Texts texts)
{
    for (const auto& text : texts) {
        start(Anims::fadeIn(Ref<Graphic>(text), animSpeed));
        co_await seconds(textSpeed);
    }
}

void InstructionAnimView::showTouchHint()
{
    if (!tapDone) fadeIn(tapHandParent);
}

void InstructionAnimView::hideTouchHint()
{
    if (!std::exchange(tapDone, true))
        start(Anims::fadeOut(tapHandParent, [hand = tapHandParent] { hand->setActive(false); }));
}

void InstructionAnimView::slideIn(PipeShape& pipe, Side from, float time)
{
    pipe.object().setActive(true);
    start(Anims::slideIn(Ref<Transform>(pipe.transform()), from, time));
}

Routine InstructionAnimView::slideInAll(Pipes pipes, Side from)
{
    for (const Pipe& pipe : pipes) {
        if (pipe.shape->object().isActive()) continue;
        slideIn(*pipe.shape, from, pipeSlideSpeed);
        co_await seconds(pipeShowStep);
    }
}

void InstructionAnimView::putAway(const Pipes& pipes)
{
    for (const auto& [shape, from] : pipes) {
        shape->setColors(PipeColorModel::getColorBlockFromBase(0));
        shape->resetFills(true);
        shape->showText(false);
        shape->orientFillsToDir(from, shape->isPrimaryAxis(from));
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
        flowTime += Time::delta();
        pipe.shape->setFill(clamp01(flowTime / flowTimeMax), pipe.from, pipe.shape->isPrimaryAxis(pipe.from));
        co_await frame();
    }
}
