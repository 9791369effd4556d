/*
 * Turns the quads that the scene painter lays out into OpenGL draws. A frame is first laid out in
 * memory, then sent as one vertex buffer, then drawn pass by pass: clear, underlay, runs, blur.
 * Colours are multiplied by alpha from the clear to the last blend, and the one blend function set
 * in the constructor relies on it. Shader programs are made when first needed and kept. The steps
 * share OpenGL's state, so each sets the program, texture and blending it needs.
 */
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

namespace {

// Keeps its size in units only. The pixels are worked out at each pass that draws into it, so the
// surface follows the window's size.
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
// In perspective w grows with the distance ahead of the camera, which is what the fog is measured
// by.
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
// SEEN is one of the paints below. With AIR the scene's light and fog lie over it.
static const char quadFragment[] = R"(
uniform sampler2D picture;
uniform vec4 tile;
uniform vec3 light, fog;
uniform vec2 fogRange; // where it begins, and 1 / its depth
in vec2 uv;
in vec4 tint;
in float depth;
out vec4 result;
void main()
{
    result = SEEN;
#ifdef AIR
    result.rgb = mix(result.rgb * light, fog * result.a, clamp((depth - fogRange.x) * fogRange.y, 0., 1.));
#endif
}
)";
// Indexed by the run's kind of paint, so the order must match that enum. The last one repeats a
// part of the texture: with a tile starting at .5 and .25 wide, a uv of 2.25 reads at .5 + .25 *
// .25 = .5625.
constexpr const char* paints[] = {"#define SEEN tint\n", "#define SEEN texture(picture, uv) * tint\n",
                                  "#define SEEN texture(picture, tile.xy + fract(uv) * tile.zw) * tint\n"};
// One triangle that needs no vertex data: numbers 0, 1, 2 give the corners (-1, -1), (3, -1), (-1,
// 3). It covers the whole view with uv from 0 to 1, and what sticks out is cut off.
static const char screenVertex[] = R"(
out vec2 uv;
void main()
{
    uv = vec2(gl_VertexID & 1, gl_VertexID >> 1) * 2.;
    gl_Position = vec4(uv * 2. - 1., 0, 1);
}
)";
// All four channels are scaled, alpha too, because the colours are already multiplied by it.
static const char copyFragment[] = R"(
uniform sampler2D picture;
uniform float amount;
in vec2 uv;
out vec4 result;
void main() { result = texture(picture, uv) * amount; }
)";
// Nine taps along one line: the middle, and four on each side that share their weights. Two draws,
// one for each direction, make the full blur.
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

// A failure is logged, but the program keeps its name, so it isn't tried again every frame.
// Uniforms a shader lacks get the place -1, which OpenGL ignores when they are set; so one struct
// serves all the programs.
Renderer::Program Renderer::makeProgram(const char* vertex, const char* fragment, const char* words)
{
    Program program;
    program.name = glCreateProgram();
    for (GLenum kind : {GL_VERTEX_SHADER, GL_FRAGMENT_SHADER}) {
        const unsigned shader = glCreateShader(kind);
        // The head must come first, as nothing but space and comments may stand before #version.
        const char* parts[] = {head, words, kind == GL_VERTEX_SHADER ? vertex : fragment};
        glShaderSource(shader, 3, parts, nullptr);
        glCompileShader(shader);
        glAttachShader(program.name, shader);
        // An attached shader is only marked here and goes away with its program.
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
    Program& program = quads[run.inAir][int(run.paint)];
    if (program.name) return program;
    const std::string words = std::string(paints[int(run.paint)]) + (run.inAir ? "#define AIR\n" : "");
    return program = makeProgram(quadVertex, quadFragment, words.c_str());
}

Renderer::Renderer()
{
    Surface::startAgain();
    scene.painter.load = [](const Sprite& sprite) { Sheet::get().load(sprite); };

    glGenVertexArrays(1, &arrays);
    // The vertex array remembers the index buffer and the layout below, so it must be bound before
    // them. Later it's enough to bind the array again.
    glBindVertexArray(arrays);
    glGenBuffers(2, buffers);
    glBindBuffer(GL_ARRAY_BUFFER, buffers[0]);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers[1]);
    const auto part = [](unsigned place, int count, GLenum type, std::size_t offset) {
        glEnableVertexAttribArray(place);
        // The places match those in the quad's vertex shader. Colour bytes are normalised, so 255
        // arrives as 1; floats are taken as they are.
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
    // Deleting the name 0 does nothing, so programs that were never needed do no harm here.
    for (const auto& kinds : quads)
        for (const Program& program : kinds) glDeleteProgram(program.name);
    for (const Program* program : {&copies, &blurs}) glDeleteProgram(program->name);
    glDeleteBuffers(2, buffers);
    glDeleteVertexArrays(1, &arrays);
}

// ---- drawing: from quads to pixels

static bool isUprightQuad(const Painter::Vertex* v)
{
    // The corners go round the quad, so each edge must keep its x or its y. The comparison is
    // exact: the slightest turn counts as not upright.
    const auto isStraight = [&](int a, int b) {
        return v[a].position.x == v[b].position.x || v[a].position.y == v[b].position.y;
    };
    return isStraight(0, 1) && isStraight(1, 2) && isStraight(2, 3) && isStraight(3, 0);
}

void Renderer::draw(const Area& screen)
{
    const float pixelsPerUnit = float(screen.height) / Screen::height();
    // Pixels for each unit of the design: a shorter side of 750 pixels gives 2.
    Sheet::get().start(float(std::min(screen.width, screen.height)) / drawnWidth);
    scene.paint(pixelsPerUnit);
    // Painting begins by emptying its lists, so a second round replaces the first. It must come
    // before upload, which sends what is in them.
    if (Sheet::get().makeRoom()) scene.paint(pixelsPerUnit);
    if (scene.painter.usesSmall) Sheet::get().makeSmall();
    upload();

    glBindFramebuffer(GL_FRAMEBUFFER, screen.frame);
    // Clearing pays no heed to the viewport, so this blackens the bars as well.
    if (!isCovered(screen)) {
        glClearColor(0, 0, 0, 1);
        glClear(GL_COLOR_BUFFER_BIT);
    }
    for (const Pass& pass : scene.passes) drawPass(pass, screen);
}

// Whether there are no bars and the first pass paints every pixel anyway: with a camera's ground, or with a filled area
// over all.
bool Renderer::isCovered(const Area& screen) const
{
    // There is at least one pass after painting, since the one without a camera is added even when
    // it is empty.
    const Pass& first = scene.passes.front();
    if (screen.hasBars || (first.camera && first.camera->target)) return false;
    if (first.camera) return first.camera->clears;
    if (first.firstRun == first.endRun) return false;
    const Painter::Run& ground = scene.painter.runs[first.firstRun];
    if (ground.blends || !ground.end) return false; // without a quad: all of it was clipped
    // A little slack for rounding: a screen 375 units wide is covered from -187.49 to 187.49.
    const Vec2 half = Screen::size() / 2.f - Vec2(.01f);
    // The first run begins at the first quad, whose corners 0 and 2 lie opposite each other.
    const Vec3 low = scene.painter.vertices[0].position, high = scene.painter.vertices[2].position;
    return std::min(low.x, high.x) <= -half.x && std::max(low.x, high.x) >= half.x &&
           std::min(low.y, high.y) <= -half.y && std::max(low.y, high.y) >= half.y &&
           isUprightQuad(&scene.painter.vertices[0]);
}

void Renderer::upload()
{
    glBindVertexArray(arrays);
    glBindBuffer(GL_ARRAY_BUFFER, buffers[0]);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(scene.painter.vertices.size() * sizeof(Painter::Vertex)),
                 scene.painter.vertices.data(), GL_STREAM_DRAW);
    // The indices follow the same pattern for any content, so they are made anew only when there
    // are more quads than ever before.
    if (scene.painter.quadCount() <= indexedQuads) return;
    // Room grows in powers of two: 1500 quads make room for 2048.
    indexedQuads = std::max(1024u, std::bit_ceil(scene.painter.quadCount()));
    std::vector<std::uint32_t> order;
    order.reserve(std::size_t(indexedQuads) * 6);
    // Two triangles share the diagonal from corner 0 to 2; the second quad gives 4, 5, 6 and 4, 6,
    // 7.
    for (std::uint32_t i = 0; i < indexedQuads * 4; i += 4)
        order.insert(order.end(), {i, i + 1, i + 2, i, i + 2, i + 3});
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(order.size() * 4), order.data(), GL_STATIC_DRAW);
}

void Renderer::drawPass(const Pass& pass, const Area& screen)
{
    const Camera* camera = pass.camera;
    Area area = screen;
    if (camera && camera->target) {
        // The cast relies on every target coming from RenderTarget::make.
        auto& target = static_cast<Target&>(*camera->target);
        target.drawnFrame = Time::frame();
        const Vec2 pixels = target.size() * (float(screen.height) / Screen::height());
        target.surface.fit(int(std::lround(pixels.x)), int(std::lround(pixels.y)));
        // Only a pass without a camera may be left out when empty: a camera may still have to
        // clear, lay its underlay or blur.
        area = {target.surface.frame, 0, 0, target.surface.width, target.surface.height, false};
    } else if (!camera && pass.firstRun == pass.endRun)
        return;
    glBindFramebuffer(GL_FRAMEBUFFER, area.frame);
    glViewport(area.x, area.y, area.width, area.height);
    if (camera && camera->clears) {
        // The scissor keeps the camera's background off the bars, which the viewport alone would
        // not do.
        if (area.hasBars) {
            glEnable(GL_SCISSOR_TEST);
            glScissor(area.x, area.y, area.width, area.height);
        }
        const Color& color = camera->background;
        glClearColor(color.r * color.a, color.g * color.a, color.b * color.a, color.a);
        glClear(GL_COLOR_BUFFER_BIT);
        glDisable(GL_SCISSOR_TEST);
    }
    // Drawn without blending, it replaces the background just cleared, so it must come before the
    // runs.
    if (camera && camera->underlay) drawPicture(static_cast<Target&>(*camera->underlay).surface, 1);
    drawRuns(pass);
    if (camera && camera->blur.finalBlend > 0) blur(*camera, area);
}

void Renderer::setAir(const Program& program, const Camera& camera)
{
    const Air& air = Air::now();
    // Without fog the factor is 0, which also avoids dividing by zero. With fog from 10 to 30 the
    // factor is .05, so a depth of 20 is half fogged.
    const bool hasFog = air.fogEnd > air.fogStart && !camera.isOrthographic;
    glUniform3f(program.light, air.light.r, air.light.g, air.light.b);
    glUniform3f(program.fog, air.fog.r, air.fog.g, air.fog.b);
    glUniform2f(program.fogRange, air.fogStart, hasFog ? 1 / (air.fogEnd - air.fogStart) : 0);
}

void Renderer::drawRuns(const Pass& pass)
{
    // In longer draws the software rasteriser loses its fast way for upright rectangles.
    constexpr std::uint32_t mostQuads = 170;
    // Uniforms stay with their program. The new number makes each program take this pass's view
    // and air once, when it is first used.
    passNumber++;
    const Program* current = nullptr;
    // Values no run can have, so the first run sets everything: an underlay or a blur may have
    // changed the state in between.
    int blends = -1, texture = INT_MIN;
    for (std::size_t i = pass.firstRun; i < pass.endRun; i++) {
        const Painter::Run& run = scene.painter.runs[i];
        // A run stores only its end; it begins where the one before ended, even if that belongs to
        // another pass.
        const std::uint32_t begin = i ? scene.painter.runs[i - 1].end : 0;
        if (begin == run.end) continue;
        Program& program = programOf(run);
        if (current != &program) glUseProgram(program.name);
        current = &program;
        if (program.drawnPass != passNumber) {
            glUniformMatrix4fv(program.view, 1, false, &pass.view[0].x);
            // Only things painted for a camera are in the air, so there is a camera here.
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
        // 400 quads go out as 170, 170 and 60. The offset is in bytes: quad 170 starts at 170 * 6
        // * 4 = 4080.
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
    // At full amount the picture replaces what is there, alpha included; below that it is mixed
    // in.
    amount < 1 ? glEnable(GL_BLEND) : glDisable(GL_BLEND);
    glDrawArrays(GL_TRIANGLES, 0, 3);
}

// For a standard deviation in pixels; returns the way from tap to tap.
float Renderer::setBlurWeights(float spread)
{
    // Steps of half the deviation let the four outer taps reach twice the deviation. A spread of 4
    // gives a stride of 2 and, before scaling, the weights 1, .88, .61, .32, .14.
    const float stride = std::max(1.f, spread / 2);
    float weights[5], sum = 0;
    for (int i = 0; i < 5; i++) {
        weights[i] = std::exp(-.5f * float(i * i) * stride * stride / (spread * spread));
        // The outer weights count twice, as the shader uses each on both sides. With a sum of 1
        // the brightness stays the same.
        sum += weights[i] * (i ? 2.f : 1.f);
    }
    for (float& weight : weights) weight /= sum;
    // This sets the program in use, so the blur's must be current.
    glUniform1fv(blurs.weights, 5, weights);
    return stride;
}

// Mixes the finished picture with a soft one: made small, blurred up and down and sideways, and laid over it.
void Renderer::blur(const Camera& camera, const Area& area)
{
    if (!blurs.name) blurs = makeProgram(screenVertex, blurFragment);
    if (blurs.weights < 0) return;      // the driver can't make it: the picture stays sharp
    constexpr float usualScale = 1.44f; // pixels a unit; the blur looks the same in every window
    const Vec2 units = camera.pixelSize() * (drawnWidth / std::min(Screen::width(), Screen::height()));
    // Each step of Downsample halves the size: with 1 there are .72 pixels a unit, so 375 units
    // become 270 pixels.
    const float scale = usualScale / float(1 << std::clamp(camera.blur.Downsample, 0, 6));
    const int wide = std::max(1, int(units.x * scale)), high = std::max(1, int(units.y * scale));

    unsigned from = area.frame;
    int x = area.x, y = area.y, width = area.width, height = area.height;
    // Each call leaves its result as the source of the next one.
    const auto shrink = [&](Surface& into, int toWidth, int toHeight) {
        into.fit(toWidth, toHeight);
        glBindFramebuffer(GL_READ_FRAMEBUFFER, from);
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, into.frame);
        glBlitFramebuffer(x, y, x + width, y + height, 0, 0, toWidth, toHeight, GL_COLOR_BUFFER_BIT, GL_LINEAR);
        from = into.frame, x = y = 0, width = toWidth, height = toHeight;
    };
    int half = 0;
    // A linear blit mixes only neighbouring pixels, so a large step at once would skip some and
    // flicker. From 1170 to 270 wide it goes by 585 and 292, if the height allows. The two
    // surfaces take turns, as none can be read and written at once.
    while (width / 2 >= wide && height / 2 >= high) {
        shrink(halves[half], width / 2, height / 2);
        half ^= 1;
    }
    shrink(soft[0], wide, high);

    glUseProgram(blurs.name);
    glDisable(GL_BLEND);
    glViewport(0, 0, wide, high);
    soft[1].fit(wide, high);
    for (int i = 0; i < std::clamp(camera.blur.BlurIterations, 0, 16); i++) {
        const float reach = camera.blur.BlurSize * scale + float(i); // in pixels; each round goes one further
        // The lower limit keeps the weights from dividing by zero when BlurSize is 0.
        const float stride = setBlurWeights(std::max(.3f, reach * 1.155f));
        // Up and down goes into the second surface, sideways back into the first. So the result
        // lies in soft[0] after any number of rounds, even none.
        for (int side : {0, 1}) {
            glBindFramebuffer(GL_FRAMEBUFFER, soft[1 - side].frame);
            glBindTexture(GL_TEXTURE_2D, soft[side].texture);
            glUniform2f(blurs.step, side ? stride / float(wide) : 0, side ? 0 : stride / float(high));
            glDrawArrays(GL_TRIANGLES, 0, 3);
        }
    }
    glBindFramebuffer(GL_FRAMEBUFFER, area.frame);
    glViewport(area.x, area.y, area.width, area.height);
    drawPicture(soft[0], clamp01(camera.blur.finalBlend));
}

} // namespace engine
