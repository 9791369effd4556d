// A man of the chess titles. His kind chooses pictures, his side chooses colours. Where he hops or shakes, only his
// face moves; so whatever is asked of him counts from the square he stands on.
#pragma once
#include "core/signals/SignalListenerComponent.hpp"
#include "engine/draw/Graphics.hpp"
#include "games/chess/board/ChessPieceSignals.hpp"
#include <array>

enum class ChessPieceEnum : int { None = -1, Pawn, Knight, Bishop, Rook, Queen, King, Goal };
enum class ChessTeamEnum : int { Player, Computer };

constexpr ChessTeamEnum otherTeam(ChessTeamEnum team)
{
    return team == ChessTeamEnum::Player ? ChessTeamEnum::Computer : ChessTeamEnum::Player;
}
const char* nameOf(ChessPieceEnum type);
// As boards are written in texts: "PNBRQK" for the player, "pnbrqk" for the computer, "G" for the goal.
char letterOf(const ChessPiece& piece);

class ChessPiece : public SignalListenerComponent {
public:
    using Pictures = std::array<const engine::Sprite*, 7>; // by kind, from the pawn to the goal

    Pictures Icons{}, Strokes{}, Glows{}, Shadows{};
    engine::Ref<engine::Image> Icon, Stroke, Glow, Shadow;
    engine::Ref<engine::Image> CheckFx, CheckIsPossibleFx; // of a king
    engine::Color playerIconColor, playerStrokeColor, computerIconColor, computerStrokeColor, glowColor;
    engine::Ref<engine::CanvasGroup> canvasGroup;
    engine::Ref<engine::Transform> face; // holds the pictures; turns and grows about its foot

    GridPosition gridPosition; // written by the board
    int Value = 0;             // what he is worth in a trade

    ChessPieceEnum Type() const { return type; }
    ChessTeamEnum Team() const { return team; }
    void SetType(ChessPieceEnum newType);
    void SetTeam(ChessTeamEnum newTeam);
    void SetGlow(bool enabled);
    void SetCheckFx(bool enabled);
    void SetCheckIsPossibleFx(bool enabled);
    void Reset();

    // How he moves. The latest movement ends the one before it.
    void popUp(float delay); // appears
    void shake();            // a refusal
    void hop(float height, std::function<void()> landed);
    engine::Routine MoveUpAndDown(float height, float delay = 0); // the hop itself, for routines that wait for it
    engine::Routine FadeInCanvasGroup(float duration, float targetAlpha); // evenly, from what he is
    engine::Routine FadeOutCanvasGroup(float duration);
    void leaveBoard(float rise); // taken: he rises, fades and switches himself off
    engine::Vec2 offset() const { return face->localPosition() - rest; } // of his face, while he moves
    void settle();                                                       // stops, and stands at rest

    void OnChessPieceSelected(const engine::Ref<ChessPiece>& piece, const engine::Ref<ChessPiece>& wasSelected);
    ListenTo<ChessPieceSignals::ChessPieceSelectedSignal, &ChessPiece::OnChessPieceSelected> selected{this};

    void describe(engine::Description& values) const override;

protected:
    void created() override;
    void enabled() override { settle(); }

private:
    void move(engine::Routine motion);
    engine::Routine lift();
    engine::Routine hopThen(float height, std::function<void()> landed);
    void pose(float height, float sideways = 0);

    ChessPieceEnum type = ChessPieceEnum::None;
    ChessTeamEnum team = ChessTeamEnum::Player;
    engine::Vec3 rest{0}; // of the face
    engine::RoutineHandle motion;
};
