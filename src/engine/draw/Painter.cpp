/*
 * Turns rectangles, polygons, meshes and lines into quads in world space and groups them into runs
 * that share paint, texture and blending. A shape first names its look through use, which
 * continues the last run or opens a new one, and then appends its quads; grow counts them into the
 * last run, so this order has to be kept. Shapes that the clip area crosses are cut by Shape and
 * come out as a fan of quads. Colours are stored multiplied by their alpha, and the group's alpha
 * goes in at the same moment, except for stamped quads, which bring it along.
 */
#include "engine/draw/Painter.hpp"
#include "engine/draw/Graphics.hpp"
#include <algorithm>
#include <bit>
#include <utility>

namespace engine {

namespace {

// A cut adds at most one corner to a convex shape: a rect with two half planes and four clip sides
// reaches 4 + 6 = 10, a polygon of eight reaches 12.
constexpr std::size_t mostCorners = 16;

// Filled areas above this size are worth a shader of their own; smaller ones are a white dot of the atlas, so that they
// don't part the run.
constexpr float largeFill = 64 * 64; // in pixels

// Compared with squared lengths, which saves the root: a picture 100 texels wide counts as small
// below 42 pixels.
constexpr float muchSmaller = .42f * .42f; // of the square of a picture's size

// A convex shape that half planes cut corners off.
struct Shape {
    std::array<Painter::Point, mostCorners> points;
    std::size_t count = 0;

    explicit Shape(std::span<const Painter::Point> corners) : count(std::min(corners.size(), mostCorners))
    {
        std::copy_n(corners.begin(), count, points.begin());
    }
    // Keeps the part where x * plane.x + y * plane.y >= plane.z. It walks around the edges: a
    // corner on the kept side stays, and an edge that changes sides adds the point where it
    // crosses. A shape wholly outside ends with count 0, and further cuts leave it so.
    void cut(Vec3 plane)
    {
        const auto depth = [&](const Painter::Point& p) {
            return p.position.x * plane.x + p.position.y * plane.y - plane.z;
        };
        std::array<Painter::Point, mostCorners> kept;
        std::size_t n = 0;
        for (std::size_t i = 0; i < count; i++) {
            const Painter::Point &a = points[i], &b = points[(i + 1) % count];
            const float da = depth(a), db = depth(b);
            if (da >= 0 && n < mostCorners) kept[n++] = a;
            if ((da < 0) == (db < 0) || n == mostCorners) continue;
            // The signs differ here, so the divisor isn't 0. Depths of 3 and -1 give t = .75.
            const float t = da / (da - db);
            kept[n++] = {blend(a.position, b.position, t), blend(a.at, b.at, t), blend(a.color, b.color, t)};
        }
        points = kept;
        count = n;
    }
    std::span<const Painter::Point> corners() const { return {points.data(), count}; }
};

} // namespace

// Clamping keeps each value within its byte, so that none spills into its neighbour. Red 1 with
// alpha .5 gives k = 127.5, and both bytes round to 128.
std::uint32_t Painter::pack(Color color, float alpha)
{
    const float a = clamp01(color.a * alpha), k = a * 255;
    const auto byte = [](float value) { return std::uint32_t(value + .5f); };
    return byte(clamp01(color.r) * k) | byte(clamp01(color.g) * k) << 8 | byte(clamp01(color.b) * k) << 16 |
           byte(k) << 24;
}

// Reverses pack up to rounding: red 128 over an alpha byte of 128 is 1 again. The divisor is at
// least 1, so alpha 0 doesn't divide by zero.
static Color unpack(std::uint32_t color)
{
    const float a = std::max(1.f, float(color >> 24));
    return {float(color & 255) / a, float(color >> 8 & 255) / a, float(color >> 16 & 255) / a,
            float(color >> 24) / 255};
}

void Painter::clear()
{
    vertices.clear();
    runs.clear();
    usesSmall = false;
}

void Painter::setClip(const Rect* area)
{
    isClipped = area;
    if (area) clip = *area;
}

void Painter::keepWithin(std::span<const Vec3> halfPlanes)
{
    planeCount = std::min(halfPlanes.size(), planes.size());
    std::copy_n(halfPlanes.begin(), planeCount, planes.begin());
}

Painter::Source Painter::find(const Sprite* sprite)
{
    if (sprite->texture < 0 && load) load(*sprite);
    return {sprite->texture, sprite->uvMin, sprite->uvMax - sprite->uvMin};
}

// Continues the last run only if all its settings are equal, inAir included, and breakRun hasn't
// been called since. A new run starts empty, with its end at the present quad count, and stays
// empty if the shape turns out to be clipped away.
void Painter::use(Paint paint, bool blends, int texture, Vec4 tile)
{
    if (mayJoin && !runs.empty()) {
        const Run& last = runs.back();
        if (last.paint == paint && last.blends == blends && last.inAir == inAir && last.texture == texture &&
            last.tile == tile)
            return;
    }
    runs.push_back({paint, blends, inAir, texture, tile, quadCount()});
    mayJoin = true;
}

// Needs a run from use, whose end moves along with the vertices. The pointer holds only until the
// next call, since resizing may move them.
Painter::Vertex* Painter::grow(std::size_t quads)
{
    const std::size_t before = vertices.size();
    vertices.resize(before + quads * 4);
    runs.back().end = quadCount();
    return &vertices[before];
}

// The shape's paint is chosen already.
void Painter::add(std::span<const Point> corners, const Source& source)
{
    Shape shape(corners);
    if (isClipped) {
        shape.cut({1, 0, clip.x});
        shape.cut({-1, 0, -clip.xMax()});
        shape.cut({0, 1, clip.y});
        shape.cut({0, -1, -clip.yMax()});
    }
    if (shape.count < 3) return;
    const auto vertex = [&](std::size_t i) {
        const Point& p = shape.points[std::min(i, shape.count - 1)];
        return Vertex{p.position, source.corner + p.at * source.size, pack(p.color, alpha)};
    };
    // Two triangles of the fan make a quad. Five corners give 0 1 2 3 and 0 3 4 4: vertex limits
    // the index to the last corner, so a single triangle left over gets it twice.
    for (std::size_t i = 1; i + 1 < shape.count; i += 2) {
        Vertex* v = grow(1);
        v[0] = vertex(0), v[1] = vertex(i), v[2] = vertex(i + 1), v[3] = vertex(i + 2);
    }
}

void Painter::rect(Rect area, const Sprite* sprite, Color color, Vec2 from, Vec2 to)
{
    if (color.a * alpha <= 0 || area.width == 0 || area.height == 0) return;
    const Mat4& m = *matrix;
    const Vec3 corner = m * Vec4(area.x, area.y, 0, 1), along = Vec3(m[0]) * area.width, up = Vec3(m[1]) * area.height;

    Source source{0, Vec2(0), Vec2(0)};
    static const Sprite* const white = Sprite::find("white");
    const bool isFill = !sprite || sprite == white;
    // The area in pixels, from the lengths of both edges in the world: 128 by 32 makes 4096 and is
    // large already. Without a white sprite every fill goes this way.
    if (isFill && (!white || length(along) * length(up) * grid.scale * grid.scale >= largeFill)) {
        use(Paint::Fill, color.a * alpha < 1, 0);
    } else {
        source = find(isFill ? white : sprite);
        const float texels = sprite ? sprite->size.x * sprite->detail * (to.x - from.x) : 0;
        // With size 0 all corners of a fill take the middle of the white picture. For other
        // pictures only texture 0 has a smaller version, and a choice made by sliced goes before
        // the measuring here.
        if (isFill)
            source.corner += source.size * .5f, source.size = Vec2(0);
        else if (source.texture == 0 &&
                 isSliceSmall.value_or(dot(along, along) * grid.scale * grid.scale < texels * texels * muchSmaller))
            source.texture = smallTexture, usesSmall = true;
        use(Paint::Picture, true, source.texture);
    }

    // The half planes are in the graphic's own units, so they cut before the matrix is applied;
    // add then clips in the world.
    if (planeCount) {
        Point corners[] = {{{area.x, area.y, 0}, {from.x, to.y}, color},
                           {{area.x, area.yMax(), 0}, from, color},
                           {{area.xMax(), area.yMax(), 0}, {to.x, from.y}, color},
                           {{area.xMax(), area.y, 0}, to, color}};
        Shape shape(corners);
        for (std::size_t i = 0; i < planeCount; i++) shape.cut(planes[i]);
        for (Point& p : shape.points) p.position = m * Vec4(p.position, 1);
        return add(shape.corners(), source);
    }
    // Wholly outside paints nothing, crossing the border goes through add, and wholly inside takes
    // the short way below. The bounds cover all four corners, since the matrix may turn the area.
    if (isClipped) {
        const Vec3 low = glm::min(glm::min(corner, corner + along), glm::min(corner + up, corner + along + up));
        const Vec3 high = glm::max(glm::max(corner, corner + along), glm::max(corner + up, corner + along + up));
        if (low.x >= clip.xMax() || low.y >= clip.yMax() || high.x <= clip.x || high.y <= clip.y) return;
        if (low.x < clip.x || low.y < clip.y || high.x > clip.xMax() || high.y > clip.yMax()) {
            const Point corners[] = {{corner, {from.x, to.y}, color},
                                     {corner + up, from, color},
                                     {corner + along + up, {to.x, from.y}, color},
                                     {corner + along, to, color}};
            return add(corners, source);
        }
    }
    const std::uint32_t packed = pack(color, alpha);
    const Vec2 low = source.corner + from * source.size, high = source.corner + to * source.size;
    Vertex* v = grow(1);
    v[0] = {corner, {low.x, high.y}, packed};
    v[1] = {corner + up, low, packed};
    v[2] = {corner + along + up, {high.x, low.y}, packed};
    v[3] = {corner + along, high, packed};
}

void Painter::sliced(Rect area, const Sprite& sprite, Color color, float cornerScale)
{
    if (color.a * alpha <= 0) return;
    const Vec2 lowBorder = Vec2(sprite.left, sprite.bottom), highBorder = Vec2(sprite.right, sprite.top);
    Vec2 scale(cornerScale);
    const Vec2 borders = (lowBorder + highBorder) * cornerScale;
    // Borders that don't fit shrink until they do: 20 in a width of 10 halve the scale.
    if (borders.x > area.width) scale.x *= std::max(0.f, area.width) / borders.x;
    if (borders.y > area.height) scale.y *= std::max(0.f, area.height) / borders.y;
    scale = Vec2(std::min(scale.x, scale.y)); // corners stay round

    // All parts from one texture, whatever they are stretched to: each change of it would cost a draw.
    const float pixels = length(Vec3((*matrix)[0])) * scale.x * grid.scale;
    // rect reads this choice instead of measuring each part. It is reset after the last part, or
    // later rects would inherit it.
    isSliceSmall = pixels * pixels < sprite.detail * sprite.detail * muchSmaller;
    const float x[] = {area.x, area.x + sprite.left * scale.x, area.xMax() - sprite.right * scale.x, area.xMax()};
    const float y[] = {area.y, area.y + sprite.bottom * scale.y, area.yMax() - sprite.top * scale.y, area.yMax()};
    const float u[] = {0, sprite.left / sprite.size.x, 1 - sprite.right / sprite.size.x, 1};
    // Pictures count from the top while y counts from below, so v falls from 1 to 0.
    const float v[] = {1, 1 - sprite.bottom / sprite.size.y, sprite.top / sprite.size.y, 0};
    for (int row = 0; row < 3; row++)
        for (int column = 0; column < 3; column++) {
            const Rect part{x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row]};
            if (part.width > 0 && part.height > 0)
                rect(part, &sprite, color, {u[column], v[row + 1]}, {u[column + 1], v[row]});
        }
    isSliceSmall.reset();
}

void Painter::tiled(Rect area, const Sprite& sprite, Color color)
{
    const Vec2 step = sprite.size;
    if (step.x <= 0 || step.y <= 0) return;
    constexpr int most = 10000; // a slip of a size shouldn't fill the memory
    // 1000 by 1000 with tiles of 5 would be 40000 quads; beyond the limit the picture is stretched
    // over the area once.
    if (area.width / step.x * (area.height / step.y) > most) return rect(area, &sprite, color);
    for (float y = 0; y < area.height; y += step.y)
        for (float x = 0; x < area.width; x += step.x) {
            // Tiles at the right and top are cut, not squeezed: the third tile of 10 in a width of
            // 25 is 5 wide and shows the left half of the picture. At the top the lower part is
            // shown.
            const Vec2 size = glm::min(step, Vec2(area.width - x, area.height - y));
            rect({area.x + x, area.y + y, size.x, size.y}, &sprite, color, {0, 1 - size.y / step.y},
                 {size.x / step.x, 1});
        }
}

void Painter::polygon(std::span<const Point> corners, const Sprite* sprite)
{
    Source source{0, Vec2(0), Vec2(0)};
    if (sprite) source = find(sprite);
    if (sprite && corners.size() > 2 && source.texture == 0) {
        // The first edge speaks for the whole shape: its length in pixels is compared with the
        // texels it spans.
        const Vec3 edge = (corners[1].position - corners[0].position) * grid.scale;
        const Vec2 texels = (corners[1].at - corners[0].at) * sprite->size * sprite->detail;
        if (dot(edge, edge) < (texels.x * texels.x + texels.y * texels.y) * muchSmaller)
            source.texture = smallTexture, usesSmall = true;
    }
    use(sprite ? Paint::Picture : Paint::Fill, true, source.texture);
    add(corners, source);
}

void Painter::mesh(const MeshData& mesh, const Sprite* sprite, Color color, Vec2 tiling)
{
    const std::size_t count = mesh.vertices.size();
    // All checks come before use, so a mesh that fails one adds neither run nor vertices. Colours
    // and uvs may each be missing altogether.
    if ((!mesh.colors.empty() && mesh.colors.size() != count) || (!mesh.uvs.empty() && mesh.uvs.size() != count) ||
        mesh.triangles.size() % 3 || color.a * alpha <= 0)
        return;
    for (int index : mesh.triangles)
        if (index < 0 || std::size_t(index) >= count) return;

    Source source{0, Vec2(0), Vec2(0)};
    if (sprite) {
        source = find(sprite);
        // The run carries the picture's place in the texture, while the vertices only count
        // repetitions: with a tiling of 3, uv goes from 0 to 3 across the mesh's own 0 to 1.
        use(Paint::Repeated, true, source.texture, Vec4(source.corner, source.size));
        source = {source.texture, Vec2(0), tiling}; // the shader wraps it
    } else {
        const auto isSolid = [&](const Color& each) { return each.a * color.a * alpha >= 1; };
        use(Paint::Fill,
            !(mesh.colors.empty() ? isSolid({}) : std::all_of(mesh.colors.begin(), mesh.colors.end(), isSolid)), 0);
    }
    const auto point = [&](int index) {
        const std::size_t i = std::size_t(index);
        // Coordinates of meshes count from the lower left.
        const Vec2 uv = mesh.uvs.empty() ? Vec2(0) : Vec2(mesh.uvs[i].x, 1 - mesh.uvs[i].y);
        return Point{*matrix * Vec4(mesh.vertices[i], 1), uv, mesh.colors.empty() ? color : mesh.colors[i] * color};
    };
    const auto& order = mesh.triangles;
    for (std::size_t i = 0; i < order.size(); i += 3) {
        Point corners[4] = {point(order[i]), point(order[i + 1]), point(order[i + 2])};
        corners[3] = corners[2];
        // Two triangles side by side are one quad: half the work, and rectangles are recognised as such.
        const bool isQuad = i + 5 < order.size() && order[i + 3] == order[i] && order[i + 4] == order[i + 2];
        // Indices 0 1 2 and 0 2 3 become the quad 0 1 2 3, and the extra 3 skips the second
        // triangle.
        if (isQuad) corners[3] = point(order[i + 5]), i += 3;
        if (isClipped) {
            add({corners, isQuad ? 4u : 3u}, source);
            continue;
        }
        Vertex* v = grow(1);
        for (const Point& p : corners) *v++ = {p.position, p.at * source.size, pack(p.color, alpha)};
    }
    soften(mesh, source, point);
}

// Slanting outer edges would look like stairs: a strip of a pixel that fades out goes along them.
void Painter::soften(const MeshData& mesh, const Source& source, const auto& point)
{
    constexpr std::size_t mostCorners = 6000; // above, the search would take longer than the drawing
    if (mesh.triangles.size() > mostCorners) return;
    edges.clear();
    // Corners at one place are one corner, also where each segment of a strip has its own.
    const auto place = [&](int index) {
        const Vec3& at = mesh.vertices[std::size_t(index)];
        std::uint64_t sum = 0;
        // Adding 0 turns -0 into +0; their bits differ though the place is the same.
        for (float value : {at.x, at.y, at.z})
            sum = (sum + std::bit_cast<std::uint32_t>(value + 0.f)) * 0x9E3779B97F4A7C15u;
        return sum ^ sum >> 29;
    };
    for (std::size_t i = 0; i < mesh.triangles.size(); i += 3)
        for (std::size_t k = 0; k < 3; k++) {
            const int from = mesh.triangles[i + k], to = mesh.triangles[i + (k + 1) % 3];
            // A sum doesn't depend on order, so two triangles that run along an edge in opposite
            // directions get the same key. The third corner tells inside from outside later.
            edges.push_back({place(from) + place(to), from, to, mesh.triangles[i + (k + 2) % 3]});
        }
    // Sorting puts equal keys side by side, so a look at both neighbours shows whether a second
    // triangle has the edge; one without a partner is an outer edge.
    std::sort(edges.begin(), edges.end(), [](const Edge& a, const Edge& b) { return a.key < b.key; });

    // A copy, because use may push a run and so move the others.
    const Run body = runs.back();
    for (std::size_t i = 0; i < edges.size(); i++) {
        const bool isShared =
            (i && edges[i - 1].key == edges[i].key) || (i + 1 < edges.size() && edges[i + 1].key == edges[i].key);
        if (isShared) continue;
        const Point from = point(edges[i].from), to = point(edges[i].to);
        const Vec2 along = to.position - from.position, inward = point(edges[i].inner).position - from.position;
        constexpr float straight = .1f; // pixels: a strip along so little slant would only blur the edge
        // Skipping level and upright edges also keeps the length in the division below above 0.
        if (std::min(std::abs(along.x), std::abs(along.y)) * grid.scale < straight) continue;
        Vec2 out = Vec2(along.y, -along.x) / (length(along) * grid.scale);
        if (out.x * inward.x + out.y * inward.y > 0) out = -out;
        const auto faded = [&](Point p) {
            p.position += Vec3(out, 0);
            p.color.a = 0;
            return p;
        };
        const Point strip[] = {from, to, faded(to), faded(from)};
        use(body.paint, true, body.texture, body.tile);
        add(strip, source);
    }
}

void Painter::line(std::span<const LineMark> marks, const Sprite* sprite)
{
    if (marks.size() < 2) return;
    const float soft = sprite ? 0 : 1 / grid.scale; // pictures bring their own soft edges
    const auto side = [&](std::size_t i) {          // half the width, across the line and longer at a bend
        const auto direction = [&](std::size_t from) {
            return normalized(marks[from + 1].position - marks[from].position);
        };
        const Vec3 before = direction(i ? i - 1 : 0), after = direction(std::min(i, marks.size() - 2));
        Vec3 middle = normalized(before + after);
        if (middle == Vec3(0)) middle = after;
        // The cosine of half the bend: at a right angle it is .71, which makes the side 1.41 long.
        // The limit of .5 stops sharp bends at twice the length.
        const float bend = std::max(.5f, dot(middle, after));
        return Vec3(-middle.y, middle.x, 0) / bend;
    };
    Source source{0, Vec2(0), Vec2(0)};
    if (sprite) source = find(sprite);
    use(sprite ? Paint::Picture : Paint::Fill, true, source.texture);

    // In a bend tighter than the band is wide its inner edge would run backwards, and cover itself: beyond 1 / this it
    // stands still. Positive for bends to the left.
    const auto tightness = [&](std::size_t from, Vec3 across, Vec3 next) {
        // An edge at distance d keeps 1 - d * tightness of the segment's length: with .5, nothing
        // is left at a distance of 2.
        const Vec3 way = marks[from + 1].position - marks[from].position;
        return way == Vec3(0) ? 0 : dot(across - next, way) / dot(way, way);
    };

    Vec3 across = side(0), next = side(1);
    float before = 0, here = tightness(0, across, next);
    // The sides and tightnesses move on by one mark each round. Both segments at a mark limit
    // their edges by the same two tightnesses, so they meet there without a gap.
    for (std::size_t i = 0; i + 1 < marks.size(); i++) {
        const LineMark &a = marks[i], &b = marks[i + 1];
        const bool isLast = i + 2 == marks.size();
        const Vec3 afterNext = isLast ? next : side(i + 2);
        const float after = isLast ? 0 : tightness(i + 1, next, afterNext);
        const float u = float(i) / float(marks.size() - 1), w = float(i + 1) / float(marks.size() - 1);
        const auto strip = [&](float from, float to, float fromEdge, float toEdge, float fromAlpha, float toAlpha) {
            const auto at = [&](bool isEnd, float half, float edge, float fade) {
                const LineMark& mark = isEnd ? b : a;
                const float way = half * mark.width + edge;
                // To the right way is negative, and so is the tightness of right bends, so the
                // product is positive on the inner side only. A way of 3 with tightness .5 is
                // divided by 1.5 and stops at 2.
                const float tight = std::max({1.f, way * here, way * (isEnd ? after : before)});
                return Point{mark.position + (isEnd ? next : across) * (way / tight),
                             {isEnd ? w : u, .5f - half},
                             mark.color.withAlpha(mark.color.a * fade)};
            };
            const Point corners[] = {at(false, from, fromEdge, fromAlpha), at(false, to, toEdge, toAlpha),
                                     at(true, to, toEdge, toAlpha), at(true, from, fromEdge, fromAlpha)};
            add(corners, source);
        };
        // Width 4 at one pixel a unit: the full band reaches from -1.5 to 1.5, and the strips
        // beside it fade out up to 2.5, with half the alpha at the true edge.
        strip(-.5f, .5f, soft / 2, -soft / 2, 1, 1);
        if (soft > 0) {
            strip(-.5f, -.5f, -soft / 2, soft / 2, 0, 1);
            strip(.5f, .5f, -soft / 2, soft / 2, 1, 0);
        }
        across = next, next = afterNext;
        before = here, here = after;
    }
}

void Painter::stamp(std::span<const Vertex> quads, int texture)
{
    if (quads.empty()) return;
    use(Paint::Picture, true, texture);
    if (!isClipped) {
        vertices.insert(vertices.end(), quads.begin(), quads.end());
        runs.back().end = quadCount();
        return;
    }
    // These colours contain the group's alpha already, and add would multiply it in a second time.
    const float groupAlpha = std::exchange(alpha, 1.f);
    for (std::size_t i = 0; i + 3 < quads.size(); i += 4) {
        Point corners[4];
        for (std::size_t k = 0; k < 4; k++)
            corners[k] = {quads[i + k].position, quads[i + k].uv, unpack(quads[i + k].color)};
        // The uv are places in the texture itself, hence corner 0 and size 1.
        add(corners, {texture, Vec2(0), Vec2(1)});
    }
    alpha = groupAlpha;
}

} // namespace engine
