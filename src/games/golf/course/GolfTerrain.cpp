/*
 * Builds the ground of a hole from left to right, as a mesh to draw and an outline to collide
 * with. Each feature takes the point where the last one ended, adds to both, and returns its own
 * end; chance features follow the tee until the cup's place is reached. The draws come from one
 * seeded sequence, so adding, dropping or reordering one changes all that follows. Each feature
 * that adds ground must leave a full column as the last three vertices, since the next one joins
 * itself to those.
 */
#include "games/golf/course/GolfTerrain.hpp"
#include "core/chance/MatchRandom.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/physics/Physics.hpp"
#include "games/golf/course/GolfCourse.hpp"
#include "games/golf/course/GolfCourseDecor.hpp"
#include "games/golf/course/GolfHole.hpp"

namespace Random = MultiplayerModel::Random;
using engine::lerp;
using engine::normalized;

namespace {

constexpr float rightEdge = 0.5f;

// In double precision, since libraries differ in the last bits, and both players need the same ground.
float cosine(float angle) { return float(std::cos(double(angle))); }

float squared(float value) { return value * value; }

} // namespace

void GolfTerrain::initialize(std::shared_ptr<GolfCourse> course)
{
    // Has to run before any ground is made: the seeds come from the course, and the mesh belongs
    // to the renderer.
    game = std::move(course);
    renderer = object().need<engine::MeshRenderer>();
}

engine::MeshData& GolfTerrain::mesh() { return renderer->mesh; }

void GolfTerrain::setDifficulty(float diffRating)
{
    difficulty = engine::clamp01(diffRating);
    // Eases out, so the ground gets harder early: a rating of 0.5 gives t = 0.75. The plain rating
    // stays in difficulty, and the limits for small and large features are compared with that.
    const float t = engine::clamp01(1 - squared(1 - diffRating));
    const auto in = [t](Vec2 range) { return lerp(range.x, range.y, t); };
    cupWidth = lerp(cupWidthEasy, cupWidthHard, t);
    holeLip = lerp(holeLipEasy, holeLipHard, t);
    limitMin = lerp(limitMinEasy, limitMinHard, t);
    limitMax = lerp(limitMaxEasy, limitMaxHard, t);

    featureWidthPoint = in(featureRangePoint);
    featureWidthLineSM = in(featureRangeLineSM);
    featureWidthLineMD = in(featureRangeLineMD);
    featureWidthLineLG = in(featureRangeLineLG);
    featureWidthGapSM = in(featureRangeGapSM);
    featureWidthGapMD = in(featureRangeGapMD);
    featureWidthGapLG = in(featureRangeGapLG);
    featureWidthQPipe = in(featureRangeQPipe);
    featureTrailQPipeUp = in(featureRangeTrailQPipeUp);
    featureTrailQPipeDown = in(featureRangeTrailQPipeDown);
    featureLipCosCurve = in(featureRangeLipCosCurve);

    featureLeadPoint = lerp(featureLeadEasyPoint, featureLeadHardPoint, t);
    featureLeadLine = lerp(featureLeadEasyLine, featureLeadHardLine, t);
    featureLeadGap = lerp(featureLeadEasyGap, featureLeadHardGap, t);
    featureLeadQPipe = lerp(featureLeadEasyQPipe, featureLeadHardQPipe, t);
    featureLeadCosCurve = lerp(featureLeadEasyCosCurve, featureLeadHardCosCurve, t);
}

float GolfTerrain::getTrailingHeight(int stage)
{
    // Restarts the shared sequence and takes its first draw as the height, so a call in the middle
    // of building would upset the draws after it. The range depends on the difficulty in force,
    // which must be set before.
    Random::SetSeed(game->getStageSeed(stage));
    return Random::SeededRange(limitMin.y, limitMax.y);
}

bool GolfTerrain::getWorldLimits(Vec3& worldMin, Vec3& worldMax) const
{
    // Holds what the last generateTerrain left; the corners are zero before that.
    worldMin = transform().toWorld(vertMin);
    worldMax = transform().toWorld(vertMax);
    return true;
}

// ---- the whole hole

void GolfTerrain::generateTerrain(int stage, float diffScale)
{
    setDifficulty(diffScale);
    // The order counts: this stage's height comes second, so that the draws below go on from this
    // stage's seed and not from the one before.
    const float from = getTrailingHeight(stage - 1), to = getTrailingHeight(stage);
    engine::MeshData& data = mesh();
    data.vertices.clear(), data.uvs.clear(), data.triangles.clear();
    pathPts.assign({{rightEdge, bottom}, {-rightEdge, bottom}});

    Vec2 at{-rightEdge, from};
    pathPts.push_back(at);
    addColumn(at, uvTop);
    at = addFeatureTee(at, stage);
    const float threshold = Random::SeededRange(holeThresholdLimit.x, holeThresholdLimit.y);
    vertMin = {-rightEdge, from, 0};
    vertMax = {rightEdge, from, 0};
    // Both lips and the cup need 2 * 0.05 + 0.025 = 0.125 by default, so the cup part starts at
    // 0.375 at the latest, and up to 0.2 earlier by the threshold.
    const float holeStart = rightEdge - (2 * holeLip + cupWidth), holeAt = holeStart - threshold;
    while (at.x < holeAt) {
        int kind = Random::SeededRange(0, int(Total));
        if (difficulty < difficultyLimitSM)
            kind = kind == GapSM ? GapMD : kind == LineSM ? LineMD : kind;
        else if (difficulty >= difficultyLimitLG)
            kind = kind == GapLG ? GapMD : kind == LineLG ? LineMD : kind;
        // Measured to the latest start, not to holeAt, so the last feature may use up the room
        // that the threshold left.
        const float remaining = holeStart - at.x;
        const Vec2 limMin(std::min(limitMin.x, remaining), limitMin.y);
        const Vec2 limMax(std::min(limitMax.x, remaining), limitMax.y);
        // Leads and the trails after curves aren't counted here. A line of 0.2 with a lead of
        // 0.015 in a room of 0.2 ends 0.015 too far, and the lip behind the cup then reaches
        // 0.515; endAtEdge deals with that.
        if (getFeatureWidth(kind) <= remaining)
            at = addFeature(kind, at, limMin, limMax);
        else if (remaining > featureWidthPoint)
            at = addChancePoint(PointMid, at, limMin, limMax);
        else
            at.x = holeAt;
        // The bounds take in the starting height and the ends of the chance features, over the
        // full width; the bottom, the cup and the closing point don't count.
        vertMin = glm::min(vertMin, Vec3(at, 0));
        vertMax = glm::max(vertMax, Vec3(at, 0));
    }
    addFeatureHole(at, stage);
    addFeaturePoint({rightEdge, to});
    // One colour for each vertex, so it has to wait until the last one is added.
    data.colors.assign(data.vertices.size(), vertColor);
    endAtEdge();
    if (decor) growDecor(stage);
}

void GolfTerrain::growDecor(int stage) const
{
    const Vec2 scale(transform().localScale()); // into world units
    std::vector<Vec2> edge;
    // Skips the two bottom corners. The path itself still holds points beyond the edge, so they
    // are drawn in here as well.
    for (auto spot = pathPts.begin() + 2; spot != pathPts.end(); ++spot)
        edge.push_back(Vec2(std::min(spot->x, rightEdge), spot->y) * scale);
    const auto placeOf = [&](const engine::Component* thing) {
        return thing ? Vec2(thing->transform().localPosition()) * scale : Vec2(0);
    };
    // The tee and the hole have been placed by now, while the ground was built. A missing one
    // counts as lying at the origin.
    decor->grow(std::move(edge), placeOf(object().getBelow<GolfTee>(true)), placeOf(object().getBelow<GolfHole>(true)),
                game->getStageSeed(stage));
}

// Now and then the lip behind the cup reaches beyond the edge, and the closing point lies back at it: drawn like that
// it would hang over the next hole. Where that point is also higher, balls would roll below it into the next hole's
// wall: there the ground ends with the lip.
void GolfTerrain::endAtEdge()
{
    // The u of a vertex is its x, so both are held to the edge alike and the texture isn't
    // squeezed.
    for (Vec3& spot : mesh().vertices) spot.x = std::min(spot.x, rightEdge);
    for (Vec2& spot : mesh().uvs) spot.x = std::min(spot.x, rightEdge);
    std::vector<Vec2> ground = pathPts;
    // The last point is the closing one, and the one before it is the end of the lip. The work is
    // done on a copy, so path() keeps both as they were built.
    if (ground[ground.size() - 2].x >= rightEdge) {
        ground.pop_back();
        for (Vec2& spot : ground) spot.x = std::min(spot.x, rightEdge);
    }
    polyCollider->setPoints(std::move(ground));
}

// ---- features

float GolfTerrain::getFeatureLead(int kind)
{
    // Drawn before the kind is looked at, so each call uses up one draw, even where the lead is
    // fixed or 0.
    const float v = Random::SeededValue();
    // The comparisons rely on the order of TerrainFeatures: points, gaps, lines, then the curves.
    const Vec2* lead = kind <= PointR        ? &featureLeadPoint
                       : kind <= GapLG       ? &featureLeadGap
                       : kind <= LineLG      ? &featureLeadLine
                       : kind == QuarterPipe ? &featureLeadQPipe
                       : kind == CosCurve    ? &featureLeadCosCurve
                                             : nullptr;
    return lead ? lerp(lead->x, lead->y, v) : 0;
}

float GolfTerrain::getFeatureWidth(int kind) const
{
    // In the order of TerrainFeatures; a new kind needs its width at the same place.
    const float widths[] = {featureWidthPoint,  featureWidthPoint, featureWidthPoint,   featureWidthGapSM,
                            featureWidthGapMD,  featureWidthGapLG, featureWidthLineSM,  featureWidthLineMD,
                            featureWidthLineLG, featureWidthQPipe, featureWidthCosCurve};
    return kind < Total ? widths[kind] : 0;
}

float GolfTerrain::getDeadzoneHeight(float prev, float rangeMin, float rangeMax)
{
    // With the default limits and a previous height of 0.5, a draw of 0.51 stays at 0.5, 0.53 is
    // pushed out to 0.55, and 0.6 is kept. So there are no steps too small to notice.
    const float height = Random::SeededRange(rangeMin, rangeMax), step = std::abs(height - prev);
    if (step >= featureHeightDeadzoneOuter) return height;
    if (step < featureHeightDeadzoneInner) return prev;
    return height >= prev ? prev + featureHeightDeadzoneOuter : prev - featureHeightDeadzoneOuter;
}

GolfTerrain::Vec2 GolfTerrain::addFeature(int kind, Vec2 at, Vec2 limMin, Vec2 limMax)
{
    switch (kind) {
    case PointMid:
    case PointL:
    case PointR:
        return addChancePoint(kind, at, limMin, limMax);
    case GapSM:
    case GapMD:
    case GapLG:
        // Adds no points: the ground runs straight from the last column to the first one of
        // whatever comes next.
        return {at.x + getFeatureLead(kind) + getFeatureWidth(kind), at.y};
    case LineSM:
    case LineMD:
    case LineLG: {
        // The lead is drawn before the height; swapping the two would give another course from the
        // same seed.
        const float lead = getFeatureLead(kind), y = getDeadzoneHeight(at.y, limMin.y, limMax.y);
        return addFeatureLineFlat({at.x + lead, y}, getFeatureWidth(kind));
    }
    case QuarterPipe:
        return addChancePipe(at, limMin, limMax);
    case CosCurve:
        return addChanceCurve(at, limMin, limMax);
    default:
        return at;
    }
}

GolfTerrain::Vec2 GolfTerrain::addChancePoint(int kind, Vec2 at, Vec2 limMin, Vec2 limMax)
{
    // Only PointMid draws a lead, and it uses that of the gaps.
    const float lead = kind == PointMid ? getFeatureLead(GapSM) : 0;
    const float width = Random::SeededRange(limMin.x, limMax.x);
    const float y = getDeadzoneHeight(at.y, limMin.y, limMax.y);
    // The point lies in the middle, at the start or at the end of the width. From x = 0 with a
    // width of 0.1 and no lead, it is put at 0.05, 0 or 0.1, and the next feature starts at 0.1
    // each time.
    const float before = kind == PointMid ? lead + width / 2 : kind == PointR ? width : 0;
    const float after = kind == PointMid ? width / 2 : kind == PointL ? width : 0;
    return addFeaturePoint({at.x + before, y}) + Vec2(after, 0);
}

// Up or down as chance has it, unless that would leave the range of heights.
static bool goesUp(float y, float rise, float low, float high)
{
    // Only the direction drawn is tested, and the other is then taken untested. Between 0.42 and
    // 0.65, from 0.5 with a rise of 0.1, a wish to go down would reach 0.4, so it goes up to 0.6.
    return Random::SeededRange(-1.f, 1.f) < 0 ? y - rise < low : y + rise <= high;
}

GolfTerrain::Vec2 GolfTerrain::addChancePipe(Vec2 at, Vec2 limMin, Vec2 limMax)
{
    // A pipe climbs or falls by half its width: 0.1 for a width of 0.2.
    const float lead = getFeatureLead(QuarterPipe), width = featureWidthQPipe, half = width / 2;
    const Vec2 start(at.x + lead, at.y);
    return goesUp(at.y, half, limMin.y, limMax.y) ? addFeatureQuarterPipeUp(start, at.y + half, width)
                                                  : addFeatureQuarterPipeDown(start, at.y - half, width);
}

GolfTerrain::Vec2 GolfTerrain::addChanceCurve(Vec2 at, Vec2 limMin, Vec2 limMax)
{
    const float lead = getFeatureLead(CosCurve), height = featureHeightCosCurve;
    const bool isRising = goesUp(at.y, height, limMin.y, limMax.y);
    return addFeatureCosCurve({at.x + lead, at.y}, isRising ? height : -height, featureWidthCosCurve);
}

GolfTerrain::Vec2 GolfTerrain::addFeatureTee(Vec2 pos, int stage)
{
    if (GolfTee* tee = object().getBelow<GolfTee>(true)) {
        // The tee stands over the middle of the flat part, which begins at pos.
        tee->transform().setLocalPosition({pos.x + teeWidth / 2, pos.y + teeHeight, 0});
        tee->setStage(stage);
    }
    return addFeatureLineFlat(pos, teeWidth);
}

GolfTerrain::Vec2 GolfTerrain::addFeatureHole(Vec2 pos, int stage)
{
    if (GolfHole* hole = object().getBelow<GolfHole>(true)) {
        // Stages count from 0, the numbers on the flags from 1.
        hole->setHole(stage + 1);
        hole->fitCup({cupWidth, cupHeight});
        // The hole's origin is the middle of the cup, level with the lips.
        hole->transform().setLocalPosition({pos.x + holeLip + cupWidth / 2, pos.y, 0});
    }
    Vec2 at = addFeatureLineFlat(pos, holeLip);
    // Each line begins at the x where the last one ended, so the change of height makes the
    // upright walls of the cup. Its floor takes the crust's v along its top.
    at = addFeatureLineFlat({at.x, at.y - cupHeight}, cupWidth, true, true);
    return addFeatureLineFlat({at.x, at.y + cupHeight}, holeLip);
}

GolfTerrain::Vec2 GolfTerrain::addFeaturePoint(Vec2 pos)
{
    pathPts.push_back(pos);
    joinToPriorShape(addColumn(pos, uvTop));
    return pos;
}

GolfTerrain::Vec2 GolfTerrain::addFeatureLineFlat(Vec2 pos, float len, bool joinPrior, bool skipCrust)
{
    const float v = skipCrust ? uvCrust : uvTop;
    const Vec2 end(pos.x + len, pos.y);
    for (const Vec2 spot : {pos, end}) {
        pathPts.push_back(spot);
        const int top = addColumn(spot, v);
        // The second column is joined to the first in any case; joinPrior only decides whether the
        // first is joined to what came before.
        if (joinPrior || spot == end) joinToPriorShape(top);
    }
    return end;
}

// Seen from its foot a pipe is a hollow: the soil below it is a fan from the corner that sees all of it.
GolfTerrain::Vec2 GolfTerrain::addQuarterPipe(Vec2 pos, float endHeight, float width, bool isRising)
{
    // prior is the last column before the pipe, so it must be read before any vertex is added. The
    // pipe's vertices aren't in columns: two bottom corners come first, then all tops, then all
    // crusts.
    const int steps = featureStepsQuarterPipe, prior = int(mesh().vertices.size()) - 3;
    const float trail = isRising ? featureTrailQPipeUp : featureTrailQPipeDown;
    const float run = width - trail, rise = endHeight - pos.y;
    const float left = pos.x, right = pos.x + width, foot = isRising ? right : left, back = isRising ? left : right;
    const int near = addVertex({foot, bottom, 0}, foot, uvBot), far = addVertex({back, bottom, 0}, back, uvBot);

    const int top = int(mesh().vertices.size()), crust = top + steps;
    for (int j = 0; j < steps; j++) {
        // One axis starts fast and the other slowly, which bends the line. Rising, at j = 8 of 16,
        // the spot has 0.75 of the run but only about 0.32 of the rise; falling, it is the other
        // way round. The first spot is pos itself.
        const float slow = squared(float(j + 1) / float(steps)), quick = 1 - squared(1 - float(j) / float(steps));
        const Vec2 spot = j == 0 ? pos : pos + Vec2(run * (isRising ? quick : slow), rise * (isRising ? slow : quick));
        pathPts.push_back(spot);
        addVertex(Vec3(spot, 0), spot.x, uvTop);
    }
    for (int j = 0; j < steps; j++) {
        const Vec3 spot = mesh().vertices[std::size_t(top + j)], way = spot - Vec3(pos, 0);
        Vec3 offset{0, -crustHeight, 0};
        // The first spot is pos, so its way has no length and can't be normalized; its crust goes
        // straight down.
        if (dot(way, way) > std::numeric_limits<float>::denorm_min()) {
            const Vec3 ahead = normalized(way);
            // The crust is set off at right angles to the line from the pipe's start, not to the
            // slope at the spot. A falling pipe takes the direction halfway between that and
            // straight down.
            offset = isRising ? Vec3(ahead.y, -ahead.x, 0) * crustHeight
                              : normalized(normalized({-way.y, way.x, 0}) + Vec3(0, 1, 0)) * -crustHeight;
        }
        const Vec3 below = spot + offset;
        // The more the crust leans sideways, the further it is moved in z.
        addVertex({below.x, below.y, crustDepth * std::abs(offset.x)}, spot.x, uvCrust);
    }

    join(prior, prior + 1, prior + 2, top, crust, near);
    addTriangle(near, far, isRising ? crust : crust + steps - 1);
    for (int j = 0; j + 1 < steps; j++) {
        addTriangle(near, crust + j, crust + j + 1);
        addTriangle(top + j, top + j + 1, crust + j);
        addTriangle(crust + j, top + j + 1, crust + j + 1);
    }
    const Vec2 end(right, endHeight);
    pathPts.push_back(end);
    // Closes the pipe with an ordinary column, which the next feature can join to. The corner
    // passed on is the right-hand one whichever way the pipe goes.
    const int last = addColumn(end, uvTop);
    join(top + steps - 1, crust + steps - 1, isRising ? near : far, last, last + 1, last + 2);
    return end + Vec2(featureTrailAllCurves, 0);
}

GolfTerrain::Vec2 GolfTerrain::addFeatureCosCurve(Vec2 pos, float rise, float width)
{
    const Vec2 start(pos.x + featureLipCosCurve, pos.y);
    Vec2 spot = start;
    for (int i = 0; i < featureStepsCosCurve; i++) {
        const float t = float(i) / float(featureStepsCosCurve);
        // Half a cosine wave, level at its start and steepest in the middle, where half the rise
        // is reached. As t stops at 15/16 with 16 steps, the last spot has about 0.99 of the rise.
        spot = start + Vec2((width - 2 * featureLipCosCurve) * t, rise * (1 - cosine(engine::pi * t)) / 2);
        Vec3 offset{0, crustHeight, 0};
        if (i > 0) {
            const Vec2 way = spot - start;
            offset = normalized(normalized({-way.y, way.x, 0}) + Vec3(0, 1, 0)) * crustHeight;
        }
        pathPts.push_back(spot);
        joinToPriorShape(addColumn(spot, Vec3(spot, 0) - offset, uvTop));
    }
    // Goes on from the height reached, so the lip is level and the next feature gets the true end.
    return addFeaturePoint({spot.x + featureLipCosCurve, spot.y}) + Vec2(featureTrailAllCurves, 0);
}

// ---- the mesh: columns of a top, a crust and a bottom vertex

int GolfTerrain::addVertex(Vec3 at, float u, float v)
{
    // Vertices and uvs grow together, so one index fits both.
    mesh().vertices.push_back(at);
    mesh().uvs.emplace_back(u, v);
    return int(mesh().vertices.size()) - 1;
}

int GolfTerrain::addColumn(Vec2 top, Vec3 crust, float v)
{
    // The order top, crust, bottom is what joinToPriorShape counts back on.
    const int first = addVertex(Vec3(top, 0), top.x, v);
    addVertex(crust, top.x, uvCrust);
    addVertex({top.x, bottom, 0}, top.x, uvBot);
    return first;
}

void GolfTerrain::addTriangle(int a, int b, int c) { mesh().triangles.insert(mesh().triangles.end(), {a, b, c}); }

void GolfTerrain::join(int top, int crust, int corner, int nextTop, int nextCrust, int nextCorner)
{
    // Two triangles for the band of crust, then two for the soil below it, all turning clockwise
    // with y up. Columns at the same x give triangles without area, as at the cup's walls.
    addTriangle(top, nextTop, crust);
    addTriangle(crust, nextTop, nextCrust);
    addTriangle(corner, crust, nextCrust);
    addTriangle(corner, nextCrust, nextCorner);
}
