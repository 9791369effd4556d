// Places that hold a dragged piece, and the nearest of them in a direction.
#pragma once
#include "engine/base/Math.hpp"
#include "engine/base/Static.hpp"
#include "engine/scene/Component.hpp"
#include <string>
#include <vector>

class DraggableShape;

class DragSlot : public engine::Component {
public:
    int slot = 0;
    engine::Ref<DraggableShape> HeldItem;

    bool isOpen() const { return !HeldItem; }
    static const std::vector<engine::Ref<DragSlot>>& AllSlots() { return *allSlots; } // those that are on
    static void debugSlots(const std::string& prefix);
    // The first one that the rectangle meets on its way along `offset`; without an offset the nearest that it touches.
    static DragSlot* FindSlot(const engine::RectTransform& xform, engine::Vec3 offset, const DragSlot* skip = nullptr);

protected:
    void enabled() override { allSlots->emplace_back(this); }
    void disabled() override
    {
        std::erase_if(*allSlots, [this](const auto& each) { return each == this; });
    }

private:
    static inline engine::Static<std::vector<engine::Ref<DragSlot>>> allSlots;
};

class ShapeSlot : public engine::Component {}; // marks an object of the scene
