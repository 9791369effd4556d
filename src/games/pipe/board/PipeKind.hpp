// Which kinds of pieces there are, which sides they join and what they can bring: the rules, without a picture.
#pragma once
#include "core/helpers/GridPosition.hpp"
#include "presentation/motion/Anims.hpp"
#include <optional>
#include <string_view>

namespace PipeKind {

using Side = Anims::SlideDir; // Left, Right, Top, Bottom; None: where the water springs

// START is named after the side where the water leaves, END after the one where it must arrive.
enum class ShapeType {
    Horizontal,
    Vertical,
    Cross,
    CornerTL,
    CornerTR,
    CornerBL,
    CornerBR,
    StartT,
    StartR,
    StartB,
    StartL,
    EndT,
    EndR,
    EndB,
    EndL,
    Block
};
constexpr int typeCount = 16;
enum class ShapePowerup { None, Freeze, BonusTime, BonusScore, Teleport };

// As boards are written: "-", "|", "+", elbows "TL", START "ST", END "ET" ...
std::string_view codeOf(ShapeType type);
std::optional<ShapeType> typeOf(std::string_view code);

inline bool isStart(ShapeType type) { return type >= ShapeType::StartT && type <= ShapeType::StartL; }
inline bool isEnd(ShapeType type) { return type >= ShapeType::EndT && type <= ShapeType::EndL; }
Side namedSide(ShapeType type); // of START, END

bool canEnter(ShapeType type, Side fromDir);
Side exitOf(ShapeType type, Side fromDir); // for a side that it may be entered from
GridPosition neighbour(GridPosition cell, Side side);

} // namespace PipeKind
