/*
 * Sets a man's looks and runs his movements. Hops, lifts and shakes end in pose(), which shifts
 * only the face from the rest place noted at creation, so the man's own position stays untouched.
 * move() settles him before it starts the next routine and keeps its handle, so a new movement
 * cuts off the last one. Leaving the board is different: it moves the man himself, runs outside
 * that handle and ends by switching him off.
 */
#include "games/chess/board/ChessPiece.hpp"
#include "engine/base/Description.hpp"
#include "engine/scene/SceneObject.hpp"
#include "presentation/motion/Anims.hpp"
#include <cmath>

using engine::Ref;
using engine::Routine;
using engine::Vec3;
using Modes = Anims::Modes;

namespace {

constexpr float liftTime = 0.16f, liftHeight = 3;
constexpr float fadeTime = 0.49f, riseTime = 0.5f; // invisible before he is switched off
constexpr float shadowOfHop = 0.35f;

// Both tables follow the order of ChessPieceEnum from Pawn on; a new kind needs an entry in each,
// and in the letters and pictures too.
constexpr const char* names[] = {"Pawn", "Knight", "Bishop", "Rook", "Queen", "King", "Goal"};
constexpr int values[] = {1, 3, 3, 5, 9, 10, 0};

} // namespace

const char* nameOf(ChessPieceEnum type) { return type == ChessPieceEnum::None ? "None" : names[int(type)]; }

char letterOf(const ChessPiece& piece)
{
    if (piece.Type() == ChessPieceEnum::None) return '?';
    return (piece.Team() == ChessTeamEnum::Player ? "PNBRQKG" : "pnbrqkg")[int(piece.Type())];
}

// ---- looks

void ChessPiece::SetType(ChessPieceEnum newType)
{
    type = newType;
    // Needs a real kind: None is -1, which as an index lies far beyond the arrays.
    const auto kind = std::size_t(type);
    Value = values[kind];
    Icon->sprite = Icons[kind];
    Stroke->sprite = Strokes[kind];
    Shadow->sprite = Shadows[kind];
    for (const auto& glow : {Glow, CheckFx, CheckIsPossibleFx}) glow->sprite = Glows[kind];
}

void ChessPiece::SetTeam(ChessTeamEnum newTeam)
{
    team = newTeam;
    const bool isPlayer = team == ChessTeamEnum::Player;
    Glow->color = glowColor;
    Icon->color = isPlayer ? playerIconColor : computerIconColor;
    Stroke->color = isPlayer ? playerStrokeColor : computerStrokeColor;
}

void ChessPiece::SetGlow(bool enabled) { Glow->object().setActive(enabled); }
void ChessPiece::SetCheckFx(bool enabled) { CheckFx->object().setActive(enabled); }
void ChessPiece::SetCheckIsPossibleFx(bool enabled) { CheckIsPossibleFx->object().setActive(enabled); }

void ChessPiece::Reset()
{
    SetGlow(false);
    SetCheckFx(false);
    SetCheckIsPossibleFx(false);
    // leaveBoard() fades a taken man to 0, so he would be invisible when he is used again.
    canvasGroup->alpha = 1;
}

void ChessPiece::OnChessPieceSelected(const Ref<ChessPiece>& piece, const Ref<ChessPiece>&)
{
    // Each listening man compares himself with the chosen one, so the man chosen before puts out
    // his own glow.
    const bool isChosen = piece == Ref(this);
    SetGlow(isChosen);
    if (isChosen) move(lift());
}

void ChessPiece::describe(engine::Description& told) const
{
    told("type", nameOf(type));
    told("team", team == ChessTeamEnum::Player ? "Player" : "Computer");
    told("cell", std::to_string(gridPosition.col) + "," + std::to_string(gridPosition.row));
}

// ---- movements

void ChessPiece::created() { rest = face->localPosition(); }

void ChessPiece::move(Routine next)
{
    settle();
    motion = start(std::move(next));
}

void ChessPiece::settle()
{
    // Stop first, or the old routine could shift the face again after it was put to rest. The
    // scale is restored too because popUp() may be cut short half grown.
    motion.stop();
    pose(0);
    face->setLocalScale(1);
}

void ChessPiece::pose(float height, float sideways)
{
    face->setLocalPosition(rest + Vec3(sideways, height, 0));
    Shadow->color.a = height > 1 ? shadowOfHop : 0; // else his own shadow will do
}

Routine ChessPiece::lift()
{
    co_await Anims::interp(liftTime, 0, Modes::Linear,
                           [this](float p) { pose(liftHeight * std::sin(p * engine::pi)); });
    pose(0);
}

void ChessPiece::popUp(float delay)
{
    constexpr float time = 0.26f;
    move(Anims::scale(face, 0, 1, time, delay, Modes::Spring));
}

void ChessPiece::shake()
{
    constexpr float width = 5, time = 0.24f, times = 3;
    // Three full swings of 0.08 s each, the first reaching 5 to the side at p = 1/12. The last
    // step sets exactly 0, as the computed sine would leave a tiny remainder.
    move(Anims::interp(time, 0, Modes::Linear,
                       [this](float p) { pose(0, p < 1 ? width * std::sin(p * times * 2 * engine::pi) : 0); }));
}

Routine ChessPiece::MoveUpAndDown(float height, float delay)
{
    constexpr float upTime = 0.2f, restTime = 0.1f, downTime = 0.05f;
    if (delay > 0) co_await engine::seconds(delay);
    const auto step = [this, height](float p) { pose(height * p); };
    const auto back = [this, height](float p) { pose(height * (1 - p)); };
    co_await Anims::interp(upTime, 0, Modes::EaseOut, step);
    co_await engine::seconds(restTime);
    co_await Anims::interp(downTime, 0, Modes::EaseIn, back);
}

void ChessPiece::hop(float height, std::function<void()> landed) { move(hopThen(height, std::move(landed))); }

Routine ChessPiece::hopThen(float height, std::function<void()> landed)
{
    co_await MoveUpAndDown(height);
    // Reached only if the hop runs to its end; a later move() or settle() drops the call. The
    // function must not be empty.
    landed();
}

Routine ChessPiece::FadeInCanvasGroup(float duration, float targetAlpha)
{
    // The starting alpha is read when the routine is made, not when it first runs.
    const auto step = [group = canvasGroup, from = canvasGroup->alpha, targetAlpha](float p) {
        group->alpha = engine::blend(from, targetAlpha, p);
    };
    return Anims::interp(duration, 0, Modes::Linear, step);
}

Routine ChessPiece::FadeOutCanvasGroup(float duration) { return FadeInCanvasGroup(duration, 0); }

void ChessPiece::leaveBoard(float height)
{
    settle();
    // Neither routine is kept in motion, so a later settle() doesn't stop them.
    start(FadeOutCanvasGroup(fadeTime));
    const Vec3 place = transform().position();
    start(Anims::move(transform(), place, place + Vec3(0, height, 0), riseTime, 0, Modes::Linear,
                      [self = Ref(this)] { self->object().setActive(false); }));
}
