/*
 * Builds a flat strip once, at the start, from three rows of corners, so colour and crust have to
 * be set before.
 */
#include "games/golf/landscape/GolfTerrainSimple.hpp"
#include "engine/draw/Graphics.hpp"

void GolfTerrainSimple::started()
{
    // A crustDepth of 0.05 puts the middle row at 0.45.
    const float top = 0.5f, crust = top - crustDepth;
    object().need<engine::MeshRenderer>().mesh = {
        .vertices =
            {{-0.5f, top, 0}, {0.5f, top, 0}, {-0.5f, crust, 0}, {0.5f, crust, 0}, {-0.5f, -0.5f, 0}, {0.5f, -0.5f, 0}},
        .colors = std::vector<engine::Color>(6, vertColor),
        .uvs = {{0, 1}, {1, 1}, {0, uvCrust}, {1, uvCrust}, {0, 0}, {1, 0}},
        .triangles = {0, 1, 2, 2, 1, 3, 2, 3, 4, 4, 3, 5}};
}
