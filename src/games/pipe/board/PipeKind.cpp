/*
 * Answers where water may enter a piece, where it leaves and which cell comes next, from a small
 * table of pipe runs and the order of the types. Nothing is stored, so following the water means
 * asking for the exit, then the neighbour, then whether that one can be entered.
 */
#include "games/pipe/board/PipeKind.hpp"
#include <algorithm>
#include <array>

using PipeKind::ShapeType;
using PipeKind::Side;

namespace {

// In the order of ShapeType, since codeOf and typeOf convert by position.
constexpr std::array<std::string_view, PipeKind::typeCount> codes{"-",  "|",  "+",  "TL", "TR", "BL", "BR", "ST",
                                                                  "SR", "SB", "SL", "ET", "ER", "EB", "EL", "X"};

// The runs of pipe in a piece, each from side to side. START and END have one end only.
struct Run {
    Side one, other;
};
std::array<Run, 2> runsOf(ShapeType type)
{
    using enum Anims::SlideDir;
    constexpr Run level{Left, Right}, upright{Top, Bottom}, none{None, None};
    constexpr Run first[] = {level, upright, level, {Top, Left}, {Top, Right}, {Bottom, Left}, {Bottom, Right}};
    // Only the first seven types have runs, so their order must match the enum; the rest get ends
    // of None.
    const bool isOpen = std::size_t(type) < std::size(first);
    return {isOpen ? first[std::size_t(type)] : none, type == ShapeType::Cross ? upright : none};
}

} // namespace

std::string_view PipeKind::codeOf(ShapeType type) { return codes[std::size_t(type)]; }

std::optional<ShapeType> PipeKind::typeOf(std::string_view code)
{
    const auto found = std::find(codes.begin(), codes.end(), code);
    return found == codes.end() ? std::nullopt : std::optional(ShapeType(found - codes.begin()));
}

Side PipeKind::namedSide(ShapeType type)
{
    // In the order T, R, B, L of the START and END types.
    constexpr Side sides[] = {Side::Top, Side::Right, Side::Bottom, Side::Left};
    if (isStart(type)) return sides[int(type) - int(ShapeType::StartT)];
    return isEnd(type) ? sides[int(type) - int(ShapeType::EndT)] : Side::None;
}

bool PipeKind::canEnter(ShapeType type, Side fromDir)
{
    if (isStart(type)) return fromDir == Side::None;
    // Decided before the runs, whose unused ends are None and would match.
    if (fromDir == Side::None) return type == ShapeType::Cross;
    if (isEnd(type)) return fromDir == namedSide(type);
    return std::ranges::any_of(runsOf(type), [=](Run run) { return fromDir == run.one || fromDir == run.other; });
}

Side PipeKind::exitOf(ShapeType type, Side fromDir)
{
    if (isStart(type)) return namedSide(type);
    const auto runs = runsOf(type);
    for (const Run run : runs) {
        if (fromDir == Side::None) break;
        // An elbow TL entered from Top gives Left, and from Left gives Top.
        if (fromDir == run.one) return run.other;
        if (fromDir == run.other) return run.one;
    }
    // Reached by a cross without a side, and by END, which yields None.
    return type == ShapeType::Cross ? Side::Bottom : runs[0].one;
}

GridPosition PipeKind::neighbour(GridPosition cell, Side side)
{
    const engine::Vec3 way = Anims::toVector(side);
    // Rows grow downwards, so a step with y of 1 lowers the row by one.
    return {cell.col + int(way.x), cell.row - int(way.y)};
}
