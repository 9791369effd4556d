// A score guide on one page: a row for everything that earns points.
#pragma once
#include "frame/help/HowToPlay.hpp"

struct ScoreRow {
    std::string_view picture; // a piece, or an icon of the kit
    std::string what, points;
    engine::Color tint = {}; // of a piece that is drawn in white
};

HelpPages scoreTable(const Look& look, std::vector<ScoreRow> rows); // at most eight; across a wide screen ten
std::string points(std::initializer_list<float> values);            // "500, 1,000"

// A piece in its colour, with the shine that belongs over tinted ones.
engine::Image& addPiece(engine::SceneObject& parent, std::string_view picture, const Place& place,
                        engine::Color tint = {}, float corners = 1);
