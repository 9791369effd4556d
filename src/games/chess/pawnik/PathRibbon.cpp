/*
 * Draws a path as two strips of mesh along one spline, the whole and the walked part, with stones
 * on its squares. lay() has to come first: it sets the spline, from which segments() and squares()
 * are computed, and hides what was drawn. Then reveal() or showAll() brings up the whole path, and
 * fillUpTo() marks how far the king has come. The two builders at the end make the objects with
 * their colours and pictures.
 */
#include "games/chess/pawnik/PathRibbon.hpp"
#include "engine/scene/SceneObject.hpp"
#include "presentation/kit/ScreenKit.hpp"
#include "presentation/motion/AnimAutoBase.hpp"
#include "presentation/motion/Anims.hpp"

using engine::Vec3;
using engine::operator""_rgb;

namespace Pawnik {

void PathRibbon::lay(const std::vector<Vec3>& squares)
{
    const int last = int(squares.size()) - 1;
    spline->Reset();
    // Sampling is held back until the points are final, so it isn't repeated for each of them.
    spline->pauseResampling();
    spline->SetControlPoint(0, squares.front());
    spline->SetControlPoint(3, squares.back());
    for (int i = 1; i <= last; i++) {
        spline->AddCurve();
        // Every third control point is a square: three squares lie at 0, 3 and 6, and the point at
        // 9 is deleted below.
        spline->SetControlPoint(3 * i, squares[std::size_t(i)]);
    }
    spline->DeleteSegment(3 * last + 3); // the spare one that the last curve has brought
    spline->resampleCurve();

    emptyPathCanvasMesh->Clear();
    filledPathCanvasMesh->Clear();
    for (std::size_t i = 0; i < stones.size(); i++) {
        stones[i]->object().setActive(false);
        stones[i]->color = i ? emptyColor : filledColor;
        if (i < squares.size()) stones[i]->transform().setLocalPosition(squares[i]);
    }
}

void PathRibbon::GenerateCanvasMesh(CanvasMesh& canvasMesh, int numSegments) const
{
    // numSegments may not exceed segments(), as the loop reads the point after each segment.
    const std::vector<Vec3>& points = spline->getUniformPoints();
    const float whole = spline->getSampledLength();
    float walked = 0;
    Vec3 direction = spline->GetDirection(0);
    canvasMesh.setSegments(std::size_t(numSegments));
    for (std::size_t i = 0; i < std::size_t(numSegments); i++) {
        walked += engine::length(points[i + 1] - points[i]);
        // Each segment ends in the direction the next one starts with, so the strip has no gaps at
        // its bends.
        const Vec3 next = spline->GetDirection(walked / whole);
        canvasMesh.setSegment(i, {points[i], direction, width}, {points[i + 1], next, width});
        canvasMesh.mesh.uvs[4 * i + 1].x = canvasMesh.mesh.uvs[4 * i + 2].x = 1; // a ribbon shows both of its edges
        direction = next;
    }
}

void PathRibbon::fillUpTo(int square)
{
    // Needs two squares or more. With 5 squares and 80 segments, square 2 fills 40.
    const float part = float(square) / float(squares() - 1);
    GenerateCanvasMesh(*filledPathCanvasMesh, engine::roundedInt(part * float(segments())));
    for (int i = 0; i < squares(); i++) stones[std::size_t(i)]->color = i <= square ? filledColor : emptyColor;
}

void PathRibbon::showAll()
{
    GenerateCanvasMesh(*emptyPathCanvasMesh, segments());
    for (int i = 0; i < squares(); i++) stones[std::size_t(i)]->object().setActive(true);
}

engine::Routine PathRibbon::reveal()
{
    constexpr int segmentsPerFrame = 2;
    constexpr float popTime = 0.26f;
    for (int shown = segmentsPerFrame, square = 0; shown <= segments(); shown += segmentsPerFrame) {
        GenerateCanvasMesh(*emptyPathCanvasMesh, shown);
        // Compares square / (squares() - 1) with shown / segments() without a division: of 5
        // squares on 40 segments, number 1 pops up at 10. As shown stays within segments(), the
        // index doesn't pass the last square.
        for (; square * segments() <= shown * (squares() - 1); square++) {
            engine::Image& stone = *stones[std::size_t(square)];
            stone.object().setActive(true);
            start(Anims::scale(stone.transform(), 0.6f, 1, popTime, 0, Anims::Modes::Spring));
        }
        co_await engine::frame();
    }
}

PathRibbon& addPathRibbon(engine::SceneObject& parent, int stones)
{
    constexpr float stoneSize = 46;
    auto& ribbon = addLayer(parent, "Path").add<PathRibbon>();
    ribbon.spline = ribbon.object().add<BezierSpline>();
    // Both colours are set before the strips are made with them; later changes reach the stones,
    // but not the strips.
    ribbon.emptyColor = 0xEEF1FF_rgb;
    ribbon.filledColor = 0xFFC22E_rgb;
    const auto addStrip = [&](const char* name, engine::Color color) {
        auto& strip = addLayer(ribbon.object(), name).add<CanvasMesh>();
        strip.texture = engine::Sprite::find("pawnik/path");
        strip.color = color;
        strip.takesHits = false;
        return engine::Ref(strip);
    };
    ribbon.emptyPathCanvasMesh = addStrip("Whole", ribbon.emptyColor);
    ribbon.filledPathCanvasMesh = addStrip("Walked", ribbon.filledColor);
    for (int i = 0; i < stones; i++)
        ribbon.stones.emplace_back(addPicture(ribbon.object(), "pawnik/stone", {0, 0, stoneSize}));
    return ribbon;
}

engine::Image& addStarGlow(engine::SceneObject& parent, engine::Vec2 place)
{
    constexpr engine::Color color = 0xFFF6C2_rgb;
    engine::Image& glow = addPicture(parent, "fx-disc", {place.x, place.y, 80, 80}, color);
    auto& breath = glow.object().add<AnimAutoColorGradient>();
    breath.graphics = {glow};
    // Only the alpha differs between the two ends, so the glow breathes without changing its hue.
    breath.gradient = engine::Gradient{{{0, color.withAlpha(0.5f)}, {1, color.withAlpha(0.8f)}}};
    breath.animPeriod = 1;
    return glow;
}

} // namespace Pawnik
