/*
 * Turns the fields of graphics into calls on a Painter. Image chooses between a plain, sliced or
 * tiled picture and, when partly filled, cuts it with half-planes given to keepWithin, which it
 * lifts again at the end. Sprites and meshes go to the painter nearly as they are, while a line is
 * first turned into marks in world units. The describe methods report the fields that tell one
 * component from another.
 */
#include "engine/draw/Graphics.hpp"
#include "engine/base/Description.hpp"
#include "engine/draw/Painter.hpp"
#include "engine/scene/SceneObject.hpp"
#include <algorithm>

namespace engine {

void CanvasGroup::describe(Description& description) const
{
    description("alpha", alpha);
    // The two switches are reported only when they are off, which isn't their default.
    if (!blocksInput) description("blocksInput", blocksInput);
    if (!isInteractable) description("isInteractable", isInteractable);
}

// ---- Image

void Image::setNativeSize()
{
    if (sprite) rect().setSize(sprite->size);
}

void Image::describe(Description& description) const
{
    if (sprite) description("sprite", sprite->name);
    if (fill != Fill::None) description("fillAmount", fillAmount);
}

namespace {

Rect fitInside(Rect area, Vec2 size)
{
    // Guards the divisions below. Otherwise the smaller ratio wins: a 50 x 50 picture in an area
    // of 200 x 100 is scaled by 2 and stands 50 from the left.
    if (size.x <= 0 || size.y <= 0) return area;
    const Vec2 fitted = size * std::min(area.width / size.x, area.height / size.y);
    const Vec2 low = area.center() - fitted / 2.f;
    return {low.x, low.y, fitted.x, fitted.y};
}

// The part of a radial fill between two angles, at most half a turn apart, around `center`. Angles are measured as if
// the area were a square, so that an eighth of a turn ends in its corner.
struct Wedge {
    Rect area;
    Vec2 center;

    // What lies counterclockwise of the ray at this angle.
    Vec3 leftOf(float angle) const
    {
        const float c = std::cos(radians(angle)), s = std::sin(radians(angle));
        // A plane {a, b, c} keeps the points where a * x + b * y >= c, so negating it keeps the
        // other side. Dividing by the area's size makes the ray at 45 degrees from a corner of a
        // 200 x 100 area run along its diagonal.
        const Vec2 normal(-s / area.width, c / area.height);
        return {normal, normal.x * center.x + normal.y * center.y};
    }
};

void paintRadial(Painter& painter, const Image& image, Rect area, float amount, const auto& paintAll)
{
    // Keeps the index within the four entries of the tables below.
    const int origin = image.fillOrigin & 3;
    constexpr Vec2 edges[] = {{.5f, 0}, {1, .5f}, {.5f, 1}, {0, .5f}}, corners[] = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
    float span = 360, inward = 0; // the whole range, and the direction of its middle
    Vec2 center(.5f);
    if (image.fill == Image::Fill::Radial90)
        span = 90, center = corners[origin], inward = 45 - 90 * float(origin);
    else if (image.fill == Image::Fill::Radial180)
        span = 180, center = edges[origin], inward = 90 + 90 * float(origin);
    else
        inward = 90 + 90 * float(origin);

    const Wedge wedge{area, area.min() + area.size() * center};
    const float filled = span * amount;
    // Angles grow counterclockwise, so a clockwise fill is laid back from the far end. A quarter
    // of Radial360 from the bottom covers 180 to 270 degrees clockwise, and -90 to 0 otherwise.
    const float first = image.fillsClockwise ? inward + span / 2 - filled : inward - span / 2;
    // Two half-planes can't bound more than half a turn, so the fill is painted in wedges of up to
    // 90 degrees: 225 becomes 90, 90 and 45.
    for (float done = 0; done < filled; done += 90) {
        const float from = first + done, to = first + std::min(done + 90, filled);
        const Vec3 planes[] = {wedge.leftOf(from), -wedge.leftOf(to)};
        painter.keepWithin(planes);
        paintAll();
    }
}

} // namespace

void Image::paint(Painter& painter)
{
    Rect area = rect().rect();
    // Also keeps the wedges from dividing by 0.
    if (area.width <= 0 || area.height <= 0) return;
    if (sprite && keepsAspect) area = fitInside(area, sprite->size);
    const bool hasBorders = sprite && (sprite->left > 0 || sprite->top > 0 || sprite->right > 0 || sprite->bottom > 0);
    const auto paintAll = [&, color = color * tint] {
        if (sprite && isTiled)
            painter.tiled(area, *sprite, color);
        else if (hasBorders)
            painter.sliced(area, *sprite, color, cornerScale);
        else
            painter.rect(area, sprite, color);
    };
    const float amount = clamp01(fillAmount);
    if (fill == Fill::None || amount >= 1) return paintAll();
    if (amount <= 0) return;

    const bool fromEnd = fillOrigin == 1;
    const float sign = fromEnd ? 1 : -1;
    if (fill == Fill::Horizontal) {
        // With x = 10, a width of 200 and an amount of .25, a fill from the left keeps x <= 60,
        // and one from the right x >= 160.
        const float edge = fromEnd ? area.xMax() - area.width * amount : area.x + area.width * amount;
        painter.keepWithin(std::array{Vec3{sign, 0, sign * edge}});
        paintAll();
    } else if (fill == Fill::Vertical) {
        const float edge = fromEnd ? area.yMax() - area.height * amount : area.y + area.height * amount;
        painter.keepWithin(std::array{Vec3{0, sign, sign * edge}});
        paintAll();
    } else
        paintRadial(painter, *this, area, amount, paintAll);
    // Lifts the limit, or it would cut what is painted next.
    painter.keepWithin({});
}

void MeshGraphic::paint(Painter& painter) { painter.mesh(mesh, texture, color); }

// ---- things of the world

Rect SpriteRenderer::bounds() const
{
    const Vec2 size = tileSize.x > 0 && tileSize.y > 0 ? tileSize : sprite ? sprite->size : Vec2(0);
    return {-size.x / 2, -size.y / 2, size.x, size.y};
}

void SpriteRenderer::paint(Painter& painter)
{
    if (!sprite) return;
    if (tileSize.x > 0 && tileSize.y > 0) return painter.tiled(bounds(), *sprite, color);
    // A flip swaps the ends of the picture on its axis: with flipX it runs from 1 to 0 across.
    const Vec2 from(flipX, flipY);
    painter.rect(bounds(), sprite, color, from, Vec2(1) - from);
}

void SpriteRenderer::describe(Description& description) const
{
    if (sprite) description("sprite", sprite->name);
}

void MeshRenderer::paint(Painter& painter) { painter.mesh(mesh, texture, color, tiling); }

void LineRenderer::paint(Painter& painter)
{
    // A single point would also make the division for t one by 0.
    if (points.size() < 2) return;
    marks.clear();
    for (std::size_t i = 0; i < points.size(); i++) {
        // Goes by the index and not by length: five points get 0, .25, .5, .75 and 1, however far
        // apart they are.
        const float t = float(i) / float(points.size() - 1);
        const Vec3 position = inWorld ? points[i] : Vec3(*painter.matrix * Vec4(points[i], 1));
        marks.push_back({position, blend(startWidth, endWidth, t), blend(startColor, endColor, t) * color});
    }
    painter.line(marks, texture);
}

} // namespace engine
