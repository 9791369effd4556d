// Takes what graphics paint and lays it out for the graphics card: quads in few runs. It needs no window, so geometry
// can be tested by itself.
#pragma once
#include "engine/base/Math.hpp"
#include "engine/draw/Sprite.hpp"
#include <array>
#include <cstdint>
#include <optional>
#include <span>
#include <vector>

namespace engine {

struct LineMark;
struct MeshData;

class Painter {
public:
    // How the world lies on the pixels, for things that look best on whole ones.
    struct Grid {
        float scale = 1;       // pixels a world unit
        Vec2 origin{0};        // the world's origin, in pixels from the bottom left
        bool isUpright = true; // holds everywhere: an orthographic camera that isn't turned
        bool operator==(const Grid&) const = default;
    };
    struct Point {
        Vec3 position;
        Vec2 at{0}; // its place in the picture: (0, 0) is the upper left corner, (1, 1) the lower right one
        Color color{};
    };
    struct Vertex {
        Vec3 position;       // in the world
        Vec2 uv;             // in the texture
        std::uint32_t color; // see pack
    };

    // ---- set when a graphic is asked to paint itself

    const Mat4* matrix; // from its own units to the world
    float alpha = 1;    // of the canvas groups above; applied by all calls below
    bool inAir = false; // under the scene's light and fog
    Grid grid;

    // ---- in the graphic's own units

    // A part of a picture, from one place in it to another; without a picture a filled area.
    void rect(Rect area, const Sprite* sprite, Color color, Vec2 from = Vec2(0), Vec2 to = Vec2(1));
    // Borders aren't stretched. They are drawn `cornerScale` times as large, but shrink to fit into a small area.
    void sliced(Rect area, const Sprite& sprite, Color color, float cornerScale = 1);
    // The picture again and again, from the lower left.
    void tiled(Rect area, const Sprite& sprite, Color color);
    // From now on, rect, sliced and tiled paint only where a x + b y >= c holds for all of these; none: everywhere.
    void keepWithin(std::span<const Vec3> halfPlanes);
    // Arrays that do not match paint nothing.
    void mesh(const MeshData& mesh, const Sprite* sprite, Color color, Vec2 tiling = Vec2(1));

    // ---- in the world

    // Corners in order around a convex shape of at most 8.
    void polygon(std::span<const Point> corners, const Sprite* sprite);
    // A band through the points, with soft edges. The picture runs along it once.
    void line(std::span<const LineMark> marks, const Sprite* sprite = nullptr);

    // Quads that the graphic has kept ready: four corners in order around each, alpha already applied.
    void stamp(std::span<const Vertex> quads, int texture);
    // Red, green and blue, multiplied by alpha, and alpha, from the lowest byte on.
    static std::uint32_t pack(Color color, float alpha);

    // ---- the renderer's side

    enum class Paint : std::uint8_t { Fill, Picture, Repeated };
    struct Run { // neighbouring quads that are drawn alike
        Paint paint;
        bool blends, inAir;
        int texture;
        Vec4 tile;         // Repeated: the picture's corner and size in the texture
        std::uint32_t end; // the quad after the last one
    };
    std::vector<Vertex> vertices; // four a quad, in order around it; a triangle has its last corner twice
    std::vector<Run> runs;
    // Stands for texture 0, made smaller: pictures drawn far below their size would glitter without.
    static constexpr int smallTexture = -1;
    bool usesSmall = false;
    void (*load)(const Sprite&) = nullptr; // brings a picture to the graphics card when it is first needed

    std::uint32_t quadCount() const { return std::uint32_t(vertices.size() / 4); }
    void clear();
    void setClip(const Rect* area); // in the world; none: everything is seen
    void breakRun() { mayJoin = false; }

private:
    struct Source { // where a picture lies in its texture
        int texture;
        Vec2 corner, size;
    };
    Source find(const Sprite* sprite);
    void use(Paint paint, bool blends, int texture, Vec4 tile = Vec4(0));
    Vertex* grow(std::size_t quads);
    void add(std::span<const Point> corners, const Source& source);
    void soften(const MeshData& mesh, const Source& source, const auto& point);

    struct Edge {
        std::uint64_t key; // the same for both sides
        int from, to, inner;
    };
    std::vector<Edge> edges; // kept for its memory

    Rect clip;
    bool isClipped = false, mayJoin = false;
    std::optional<bool> isSliceSmall; // of a sliced picture's parts: see smallTexture
    std::array<Vec3, 2> planes;
    std::size_t planeCount = 0;
};

} // namespace engine
