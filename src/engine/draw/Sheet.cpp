/*
 * Packs pictures and rendered letters into one large texture and records for each the corner
 * coordinates to draw it with. What finds no place, or is too large to share, gets a texture of
 * its own, except letters, which have to wait for an emptied sheet. start must come first: it sets
 * the size and density that all later coordinates depend on. Pictures and letters then arrive on
 * demand through load and glyph, both taking places from the same Room. Places are never given
 * back one by one, so a full sheet is recovered only by makeRoom, which begins again from nothing.
 */
#include "engine/draw/Sheet.hpp"
#include "engine/base/Log.hpp"
#include "engine/draw/Surface.hpp"
#include <algorithm>
#include <climits>
#include <epoxy/gl.h>
#include <optional>
#define STB_RECT_PACK_IMPLEMENTATION
#define STBRP_STATIC
#include <stb/stb_rect_pack.h>

namespace engine {

// Free space in the sheet, handed out by the packer one rectangle at a time. The packer's context
// holds pointers into itself and into nodes, so a Room must stay where it was built and is
// replaced as a whole. One node per pixel of width lets it place things at any column.
struct Sheet::Room {
    struct Spot {
        int x, y;
    };
    Room(int width, int height) : nodes(std::size_t(width))
    {
        stbrp_init_target(&context, width, height, nodes.data(), width);
    }
    // Returns the upper left corner of the place, or nothing if the rectangle no longer fits. A
    // smaller one may still fit afterwards.
    std::optional<Spot> take(int width, int height)
    {
        stbrp_rect rect{};
        rect.w = width, rect.h = height;
        if (!stbrp_pack_rects(&context, &rect, 1)) return {};
        return Spot{rect.x, rect.y};
    }

private:
    stbrp_context context{};
    std::vector<stbrp_node> nodes;
};

Sheet::Sheet() = default;

Sheet& Sheet::get()
{
    // Never destroyed, so no destructor runs at exit, when the window's context may be gone.
    static Sheet& sheet = *new Sheet;
    return sheet;
}

void Sheet::start(float pixelsPerUnit)
{
    constexpr float enoughForTwo = 2.05f;
    const int wanted = pixelsPerUnit > enoughForTwo ? 4 : 2;
    // Density only rises while textures exist: a window that shrinks from 3 to 1.5 pixels a unit
    // keeps its pictures at 4. stop sets it back to 0.
    if (!textures.empty() && wanted <= density) return;
    stop();
    density = wanted;
    Pictures::all().setDensity(density);
    int most = 0;
    glGetIntegerv(GL_MAX_TEXTURE_SIZE, &most);
    // The common pictures and as much room again for letters. Software drivers touch all of it at once.
    width = std::min(density == 2 ? 2048 : 3072, most);
    height = std::min(density == 2 ? 1280 : 2560, most);
    // Must be the first texture added, since number 0 means the sheet everywhere else.
    addTexture(width, height);
    startAgain();
}

void Sheet::stop()
{
    if (!textures.empty()) glDeleteTextures(int(textures.size()), textures.data());
    if (small) glDeleteTextures(1, &small);
    small = 0;
    textures.clear();
    // The old numbers would point at deleted textures; -1 makes each picture load again when
    // needed.
    for (Picture& picture : Pictures::all().pictures) picture.texture = -1;
    density = 0;
}

// Everything finds its place anew when it is next needed.
void Sheet::startAgain()
{
    // Nothing is erased on the card: old pixels stay until something is written over them, which
    // is why whoever takes a place also writes its margin.
    room = std::make_unique<Room>(width, height);
    glyphs.clear();
    changes++;
    isFull = isSmallFresh = false;
    // Pictures with textures of their own keep them; only those in the sheet have lost their
    // places.
    for (Picture& picture : Pictures::all().pictures)
        if (picture.texture == 0) picture.texture = -1;
    // The common atlas goes in first, while the room is still empty and a large rectangle fits.
    loadAtlas(0);
}

// True only if a letter found no place since the last start. All coordinates handed out before are
// then void, and so are references to glyphs.
bool Sheet::makeRoom()
{
    if (!isFull) return false;
    startAgain();
    return true;
}

int Sheet::addTexture(int wide, int high)
{
    textures.push_back(makeTexture(wide, high));
    return int(textures.size()) - 1;
}

// Half as large, and a quarter: the card takes what fits better.
void Sheet::makeSmall()
{
    if (isSmallFresh) return;
    isSmallFresh = true;
    // Two levels: a sheet of 2048 by 1280 gives 1024 by 640 and, below it, 512 by 320.
    if (!small) small = makeTexture(width / 2, height / 2, 2);
    unsigned frames[2];
    glGenFramebuffers(2, frames);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, frames[0]);
    glFramebufferTexture2D(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, textures[0], 0);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, frames[1]);
    glFramebufferTexture2D(GL_DRAW_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, small, 0);
    glBlitFramebuffer(0, 0, width, height, 0, 0, width / 2, height / 2, GL_COLOR_BUFFER_BIT, GL_LINEAR);
    // Deleting framebuffers that are bound puts both bindings back to the default one, so a caller
    // that draws into another must bind it again.
    glDeleteFramebuffers(2, frames);
    glBindTexture(GL_TEXTURE_2D, small);
    glGenerateMipmap(GL_TEXTURE_2D);
}

void Sheet::load(const Sprite& sprite)
{
    auto& pictures = Pictures::all().pictures;
    // Sprites are const to everyone else; searching by address finds the same object in a form
    // that can be written to.
    const auto picture =
        std::find_if(pictures.begin(), pictures.end(), [&](const Picture& each) { return &each == &sprite; });
    if (picture == pictures.end() || textures.empty()) return;
    isSmallFresh = false;
    // A negative source marks a picture that brings its own pixels. Otherwise the whole atlas is
    // loaded, and with it every picture of that source.
    if (picture->source < 0)
        loadOwn(*picture);
    else
        loadAtlas(picture->source);
}

void Sheet::loadAtlas(int source)
{
    try {
        Atlas atlas = Pictures::all().open(source, density);
        const auto spot = room->take(atlas.width(), atlas.height());
        const int texture = spot ? 0 : addTexture(atlas.width(), atlas.height());
        // Coordinates are shares of whichever texture the atlas ended up in, so the divisor
        // changes with it.
        const Vec2 whole = spot ? Vec2(width, height) : Vec2(atlas.width(), atlas.height());
        const int x = spot ? spot->x : 0, y = spot ? spot->y : 0;
        glBindTexture(GL_TEXTURE_2D, textures[std::size_t(texture)]);
        constexpr int step = 128; // the whole picture needn't be in memory
        // An atlas 300 rows high goes up in strips of 128, 128 and 44 rows; each is released once
        // the card has it.
        for (int row = 0; row < atlas.height(); row += step) {
            const int high = std::min(step, atlas.height() - row);
            glTexSubImage2D(GL_TEXTURE_2D, 0, x, y + row, atlas.width(), high, GL_RGBA, GL_UNSIGNED_BYTE,
                            atlas.pixels() + std::size_t(row) * std::size_t(atlas.width()) * 4);
            atlas.releaseRows(row);
        }
        for (Picture& picture : Pictures::all().pictures) {
            if (picture.source != source) continue;
            picture.texture = texture;
            picture.uvMin = Vec2(x + picture.x, y + picture.y) / whole;
            picture.uvMax = picture.uvMin + Vec2(picture.width, picture.height) / whole;
        }
    } catch (const std::exception& error) {
        Log::error("{}", error.what());
        // Number 0 instead of -1: the pictures no longer count as not yet loaded, until startAgain
        // resets them.
        for (Picture& picture : Pictures::all().pictures)
            if (picture.source == source) picture.texture = 0;
    }
}

// Small ones join the sheet, with their edges repeated around them.
void Sheet::loadOwn(Picture& picture)
{
    constexpr int small = 256;
    const int wide = picture.width, high = picture.height;
    // Two pixels more each way leave one on every side for the repeated edge. Without it, smooth
    // sampling at the border would mix in the neighbour. A texture of its own needs none, because
    // it is clamped at its edges.
    const auto spot = std::max(wide, high) <= small ? room->take(wide + 2, high + 2) : std::nullopt;
    picture.texture = spot ? 0 : addTexture(wide, high);
    const Vec2 whole = spot ? Vec2(width, height) : Vec2(wide, high);
    // The picture proper begins one pixel inside its place: a spot at (100, 50) gives the corner
    // (101, 51).
    const Vec2 corner = spot ? Vec2(spot->x + 1, spot->y + 1) : Vec2(0);
    picture.uvMin = corner / whole, picture.uvMax = (corner + Vec2(wide, high)) / whole;
    glBindTexture(GL_TEXTURE_2D, textures[std::size_t(picture.texture)]);
    const std::uint8_t* rows = picture.pixels.data();
    if (!spot) return glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, wide, high, GL_RGBA, GL_UNSIGNED_BYTE, rows);
    pixels.resize(std::size_t((wide + 2) * (high + 2)) * 4);
    std::uint8_t* to = pixels.data();
    // Runs one pixel beyond the picture on all sides; clamping turns row -1 into row 0 and row
    // high into the last one.
    for (int y = -1; y <= high; y++)
        for (int x = -1; x <= wide; x++, to += 4)
            std::copy_n(rows + std::size_t(std::clamp(y, 0, high - 1) * wide + std::clamp(x, 0, wide - 1)) * 4, 4, to);
    glTexSubImage2D(GL_TEXTURE_2D, 0, spot->x, spot->y, wide + 2, high + 2, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
}

// Looks the letter up by all that shapes its bitmap and draws it only the first time. The
// reference holds while further letters are added, but not past startAgain.
const Sheet::Glyph& Sheet::glyph(const Font& font, char32_t code, float size, int quarter, float outline)
{
    // Sizes in sixteenths, outlines in eighths of a pixel.
    const auto sixteenths = std::uint64_t(std::clamp(size * 16 + .5f, 16.f, 16383.f));
    // Field widths match the limits: 21 bits for the code, 14 for the size (up to 16383), 10 for
    // the outline (up to 1023), 2 for the quarter, which must be 0 to 3, and the font's number
    // above them.
    const auto eighths = std::uint64_t(std::clamp(outline * 8 + .5f, 0.f, 1023.f));
    const std::uint64_t key = std::uint64_t(code) | sixteenths << 21 | eighths << 35 | std::uint64_t(quarter) << 45 |
                              std::uint64_t(font.number) << 47;
    // The entry exists before anything is drawn, so blank letters such as a space are remembered
    // as empty too.
    const auto [found, isNew] = glyphs.try_emplace(key);
    Glyph& glyph = found->second;
    if (!isNew) return glyph;

    // Drawn from the rounded values, not the given ones, so that all sizes sharing a key get the
    // same bitmap: 12.03 becomes 192 sixteenths, exactly 12.
    const Font::Bitmap drawn = font.draw(code, float(sixteenths) / 16, float(quarter) / 4, float(eighths) / 8);
    if (!drawn.width || !drawn.height) return glyph;
    const int wide = drawn.width + 2, high = drawn.height + 2;
    const auto spot = room->take(wide, high);
    if (!spot) {
        // The letter stays empty for this frame; the flag makes makeRoom start over.
        isFull = true;
        return glyph;
    }
    // Zeros form the empty margin; coverage then goes into all four channels, which is white
    // multiplied by its alpha.
    pixels.assign(std::size_t(wide * high) * 4, 0);
    for (int y = 0; y < drawn.height; y++)
        for (int x = 0; x < drawn.width; x++)
            std::fill_n(&pixels[std::size_t((y + 1) * wide + x + 1) * 4], 4,
                        drawn.coverage[std::size_t(y * drawn.width + x)]);
    glBindTexture(GL_TEXTURE_2D, textures[0]);
    glTexSubImage2D(GL_TEXTURE_2D, 0, spot->x, spot->y, wide, high, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    const Vec2 whole(width, height);
    const Vec2 corner(spot->x + 1, spot->y + 1);
    glyph = {corner / whole, (corner + Vec2(drawn.width, drawn.height)) / whole, drawn.left, drawn.bottom, drawn.width,
             drawn.height};
    return glyph;
}

} // namespace engine
