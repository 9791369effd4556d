// Cells as they are drawn on the board, in the tray and on the help pages.
#pragma once
#include "presentation/kit/ScreenKit.hpp"

inline constexpr engine::Color openCellColor = engine::operator""_rgb(0x141F3B);

engine::Image& addBlockCell(engine::SceneObject& parent, const Place& place, engine::Color color);
// A bonus: its picture, and its points on the plate below.
engine::Label& addBonusFace(engine::SceneObject& parent, std::string_view picture, const std::string& points,
                            const Place& place, engine::Color color);
