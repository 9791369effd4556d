/*
 * Turns a list of scores into a help page whose drawing is put off until the page is built.
 * scoreTable() packs the rows into a drawing function; when that runs, addRows() chooses one or
 * two columns by the width of the page and addRow() fills each box with picture, text and points.
 * addPiece() supplies the pictures and lays a shine over certain tinted ones.
 */
#include "frame/help/ScoreGuide.hpp"
#include "core/helpers/Formatter.hpp"

using engine::Label;
using engine::SceneObject;

namespace {

constexpr float scoreHeight = 58, pageTop = 237.5f;

void addRow(SceneObject& page, const Look& look, const ScoreRow& row, Place place)
{
    constexpr std::size_t longest = 8; // signs in the larger size
    const engine::Color well =
        look.title == "matchgame" ? engine::Color(engine::operator""_rgb(0x1A1840)) : look.theme.well;
    SceneObject& box = addPicture(page, "box", place, well).object();
    const bool isIcon = row.picture.starts_with("icon-");
    // Offsets count from the middle of the box: at a width of 300, left is -150, so the picture
    // stands at -122.5, the text at -92.5 and the points at 134.5.
    const float left = -place.width / 2, size = isIcon ? 24 : 40;
    addPiece(box, row.picture, {left + 27.5f, 0, size, size}, isIcon ? look.theme.highlight : row.tint).keepsAspect =
        true;
    addText(box, row.what, {left + 57.5f, 0, place.width * 0.5f},
            {.color = look.theme.text, .align = Label::Align::Left});
    addText(box, row.points, {-left - 15.5f, 0, place.width * 0.37f},
            {.size = row.points.size() > longest ? Type::label : Type::primary,
             .color = look.theme.highlight,
             .align = Label::Align::Right});
}

void addRows(SceneObject& page, const Look& look, const std::vector<ScoreRow>& rows)
{
    const bool isWide = ::isWide(page);
    // Rounded up, so the left column takes the odd row: nine rows give five and four. Row 5 then
    // starts the right column, as 5 % 5 is 0.
    const std::size_t inColumn = isWide ? (rows.size() + 1) / 2 : rows.size();
    for (std::size_t i = 0; i < rows.size(); i++) {
        const float y = float(i % inColumn) * scoreHeight;
        if (isWide)
            addRow(page, look, rows[i], {i < inColumn ? -155.f : 155.f, 90 - y, 300, 52});
        else
            addRow(page, look, rows[i], {0, pageTop - y, 343, 52});
    }
}

} // namespace

std::string points(std::initializer_list<float> values)
{
    std::string text;
    for (const float value : values) text += (text.empty() ? "" : ", ") + Formatter::commaSep(int(value));
    return text;
}

HelpPages scoreTable(const Look& look, std::vector<ScoreRow> rows)
{
    // The rows move into the function, but look is held by reference and must outlive the drawing
    // of the page.
    const auto draw = [&look, rows = std::move(rows)](SceneObject& page) { addRows(page, look, rows); };
    return {.rules = {{.heading = "Score guide", .drawPage = draw}}, .heading = "", .hasIntro = false};
}

engine::Image& addPiece(SceneObject& parent, std::string_view picture, const Place& place, engine::Color tint,
                        float corners)
{
    engine::Image& piece = addPicture(parent, picture, place, tint, corners);
    const bool isTinted = picture == "samples/number-tile" || picture == "samples/block-cell";
    if (isTinted && tint.a == 1)
        addPicture(piece.object(), std::string(picture) + "-shine", {0, 0, place.width, place.height});
    return piece;
}
