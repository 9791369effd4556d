#include "engine/base/Description.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/draw/Painter.hpp"
#include "engine/draw/Sheet.hpp"
#include "engine/draw/TextLayout.hpp"
#include "engine/scene/SceneObject.hpp"
#include <algorithm>
#include <optional>

namespace engine {

// A text's letters as they were last laid out and painted. What hasn't changed isn't made again.
class PaintedText {
public:
    void paint(const Label& label, Painter& painter)
    {
        arrange(label);
        const State next{label.transform().revision(),
                         Sheet::get().revision(),
                         painter.grid,
                         painter.alpha,
                         label.color,
                         label.outlineColor};
        // Letters stand on whole pixels at rest; in motion that would shake them.
        const bool isMoving =
            state && (state->place != next.place || !(state->grid == next.grid)) && state->sheet == next.sheet;
        if (isNew || isMoving || wasMoving || !(state == next) || !label.corners.empty()) {
            state = next;
            isNew = false, wasMoving = isMoving;
            draw(label, painter);
        }
        painter.stamp(quads, 0);
        for (const TextLayout::Bar& bar : layout.bars) painter.rect(bar.area, nullptr, colorOf(label, bar.color));
    }

private:
    struct State {
        unsigned place, sheet;
        Painter::Grid grid;
        float alpha;
        Color color, outlineColor;
        bool operator==(const State&) const = default;
    };
    struct Scale { // from type sizes to the pixels that letters are drawn at
        float factor;
        bool isOnGrid;
    };

    // A tag's colour stands in place of the label's, but fades with it.
    static Color colorOf(const Label& label, const std::optional<Color>& tag)
    {
        return tag ? tag->withAlpha(tag->a * label.color.a) : label.color;
    }

    void arrange(const Label& label)
    {
        const Rect area = label.rect().rect();
        if (!isNew && area == room && form == label) return;
        form = label; // keeps its memory
        room = area;
        layout.arrange(form, area);
        isNew = true;
    }

    Scale scaleFor(const Mat4& m, const Painter::Grid& grid) const
    {
        const float own = std::max(length(Vec3(m[0])), length(Vec3(m[1])));
        const bool isUpright = m[0].y == 0 && m[0].z == 0 && m[1].x == 0 && m[1].z == 0 && m[0].x > 0 &&
                               m[0].x == m[1].y && grid.isUpright;
        if (!wasMoving) return {own * grid.scale, isUpright};
        // While it grows or shrinks, the letters of few sizes do.
        const float step = own > .5f && own <= 1.3f ? 1 : std::exp2(std::round(std::log2(std::max(own, .01f))));
        return {step * grid.scale, false};
    }

    void draw(const Label& label, const Painter& painter)
    {
        quads.clear();
        const Scale scale = scaleFor(*painter.matrix, painter.grid);
        if (label.outline > 0) drawLetters(label, painter, scale, label.outline);
        drawLetters(label, painter, scale, 0);
    }

    struct Piece { // a letter's picture: where it goes, and where it lies on the sheet
        const Sheet::Glyph& glyph;
        Vec3 corner, along, up;
        Vec2 uvMin, uvMax;
    };

    // On whole pixels across the line, and on parts of one along it; large letters don't need as many.
    static Piece placeOnGrid(const TextLayout::Letter& letter, const Painter& painter, float factor, float outline)
    {
        const Mat4& m = *painter.matrix;
        const Painter::Grid& grid = painter.grid;
        const float pixels = letter.size * factor, unit = 1 / grid.scale;
        const Vec2 pen = Vec2(m * Vec4(letter.pen, 0, 1)) * grid.scale + grid.origin;
        const int step = pixels < 32 ? 1 : pixels < 64 ? 2 : 4;
        const int quarters = int(std::floor(pen.x * 4 / float(step) + .5f)) * step;
        const auto& glyph = Sheet::get().glyph(*letter.font, letter.code, pixels, quarters & 3, outline * factor);
        const Vec2 low(float((quarters >> 2) + glyph.left), std::floor(pen.y + .5f) + float(glyph.bottom));
        return {glyph,
                Vec3((low - grid.origin) * unit, m[3].z),
                {float(glyph.width) * unit, 0, 0},
                {0, float(glyph.height) * unit, 0},
                glyph.uvMin,
                glyph.uvMax};
    }

    // With half of the empty margin: edges fade out over it, and beyond lie other letters and pictures.
    static Piece placeFreely(const TextLayout::Letter& letter, const Painter& painter, float factor, float outline)
    {
        constexpr float soft = .5f;
        const Mat4& m = *painter.matrix;
        const float unit = 1 / factor;
        Sheet& sheet = Sheet::get();
        const auto& glyph = sheet.glyph(*letter.font, letter.code, letter.size * factor, 0, outline * factor);
        return {glyph,
                m * Vec4(letter.pen + (Vec2(glyph.left, glyph.bottom) - soft) * unit, 0, 1),
                Vec3(m[0]) * ((float(glyph.width) + 2 * soft) * unit),
                Vec3(m[1]) * ((float(glyph.height) + 2 * soft) * unit),
                glyph.uvMin - sheet.texel() * soft,
                glyph.uvMax + sheet.texel() * soft};
    }

    void drawLetters(const Label& label, const Painter& painter, Scale scale, float outline)
    {
        const Color base =
            outline > 0 ? label.outlineColor.withAlpha(label.outlineColor.a * label.color.a) : label.color;
        const std::uint32_t plain = Painter::pack(base, painter.alpha);
        for (const TextLayout::Letter& letter : layout.letters) {
            const Piece piece = (scale.isOnGrid ? placeOnGrid : placeFreely)(letter, painter, scale.factor, outline);
            if (!piece.glyph.width) continue;
            std::uint32_t colors[4] = {plain, plain, plain, plain};
            if (outline <= 0 && (letter.color || label.corners.size() == 4))
                for (int i = 0; i < 4; i++) {
                    Color color = colorOf(label, letter.color);
                    if (label.corners.size() == 4)
                        color = color * gradientAt(label, letter, piece.glyph, i, scale.factor);
                    colors[i] = Painter::pack(color, painter.alpha);
                }
            const auto& [glyph, corner, along, up, uvMin, uvMax] = piece;
            quads.push_back({corner, {uvMin.x, uvMax.y}, colors[0]});
            quads.push_back({corner + up, uvMin, colors[1]});
            quads.push_back({corner + along + up, {uvMax.x, uvMin.y}, colors[2]});
            quads.push_back({corner + along, uvMax, colors[3]});
        }
    }

    // The four corners belong to the whole width of the text and to the height of its capitals.
    Color gradientAt(const Label& label, const TextLayout::Letter& letter, const Sheet::Glyph& glyph, int corner,
                     float scale) const
    {
        const float left = layout.letters.front().pen.x, width = std::max(1.f, layout.size.x);
        const bool isRight = corner >= 2, isTop = corner == 1 || corner == 2;
        const float x = (letter.pen.x - left + float(glyph.left + (isRight ? glyph.width : 0)) / scale) / width;
        const float y = float(glyph.bottom + (isTop ? glyph.height : 0)) / scale / (.7f * letter.size);
        const auto& c = label.corners;
        return lerp(lerp(c[0], c[3], x), lerp(c[1], c[2], x), y);
    }

    TextForm form; // and the room that the letters were laid out for
    Rect room;
    TextLayout layout;
    std::optional<State> state;
    std::vector<Painter::Vertex> quads;
    bool isNew = true, wasMoving = false;
};

void Label::paint(Painter& painter)
{
    if (text.empty() || color.a * painter.alpha <= 0) return;
    if (!painted.value) painted = std::make_shared<PaintedText>();
    painted.value->paint(*this, painter);
}

Vec2 Label::preferredSize() const
{
    TextForm free = *this;
    free.wraps = false;
    TextLayout layout; // without room for it a text isn't shrunk either
    layout.arrange(free, {});
    return layout.size;
}

void Label::describe(Description& description) const { description("text", text); }

} // namespace engine
