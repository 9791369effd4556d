// Points from one man to another. Unturned it points up.
#pragma once
#include "engine/draw/Graphics.hpp"

class ChessPiece;

// Degrees about the screen's axis that turn what points up towards another place.
float turnTowards(engine::Vec3 from, engine::Vec3 to);

class ChessMoveIndicatorArrow : public engine::Component {
public:
    engine::Ref<engine::Image> ArrowImage;
    const engine::Sprite *FilledArrowSprite = nullptr, *OutlineArrowSprite = nullptr;

    void Reset() { ArrowImage->sprite = FilledArrowSprite; }
    void ShowAsOutline() { ArrowImage->sprite = OutlineArrowSprite; }
    void Initialize(const ChessPiece& fromChessPiece, const ChessPiece& toChessPiece);
};
