// The path as it lies on the board: a ribbon with a stone on every square, golden where the king has been.
#pragma once
#include "core/helpers/BezierSpline.hpp"
#include "engine/draw/Graphics.hpp"
#include "presentation/motion/CanvasMesh.hpp"

namespace Pawnik {

class PathRibbon : public engine::Component {
public:
    engine::Ref<BezierSpline> spline;                                  // through the middles of the path's squares
    engine::Ref<CanvasMesh> emptyPathCanvasMesh, filledPathCanvasMesh; // the whole path, and what the king has walked
    std::vector<engine::Ref<engine::Image>> stones;                    // at least one for each square of the path
    engine::Color emptyColor, filledColor;                             // of the stones
    float width = 10;

    void lay(const std::vector<engine::Vec3>& squares); // a new path, not yet to be seen
    void fillUpTo(int square);                          // where the king stands
    void showAll();
    engine::Routine reveal(); // from the king to the star

private:
    int segments() const { return int(spline->getUniformPoints().size()) - 1; }
    int squares() const { return spline->CurveCount() + 1; }
    void GenerateCanvasMesh(CanvasMesh& canvasMesh, int numSegments) const;
};

// With room for so many stones.
PathRibbon& addPathRibbon(engine::SceneObject& parent, int stones);
engine::Image& addStarGlow(engine::SceneObject& parent, engine::Vec2 place); // the light behind its star

} // namespace Pawnik
