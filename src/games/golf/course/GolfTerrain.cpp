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

constexpr float rightEdge = 0.5f, bottom = -0.5f;
constexpr float crustHeight = 0.05f;
constexpr float holeLip = 0.05f; // level ground on both sides of the cup
constexpr float pointWidth = 0.05f, curveWidth = 0.2f;
constexpr float behindCurve = 0.01f; // room before the next feature
constexpr int curveSteps = 16;

// In double precision, since libraries differ in the last bits, and both players need the same ground.
float cosine(float angle) { return float(std::cos(double(angle))); }

float squared(float value) { return value * value; }

} // namespace

engine::MeshData& GolfTerrain::mesh() { return renderer->mesh; }

void GolfTerrain::setDifficulty(float diffRating)
{
    difficulty = diffRating;
    const float t = 1 - squared(1 - diffRating);
    cupWidth = lerp(0.035f, 0.025f, t);
    pipeWidth = lerp(0.25f, 0.2f, t);
    limitMin = lerp(Vec2(0.05f, 0.42f), Vec2(0.075f, 0.45f), t);
    limitMax = lerp(Vec2(0.15f, 0.65f), Vec2(0.175f, 0.625f), t);
}

// Where this hole ends and the next one begins. Starts the sequence of the hole's seed.
float GolfTerrain::getTrailingHeight(const GolfCourse& course, int stage) const
{
    Random::SetSeed(course.getStageSeed(stage));
    return Random::SeededRange(limitMin.y, limitMax.y);
}

std::pair<engine::Vec3, engine::Vec3> GolfTerrain::getWorldLimits() const
{
    return {transform().toWorld(vertMin), transform().toWorld(vertMax)};
}

// ---- the whole hole

void GolfTerrain::generateTerrain(const GolfCourse& course, int stage)
{
    setDifficulty(course.difficulty);
    const float from = getTrailingHeight(course, stage - 1), to = getTrailingHeight(course, stage);
    mesh() = {};
    pathPts.assign({{rightEdge, bottom}, {-rightEdge, bottom}});

    Vec2 at{-rightEdge, from};
    pathPts.push_back(at);
    addColumn(at, at - Vec2(0, crustHeight), uvTop);
    at = addFeatureTee(at, stage);
    vertMin = {-rightEdge, from, 0};
    vertMax = {rightEdge, from, 0};
    const float holeStart = rightEdge - (2 * holeLip + cupWidth);
    const float holeAt = holeStart - Random::SeededRange(0.f, 0.2f); // it may come a little early
    while (at.x < holeAt) {
        const int kind = chooseFeature();
        const float room = holeStart - at.x;
        if (getFeatureWidth(kind) <= room)
            at = addFeature(kind, at, room);
        else if (room > pointWidth)
            at = addFeature(PointMid, at, room);
        else
            at.x = holeAt;
        vertMin = glm::min(vertMin, Vec3(at, 0));
        vertMax = glm::max(vertMax, Vec3(at, 0));
    }
    addFeatureHole(at, stage);
    addFeaturePoint({rightEdge, to});
    showCollider();
    growDecor(course.getStageSeed(stage));
}

void GolfTerrain::growDecor(int seed) const
{
    const Vec2 scale(transform().localScale()); // into world units
    std::vector<Vec2> edge;
    for (auto spot = pathPts.begin() + 2; spot != pathPts.end(); ++spot) edge.push_back(*spot * scale);
    const auto placeOf = [&](const engine::Component& thing) {
        return Vec2(thing.transform().localPosition()) * scale;
    };
    decor->grow(std::move(edge), placeOf(*tee), placeOf(*hole), seed);
}

// Now and then the lip behind the cup reaches beyond the edge, and the closing point lies back at it. Where that point
// is also higher, balls would roll below it into the next hole's wall: there the ground ends with the lip.
void GolfTerrain::showCollider()
{
    std::vector<Vec2> ground = pathPts;
    if (ground[ground.size() - 2].x >= rightEdge) {
        ground.pop_back();
        for (Vec2& spot : ground) spot.x = std::min(spot.x, rightEdge);
    }
    polyCollider->setPoints(std::move(ground));
}

// ---- what chance decides

// Easy courses have no small features, hard ones no large ones.
int GolfTerrain::chooseFeature() const
{
    const int kind = Random::SeededRange(0, int(Total));
    if (difficulty < 0.45f) return kind == GapSM ? GapMD : kind == LineSM ? LineMD : kind;
    if (difficulty >= 0.85f) return kind == GapLG ? GapMD : kind == LineLG ? LineMD : kind;
    return kind;
}

float GolfTerrain::getFeatureWidth(int kind) const
{
    const float widths[] = {pointWidth, pointWidth, pointWidth, 0.05f,     0.1f,      0.2f,
                            0.05f,      0.1f,       0.2f,       pipeWidth, curveWidth};
    return widths[kind];
}

// A step is none, or one that can be seen.
float GolfTerrain::getDeadzoneHeight(float prev) const
{
    constexpr float inner = 0.025f, outer = 0.05f;
    const float height = Random::SeededRange(limitMin.y, limitMax.y), step = std::abs(height - prev);
    if (step >= outer) return height;
    if (step < inner) return prev;
    return height >= prev ? prev + outer : prev - outer;
}

// Up or down, unless that would leave the range of heights.
bool GolfTerrain::chooseRise(float y, float rise) const
{
    return Random::SeededRange(-1.f, 1.f) < 0 ? y - rise < limitMin.y : y + rise <= limitMax.y;
}

GolfTerrain::Vec2 GolfTerrain::addFeature(int kind, Vec2 at, float room)
{
    if (kind == PointL || kind == PointR) return addChancePoint(kind, at, room);
    // Only lines use it, but it belongs to the sequence of each.
    const float lead = lerp(0.01f, 0.02f, Random::SeededValue()), width = getFeatureWidth(kind);
    switch (kind) {
    case PointMid:
        return addChancePoint(kind, at, room);
    case LineSM:
    case LineMD:
    case LineLG:
        return addFeatureLineFlat({at.x + lead, getDeadzoneHeight(at.y)}, width);
    case QuarterPipe: {
        const float half = width / 2;
        return addFeatureQuarterPipe(at, chooseRise(at.y, half) ? at.y + half : at.y - half, width);
    }
    case CosCurve: {
        constexpr float height = 0.1f;
        return addFeatureCosCurve(at, chooseRise(at.y, height) ? height : -height, width);
    }
    default: // a gap: the next feature joins straight across
        return {at.x + width, at.y};
    }
}

GolfTerrain::Vec2 GolfTerrain::addChancePoint(int kind, Vec2 at, float room)
{
    const float width = Random::SeededRange(std::min(limitMin.x, room), std::min(limitMax.x, room));
    const float y = getDeadzoneHeight(at.y);
    const float before = kind == PointMid ? width / 2 : kind == PointR ? width : 0;
    const float after = kind == PointMid ? width / 2 : kind == PointL ? width : 0;
    return addFeaturePoint({at.x + before, y}) + Vec2(after, 0);
}

// ---- features

GolfTerrain::Vec2 GolfTerrain::addFeatureTee(Vec2 pos, int stage)
{
    constexpr float width = 0.1f, height = 0.016f;
    tee->transform().setLocalPosition({pos.x + width / 2, pos.y + height, 0});
    tee->picture->setActive(stage == 0);
    return addFeatureLineFlat(pos, width);
}

void GolfTerrain::addFeatureHole(Vec2 pos, int stage)
{
    hole->flagNumber->text = std::to_string(stage + 1);
    hole->fitCup({cupWidth, cupHeight});
    hole->transform().setLocalPosition({pos.x + holeLip + cupWidth / 2, pos.y, 0});
    const Vec2 lip = addFeatureLineFlat(pos, holeLip);
    const Vec2 floor = addFeatureLineFlat({lip.x, lip.y - cupHeight}, cupWidth, uvCrust);
    addFeatureLineFlat({floor.x, floor.y + cupHeight}, holeLip);
}

GolfTerrain::Vec2 GolfTerrain::addFeaturePoint(Vec2 pos, float v)
{
    pathPts.push_back(pos);
    joinToPriorShape(addColumn(pos, pos - Vec2(0, crustHeight), v));
    return pos;
}

GolfTerrain::Vec2 GolfTerrain::addFeatureLineFlat(Vec2 pos, float len, float v)
{
    addFeaturePoint(pos, v);
    return addFeaturePoint({pos.x + len, pos.y}, v);
}

// Seen from its foot a pipe is a hollow: the soil below it is a fan from the corner that sees all of it.
GolfTerrain::Vec2 GolfTerrain::addFeatureQuarterPipe(Vec2 pos, float endHeight, float width)
{
    constexpr int steps = curveSteps;
    const bool isRising = endHeight > pos.y;
    const float run = width - (isRising ? 0.025f : 0.01f), rise = endHeight - pos.y;
    const float left = pos.x, right = pos.x + width, foot = isRising ? right : left, back = isRising ? left : right;
    const int prior = int(mesh().vertices.size()) - 3;
    const int near = addVertex({foot, bottom, 0}, foot, uvBot), far = addVertex({back, bottom, 0}, back, uvBot);

    const int top = far + 1, crust = top + steps;
    for (int j = 0; j < steps; j++) {
        const float slow = squared(float(j + 1) / float(steps)), quick = 1 - squared(1 - float(j) / float(steps));
        const Vec2 spot = j == 0 ? pos : pos + Vec2(run * (isRising ? quick : slow), rise * (isRising ? slow : quick));
        pathPts.push_back(spot);
        addVertex(Vec3(spot, 0), spot.x, uvTop);
    }
    for (int j = 0; j < steps; j++) {
        constexpr float crustDepth = 0.05f;
        const Vec3 spot = mesh().vertices[std::size_t(top + j)], ahead = normalized(spot - Vec3(pos, 0));
        Vec3 offset{0, -crustHeight, 0};
        if (j > 0)
            offset = isRising ? Vec3(ahead.y, -ahead.x, 0) * crustHeight
                              : normalized(Vec3(-ahead.y, ahead.x + 1, 0)) * -crustHeight;
        const Vec3 below = spot + offset;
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
    const int last = addColumn(end, end - Vec2(0, crustHeight), uvTop);
    join(top + steps - 1, crust + steps - 1, isRising ? near : far, last, last + 1, last + 2);
    return end + Vec2(behindCurve, 0);
}

GolfTerrain::Vec2 GolfTerrain::addFeatureCosCurve(Vec2 pos, float rise, float width)
{
    constexpr float lip = 0.025f;
    const Vec2 start(pos.x + lip, pos.y);
    Vec2 spot = start;
    for (int i = 0; i < curveSteps; i++) {
        const float t = float(i) / float(curveSteps);
        spot = start + Vec2((width - 2 * lip) * t, rise * (1 - cosine(engine::pi * t)) / 2);
        Vec2 up(0, 1);
        if (i > 0) {
            const Vec3 ahead = normalized(Vec3(spot - start, 0));
            up = Vec2(normalized(Vec3(-ahead.y, ahead.x + 1, 0)));
        }
        pathPts.push_back(spot);
        joinToPriorShape(addColumn(spot, spot - up * crustHeight, uvTop));
    }
    return addFeaturePoint({spot.x + lip, spot.y}) + Vec2(behindCurve, 0);
}

// ---- the mesh: columns of a top, a crust and a bottom vertex

int GolfTerrain::addVertex(Vec3 at, float u, float v)
{
    mesh().vertices.push_back(at);
    mesh().uvs.emplace_back(u, v);
    return int(mesh().vertices.size()) - 1;
}

int GolfTerrain::addColumn(Vec2 top, Vec2 crust, float v)
{
    const int first = addVertex(Vec3(top, 0), top.x, v);
    addVertex(Vec3(crust, 0), top.x, uvCrust);
    addVertex({top.x, bottom, 0}, top.x, uvBot);
    return first;
}

void GolfTerrain::addTriangle(int a, int b, int c) { mesh().triangles.insert(mesh().triangles.end(), {a, b, c}); }

void GolfTerrain::join(int top, int crust, int corner, int nextTop, int nextCrust, int nextCorner)
{
    addTriangle(top, nextTop, crust);
    addTriangle(crust, nextTop, nextCrust);
    addTriangle(corner, crust, nextCrust);
    addTriangle(corner, nextCrust, nextCorner);
}
