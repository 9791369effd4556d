// What the board is drawn with, for the game and for its help pages.
#pragma once
#include "games/backgammon/board/Checker.hpp"
#include "presentation/kit/ScreenKit.hpp"

namespace BackgammonParts {
using engine::operator""_rgb;

inline constexpr engine::Color felt = 0x2A6A5C_rgb, feltDeep = 0x1E5348_rgb;
inline constexpr engine::Color glow = 0xFFE070_rgb, glowOfComputer = 0xFF7F63_rgb;

engine::Color pointColor(int index); // the player's way round
// Place: the middle of the stack that stands on it, in units of a stack 42 x 158.
engine::Image& addPoint(engine::SceneObject& stack, engine::Color color);
engine::Image& addWell(engine::SceneObject& stack, engine::Color color); // light over a point
engine::SceneObject& addMoveChip(engine::SceneObject& parent, bool isWide, const Place& place);
engine::Image& addCheckerPicture(engine::SceneObject& parent, Checker::Team team, engine::Vec2 place, float size = 44);
const engine::Sprite* dieFace(Checker::Team team, int value);
engine::SceneObject& addLock(engine::SceneObject& die);                                             // on a blocked one
void addSparks(engine::SceneObject& parent, engine::Vec2 place, float radius, engine::Color color); // that stand still

} // namespace BackgammonParts
