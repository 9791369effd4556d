// Marks a square that the chosen man can reach: a check, a plain move, and whether somebody would strike him there.
#pragma once
#include "engine/draw/Graphics.hpp"

class ValidMoveFxView : public engine::Component {
public:
    engine::Ref<engine::Image> RingImage, ArrowImage; // the arrow's parent is turned
    engine::Color DefaultColor, CaptureColor, WarningColor;

    void SetAsWarningFrom(engine::Vec3 worldPos);
    void SetAsCapture() { RingImage->color = CaptureColor; }
    void Reset();
    void popUp(float delay);

private:
    engine::RoutineHandle popping;
};
