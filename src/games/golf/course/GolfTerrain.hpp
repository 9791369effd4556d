// The ground of one hole: a flat tee, chance features, the cup between its lips, and an end as high as the next hole's
// beginning. It spans x from -0.5 to 0.5; its object's scale makes it as large as the course needs it.
//
// Both players of a match must get the same course, so all of it follows from the hole's seed, draw by draw.
#pragma once
#include "engine/base/Math.hpp"
#include "engine/scene/Component.hpp"
#include <utility>
#include <vector>

namespace engine {
class MeshRenderer;
class OutlineCollider;
struct MeshData;
} // namespace engine
class GolfCourseDecor;
class GolfHole;
class GolfHoleTee;
class GolfTee;
struct GolfCourse;

class GolfTerrain : public engine::Component {
public:
    using Vec2 = engine::Vec2;
    using Vec3 = engine::Vec3;

    enum TerrainFeatures {
        PointMid,
        PointL,
        PointR,
        GapSM,
        GapMD,
        GapLG,
        LineSM,
        LineMD,
        LineLG,
        QuarterPipe,
        CosCurve,
        Total
    };

    engine::Ref<engine::MeshRenderer> renderer;
    engine::Ref<engine::OutlineCollider> polyCollider;
    engine::Ref<GolfCourseDecor> decor;
    engine::Ref<GolfTee> tee;
    engine::Ref<GolfHole> hole;
    engine::Ref<GolfHoleTee> holeTee;

    static constexpr float cupHeight = 0.025f;
    float cupWidth = 0; // follows from the difficulty

    void generateTerrain(const GolfCourse& course, int stage); // from -1, what lies before the first hole
    std::pair<Vec3, Vec3> getWorldLimits() const;              // of all features, the lowest first
    // Two corners at the bottom, then the ground from the left.
    const std::vector<Vec2>& path() const { return pathPts; }

private:
    void setDifficulty(float diffRating);
    float getTrailingHeight(const GolfCourse& course, int stage) const;
    float getFeatureWidth(int kind) const;
    int chooseFeature() const;
    float getDeadzoneHeight(float prev) const;
    bool chooseRise(float y, float rise) const;

    // They add to the ground from a point on and return where they end.
    Vec2 addFeature(int kind, Vec2 at, float room);
    Vec2 addChancePoint(int kind, Vec2 at, float room);
    Vec2 addFeatureTee(Vec2 pos, int stage);
    void addFeatureHole(Vec2 pos, int stage);
    Vec2 addFeaturePoint(Vec2 pos, float v = uvTop);
    Vec2 addFeatureLineFlat(Vec2 pos, float len, float v = uvTop);
    Vec2 addFeatureQuarterPipe(Vec2 pos, float endHeight, float width);
    Vec2 addFeatureCosCurve(Vec2 pos, float rise, float width);

    // Rows of the picture: the grass, its lower edge and the soil.
    static constexpr float uvTop = 1, uvCrust = 0.5f, uvBot = 0;
    int addColumn(Vec2 top, Vec2 crust, float v); // returns the number of its top vertex
    int addVertex(Vec3 at, float u, float v);
    void joinToPriorShape(int top) { join(top - 3, top - 2, top - 1, top, top + 1, top + 2); }
    void join(int top, int crust, int corner, int nextTop, int nextCrust, int nextCorner);
    void addTriangle(int a, int b, int c);

    void showCollider();
    void growDecor(int seed) const;
    engine::MeshData& mesh();

    float difficulty = 0, pipeWidth = 0;
    Vec2 limitMin{0}, limitMax{0}; // x: width of a chance point; y: height of the ground
    Vec3 vertMin{0}, vertMax{0};
    std::vector<Vec2> pathPts;
};
