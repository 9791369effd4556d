/*
 * Lays out a whole frame as quads, grouped into passes that are ranges of the painter's runs. Each
 * camera gets a pass with its world graphics and canvases sorted from back to front, and a last
 * pass takes the canvases without a camera. There is no depth buffer, so the order of painting
 * alone decides what covers what. The helpers share the list of visible things and the clip
 * rectangles, which must be set up before the first pass.
 */
#include "engine/draw/ScenePainter.hpp"
#include "engine/scene/SceneObject.hpp"
#include "engine/scene/Screen.hpp"
#include <algorithm>
#include <bit>

namespace engine {

void ScenePainter::paint(float pixelsPerUnit)
{
    seen = &visible();
    painter.clear();
    passes.clear();
    cutClips();
    for (const Camera* camera : seen->cameras) {
        Mat4 view = camera->viewProjection();
        // Without a depth buffer there is no need to cut off what is near or far.
        for (int i = 0; i < 4 && camera->isOrthographic; i++) view[i].z = 0;
        begin(camera, view);
        painter.grid = gridOf(*camera, pixelsPerUnit);
        sort(*camera);
        paintThings();
        // Known only now that all is painted; begin() left it at 0.
        passes.back().endRun = painter.runs.size();
    }

    const Vec2 half = Screen::size() / 2.f;
    Mat4 view(1);
    // Maps units around the middle of the screen to -1 to 1: on a screen 375 wide, x = 187.5
    // becomes 1.
    view[0].x = 1 / half.x, view[1].y = 1 / half.y, view[2].z = 0;
    begin(nullptr, view);
    painter.grid = {pixelsPerUnit, half * pixelsPerUnit, true};
    for (const Visible::Layer& layer : seen->layers)
        if (!layer.camera) paintLayer(layer);
    passes.back().endRun = painter.runs.size();
}

void ScenePainter::begin(const Camera* camera, const Mat4& view)
{
    passes.push_back({camera, view, painter.runs.size(), 0});
    // Passes consist of whole runs, so no run may go on from one pass into the next.
    painter.breakRun();
}

// Rectangles that cut off what is below them: each within those above.
void ScenePainter::cutClips()
{
    clips.resize(seen->cuts.size());
    // Number 0 means no clip. An outer clip must come before those inside it, as its finished
    // rectangle is read here.
    for (std::size_t i = 1; i < clips.size(); i++) {
        Rect area = seen->cuts[i].clip->rect().worldRect();
        if (const std::size_t above = std::size_t(seen->cuts[i].above)) {
            const Vec2 low = glm::max(area.min(), clips[above].min()), high = glm::min(area.max(), clips[above].max());
            // Clips that don't meet get the size 0 instead of a negative one: 0 to 100 with 150 to
            // 200 would give -50.
            area = {low.x, low.y, std::max(0.f, high.x - low.x), std::max(0.f, high.y - low.y)};
        }
        clips[i] = area;
    }
}

void ScenePainter::paintLayer(const Visible::Layer& layer)
{
    for (int i = layer.begin; i < layer.end; i++) {
        const Visible::Item& item = seen->items[std::size_t(i)];
        // The camera's mask has one bit for each object layer. Canvases without a camera show all
        // layers.
        if (layer.camera && !(layer.camera->mask >> item.graphic->object().layer & 1)) continue;
        painter.alpha = seen->groups[std::size_t(item.group)].alpha;
        if (painter.alpha <= 0) continue;
        painter.setClip(item.cut ? &clips[std::size_t(item.cut)] : nullptr);
        painter.matrix = &item.graphic->transform().matrix();
        item.graphic->paint(painter);
    }
    // World graphics may follow in the same pass, and they set neither alpha nor clip themselves.
    painter.alpha = 1;
    painter.setClip(nullptr);
}

Painter::Grid ScenePainter::gridOf(const Camera& camera, float pixelsPerUnit)
{
    const Transform& eye = camera.transform();
    const Vec2 units = camera.pixelSize();
    const Vec3 origin = camera.toScreen({0, 0, 0}), next = camera.toScreen({0, 1, 0});
    const bool isUpright = camera.isOrthographic && eye.forward() == Vec3(0, 0, 1) && eye.up() == Vec3(0, 1, 0);
    // Seen in perspective, things are drawn as fine as they are where the world's origin lies.
    const float scale = isUpright ? units.y / 2 / (camera.halfHeight > 0 ? camera.halfHeight : units.y / 2)
                                  : length(Vec2(next) - Vec2(origin));
    return {std::max(.01f, scale * pixelsPerUnit), Vec2(origin) * pixelsPerUnit, isUpright};
}

// "fx_under", "default", "fx_over" from back to front, in any letter case.
static std::uint64_t layerRank(std::string_view name)
{
    const auto is = [&](std::string_view other) {
        // Setting bit 32 makes upper and lower case letters equal. Any unknown name ranks as
        // "default".
        return name.size() == other.size() &&
               std::equal(name.begin(), name.end(), other.begin(), [](char a, char b) { return (a | 32) == (b | 32); });
    };
    return is("fx_under") ? 0 : is("fx_over") ? 2 : 1;
}

// Layer, order, then the far before the near.
static std::uint64_t drawingKey(std::uint64_t rank, int order, float distance)
{
    // Adding 0 turns -0 into 0, so that equal distances give equal keys.
    const std::uint32_t bits = std::bit_cast<std::uint32_t>(distance + 0.f);
    // The bits of positive floats rise with their value, those of negative ones fall. Flipping the
    // negative and lifting the positive gives numbers in the right order: -1 becomes 407FFFFF, 1
    // becomes BF800000.
    const std::uint32_t rising = bits & 0x80000000u ? ~bits : bits | 0x80000000u;
    // The rank lies above bit 60. The order, shifted to 0 up to 2^27, fits into the 28 bits below
    // it, and the distance is inverted so that the far comes first.
    return rank << 60 | std::uint64_t(std::clamp(order, -(1 << 26), 1 << 26) + (1 << 26)) << 32 |
           (~rising & 0xFFFFFFFFu);
}

void ScenePainter::sort(const Camera& camera)
{
    const Vec3 ahead = camera.transform().forward(), at = camera.transform().position();
    // Measured along the view, not straight to the thing, so all in a plane parallel to the screen
    // are equally far. Behind the camera it is negative.
    const auto distance = [&](const Mat4& thing) { return dot(ahead, Vec3(thing[3]) - at); };
    entries.clear();
    std::string_view lastLayer = "default";
    std::uint64_t lastRank = 1;
    for (std::size_t i = 0; i < seen->things.size(); i++) {
        const WorldGraphic& thing = *seen->things[i];
        if (~camera.mask && !(camera.mask >> thing.object().layer & 1)) continue;
        // Compares address and length, not letters. The same name stored elsewhere only costs
        // another ranking.
        if (thing.sortingLayer.data() != lastLayer.data() || thing.sortingLayer.size() != lastLayer.size())
            lastLayer = thing.sortingLayer, lastRank = layerRank(lastLayer);
        const Mat4& matrix = thing.object().transform().matrix();
        entries.push_back({drawingKey(lastRank, thing.order, distance(matrix)), std::uint32_t(i), false, &matrix});
    }
    for (std::size_t i = 0; i < seen->layers.size(); i++)
        if (seen->layers[i].camera == &camera) {
            const Canvas& root = *seen->layers[i].root;
            const float away = distance(root.transform().matrix());
            // A canvas is sorted as one piece by its root, in the rank of "default".
            entries.push_back({drawingKey(1, root.order, away), std::uint32_t(i), true, nullptr});
        }
    // On equal keys canvases come after things, then the list's order decides. std::sort keeps no
    // order among equals, so without the index they could change places between frames.
    const auto isBefore = [](const Entry& a, const Entry& b) {
        return a.key != b.key ? a.key < b.key : a.isCanvas != b.isCanvas ? b.isCanvas : a.index < b.index;
    };
    if (!std::is_sorted(entries.begin(), entries.end(), isBefore)) std::sort(entries.begin(), entries.end(), isBefore);
}

void ScenePainter::paintThings()
{
    for (const Entry& entry : entries) {
        if (entry.isCanvas) {
            paintLayer(seen->layers[entry.index]);
            continue;
        }
        WorldGraphic& thing = *seen->things[entry.index];
        painter.matrix = entry.matrix;
        painter.inAir = thing.takesLight;
        thing.paint(painter);
        // Canvases painted next must stay out of the light, and the pass without a camera has none
        // to take the air for.
        painter.inAir = false;
    }
}

} // namespace engine
