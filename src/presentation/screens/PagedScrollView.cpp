/*
 * Moves a strip of pages by finger, by spring or by timer. A release works out where the flick
 * would end and hands the nearest page to `setPage`, which only sets the goal; `update` then moves
 * the strip frame by frame. The current page is read back from the strip's position, so delegate
 * and dots follow a drag and a spring in the same way. Positions are in the world, except those of
 * `getPagePosition`.
 */
#include "presentation/screens/PagedScrollView.hpp"
#include "core/helpers/Extensions.hpp"
#include "engine/base/Description.hpp"
#include "engine/scene/Screen.hpp"
#include "engine/scene/Time.hpp"
#include "engine/ui/Widgets.hpp"
#include "presentation/motion/Anims.hpp"
#include "presentation/screens/PageControl.hpp"
#include "services/DeviceMonitor.hpp"
#include <algorithm>

using engine::Button;
using engine::PointerEvent;
using engine::Time;
using engine::Vec2;
using engine::Vec3;

void PagedScrollView::started()
{
    pageWidth = rect().width();
    if (!pageControl) return;
    pageControl->setPageCount(maxPages);
    pageControl->setPage(0);
}

void PagedScrollView::disabled()
{
    dragging = false;
    dragStartButton = nullptr;
}

// Only differences count: the strip follows the finger's way, in the measures of the view's parent.
Vec2 PagedScrollView::toStrip(Vec2 pointer) const
{
    const engine::Rect area = Extensions::worldRect(*transform().parent());
    const Vec2 screen = engine::Screen::size();
    // With a parent 400 wide on a screen of 800, a finger's way of 100 moves the strip by 50.
    return (pointer - area.size() / 2.f) * area.size() / screen;
}

void PagedScrollView::dragBegan(const PointerEvent& event)
{
    if (!content) return;
    dragStartButton = event.pressed ? event.pressed->get<Button>() : nullptr;
    if (dragStartButton) return;
    DeviceMonitor::highFPS();
    dragging = true;
    dragFinger = event.pointer;
    lastDragPos = content->position();
    // Holds the distance between finger and strip, so that the strip doesn't jump to the finger at
    // the first move.
    dragOffset = Vec2(lastDragPos) - toStrip(event.position);
    dragVel = Vec3(0);
}

void PagedScrollView::dragged(const PointerEvent& event)
{
    if (!content || !dragging || event.pointer != dragFinger) return;
    DeviceMonitor::highFPS();
    moveStrip(toStrip(event.position) + dragOffset);
    const Vec3 way = content->position() - lastDragPos;
    // A very short frame would make the speed huge: a way of 10 in 5 ms counts as about 600 a
    // second and not as 2000.
    const float step = std::clamp(Time::unscaledDelta(), 0.01667f, 0.5f);
    lastDragPos = content->position();
    dragVel = {scrollHorizontal ? way.x / step : 0, scrollVertical ? way.y / step : 0, 0};
    // The finger takes over from a running spring with its first move, not when it touches.
    transActive = false;
}

void PagedScrollView::moveStrip(Vec2 to)
{
    const engine::Rect strip = Extensions::worldRect(*content);
    const Vec3 now = content->position();
    if (clampHorizontal) to.x = std::clamp(to.x, -strip.width, 0.f);
    if (clampVertical) to.y = std::clamp(to.y, -strip.height, 0.f);
    content->setPosition({scrollHorizontal ? to.x : now.x, scrollVertical ? to.y : now.y, now.z});
}

void PagedScrollView::dragEnded(const PointerEvent& event)
{
    if (dragging) {
        // Another finger's release doesn't end the drag.
        if (event.pointer != dragFinger) return;
        dragging = false;
        drop();
    } else if (dragStartButton) {
        if (event.under == &dragStartButton->object()) dragStartButton->press();
        dragStartButton = nullptr;
    }
}

void PagedScrollView::drop()
{
    if (!content) return;
    const float speed = engine::length(dragVel);
    // The way something slides under even braking, speed² / (2 * friction): a speed of 500 with a
    // friction of 500 gives 250. Half a screen is the most.
    const float carried = std::min(speed * 0.5f * (speed / slideFriction), engine::Screen::width() * 0.5f);
    Vec3 position = content->position();
    position.x += dragVel.x > 0 ? carried : -carried;
    setPage(getPageForPosition(position), true);
}

int PagedScrollView::getPageForPosition(Vec3 position) const
{
    if (pageWidth <= 0 || maxPages <= 0) return 0;
    // The strip moves left as pages go forward, hence the minus. With pages 300 wide, a strip at
    // -460 is at 1.53 and counts as page 2.
    const double page = engine::roundHalfEven(-transform().toLocal(position).x / pageWidth);
    return int(std::clamp(page, 0., maxPages - 1.));
}

Vec3 PagedScrollView::getPagePosition(int page) const
{
    // The inner `max` keeps the upper bound from falling below 0 when there are no pages, which
    // `clamp` doesn't allow.
    page = std::clamp(page, 0, std::max(maxPages - 1, 0));
    const float height = Extensions::worldRect(transform()).height;
    return {scrollHorizontal || !scrollVertical ? -pageWidth * page : 0, scrollHorizontal ? 0 : -height * page, 0};
}

void PagedScrollView::setPage(int page, bool animated)
{
    if (!content) return;
    const Vec3 target = getPagePosition(page);
    // A jump without animation also ends a spring that is under way. `curPage` isn't touched here;
    // it changes in `tellPage` once the strip has got there.
    transActive = animated;
    if (!animated) return content->setLocalPosition(target);
    transPosTgt = content->parent() ? content->parent()->toWorld(target) : target;
    transPosStart = content->position();
    transTime = 0;
    transTimeMax = 0.25f;
    transVel = dragVel; // a flick goes over into the spring
    dragVel = Vec3(0);
}

// Quick clicks all count: they go on from the page that the strip is still on its way to.
int PagedScrollView::pageAhead() const { return transActive ? getPageForPosition(transPosTgt) : curPage; }

void PagedScrollView::nextPage(bool animated)
{
    if (pageAhead() < maxPages - 1) setPage(pageAhead() + 1, animated);
}

void PagedScrollView::prevPage(bool animated)
{
    if (pageAhead() > 0) setPage(pageAhead() - 1, animated);
}

void PagedScrollView::update()
{
    if (!content) return;
    if (transActive) {
        transit(Time::unscaledDelta());
        // A drag or a page turn makes the wait for the next automatic turn begin again.
        timeNow = 0;
    } else if (!dragging && autoTime > 0) {
        advance();
    } else {
        timeNow = 0;
    }
    pageWidth = rect().width();
    tellPage();
}

// In short steps: the spring would fly apart in a long frame.
void PagedScrollView::transit(float time)
{
    // A frame of 1/30 s is done in two steps of 1/60 s. The 0.01 keeps a rounding error from
    // adding a step to a frame of just 1/60 s.
    const int steps = std::max(1, int(std::ceil(time * 60 - 0.01f)));
    for (int i = 0; i < steps && transActive; i++) updateTransition(time / steps);
}

void PagedScrollView::updateTimedTransition(float step)
{
    transTime += step;
    const float p = Anims::getPct(transTime, transTimeMax, Anims::Modes::EaseOut);
    content->setPosition(engine::blend(transPosStart, transPosTgt, p));
    transActive = transTime < transTimeMax;
}

void PagedScrollView::updateTransition(float step)
{
    const Vec3 position = content->position();
    // The damping has to be negative to brake. The speed is changed before the position, which
    // then already uses the new speed.
    transVel += ((transPosTgt - position) * springStiffness + transVel * springDamping) * step;
    content->setPosition(position + transVel * step);
    // Once the speed is low enough, the strip is put exactly on its goal.
    if (engine::length(transVel) >= springRestVel) return;
    content->setPosition(transPosTgt);
    transActive = false;
}

void PagedScrollView::advance()
{
    timeNow += Time::unscaledDelta();
    if (timeNow <= autoTime) return;
    timeNow = 0;
    // At either end one wait only turns the direction round, so that page stays for two waits.
    const bool isAtEnd = autoDir ? curPage >= maxPages - 1 : curPage <= 0;
    if (isAtEnd)
        autoDir = !autoDir;
    else
        setPage(curPage + (autoDir ? 1 : -1), true);
}

void PagedScrollView::tellPage()
{
    const int page = getPageForPosition(content->position());
    if (page != curPage) {
        curPage = page;
        if (pageDelegate) pageDelegate->pageUpdated(page);
    }
    // Compared apart from `curPage`, so the dots are put right even if their page was set
    // elsewhere.
    if (pageControl && pageControl->page != curPage) pageControl->setPage(curPage);
}

void PagedScrollView::describe(engine::Description& tell) const { tell("page", curPage); }
