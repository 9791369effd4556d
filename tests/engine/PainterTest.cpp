/*
 * Checks the geometry that Painter collects, without drawing it. The tests paint into a painter
 * whose matrix is the identity, then ask pictureAt() which place of the picture covers a given
 * point, so they don't depend on how a shape is split into quads. Between paintings in one test,
 * clear() empties the painter, or older quads would answer first.
 */
#include "engine/draw/Painter.hpp"
#include "engine/draw/Camera.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/World.hpp"
#include <gmock/gmock.h>

using namespace engine;

namespace {

class PainterTest : public testing::Test {
protected:
    void SetUp() override { painter.matrix = &identity; }
    void TearDown() override { resetWorld(); }

    static SceneObject& canvas()
    {
        registerScene("canvas", [](Scene& scene) { scene.addRect("canvas").add<Canvas>(); });
        loadScene("canvas");
        // A step of no length brings the scene up before its canvas is looked for.
        step(0);
        return *findObject("canvas");
    }
    // Where in the picture a painted point lies; empty if nothing covers it.
    std::optional<Vec2> pictureAt(Vec2 point) const
    {
        // Four vertices make a quad, taken as the triangles 0-1-2 and 0-2-3. u and v are the
        // point's shares of the two sides that leave the first corner; it lies inside if neither
        // is negative and their sum is at most 1. The same shares then mix the picture
        // coordinates.
        for (std::size_t i = 0; i < painter.vertices.size(); i += 4)
            for (std::size_t k : {1, 2}) {
                const auto &a = painter.vertices[i], &b = painter.vertices[i + k], &c = painter.vertices[i + k + 1];
                const Vec2 ab = b.position - a.position, ac = c.position - a.position, ap = point - Vec2(a.position);
                // Twice the area of the triangle, with a sign for its direction. If it is zero,
                // the divisions below give no usable numbers, and the test for zero drops the
                // triangle.
                const float whole = ab.x * ac.y - ab.y * ac.x;
                const float u = (ap.x * ac.y - ap.y * ac.x) / whole, v = (ab.x * ap.y - ab.y * ap.x) / whole;
                if (whole != 0 && u >= 0 && v >= 0 && u + v <= 1) return a.uv + (b.uv - a.uv) * u + (c.uv - a.uv) * v;
            }
        return {};
    }
    void expectAt(Vec2 point, Vec2 picture) const
    {
        // A point that nothing covers becomes -1, which lies outside every picture and so fails
        // both checks.
        const Vec2 found = pictureAt(point).value_or(Vec2(-1));
        EXPECT_NEAR(found.x, picture.x, 1e-4) << "at " << point.x << ", " << point.y;
        EXPECT_NEAR(found.y, picture.y, 1e-4) << "at " << point.x << ", " << point.y;
    }

    Mat4 identity{1};
    Painter painter;
    Sprite sprite{.name = "test", .size = {40, 40}, .left = 10, .top = 10, .right = 10, .bottom = 10, .texture = 1};
};

TEST_F(PainterTest, BordersKeepTheirSizeAndShrinkOnlyWhereTheyDoNotFit)
{
    // Three by three parts, all from one picture, so a single run is enough for them.
    painter.sliced({0, 0, 200, 100}, sprite, {});
    EXPECT_EQ(painter.quadCount(), 9);
    EXPECT_EQ(painter.runs.size(), 1);
    // The borders stay 10 units wide, so 5 units from the edge are 5 of the picture's 40 pixels.
    // Vertically, the lower edge of the picture is at 1, which gives 35 / 40.
    expectAt({5, 5}, {5 / 40.f, 35 / 40.f}); // pictures count from the top
    expectAt({195, 95}, {35 / 40.f, 5 / 40.f});
    expectAt({100, 50}, {.5f, .5f});

    painter.clear();
    // Two borders of 10 don't fit into a width of 10, so both are halved. The height would have
    // room, but the borders shrink there as well, or the corners would be distorted: 2.5 units are
    // 5 pixels both ways.
    painter.sliced({0, 0, 10, 100}, sprite, {});
    expectAt({2.5f, 2.5f}, {5 / 40.f, 35 / 40.f}); // half as large, still round
}

TEST_F(PainterTest, AFillShowsItsPartOfThePicture)
{
    using Fill = Image::Fill;
    struct Case {
        Fill fill;
        int origin;
        bool isClockwise;
        float amount;
        std::string seen; // of eight points around the middle, clockwise from just after the top
    };
    // Half a horizontal fill from origin 0 covers the left side, the last four of the clockwise
    // points. A quarter of a full circle from the top covers the first two clockwise, or the last
    // two the other way round.
    const Case cases[] = {
        {Fill::Horizontal, 0, true, .5f, "....####"}, {Fill::Horizontal, 1, true, .5f, "####...."},
        {Fill::Vertical, 0, true, .5f, "..####.."},   {Fill::Vertical, 1, true, .5f, "##....##"},
        {Fill::Radial360, 2, true, .25f, "##......"}, {Fill::Radial360, 2, false, .25f, "......##"},
        {Fill::Radial360, 0, true, .75f, "##..####"}, {Fill::Radial360, 1, true, 1, "########"},
        {Fill::Radial360, 1, true, 0, "........"},    {Fill::Radial180, 0, true, .5f, "....####"},
        {Fill::Radial180, 0, false, .5f, "####...."}, {Fill::Radial180, 2, true, .5f, "####...."},
        {Fill::Radial90, 0, true, .5f, "#....###"},   {Fill::Radial90, 0, false, .5f, ".####..."},
        {Fill::Radial90, 2, true, .5f, ".####..."},
    };
    Image& image = canvas().add("image").add<Image>();
    image.rect().setSize({80, 40});
    image.sprite = &sprite;
    // One image serves all cases, so every setting has to be assigned anew each time.
    for (const Case& each : cases) {
        image.fill = each.fill, image.fillOrigin = each.origin, image.fillAmount = each.amount;
        image.fillsClockwise = each.isClockwise;
        painter.clear();
        image.paint(painter);
        std::string seen;
        for (int i = 0; i < 8; i++) {
            // Starting at 22.5 degrees puts the points between the axes and the diagonals, where
            // the edges of these fills lie. The offsets of 20 and 10 follow the shape of the 80 x
            // 40 image, so its diagonals count as 45 degrees.
            const float angle = radians(22.5f + 45 * float(i));
            seen += pictureAt({20 * std::sin(angle), 10 * std::cos(angle)}) ? '#' : '.';
        }
        EXPECT_EQ(seen, each.seen) << "fill " << int(each.fill) << " from " << each.origin << ", " << each.amount;
    }
}

TEST_F(PainterTest, AClipCutsPicturesWithoutMovingThem)
{
    const Rect clip{0, 0, 10, 10};
    painter.setClip(&clip);
    // The picture is 40 units wide, one for each pixel, and begins at -10. The point 5 is
    // therefore 15 pixels in, and 40 - 15 = 25 counted from the other end. Cutting must move the
    // picture coordinates along with the edges.
    painter.rect({-10, -10, 40, 40}, &sprite, {});
    expectAt({5, 5}, {15 / 40.f, 25 / 40.f});
    EXPECT_FALSE(pictureAt({-1, 5}));
    EXPECT_FALSE(pictureAt({5, 11}));
    const std::uint32_t before = painter.quadCount();
    // Lies wholly outside the clip, so not even an empty quad may be added.
    painter.rect({20, 0, 5, 5}, &sprite, {});
    EXPECT_EQ(painter.quadCount(), before);
}

TEST_F(PainterTest, MeshesThatDoNotMatchPaintNothing)
{
    const std::vector<Vec3> corners{{0, 0, 0}, {1, 0, 0}, {1, 1, 0}};
    // In turn: an index beyond the three corners, too few indices for a triangle, one colour for
    // three corners, and one picture coordinate for three corners. Leaving colours or coordinates
    // out altogether is allowed, as the last mesh shows.
    painter.mesh({corners, {}, {}, {0, 1, 3}}, nullptr, {});
    painter.mesh({corners, {}, {}, {0, 1}}, nullptr, {});
    painter.mesh({corners, {Color{}}, {}, {0, 1, 2}}, nullptr, {});
    painter.mesh({corners, {}, {Vec2(0)}, {0, 1, 2}}, nullptr, {});
    EXPECT_EQ(painter.quadCount(), 0);
    painter.mesh({corners, {}, {}, {0, 1, 2}}, nullptr, {});
    EXPECT_TRUE(pictureAt({.9f, .5f}));
}

} // namespace
