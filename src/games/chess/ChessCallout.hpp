// A short text that rises over the board and fades: what the callouts of both titles share.
#pragma once
#include "core/signals/SignalListenerComponent.hpp"
#include "engine/draw/Graphics.hpp"

class ChessCallout : public SignalListenerComponent {
public:
    engine::Ref<engine::Label> FlavorLabel;
    engine::Ref<engine::CanvasGroup> CanvasGroup;
    std::vector<std::string> TextStrings;
    std::vector<engine::Color> TextColors;
    static constexpr float holdTime = 0.8f; // until it fades

protected:
    static constexpr float rise = 70;
    void created() override { CanvasGroup->alpha = 0; }
    void show(int which, engine::Vec3 from); // both are clamped to the lists
    engine::Color lighterColor() const;      // for what stands beside the text
};
