/*
 * Sizes and places UI rectangles in the layout phase, but only where something has changed. The
 * list of layouts is gathered anew when the scene's revision changes. In each run a layout's own
 * size, its parent's and those of its active children are mixed into one number, and arrange() is
 * called if that differs from the stored one.
 */
#include "engine/ui/Layout.hpp"
#include "engine/scene/Frame.hpp"
#include "engine/scene/Time.hpp"
#include "engine/scene/World.hpp"
#include <bit>

namespace engine {

static bool takesPart(const SceneObject& child)
{
    const auto* ignored = child.get<LayoutIgnored>();
    return child.isActive() && !(ignored && ignored->isEnabled());
}

std::vector<RectTransform*> LayoutGroup::members() const
{
    std::vector<RectTransform*> found;
    for (const auto& child : object().children())
        if (RectTransform* rect = child->asRect(); rect && takesPart(*child)) found.push_back(rect);
    return found;
}

Rect LayoutGroup::inside() const
{
    const Rect all = rect().rect();
    return {all.x + left, all.y + bottom, all.width - left - right, all.height - top - bottom};
}

static void putMiddle(RectTransform& rect, Vec2 middle)
{
    // A rectangle's position is that of its pivot, so the pivot's distance from the middle is
    // added. At size 100 by 40 with pivot (0, 0) it lands 50 left of and 20 below the middle.
    rect.setLocalPosition({middle + (rect.pivot() - Vec2(.5f)) * rect.rect().size(), rect.localPosition().z});
}

void HorizontalLayout::arrange()
{
    const auto all = members();
    // Without members, size() - 1 would wrap around to a huge number.
    float width = all.empty() ? 0 : spacing.x * float(all.size() - 1);
    for (const auto* rect : all) width += rect->width();
    const Rect room = inside();
    // Three members of 50 with spacing 10 take 170; in a room of 300 at align 0.5 they start 65
    // from its left. If they are too wide, the rest is negative and they stick out on both sides.
    float x = room.x + (room.width - width) * align;
    for (auto* rect : all) {
        putMiddle(*rect, {x + rect->width() / 2, room.center().y});
        x += rect->width() + spacing.x;
    }
}

void GridLayout::arrange()
{
    const Rect room = inside();
    const Vec2 pitch = cellSize + spacing;
    int index = 0;
    for (auto* rect : members()) {
        // At least one column, so nothing is divided by zero. With 3 columns index 4 is column 1,
        // row 1; y grows upwards, so rows are subtracted from the top.
        const int column = index % std::max(1, columns), row = index / std::max(1, columns);
        rect->setSize(cellSize);
        putMiddle(*rect, Vec2(room.x + cellSize.x / 2 + pitch.x * float(column),
                              room.yMax() - cellSize.y / 2 - pitch.y * float(row)));
        index++;
    }
}

void AspectFitter::arrange()
{
    const Vec2 room = RectTransform::parentRect(rect()).size();
    if (room.x <= 0 || room.y <= 0 || aspect <= 0) return;
    // In a room of 200 by 100 with aspect 1 the height decides and gives 100 by 100; with
    // `envelopes` the width does and gives 200 by 200.
    const bool takesWidth = (room.x / room.y < aspect) != envelopes;
    rect().setSize(takesWidth ? Vec2(room.x, room.x / aspect) : Vec2(room.y * aspect, room.y));
}

// Arranges what has changed, from the root down, since sizes flow that way.
class LayoutPhase {
public:
    static void run()
    {
        static auto& layouts = *new std::vector<Layout*>;
        static unsigned revision = 0;
        if (revision != sceneRevision()) {
            revision = sceneRevision();
            // The list holds plain pointers, so the revision has to change before one of these
            // layouts goes away.
            layouts.clear();
            const bool isOpening = Time::scene() == 0;
            for (const auto& root : rootObjects()) gather(*root, isOpening && !root->isActiveInScene(), layouts);
        }
        for (Layout* layout : layouts) {
            const std::uint64_t now = measure(*layout);
            if (now == layout->arranged) continue;
            layout->arrange();
            // Measured again because arrange() may itself change sizes; the number from before
            // would cause another round in the next frame.
            layout->arranged = measure(*layout);
        }
    }

private:
    // In a scene that isn't awake yet hidden panels are arranged too, since their `created` may read sizes.
    static void gather(const SceneObject& object, bool isNew, std::vector<Layout*>& into)
    {
        if (!object.isActive() && !isNew) return;
        for (const auto& part : object.parts())
            if (part->role() == Component::Role::Layout && part->isEnabled() && !part->isGone())
                into.push_back(static_cast<Layout*>(part.get()));
        for (const auto& child : object.children()) gather(*child, isNew, into);
    }

    static void mix(std::uint64_t& sum, float value)
    {
        sum = (sum ^ std::bit_cast<std::uint32_t>(value)) * 0x100000001b3;
    }
    static void mix(std::uint64_t& sum, const RectTransform& rect)
    {
        const Rect size = rect.rect();
        mix(sum, size.width), mix(sum, size.height);
    }
    // The order of the children counts, and their ids reveal one replaced by another of equal
    // size. Spacing, padding and alignment aren't included: after changing those, call arrange().
    static std::uint64_t measure(const Layout& layout)
    {
        std::uint64_t sum = 0xcbf29ce484222325;
        const RectTransform& rect = layout.rect();
        const Vec2 outer = RectTransform::parentRect(rect).size();
        mix(sum, rect), mix(sum, outer.x), mix(sum, outer.y);
        for (const auto& child : layout.object().children()) {
            const RectTransform* member = child->asRect();
            if (!member || !child->isActive()) continue;
            sum = (sum ^ child->id()) * 0x100000001b3;
            mix(sum, *member);
        }
        return sum;
    }
};

static const AtPhase arranges(Phase::Layout, LayoutPhase::run);

} // namespace engine
