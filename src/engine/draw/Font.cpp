/*
 * Measures, kerns and draws the letters of four font files, with FreeType for outlines and
 * pictures and HarfBuzz for kerning and kinds of characters. A Font is made when get is first
 * asked for it and is never deleted. Its measures are fractions of the type size, so letter and
 * kerning work each one out once and keep it for all sizes, while draw makes a new picture at
 * every call. These const methods write to the caches and to the face without a lock, so calls
 * must not overlap.
 */
#include "engine/draw/Font.hpp"
#include "engine/base/Log.hpp"
#include "engine/system/Files.hpp"
#include <algorithm>
#include <cmath>
#include <ft2build.h>
#include <hb.h>
#include <limits>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H

namespace engine {

// Started at the first call and shared by all fonts. It stays null if FreeType can't start, which
// the constructor of Font checks.
static FT_Library library()
{
    static const FT_Library made = [] {
        FT_Library library = nullptr;
        FT_Init_FreeType(&library);
        return library;
    }();
    return made;
}

// The place of a weight here is the number of its file below, so both lists must keep the same
// order.
static constexpr std::string_view weights[] = {"Bold", "Medium", "Regular"};
static constexpr const char* files[] = {"Quicksand-Bold.ttf", "Quicksand-Medium.ttf", "Quicksand-Regular.ttf",
                                        "DejaVuSans-Bold.ttf"};
static constexpr int others = 3; // has the letters that the first three lack

const Font& Font::find(std::string_view name)
{
    // No match leaves 0, Bold. With several matches the last in the list wins: a name with both
    // "Bold" and "Regular" gives 2.
    int number = 0;
    for (int i = 0; i < 3; i++)
        if (name.find(weights[i]) != name.npos) number = i;
    return get(number);
}

const Font& Font::get(int number)
{
    static const Font* fonts[std::size(files)] = {};
    if (!fonts[number]) fonts[number] = new Font(number);
    return *fonts[number];
}

const Font& Font::withLetter(char32_t code) const
{
    // Glyph 0 means that a font lacks the letter. Plain letters skip the lookup if the file was
    // read. When the other font lacks the letter too, this one stays and shows its own box.
    if ((face && code < plain.size()) || letter(code).glyph || number == others) return *this;
    const Font& other = get(others);
    return other.letter(code).glyph ? other : *this;
}

Font::Font(int number) : number(number)
{
    plain.fill({.advance = -1});
    plainPairs.assign(128 * 128, std::numeric_limits<float>::quiet_NaN());
    const std::string path = assetPath(std::filesystem::path("fonts") / files[number]).string();
    if (!library() || FT_New_Face(library(), path.c_str(), 0, &face)) {
        // Without a face, and so without a shaper, the font still works: letters measure 0, pairs
        // have no kerning and pictures are empty.
        face = nullptr;
        Log::error("Can't read the font {}: {}", path,
                   std::filesystem::exists(path) ? "it is damaged" : "there is no such file");
        return;
    }
    hb_blob_t* file = hb_blob_create_from_file(path.c_str());
    hb_face_t* tables = hb_face_create(file, 0);
    shaper = hb_font_create(tables);
    // These only give up our own references; the shaper keeps the tables, and they keep the file.
    hb_face_destroy(tables);
    hb_blob_destroy(file);
}

const Font::Letter& Font::letter(char32_t code) const
{
    if (code < plain.size()) {
        Letter& known = plain[code];
        if (known.advance < 0) known = measure(code);
        return known;
    }
    // Entries are never removed, and the map doesn't move them when it grows, so the returned
    // reference stays good.
    const auto [found, isNew] = letters.try_emplace(code);
    if (isNew) found->second = measure(code);
    return found->second;
}

// What joins or turns its neighbours has no picture of its own, and needs no box in place of one.
static bool isInvisible(char32_t code)
{
    // For example, the zero width joiner U+200D is a format character, and the variation selector
    // U+FE0F a non-spacing mark.
    switch (hb_unicode_general_category(hb_unicode_funcs_get_default(), code)) {
    case HB_UNICODE_GENERAL_CATEGORY_CONTROL:
    case HB_UNICODE_GENERAL_CATEGORY_FORMAT:
    case HB_UNICODE_GENERAL_CATEGORY_NON_SPACING_MARK:
        return true;
    default:
        return false;
    }
}

Font::Letter Font::measure(char32_t code) const
{
    if (!face) return {};
    Letter letter;
    letter.glyph = FT_Get_Char_Index(face, code);
    if (!letter.glyph && isInvisible(code)) return letter;
    // Unscaled, so the metrics come in the font's own units: with 1000 to the em, an advance of
    // 600 becomes 0.6, which is 12 at type size 20.
    if (FT_Load_Glyph(face, letter.glyph, FT_LOAD_NO_SCALE)) return letter;
    const float em = face->units_per_EM;
    const FT_Glyph_Metrics& m = face->glyph->metrics;
    letter.advance = float(m.horiAdvance) / em;
    letter.left = float(m.horiBearingX) / em;
    letter.right = float(m.horiBearingX + m.width) / em;
    letter.top = float(m.horiBearingY) / em;
    letter.bottom = float(m.horiBearingY - m.height) / em;
    return letter;
}

float Font::kerning(char32_t left, char32_t right) const
{
    if (left < 128 && right < 128) {
        // A row for each left letter: "AV" lies at 65 * 128 + 86 = 8406, and "VA" elsewhere, as
        // the order matters.
        float& known = plainPairs[left * 128 + right];
        if (std::isnan(known)) known = measureKerning(left, right);
        return known;
    }
    const auto [found, isNew] = pairs.try_emplace(std::uint64_t(left) << 32 | right);
    if (isNew) found->second = measureKerning(left, right);
    return found->second;
}

float Font::measureKerning(char32_t left, char32_t right) const
{
    if (!shaper) return 0;
    const std::uint32_t text[] = {left, right};
    // A ligature would make one glyph of the two, and there would be no first advance to compare.
    const hb_feature_t noLigatures{HB_TAG('l', 'i', 'g', 'a'), 0, 0, unsigned(-1)};
    hb_buffer_t* buffer = hb_buffer_create();
    hb_buffer_add_utf32(buffer, text, 2, 0, 2);
    hb_buffer_guess_segment_properties(buffer);
    hb_shape(shaper, buffer, &noLigatures, 1);
    unsigned count = 0;
    const hb_glyph_info_t* glyphs = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &count);
    float kerning = 0;
    // What shaping changed in the first advance is the kerning: 660 in place of 700, at 1000 units
    // to the em, gives -0.04. Other than two glyphs count as no kerning.
    if (count == 2)
        kerning = float(places[0].x_advance - hb_font_get_glyph_h_advance(shaper, glyphs[0].codepoint)) /
                  float(hb_face_get_upem(hb_font_get_face(shaper)));
    hb_buffer_destroy(buffer);
    return kerning;
}

// Lays one picture of a letter over another: the more opaque one counts.
static void merge(Font::Bitmap& into, const FT_BitmapGlyphRec_& part)
{
    for (unsigned row = 0; row < part.bitmap.rows; row++)
        for (unsigned column = 0; column < part.bitmap.width; column++) {
            // Heights count up from the baseline but rows count down. If `into` has its bottom at
            // -2 and a height of 12, its top is at 10, and a part with its top at 8 starts in row
            // 2.
            const int x = part.left + int(column) - into.left, y = into.bottom + into.height - part.top + int(row);
            if (x < 0 || y < 0 || x >= into.width || y >= into.height) continue;
            std::uint8_t& pixel = into.coverage[std::size_t(y * into.width + x)];
            pixel = std::max(pixel, part.bitmap.buffer[int(row) * part.bitmap.pitch + int(column)]);
        }
}

Font::Bitmap Font::draw(char32_t code, float pixels, float shift, float outline) const
{
    Bitmap drawn;
    // FreeType takes sizes in 64ths of a point, and at 72 dots per inch a point is a pixel: 12.5
    // pixels are 800.
    if (!face || FT_Set_Char_Size(face, 0, std::max(1L, std::lround(pixels * 64)), 72, 72)) return drawn;
    // Hinting would bend the shape away from the unhinted measures, and a ready-made bitmap has no
    // outline to move or stroke.
    if (FT_Load_Glyph(face, letter(code).glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP)) return drawn;
    FT_Outline_Translate(&face->glyph->outline, std::lround(shift * 64), 0);

    // The line around a letter covers its edge on both sides; what it leaves in the middle is the letter itself.
    FT_Glyph parts[2] = {};
    FT_Get_Glyph(face->glyph, &parts[0]);
    if (outline > 0 && !FT_Get_Glyph(face->glyph, &parts[1])) {
        FT_Stroker stroker = nullptr;
        FT_Stroker_New(library(), &stroker);
        FT_Stroker_Set(stroker, std::lround(outline * 64), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
        // Replaces the copied glyph by its stroke and frees the copy.
        FT_Glyph_Stroke(&parts[1], stroker, true);
        FT_Stroker_Done(stroker);
    }
    int right = 0, top = 0;
    for (FT_Glyph& part : parts) {
        // Success puts a bitmap in place of the outline in `parts`. A failed part stays an
        // outline, which is why the format is checked again before merging.
        if (!part || FT_Glyph_To_Bitmap(&part, FT_RENDER_MODE_NORMAL, nullptr, true)) continue;
        const auto& bitmap = *reinterpret_cast<FT_BitmapGlyph>(part);
        if (!bitmap.bitmap.width) continue;
        const int partRight = bitmap.left + int(bitmap.bitmap.width), low = bitmap.top - int(bitmap.bitmap.rows);
        // A width of 0 means that no part has been counted yet, since empty ones, such as a space,
        // are skipped above.
        const bool isFirst = !drawn.width;
        drawn.left = isFirst ? bitmap.left : std::min(drawn.left, bitmap.left);
        drawn.bottom = isFirst ? low : std::min(drawn.bottom, low);
        right = isFirst ? partRight : std::max(right, partRight);
        top = isFirst ? bitmap.top : std::max(top, bitmap.top);
        drawn.width = right - drawn.left, drawn.height = top - drawn.bottom;
    }
    drawn.coverage.assign(std::size_t(drawn.width * drawn.height), 0);
    for (FT_Glyph part : parts) {
        if (part && part->format == FT_GLYPH_FORMAT_BITMAP) merge(drawn, *reinterpret_cast<FT_BitmapGlyph>(part));
        // Each part is freed here, whether or not it became a bitmap.
        if (part) FT_Done_Glyph(part);
    }
    return drawn;
}

} // namespace engine
