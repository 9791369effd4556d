#include "app/gallery/Page.hpp"
#include "engine/base/Description.hpp"
#include "engine/scene/Screen.hpp"
#include "engine/scene/Time.hpp"
#include <algorithm>

namespace gallery {

namespace {

constexpr float captionHeight = 30, gap = 18;
constexpr float shadow = 6; // a panel's picture reaches so far beyond what is seen of it, and twice as far down

} // namespace

float Scroller::end() const { return std::max(0.f, content->height() - engine::Screen::height()); }

void Scroller::scrollTo(float position)
{
    at = position;
    speed = 0;
    place();
}

void Scroller::dragged(const engine::PointerEvent& event)
{
    const bool isBeyond = at < 0 || at > end();
    const float way = event.delta.y * (isBeyond ? 0.4f : 1);
    at += way;
    draggedNow += way;
    isHeld = true;
    place();
}
void Scroller::dragEnded(const engine::PointerEvent&) { isHeld = false; }

void Scroller::update()
{
    const float step = engine::Time::unscaledDelta();
    if (step <= 0) return;
    if (isHeld) {
        speed = engine::blend(speed, draggedNow / step, std::min(1.f, step * 20));
        draggedNow = 0;
        return;
    }
    const float before = at, nearest = std::clamp(at, 0.f, end());
    if (at != nearest)
        at = engine::smoothDamp(at, nearest, speed, 0.12f, step);
    else if (std::abs(speed) > 5) {
        at += speed * step;
        speed *= std::exp(-3 * step);
    } else
        speed = 0;
    if (std::abs(at - nearest) < 0.1f && at != nearest) at = nearest;
    if (at != before) place();
}

void Scroller::place()
{
    content->setAnchoredPosition({0, at});
    const float margin = 40; // shadows and sparks
    for (const Card& card : cards)
        card.object->setActive(card.bottom > at - margin && card.top < at + engine::Screen::height() + margin);
}

void Scroller::describe(engine::Description& description) const { description("position", at); }

Page::Page(engine::SceneObject& parent, const Look& look) : look(look)
{
    engine::SceneObject& view = addLayer(parent, "Page");
    view.add<engine::Image>().color.a = 0; // takes the drags
    scroller = view.add<Scroller>();
    engine::SceneObject& content = view.add("Content");
    content.rect().setAnchors({0, 1}, {1, 1});
    content.rect().setPivot({.5f, 1});
    content.rect().setOffsets({0, 0}, {0, 0});
    scroller->content = content.rect();
}

engine::SceneObject& Page::addSpace(const std::string& name, float height)
{
    engine::SceneObject& content = scroller->content->object();
    engine::SceneObject& space = addBox(content, name, {0, -bottom - height / 2, width, height, From::Top});
    scroller->cards.push_back({space, bottom, bottom + height});
    bottom += height + gap;
    content.rect().setHeight(bottom);
    return space;
}

engine::SceneObject& Page::addCard(const std::string& caption, float height)
{
    engine::SceneObject& space = addSpace(caption, height + captionHeight);
    engine::Label& title =
        addText(space, caption, {16, -captionHeight / 2, 300, 0, From::TopLeft},
                {.size = Type::caption, .color = look.theme.secondText, .align = engine::Label::Align::Left});
    std::transform(title.text.begin(), title.text.end(), title.text.begin(), ::toupper);
    title.letterSpacing = 0.08f;
    engine::SceneObject& card = addBox(space, "Card", {0, height / 2, width, height, From::Bottom});
    addPicture(card, look.theme.panel, {0, -shadow / 2, width + 2 * shadow, height + 3 * shadow});
    return card;
}

} // namespace gallery
