// Holds the marble that flies next and the one after it. A tap on it lets the two change places.
#pragma once
#include "engine/ui/Pointer.hpp"
#include "games/marble/board/MarbleColor.hpp"
#include <deque>
#include <optional>

class MarbleAudioModel;
class MarbleElement;

class Cannon : public engine::Component, public engine::ClickHandler {
public:
    using Vec3 = engine::Vec3;

    engine::Ref<MarbleElement> activeMarble, nextMarble; // none flies while the next one comes up
    engine::Ref<engine::Transform> nextMarbleSlot, face; // turn with it; the face recoils
    engine::Ref<MarbleAudioModel> audioModel;
    float nextMarbleScale = 0.4f;
    float shotSpeed = 100; // in the play area's units a second
    std::deque<NamedColor> hopperColorQueue;

    void Reset();
    void LoadMarbles();
    bool TryShootMarble(Vec3 target, float reloadTime); // in the play area's units
    void SwapMarbles();
    void OverrideColor(const std::vector<MarbleColor>& validColors);
    void pointerClicked(const engine::PointerEvent&) override { SwapMarbles(); }

    void describe(engine::Description& values) const override;

private:
    MarbleElement& GetNextMarbleInHopper(const std::optional<NamedColor>& currentColor);
    NamedColor pickColor(const NamedColor& fromHopper, const std::optional<NamedColor>& currentColor) const;
    void LoadNextMarble(float shotDelay, const NamedColor& currentColor);
    void putNext(MarbleElement& marble);
    void recycleMarbles();
    Vec3 slotPlace() const;
};
