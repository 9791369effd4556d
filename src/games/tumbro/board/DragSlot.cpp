/*
 * Searches the slots that are switched on for the best match of a rectangle, either where it lies
 * or moved along an offset.
 */
#include "games/tumbro/board/DragSlot.hpp"
#include "core/helpers/Tools.hpp"
#include "engine/base/Log.hpp"

using namespace engine;

void DragSlot::debugSlots(const std::string& prefix)
{
    std::string text = fmt::format("{} Slots[{}] ", prefix, allSlots->size());
    for (std::size_t i = 0; i < allSlots->size(); i++)
        text += fmt::format(", slot {} = {}", i, (*allSlots)[i] ? "ok" : "null");
    Log::debug("{}", text);
}

DragSlot* DragSlot::FindSlot(const RectTransform& xform, Vec3 offset, const DragSlot* skip)
{
    DragSlot* found = nullptr;
    float best = 0;
    const float square = dot(offset, offset);
    for (const auto& each : *allSlots) {
        if (!each || each == skip) continue;
        Rect moved = xform.worldRect();
        float way = 0;
        if (square > 0) {
            // How far along the offset the slot's centre lies, as a share of its length: with
            // offset (10, 0), a slot 25 to the right gives 2.5. At zero or less it is beside or
            // behind, and is passed over.
            way = dot(offset, each->transform().position() - xform.position()) / square;
            if (way <= 0) continue;
            const Vec2 middle(xform.position() + offset * way);
            moved = {middle.x - moved.width / 2, middle.y - moved.height / 2, moved.width, moved.height};
        }
        const float apart = Tools::RectOverlap(each->rect().worldRect(), moved);
        const float rank = square > 0 ? way : apart;
        // The lowest rank wins; on a tie the earlier slot in the list stays.
        if (apart < 0 || (found && rank >= best)) continue;
        best = rank;
        found = each.get();
    }
    return found;
}
