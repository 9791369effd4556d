// The ground of one hole: a flat tee, chance features, the cup between its lips, and an end as high as the next hole's
// beginning. It spans x from -0.5 to 0.5; its object's scale makes it as large as the course needs it.
//
// Both players of a match must get the same course, so all of it follows from the hole's seed, draw by draw.
#pragma once
#include "core/helpers/Colors.hpp"
#include "engine/base/Math.hpp"
#include "engine/scene/Component.hpp"
#include <memory>
#include <vector>

namespace engine {
class MeshRenderer;
class OutlineCollider;
struct MeshData;
} // namespace engine
class GolfCourseDecor;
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

    // What depends on the difficulty has a value in force beside those of the easiest and of the hardest course. Where
    // these are numbers, they lie in one range.
    float difficulty = 0;
    float difficultyLimitSM = 0.45f; // below it small gaps and lines are medium ones
    float difficultyLimitLG = 0.85f; // from it on large ones are
    float featureHeightDeadzoneInner = 0.025f, featureHeightDeadzoneOuter = 0.05f; // steps are 0 or at least the outer
    // x: width of a chance feature; y: height.
    Vec2 limitMinEasy{0.05f, 0.42f}, limitMinHard{0.075f, 0.45f}, limitMin{-0.5f, 0.3f};
    Vec2 limitMaxEasy{0.15f, 0.65f}, limitMaxHard{0.175f, 0.625f}, limitMax{0.5f, 0.6f};
    Vec2 holeThresholdLimit{0, 0.2f}; // how much before the end the cup may lie
    float crustHeight = 0.05f, crustDepth = 0.05f, bottom = -0.5f;
    float cupHeight = 0.025f;
    float cupWidthEasy = 0.025f, cupWidthHard = 0.025f, cupWidth = 0.025f;
    float holeLipEasy = 0.05f, holeLipHard = 0.05f, holeLip = 0.05f;
    float teeWidth = 0.1f, teeHeight = 0.01f;

    Vec2 featureRangePoint{0.05f, 0.05f};
    Vec2 featureRangeLineSM{0.05f, 0.05f}, featureRangeLineMD{0.1f, 0.1f}, featureRangeLineLG{0.2f, 0.2f};
    Vec2 featureRangeGapSM{0.05f, 0.05f}, featureRangeGapMD{0.1f, 0.1f}, featureRangeGapLG{0.2f, 0.2f};
    Vec2 featureRangeQPipe{0.25f, 0.2f};
    float featureWidthPoint = 0.05f;
    float featureWidthLineSM = 0.05f, featureWidthLineMD = 0.1f, featureWidthLineLG = 0.2f;
    float featureWidthGapSM = 0.05f, featureWidthGapMD = 0.1f, featureWidthGapLG = 0.2f;
    float featureWidthQPipe = 0.2f;
    float featureWidthCosCurve = 0.2f, featureHeightCosCurve = 0.1f;
    int featureStepsQuarterPipe = 16, featureStepsCosCurve = 16;
    // Flat runs at the end of a pipe, and on both sides of a curve.
    Vec2 featureRangeTrailQPipeUp{0.025f, 0.025f}, featureRangeTrailQPipeDown{0.01f, 0.01f};
    Vec2 featureRangeLipCosCurve{0.025f, 0.025f};
    float featureTrailQPipeUp = 0.025f, featureTrailQPipeDown = 0.01f, featureLipCosCurve = 0.025f;
    float featureTrailAllCurves = 0.01f;

    // The room before a feature: the least and the most.
    Vec2 featureLeadEasyPoint{0.01f, 0.02f}, featureLeadHardPoint{0.01f, 0.02f}, featureLeadPoint{0.01f, 0.02f};
    Vec2 featureLeadEasyLine{0.01f, 0.02f}, featureLeadHardLine{0.01f, 0.02f}, featureLeadLine{0.01f, 0.02f};
    Vec2 featureLeadEasyGap{0}, featureLeadHardGap{0}, featureLeadGap{0};
    Vec2 featureLeadEasyQPipe{0}, featureLeadHardQPipe{0}, featureLeadQPipe{0};
    Vec2 featureLeadEasyCosCurve{0}, featureLeadHardCosCurve{0}, featureLeadCosCurve{0};

    float uvTop = 1, uvCrust = 0.5f, uvBot = 0;
    engine::Color vertColor = Colors::green();

    engine::Ref<engine::OutlineCollider> polyCollider;
    engine::Ref<GolfCourseDecor> decor; // optional

    void initialize(std::shared_ptr<GolfCourse> course);
    void generateTerrain(int stage, float diffScale); // from -1, what lies before the first hole, to beyond the last
    void setDifficulty(float diffRating);
    // Where this hole ends and the next one begins. Starts the sequence of the hole's seed.
    float getTrailingHeight(int stage);
    bool getWorldLimits(Vec3& worldMin, Vec3& worldMax) const;
    // Two corners at the bottom, then the ground from the left.
    const std::vector<Vec2>& path() const { return pathPts; }

private:
    // They add to the ground from a point on and return where they end.
    Vec2 addFeature(int kind, Vec2 at, Vec2 limMin, Vec2 limMax);
    Vec2 addChancePoint(int kind, Vec2 at, Vec2 limMin, Vec2 limMax);
    Vec2 addChancePipe(Vec2 at, Vec2 limMin, Vec2 limMax);
    Vec2 addChanceCurve(Vec2 at, Vec2 limMin, Vec2 limMax);
    Vec2 addFeatureTee(Vec2 pos, int stage);
    Vec2 addFeatureHole(Vec2 pos, int stage);
    Vec2 addFeaturePoint(Vec2 pos);
    Vec2 addFeatureLineFlat(Vec2 pos, float len, bool joinPrior = true, bool skipCrust = false);
    Vec2 addFeatureQuarterPipeUp(Vec2 pos, float endHeight, float width)
    {
        return addQuarterPipe(pos, endHeight, width, true);
    }
    Vec2 addFeatureQuarterPipeDown(Vec2 pos, float endHeight, float width)
    {
        return addQuarterPipe(pos, endHeight, width, false);
    }
    Vec2 addQuarterPipe(Vec2 pos, float endHeight, float width, bool isRising);
    Vec2 addFeatureCosCurve(Vec2 pos, float rise, float width);

    int addColumn(Vec2 top, Vec3 crust, float v); // returns the number of its top vertex
    int addColumn(Vec2 top, float v) { return addColumn(top, {top.x, top.y - crustHeight, 0}, v); }
    int addVertex(Vec3 at, float u, float v);
    void joinToPriorShape(int top) { join(top - 3, top - 2, top - 1, top, top + 1, top + 2); }
    void join(int top, int crust, int corner, int nextTop, int nextCrust, int nextCorner);
    void addTriangle(int a, int b, int c);

    float getFeatureLead(int kind);
    float getFeatureWidth(int kind) const;
    float getDeadzoneHeight(float prev, float rangeMin, float rangeMax);
    void endAtEdge();
    void growDecor(int stage) const;
    engine::MeshData& mesh();

    std::shared_ptr<GolfCourse> game;
    engine::Ref<engine::MeshRenderer> renderer;
    std::vector<Vec2> pathPts;
    Vec3 vertMin{0}, vertMax{0};
};
