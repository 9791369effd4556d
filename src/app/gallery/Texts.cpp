// Every text style, the colours, and the pictures that all titles share.
#include "app/gallery/Sections.hpp"
#include "engine/scene/Time.hpp"
#include "engine/ui/Layout.hpp"
#include <fmt/format.h>

namespace gallery {

using engine::Color;
using engine::Label;
using engine::SceneObject;

namespace {

// Counts without end, to see whether anything jumps.
class Ticking : public engine::Component {
protected:
    void update() override
    {
        // One whole number feeds all three parts, so they can't disagree. At 75.25 s it is 7525: 1
        // minute, 75 % 60 = 15 seconds and 25 hundredths, shown as "1:15.25".
        const int hundredths = int(engine::Time::scene() * 100);
        object().need<Label>().text =
            fmt::format("{}:{:02}.{:02}", hundredths / 6000, hundredths / 100 % 60, hundredths % 100);
    }
};

} // namespace

void addTexts(Page& page)
{
    const Look& look = page.look;
    const auto left = Label::Align::Left;
    SceneObject& card = page.addCard("Texts", 506);
    // The height of the current line. It only moves down, and each block takes its place from it,
    // so a change in one block shifts those below and may call for a taller card.
    float y = 236;
    struct Size {
        const char* name;
        float size;
    };
    // Only the first entry names Size: the list takes its type from it, and the others are
    // converted to match.
    for (const Size& each : {Size{"Final score", Type::finalScore},
                             {"Banner", Type::banner},
                             {"Score", Type::score},
                             {"Heading", Type::heading},
                             {"Primary label", Type::primary},
                             {"Label, row", Type::label},
                             {"Note", Type::note},
                             {"CAPTION", Type::caption}}) {
        // Half the room goes before the text and half after it, since y is the middle of a line. A
        // size of 20 would take 12.4 above, 12.4 below and a gap of 5, so large and small lines
        // don't run into each other.
        y -= each.size * 0.62f;
        addText(card, each.name, {-152, y, 250}, {.size = each.size, .color = look.theme.text, .align = left});
        addText(card, fmt::format("{:.0f}", each.size), {152, y, 40},
                {.size = Type::note, .color = look.theme.secondText, .align = Label::Align::Right});
        y -= each.size * 0.62f + 5;
    }
    // The place is 70 high with its middle at y - 36, so it starts just below y. The step of 94
    // afterwards clears it and leaves room for the larger line that follows.
    addText(card, "Sentences are set in the medium weight. They wrap at the edge of their place, line by line.",
            {-152, y - 36, 304, 70},
            {.size = Type::label, .color = look.theme.secondText, .align = left, .font = "Medium"});
    y -= 94;
    Label& combo = addText(card, "Combo!", {-78, y, 150}, {.size = 40, .rim = 4, .rimColor = Colors::coralRamp.ink});
    combo.corners = {Colors::orangeRamp.base, Colors::sunRamp.glow, Colors::sunRamp.glow, Colors::coralRamp.base};
    Label& clock = addText(card, "0:00.00", {84, y, 150},
                           {.size = Type::score, .color = look.theme.highlight, .figures = Label::Figures::Steady});
    // Ticking looks for the Label on its own object, so it has to be added to the clock's.
    clock.object().add<Ticking>();
    y -= 44;
    addText(card,
            "<size=140%>Tags</size> <u>underline</u>, <color=#5FDCC8>colour</color>, <font=\"Medium\">weight</font>",
            {0, y, 310}, {.color = look.theme.text});
    addText(card, "A text that is too long for its place becomes smaller instead of breaking", {0, y - 32, 310},
            {.color = look.theme.secondText});
}

void addColors(Page& page)
{
    SceneObject& card = page.addCard("Colours", 144);
    // Exactly the size of the cells with their gaps: 16 * 19 + 15 = 319 wide and 5 * 23 + 4 = 119
    // high. Another ramp or tone changes these numbers.
    SceneObject& grid = addBox(card, "Grid", {0, 0, 319, 119});
    auto& layout = grid.add<engine::GridLayout>();
    layout.columns = 16;
    layout.cellSize = {19, 23};
    layout.spacing = {1, 1};
    // As many ramps as the grid has columns; with one more or less, the tones would no longer line
    // up in rows.
    constexpr const Colors::Ramp* ramps[] = {
        &Colors::coralRamp, &Colors::orangeRamp, &Colors::sunRamp,    &Colors::limeRamp,
        &Colors::leafRamp,  &Colors::tealRamp,   &Colors::aquaRamp,   &Colors::skyRamp,
        &Colors::steelRamp, &Colors::indigoRamp, &Colors::violetRamp, &Colors::plumRamp,
        &Colors::pinkRamp,  &Colors::slateRamp,  &Colors::creamRamp,  &Colors::walnutRamp};
    // The tones are the outer loop, so a row shows one tone across all ramps and a column shows
    // one ramp from glow down to ink. The layout places the cells, hence the zero positions.
    for (Color Colors::Ramp::*tone :
         {&Colors::Ramp::glow, &Colors::Ramp::light, &Colors::Ramp::base, &Colors::Ramp::deep, &Colors::Ramp::ink})
        for (const Colors::Ramp* ramp : ramps) addPicture(grid, "white", {0, 0, 19, 23}, ramp->*tone);
}

void addPictures(Page& page)
{
    const Look& look = page.look;
    SceneObject& icons = page.addCard("Icons", 216);
    constexpr const char* names[] = {
        "arrow-left", "arrow-right", "cash",       "clock",     "close",  "coin",    "edit",     "end-round",
        "flag",       "hand",        "haptic-off", "haptic-on", "help",   "hint",    "home",     "lock",
        "music-off",  "music-on",    "newsletter", "pause",     "play",   "restart", "settings", "share",
        "sound-off",  "sound-on",    "star",       "submit",    "trophy", "undo",    "warning"};
    int place = 0;
    for (const char* name : names) {
        // Eight to a row, 39 apart, with rows 50 apart. The last of the 31 names has place 30:
        // column 6 and row 3, so x = 97.5 and y = -72. Each third icon, from the first on, takes
        // the highlight colour.
        addPicture(icons, std::string("icon-") + name,
                   {float(place % 8) * 39 - 136.5f, 78 - float(place / 8) * 50, 28, 28},
                   place % 3 ? look.theme.text : look.theme.highlight);
        place++;
    }

    SceneObject& pieces = page.addCard("Pieces", 330);
    struct Piece {
        const char* name;
        float width;
    };
    // Starts again for the second card, where the 30 pieces fill five rows of six, from -130 to
    // 130 across and from 128 down to -128.
    place = 0;
    for (const Piece& piece :
         {Piece{"gem-1", 48},   {"gem-2", 48},         {"gem-3", 48},         {"gem-4", 48},
          {"gem-5", 48},        {"gem-6", 48},         {"bubble-1", 44},      {"bubble-2", 44},
          {"bubble-3", 44},     {"bubble-4", 44},      {"bubble-5", 44},      {"bubble-6", 44},
          {"knight-dark", 48},  {"knight-light", 48},  {"checker-dark", 42},  {"checker-light", 42},
          {"marble", 42},       {"golf-ball", 32},     {"mine-closed", 44},   {"mine-flag", 44},
          {"mine-bomb", 44},    {"pipe-straight", 46}, {"pipe-elbow", 46},    {"golf-flag", 30},
          {"bonus-combo", 50},  {"bonus-speed", 50},   {"bonus-perfect", 50}, {"bonus-time", 50},
          {"bonus-streak", 50}, {"bonus-stage", 50}}) {
        addPicture(pieces, piece.name, {float(place % 6) * 52 - 130, 128 - float(place / 6) * 64, piece.width});
        place++;
    }
}

} // namespace gallery
