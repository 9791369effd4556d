#include "engine/draw/Renderer.hpp"
#include "engine/base/Log.hpp"
#include "engine/draw/Sheet.hpp"
#include "engine/draw/Window.hpp"
#include "engine/scene/SceneObject.hpp"
#include "engine/scene/Screen.hpp"
#include "engine/scene/Time.hpp"
#include <algorithm>
#include <bit>
#include <climits>
#include <cstddef>
#include <epoxy/gl.h>

namespace engine {

constexpr float drawnWidth = 375; // of the screen that pictures and effects are made for

// ---- pictures to draw into

static unsigned contexts = 0;

Surface::~Surface() { drop(); }

void Surface::drop()
{
    if (frame && context == contexts && Window::isOpen()) {
        glDeleteFramebuffers(1, &frame);
        glDeleteTextures(1, &texture);
    }
    frame = texture = 0;
}

void Surface::fit(int wide, int high)
{
    wide = std::max(1, wide), high = std::max(1, high);
    if (frame && context == contexts && width == wide && height == high) return;
    drop();
    context = contexts;
    width = wide, height = high;
    glGenTextures(1, &texture);
    glBindTexture(GL_TEXTURE_2D, texture);
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, width, height);
    for (GLenum wrap : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) glTexParameteri(GL_TEXTURE_2D, wrap, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glGenFramebuffers(1, &frame);
    glBindFramebuffer(GL_FRAMEBUFFER, frame);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
}

namespace {

class Target : public RenderTarget {
public:
    explicit Target(Vec2 size) : units(size) {}
    Vec2 size() const override { return units; }
    Surface surface; // made when something is first drawn into it

private:
    Vec2 units;
};

} // namespace

std::shared_ptr<RenderTarget> RenderTarget::make(Vec2 size) { return std::make_shared<Target>(size); }

// ---- shaders

// Full precision everywhere: the software rasteriser would convert to and fro for less, and phones don't mind.
static const char head[] = "#version 300 es\nprecision highp float; precision highp sampler2D;\n";
// With AIR they also apply the scene's light and fog.
static const char airHead[] = R"(
#define AIR
uniform vec3 light, fog;
uniform vec2 fogRange; // where it begins, and 1 / its depth
vec4 veil(vec4 seen, float depth)
{
    return vec4(mix(seen.rgb * light, fog * seen.a, clamp((depth - fogRange.x) * fogRange.y, 0., 1.)), seen.a);
}
)";

static const char quadVertex[] = R"(
uniform mat4 view;
layout(location = 0) in vec3 position;
layout(location = 1) in vec2 place;
layout(location = 2) in vec4 color;
out vec2 uv;
out vec4 tint;
out float depth;
void main() { uv = place; tint = color; gl_Position = view * vec4(position, 1); depth = gl_Position.w; }
)";
static const char fillFragment[] = R"(
in vec4 tint;
out vec4 result;
in float depth;
void main()
{
    result = tint;
#ifdef AIR
    result = veil(result, depth);
#endif
}
)";
static const char pictureFragment[] = R"(
uniform sampler2D picture;
in vec2 uv;
in vec4 tint;
out vec4 result;
in float depth;
void main()
{
    result = texture(picture, uv) * tint;
#ifdef AIR
    result = veil(result, depth);
#endif
}
)";
static const char repeatedFragment[] = R"(
uniform sampler2D picture;
uniform vec4 tile;
in vec2 uv;
in vec4 tint;
out vec4 result;
in float depth;
void main()
{
    result = texture(picture, tile.xy + fract(uv) * tile.zw) * tint;
#ifdef AIR
    result = veil(result, depth);
#endif
}
)";
static const char screenVertex[] = R"(
out vec2 uv;
void main()
{
    uv = vec2(gl_VertexID & 1, gl_VertexID >> 1) * 2.;
    gl_Position = vec4(uv * 2. - 1., 0, 1);
}
)";
static const char copyFragment[] = R"(
uniform sampler2D picture;
uniform float amount;
in vec2 uv;
out vec4 result;
void main() { result = texture(picture, uv) * amount; }
)";
static const char blurFragment[] = R"(
uniform sampler2D picture;
uniform vec2 step;
uniform float weights[5];
in vec2 uv;
out vec4 result;
void main()
{
    result = texture(picture, uv) * weights[0];
    for (int i = 1; i < 5; i++)
        result += (texture(picture, uv + step * float(i)) + texture(picture, uv - step * float(i))) * weights[i];
}
)";

Renderer::Program Renderer::makeProgram(const char* vertex, const char* fragment, bool inAir)
{
    Program program;
    program.name = glCreateProgram();
    for (GLenum kind : {GL_VERTEX_SHADER, GL_FRAGMENT_SHADER}) {
        const unsigned shader = glCreateShader(kind);
        const bool isVertex = kind == GL_VERTEX_SHADER;
        const char* parts[] = {head, inAir && !isVertex ? airHead : "", isVertex ? vertex : fragment};
        glShaderSource(shader, 3, parts, nullptr);
        glCompileShader(shader);
        glAttachShader(program.name, shader);
        glDeleteShader(shader);
    }
    glLinkProgram(program.name);
    int isLinked = 0;
    glGetProgramiv(program.name, GL_LINK_STATUS, &isLinked);
    if (!isLinked) {
        char reason[500] = "";
        glGetProgramInfoLog(program.name, sizeof reason, nullptr, reason);
        Log::error("This graphics driver can't make a shader: {}", reason);
    }
    program.view = glGetUniformLocation(program.name, "view");
    program.tile = glGetUniformLocation(program.name, "tile");
    program.amount = glGetUniformLocation(program.name, "amount");
    program.step = glGetUniformLocation(program.name, "step");
    program.weights = glGetUniformLocation(program.name, "weights");
    program.light = glGetUniformLocation(program.name, "light");
    program.fog = glGetUniformLocation(program.name, "fog");
    program.fogRange = glGetUniformLocation(program.name, "fogRange");
    return program;
}

Renderer::Program& Renderer::programOf(const Painter::Run& run)
{
    constexpr const char* fragments[] = {fillFragment, pictureFragment, repeatedFragment};
    Program& program = quads[run.inAir][int(run.paint)];
    if (!program.name) program = makeProgram(quadVertex, fragments[int(run.paint)], run.inAir);
    return program;
}

Renderer::Renderer()
{
    contexts++;
    painter.load = [](const Sprite& sprite) { Sheet::get().load(sprite); };

    glGenVertexArrays(1, &arrays);
    glBindVertexArray(arrays);
    glGenBuffers(2, buffers);
    glBindBuffer(GL_ARRAY_BUFFER, buffers[0]);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers[1]);
    const auto part = [](unsigned place, int count, GLenum type, std::size_t offset) {
        glEnableVertexAttribArray(place);
        glVertexAttribPointer(place, count, type, type == GL_UNSIGNED_BYTE, sizeof(Painter::Vertex),
                              reinterpret_cast<const void*>(offset));
    };
    part(0, 3, GL_FLOAT, offsetof(Painter::Vertex, position));
    part(1, 2, GL_FLOAT, offsetof(Painter::Vertex, uv));
    part(2, 4, GL_UNSIGNED_BYTE, offsetof(Painter::Vertex, color));
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glDisable(GL_DITHER);
}

Renderer::~Renderer()
{
    for (const auto& kinds : quads)
        for (const Program& program : kinds) glDeleteProgram(program.name);
    for (const Program* program : {&copies, &blurs}) glDeleteProgram(program->name);
    glDeleteBuffers(2, buffers);
    glDeleteVertexArrays(1, &arrays);
}

// ---- painting: from the scene to quads

void Renderer::paintAll(const Area& screen)
{
    const Visible& seen = visible();
    painter.clear();
    passes.clear();
    cutClips(seen);
    for (const Camera* camera : seen.cameras) {
        Mat4 view = camera->viewProjection();
        // Without a depth buffer there is no need to cut off what is near or far.
        for (int i = 0; i < 4 && camera->isOrthographic; i++) view[i].z = 0;
        passes.push_back({camera, view, painter.runs.size(), 0});
        painter.breakRun();
        paintCamera(*camera, seen, screen);
        passes.back().endRun = painter.runs.size();
    }

    const Vec2 half = Screen::size() / 2.f;
    Mat4 view(1);
    view[0].x = 1 / half.x, view[1].y = 1 / half.y, view[2].z = 0;
    passes.push_back({nullptr, view, painter.runs.size(), 0});
    painter.breakRun();
    const float scale = float(screen.height) / Screen::height();
    painter.grid = {scale, half * scale, true};
    for (const Visible::Layer& layer : seen.layers)
        if (!layer.camera) paintLayer(layer, seen);
    passes.back().endRun = painter.runs.size();
}

// Rectangles that cut off what is below them: each within those above.
void Renderer::cutClips(const Visible& seen)
{
    clips.resize(seen.cuts.size());
    for (std::size_t i = 1; i < clips.size(); i++) {
        Rect area = seen.cuts[i].clip->rect().worldRect();
        if (const std::size_t above = std::size_t(seen.cuts[i].above)) {
            const Vec2 low = glm::max(area.min(), clips[above].min()), high = glm::min(area.max(), clips[above].max());
            area = {low.x, low.y, std::max(0.f, high.x - low.x), std::max(0.f, high.y - low.y)};
        }
        clips[i] = area;
    }
}

void Renderer::paintLayer(const Visible::Layer& layer, const Visible& seen)
{
    for (int i = layer.begin; i < layer.end; i++) {
        const Visible::Item& item = seen.items[std::size_t(i)];
        if (layer.camera && !(layer.camera->mask >> item.graphic->object().layer & 1)) continue;
        painter.alpha = seen.groups[std::size_t(item.group)].alpha;
        if (painter.alpha <= 0) continue;
        painter.setClip(item.cut ? &clips[std::size_t(item.cut)] : nullptr);
        painter.matrix = &item.graphic->transform().matrix();
        item.graphic->paint(painter);
    }
    painter.alpha = 1;
    painter.setClip(nullptr);
}

// "fx_under", "default", "fx_over" from back to front, in any letter case.
static std::uint64_t layerRank(std::string_view name)
{
    const auto is = [&](std::string_view other) {
        return name.size() == other.size() &&
               std::equal(name.begin(), name.end(), other.begin(), [](char a, char b) { return (a | 32) == (b | 32); });
    };
    return is("fx_under") ? 0 : is("fx_over") ? 2 : 1;
}

// Layer, order, then the far before the near.
static std::uint64_t drawingKey(std::uint64_t rank, int order, float distance)
{
    const std::uint32_t bits = std::bit_cast<std::uint32_t>(distance + 0.f);
    const std::uint32_t rising = bits & 0x80000000u ? ~bits : bits | 0x80000000u;
    return rank << 60 | std::uint64_t(std::clamp(order, -(1 << 26), 1 << 26) + (1 << 26)) << 32 |
           (~rising & 0xFFFFFFFFu);
}

void Renderer::paintCamera(const Camera& camera, const Visible& seen, const Area& screen)
{
    const Transform& eye = camera.transform();
    const Vec3 ahead = eye.forward(), at = eye.position();
    const auto distance = [&](const Mat4& thing) { return dot(ahead, Vec3(thing[3]) - at); };

    const Vec2 units = camera.pixelSize();
    const float pixelsPerUnit = float(screen.height) / Screen::height();
    const Vec3 origin = camera.toScreen({0, 0, 0}), next = camera.toScreen({0, 1, 0});
    const bool isUpright = camera.isOrthographic && ahead == Vec3(0, 0, 1) && eye.up() == Vec3(0, 1, 0);
    // Seen in perspective, things are drawn as fine as they are where the world's origin lies.
    const float scale = isUpright ? units.y / 2 / (camera.halfHeight > 0 ? camera.halfHeight : units.y / 2)
                                  : length(Vec2(next) - Vec2(origin));
    painter.grid = {std::max(.01f, scale * pixelsPerUnit), Vec2(origin) * pixelsPerUnit, isUpright};

    entries.clear();
    std::string_view lastLayer = "default";
    std::uint64_t lastRank = 1;
    for (std::size_t i = 0; i < seen.things.size(); i++) {
        const WorldGraphic& thing = *seen.things[i];
        if (~camera.mask && !(camera.mask >> thing.object().layer & 1)) continue;
        if (thing.sortingLayer.data() != lastLayer.data() || thing.sortingLayer.size() != lastLayer.size())
            lastLayer = thing.sortingLayer, lastRank = layerRank(lastLayer);
        const Mat4& matrix = thing.object().transform().matrix();
        entries.push_back({drawingKey(lastRank, thing.order, distance(matrix)), std::uint32_t(i), false, &matrix});
    }
    for (std::size_t i = 0; i < seen.layers.size(); i++)
        if (seen.layers[i].camera == &camera) {
            const Canvas& root = *seen.layers[i].root;
            const float away = distance(root.transform().matrix());
            entries.push_back({drawingKey(1, root.order, away), std::uint32_t(i), true, nullptr});
        }
    const auto isBefore = [](const Entry& a, const Entry& b) {
        return a.key != b.key ? a.key < b.key : a.isCanvas != b.isCanvas ? b.isCanvas : a.index < b.index;
    };
    if (!std::is_sorted(entries.begin(), entries.end(), isBefore)) std::sort(entries.begin(), entries.end(), isBefore);

    for (const Entry& entry : entries) {
        if (entry.isCanvas) {
            paintLayer(seen.layers[entry.index], seen);
            continue;
        }
        WorldGraphic& thing = *seen.things[entry.index];
        painter.matrix = entry.matrix;
        painter.inAir = thing.takesLight;
        thing.paint(painter);
        painter.inAir = false;
    }
}

// ---- drawing: from quads to pixels

static bool isUprightQuad(const Painter::Vertex* v)
{
    const auto isStraight = [&](int a, int b) {
        return v[a].position.x == v[b].position.x || v[a].position.y == v[b].position.y;
    };
    return isStraight(0, 1) && isStraight(1, 2) && isStraight(2, 3) && isStraight(3, 0);
}

void Renderer::draw(const Area& screen)
{
    Sheet::get().start(float(std::min(screen.width, screen.height)) / drawnWidth);
    paintAll(screen);
    if (Sheet::get().makeRoom()) paintAll(screen);
    if (painter.usesSmall) Sheet::get().makeSmall();
    upload();

    glBindFramebuffer(GL_FRAMEBUFFER, screen.frame);
    if (!isCovered(screen)) {
        glClearColor(0, 0, 0, 1);
        glClear(GL_COLOR_BUFFER_BIT);
    }
    for (const Pass& pass : passes) drawPass(pass, screen);
}

// Whether there are no bars and the first pass paints every pixel anyway: with a camera's ground, or with a filled area
// over all.
bool Renderer::isCovered(const Area& screen) const
{
    const Pass& first = passes.front();
    if (screen.hasBars || (first.camera && first.camera->target)) return false;
    if (first.camera) return first.camera->clears;
    if (first.firstRun == first.endRun) return false;
    const Painter::Run& ground = painter.runs[first.firstRun];
    if (ground.blends || !ground.end) return false; // without a quad: all of it was clipped
    const Vec2 half = Screen::size() / 2.f - Vec2(.01f);
    const Vec3 low = painter.vertices[0].position, high = painter.vertices[2].position;
    return std::min(low.x, high.x) <= -half.x && std::max(low.x, high.x) >= half.x &&
           std::min(low.y, high.y) <= -half.y && std::max(low.y, high.y) >= half.y &&
           isUprightQuad(&painter.vertices[0]);
}

void Renderer::upload()
{
    glBindVertexArray(arrays);
    glBindBuffer(GL_ARRAY_BUFFER, buffers[0]);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(painter.vertices.size() * sizeof(Painter::Vertex)),
                 painter.vertices.data(), GL_STREAM_DRAW);
    if (painter.quadCount() <= indexedQuads) return;
    indexedQuads = std::max(1024u, std::bit_ceil(painter.quadCount()));
    std::vector<std::uint32_t> order;
    order.reserve(std::size_t(indexedQuads) * 6);
    for (std::uint32_t i = 0; i < indexedQuads * 4; i += 4)
        order.insert(order.end(), {i, i + 1, i + 2, i, i + 2, i + 3});
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(order.size() * 4), order.data(), GL_STATIC_DRAW);
}

void Renderer::drawPass(const Pass& pass, const Area& screen)
{
    const Camera* camera = pass.camera;
    Area area = screen;
    if (camera && camera->target) {
        auto& target = static_cast<Target&>(*camera->target);
        target.drawnFrame = Time::frame();
        const Vec2 pixels = target.size() * (float(screen.height) / Screen::height());
        target.surface.fit(int(std::lround(pixels.x)), int(std::lround(pixels.y)));
        area = {target.surface.frame, 0, 0, target.surface.width, target.surface.height, false};
    } else if (!camera && pass.firstRun == pass.endRun)
        return;
    glBindFramebuffer(GL_FRAMEBUFFER, area.frame);
    glViewport(area.x, area.y, area.width, area.height);
    if (camera && camera->clears) {
        if (area.hasBars) {
            glEnable(GL_SCISSOR_TEST);
            glScissor(area.x, area.y, area.width, area.height);
        }
        const Color& color = camera->background;
        glClearColor(color.r * color.a, color.g * color.a, color.b * color.a, color.a);
        glClear(GL_COLOR_BUFFER_BIT);
        glDisable(GL_SCISSOR_TEST);
    }
    if (camera && camera->underlay) drawPicture(static_cast<Target&>(*camera->underlay).surface, 1);
    drawRuns(pass);
    if (camera && camera->blur > 0) blur(*camera, area);
}

void Renderer::setAir(const Program& program, const Camera& camera)
{
    const Air& air = Air::now();
    const bool hasFog = air.fogEnd > air.fogStart && !camera.isOrthographic;
    glUniform3f(program.light, air.light.r, air.light.g, air.light.b);
    glUniform3f(program.fog, air.fog.r, air.fog.g, air.fog.b);
    glUniform2f(program.fogRange, air.fogStart, hasFog ? 1 / (air.fogEnd - air.fogStart) : 0);
}

void Renderer::drawRuns(const Pass& pass)
{
    // In longer draws the software rasteriser loses its fast way for upright rectangles.
    constexpr std::uint32_t mostQuads = 170;
    passNumber++;
    const Program* current = nullptr;
    int blends = -1, texture = INT_MIN;
    for (std::size_t i = pass.firstRun; i < pass.endRun; i++) {
        const Painter::Run& run = painter.runs[i];
        const std::uint32_t begin = i ? painter.runs[i - 1].end : 0;
        if (begin == run.end) continue;
        Program& program = programOf(run);
        if (current != &program) glUseProgram(program.name);
        current = &program;
        if (program.drawnPass != passNumber) {
            glUniformMatrix4fv(program.view, 1, false, &pass.view[0].x);
            if (run.inAir) setAir(program, *pass.camera);
        }
        program.drawnPass = passNumber;
        if (run.paint == Painter::Paint::Repeated) glUniform4fv(program.tile, 1, &run.tile.x);
        if (blends != int(run.blends)) run.blends ? glEnable(GL_BLEND) : glDisable(GL_BLEND);
        blends = run.blends;
        if (run.paint != Painter::Paint::Fill && texture != run.texture) {
            texture = run.texture;
            glBindTexture(GL_TEXTURE_2D, Sheet::get().textureName(texture));
        }
        for (std::uint32_t quad = begin; quad < run.end; quad += mostQuads)
            glDrawElements(GL_TRIANGLES, int(std::min(mostQuads, run.end - quad) * 6), GL_UNSIGNED_INT,
                           reinterpret_cast<const void*>(std::size_t(quad) * 6 * sizeof(std::uint32_t)));
    }
}

// Over the whole of what is drawn on.
void Renderer::drawPicture(const Surface& picture, float amount)
{
    if (!picture.texture) return;
    if (!copies.name) copies = makeProgram(screenVertex, copyFragment);
    glUseProgram(copies.name);
    glUniform1f(copies.amount, amount);
    glBindTexture(GL_TEXTURE_2D, picture.texture);
    amount < 1 ? glEnable(GL_BLEND) : glDisable(GL_BLEND);
    glDrawArrays(GL_TRIANGLES, 0, 3);
}

// Mixes the finished picture with a soft one: made small, blurred up and down and sideways, and laid over it.
void Renderer::blur(const Camera& camera, const Area& area)
{
    constexpr float usualScale = 1.44f; // pixels a unit; the blur looks the same in every window
    const Vec2 units = camera.pixelSize() * (drawnWidth / std::min(Screen::width(), Screen::height()));
    const float scale = usualScale / float(1 << std::clamp(camera.blurDownsample, 0, 6));
    const int wide = std::max(1, int(units.x * scale)), high = std::max(1, int(units.y * scale));

    unsigned from = area.frame;
    int x = area.x, y = area.y, width = area.width, height = area.height;
    const auto shrink = [&](Surface& into, int toWidth, int toHeight) {
        into.fit(toWidth, toHeight);
        glBindFramebuffer(GL_READ_FRAMEBUFFER, from);
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, into.frame);
        glBlitFramebuffer(x, y, x + width, y + height, 0, 0, toWidth, toHeight, GL_COLOR_BUFFER_BIT, GL_LINEAR);
        from = into.frame, x = y = 0, width = toWidth, height = toHeight;
    };
    int half = 0;
    while (width / 2 >= wide && height / 2 >= high) {
        shrink(halves[half], width / 2, height / 2);
        half ^= 1;
    }
    shrink(soft[0], wide, high);

    if (!blurs.name) blurs = makeProgram(screenVertex, blurFragment);
    glUseProgram(blurs.name);
    glDisable(GL_BLEND);
    glViewport(0, 0, wide, high);
    const float spread = std::max(.3f, camera.blurSize * 1.155f * scale); // standard deviation, in pixels
    const float stride = std::max(1.f, spread / 2);
    float weights[5], sum = 0;
    for (int i = 0; i < 5; i++) {
        weights[i] = std::exp(-.5f * float(i * i) * stride * stride / (spread * spread));
        sum += weights[i] * (i ? 2.f : 1.f);
    }
    for (float& weight : weights) weight /= sum;
    glUniform1fv(blurs.weights, 5, weights);
    soft[1].fit(wide, high);
    for (int i = 0; i < std::clamp(camera.blurIterations, 0, 16); i++) {
        for (int side : {0, 1}) {
            glBindFramebuffer(GL_FRAMEBUFFER, soft[1 - side].frame);
            glBindTexture(GL_TEXTURE_2D, soft[side].texture);
            glUniform2f(blurs.step, side ? stride / float(wide) : 0, side ? 0 : stride / float(high));
            glDrawArrays(GL_TRIANGLES, 0, 3);
        }
    }
    glBindFramebuffer(GL_FRAMEBUFFER, area.frame);
    glViewport(area.x, area.y, area.width, area.height);
    drawPicture(soft[0], clamp01(camera.blur));
}

} // namespace engine
