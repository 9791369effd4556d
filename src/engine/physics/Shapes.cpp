/*
 * The geometry behind colliders: it tidies outlines, turns them into edges, welds outlines that
 * meet and answers what a moving circle hits or whether two shapes overlap. Outlines run
 * counterclockwise after tidying, so the open side lies to the right of each edge, and both
 * welding and casting build on that. Welding cuts edges at foreign corners, drops pairs that run
 * against each other and gives each remaining edge the points before and after it. Casts use the
 * point after an edge to decide which corner hits count. A single point stands for a circle.
 */
#include "engine/physics/Shapes.hpp"
#include <algorithm>
#include <glm/geometric.hpp>

namespace engine {

namespace {

using Point = glm::dvec2;

// Slower approaches than this part of the speed count as moving along: float positions are not exact enough for less.
constexpr double slide = 1e-5;

// Positive when b lies counterclockwise from a.
float cross(Vec2 a, Vec2 b) { return a.x * b.y - a.y * b.x; }
bool isNear(Vec2 a, Vec2 b, float gap) { return glm::dot(a - b, a - b) <= gap * gap; }

// Clamped to the ends of the segment. A segment without length gives its one point, which is how
// circles pass through overlap().
Vec2 nearestOn(Vec2 from, Vec2 to, Vec2 point)
{
    Vec2 way = to - from;
    float square = glm::dot(way, way);
    return square > 0 ? from + way * clamp01(glm::dot(point - from, way) / square) : from;
}

struct Piece {
    Vec2 from, to;
    std::size_t outline; // the first is the body's own
};

// Cuts each edge where a corner of any outline lies on it, so that edges that meet are equal.
std::vector<Piece> cutAtCorners(std::span<const Outline* const> outlines, float gap)
{
    std::vector<Piece> pieces;
    std::vector<std::pair<float, Vec2>> cuts;
    for (std::size_t k = 0; k < outlines.size(); k++) {
        const Outline& outline = *outlines[k];
        for (std::size_t i = 0; i < outline.size(); i++) {
            Vec2 from = outline[i], to = outline[(i + 1) % outline.size()], way = to - from;
            // A box with the gap around it rules out most corners before the dearer distance test.
            Vec2 low = glm::min(from, to) - gap, high = glm::max(from, to) + gap;
            cuts.clear();
            for (const Outline* other : outlines)
                for (Vec2 corner : *other)
                    if (corner.x > low.x && corner.y > low.y && corner.x < high.x && corner.y < high.y &&
                        !isNear(corner, from, gap) && !isNear(corner, to, gap) &&
                        isNear(corner, nearestOn(from, to, corner), gap))
                        cuts.emplace_back(glm::dot(corner - from, way), corner);
            // Corners were found outline by outline; in order along the edge they cut it into
            // consecutive pieces. An edge from 0 to 4 with corners at 3 and 1 becomes 0-1, 1-3 and
            // 3-4.
            std::sort(cuts.begin(), cuts.end(), [](auto& a, auto& b) { return a.first < b.first; });
            for (auto& [along, corner] : cuts) {
                // The same corner often comes from several outlines; it cuts once.
                if (isNear(from, corner, gap)) continue;
                pieces.push_back({from, corner, k});
                from = corner;
            }
            pieces.push_back({from, to, k});
        }
    }
    return pieces;
}

// Grows with the angle from `base` to `way`, counterclockwise, from 0 up to 4.
float turn(Vec2 base, Vec2 way)
{
    // Orders directions without trigonometry. From base (1, 0), the way (0, 1) gives 1, (-1, 0)
    // gives 2, (0, -1) gives 3 and (1, -1) gives 3.5.
    float along = glm::dot(base, way), aside = cross(base, way), size = std::abs(along) + std::abs(aside);
    if (size == 0) return 0;
    return aside >= 0 ? 1 - along / size : 3 + along / size;
}

// How the surface goes on at `corner`, where a piece arrives from (or leaves for) `end`: the first edge met when
// turning through the open side. If that edge doesn't carry the surface on, this piece runs into solid; then straight
// on.
Vec2 follow(const std::vector<Piece>& pieces, Vec2 corner, Vec2 end, bool isArriving, float gap)
{
    constexpr float same = 1e-3f;
    // More than turn() can return, so the first candidate wins against it.
    float best = 5;
    // Straight on: `end` mirrored at the corner. It stays if no other piece meets here.
    Vec2 next = corner + (corner - end);
    for (const Piece& piece : pieces)
        for (bool leaves : {true, false}) {
            if (!isNear(leaves ? piece.from : piece.to, corner, gap)) continue;
            Vec2 other = leaves ? piece.to : piece.from;
            // Both cases turn counterclockwise through the open side: from the arriving piece to
            // the candidate, or from the candidate to the leaving piece. The smallest angle is
            // therefore the edge that a thing sliding along the surface meets first.
            float angle = isArriving ? turn(end - corner, other - corner) : turn(other - corner, end - corner);
            if (leaves != isArriving && (angle < same || angle > 4 - same)) continue; // the piece itself, or its double
            if (angle >= best) continue;
            best = angle;
            next = leaves == isArriving ? other : corner + (corner - end);
        }
    return next;
}

void keepNearest(std::optional<CastContact>& best, double distance, Point center, Point point, Point normal)
{
    // At equal distance the earlier contact stays.
    if (best && double(best->distance) <= distance) return;
    best = CastContact{Vec2(center), Vec2(point), Vec2(normal), float(distance)};
}

// How far a circle of this radius moves until it touches the point.
std::optional<double> reachPoint(Point from, Point direction, double radius, Point point)
{
    Point way = from - point;
    // Solves |way + t * direction| = radius for the smaller t, which holds for a direction of
    // length 1. From (-5, 0) towards (0, 0) with radius 1: along is -5, outside 24, inside 1, and
    // the distance 5 - 1 = 4.
    double along = glm::dot(way, direction), outside = glm::dot(way, way) - radius * radius;
    // Moving away or along is no hit, even when already in touch. This has to come before the next
    // test, or a circle at rest against a corner could not leave it.
    if (along >= -slide * radius) return {};
    if (outside <= 0) return 0;
    double inside = along * along - outside;
    if (inside <= slide * slide * radius * radius) return {}; // passes by, or grazes it
    return std::max(0.0, -along - std::sqrt(inside));
}

bool contains(std::span<const Vec2> outline, Vec2 point)
{
    bool isInside = false;
    for (std::size_t i = 0; i < outline.size(); i++) {
        Vec2 a = outline[i], b = outline[(i + 1) % outline.size()];
        // Counts the edges that a line from the point to the right crosses; an odd number means
        // inside. Level edges fail the first test, so the division never meets a zero.
        if ((a.y > point.y) != (b.y > point.y) && point.x < a.x + (b.x - a.x) * (point.y - a.y) / (b.y - a.y))
            isInside = !isInside;
    }
    return isInside;
}

bool doCross(Vec2 a, Vec2 b, Vec2 c, Vec2 d)
{
    // Each segment's ends must lie on different sides of the other segment.
    return (cross(b - a, c - a) > 0) != (cross(b - a, d - a) > 0) &&
           (cross(d - c, a - c) > 0) != (cross(d - c, b - c) > 0);
}

} // namespace

void tidyOutline(Outline& outline, float gap)
{
    // Compacts in place: `kept` never runs ahead of the point being read.
    std::size_t kept = 0;
    for (Vec2 point : outline)
        if (!kept || !isNear(outline[kept - 1], point, gap)) outline[kept++] = point;
    while (kept > 1 && isNear(outline[kept - 1], outline[0], gap)) kept--;
    outline.resize(kept);
    float area = 0;
    // Twice the signed area, as a fan of triangles from the first point. (0, 0), (0, 1), (1, 1)
    // gives -1, so it runs clockwise and is reversed.
    for (std::size_t i = 1; i + 1 < kept; i++) area += cross(outline[i] - outline[0], outline[i + 1] - outline[0]);
    if (area < 0) std::reverse(outline.begin(), outline.end());
}

void makeEdges(const Outline& outline, std::vector<Edge>& edges)
{
    edges.clear();
    std::size_t n = outline.size();
    // A single point makes no edges. Adding n before subtracting 1 keeps the unsigned index from
    // wrapping at i = 0.
    for (std::size_t i = 0; i < n && n > 1; i++)
        edges.push_back({outline[(i + n - 1) % n], outline[i], outline[(i + 1) % n], outline[(i + 2) % n]});
}

// Where two outlines meet their edges run against each other, and there is no surface. One for one: an outline that
// runs up and back along its neighbour has taken itself out and leaves the neighbour's edge.
static std::vector<Piece> openPieces(const std::vector<Piece>& pieces, float gap)
{
    // Of two boxes side by side, one's right side runs up and the other's left side down; both go,
    // and the ground has no seam. Pairs within one outline are settled first, so a fold can't use
    // up a neighbour's edge.
    std::vector<bool> isGone(pieces.size());
    for (bool sameOutline : {true, false})
        for (std::size_t i = 0; i < pieces.size(); i++)
            for (std::size_t k = i + 1; k < pieces.size() && !isGone[i]; k++)
                if (!isGone[k] && (pieces[i].outline == pieces[k].outline) == sameOutline &&
                    isNear(pieces[i].from, pieces[k].to, gap) && isNear(pieces[i].to, pieces[k].from, gap))
                    isGone[i] = isGone[k] = true;
    std::vector<Piece> open;
    for (std::size_t i = 0; i < pieces.size(); i++)
        if (!isGone[i]) open.push_back(pieces[i]);
    return open;
}

// Returns the edges of the first outline; the others just take edges away and supply neighbouring
// points. To weld a whole group, each outline has to come first once.
std::vector<Edge> weld(std::span<const Outline* const> outlines, float gap)
{
    const std::vector<Piece> open = openPieces(cutAtCorners(outlines, gap), gap);
    std::vector<Edge> edges;
    for (const Piece& piece : open)
        if (piece.outline == 0)
            edges.push_back({follow(open, piece.from, piece.to, false, gap), piece.from, piece.to,
                             follow(open, piece.to, piece.from, true, gap)});
    return edges;
}

std::optional<CastContact> meet(const Cast& cast, std::span<const Edge> edges)
{
    std::optional<CastContact> best;
    Point start = cast.from, direction = cast.direction;
    double radius = cast.radius;
    for (const Edge& edge : edges) {
        Point from = edge.from, way = Point(edge.to) - from;
        double length = std::sqrt(glm::dot(way, way));
        if (length == 0) continue;
        way /= length;
        // The right-hand side of the edge: way (1, 0), the bottom of a counterclockwise box, gives
        // (0, -1), which points out.
        Point normal(way.y, -way.x);
        double approach = -glm::dot(direction, normal), height = glm::dot(start - from, normal);
        // Edges stop what comes from their open side. A centre behind the edge passes through.
        if (approach > slide && height >= 0) {
            // At height 5 with radius 1, an approach of 0.5 per unit travelled takes (5 - 1) / 0.5
            // = 8. A circle that already reaches into the edge hits at 0 instead of a negative
            // distance.
            double distance = std::max(0.0, height - radius) / approach;
            Point center = start + direction * distance;
            double along = glm::dot(center - from, way);
            if (distance <= cast.reach && along >= 0 && along <= length)
                keepNearest(best, distance, center, from + way * along, normal);
        }
        // A ray has no width with which to touch a corner, so the edges alone decide.
        if (radius <= 0) continue;
        // The end corner is enough, since in a closed outline the start is the end of the previous
        // edge.
        Point corner = edge.to;
        auto distance = reachPoint(start, direction, radius, corner);
        if (!distance || *distance > cast.reach) continue;
        Point center = start + direction * *distance, out = center - corner;
        // The centre must lie in the wedge beyond both edges; leaning over either one, the circle
        // touches that edge instead.
        if (glm::dot(out, way) < 0 || glm::dot(out, Point(edge.after) - corner) > 0) continue; // an edge is met first
        keepNearest(best, *distance, center, corner, out / std::sqrt(glm::dot(out, out)));
    }
    return best;
}

std::optional<CastContact> meet(const Cast& cast, Vec2 center, float radius)
{
    // Two circles touch when a point reaches a circle with both radii added. Radius 1 coming from
    // (-5, 0) at radius 2 around the origin travels 2, stops at (-3, 0) and touches at (-2, 0).
    auto distance = reachPoint(cast.from, cast.direction, double(cast.radius) + radius, center);
    if (!distance || *distance > cast.reach) return {};
    std::optional<CastContact> hit;
    Point at = Point(cast.from) + Point(cast.direction) * *distance, out = at - Point(center);
    Point normal = out / std::sqrt(glm::dot(out, out));
    keepNearest(hit, *distance, at, Point(center) + normal * double(radius), normal);
    return hit;
}

bool overlap(std::span<const Vec2> a, float aRadius, std::span<const Vec2> b, float bRadius)
{
    if (a.empty() || b.empty()) return false;
    // Catches a shape wholly inside the other, where no edges need come near each other.
    if (contains(a, b[0]) || contains(b, a[0])) return true;
    // Squared, to compare without roots. With both radii 0 the strict comparison below can't
    // succeed, so touching outlines alone don't count as near.
    float reach = (aRadius + bRadius) * (aRadius + bRadius);
    for (std::size_t i = 0; i < a.size(); i++)
        for (std::size_t k = 0; k < b.size(); k++) {
            Vec2 a1 = a[i], a2 = a[(i + 1) % a.size()], b1 = b[k], b2 = b[(k + 1) % b.size()];
            // Testing the start of each edge covers all corners, as every end is the start of the
            // next edge.
            Vec2 first = a1 - nearestOn(b1, b2, a1), second = b1 - nearestOn(a1, a2, b1);
            if (glm::dot(first, first) < reach || glm::dot(second, second) < reach) return true;
            // Long edges can cross far from all corners, which the distances above would miss.
            if (a.size() > 1 && b.size() > 1 && doCross(a1, a2, b1, b2)) return true;
        }
    return false;
}

} // namespace engine
