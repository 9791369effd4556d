// Points from one man to another. Unturned it points up.
#pragma once
#include "engine/base/Math.hpp"
#include "engine/scene/Component.hpp"

class ChessPiece;

// Degrees about the screen's axis that turn what points up towards another place.
float turnTowards(engine::Vec3 from, engine::Vec3 to);

class ChessMoveIndicatorArrow : public engine::Component {
public:
    void Initialize(const ChessPiece& fromChessPiece, const ChessPiece& toChessPiece);
};
