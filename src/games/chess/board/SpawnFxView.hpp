// Fills a man who is not yet awake from the foot up, the fuller the nearer he is to waking.
#pragma once
#include "engine/draw/Graphics.hpp"

class ChessPiece;

class SpawnFxView : public engine::Component {
public:
    engine::Ref<engine::RectTransform> MaskTransform;
    engine::Ref<engine::Image> Icon, Stroke;
    engine::Ref<ChessPiece> Piece; // whom it follows

    void AttachTo(ChessPiece& piece);
    void Reset();
    void SetProgress(float value);
    void FillTo(float value, float time); // shows it coming

    void describe(engine::Description& values) const override;

protected:
    void late() override;

private:
    void standBy(const ChessPiece& piece);
    void show(float value);

    float progress = 0;
    engine::RoutineHandle filling;
};
