/*
 * Turns a label's text into placed letters and underline bars. The text is read once into signs,
 * each with its own font, size and colour; then measuring and breaking into lines are repeated
 * with a smaller fit until the result suits the area, and only the last attempt is placed. Each
 * step relies on what the one before left in signs, lines, size and fit, so their order matters.
 */
#include "engine/draw/TextLayout.hpp"
#include "engine/base/Utf8.hpp"
#include <algorithm>
#include <charconv>
#include <string>

namespace engine {

namespace {

constexpr float capitalHeight = .7f; // of the type size

struct Style {
    const Font* font;
    float size;
    std::optional<Color> color;
    bool isUnderlined = false;
};

// Styles as tags open and close them. Unknown tags are text.
class Tags {
public:
    Tags(const TextForm& form) : base(form.size), now{&Font::find(form.font), form.size, {}} {}

    // Takes what stands between the angle brackets. False means that it is no tag and its
    // characters are to be shown, as with an unreadable colour or a "u" that has a value.
    bool take(std::string_view tag)
    {
        const std::size_t equals = tag.find('=');
        const std::string_view name = tag.substr(0, equals);
        std::string_view value = equals == tag.npos ? "" : tag.substr(equals + 1);
        if (value.size() >= 2 && value.front() == '"' && value.back() == '"') value = value.substr(1, value.size() - 2);
        if (name.starts_with('/')) return close(name.substr(1));

        Style style = now;
        if (name == "u" && value.empty())
            style.isUnderlined = true;
        else if (name == "size" && !value.empty())
            style.size = readSize(value);
        else if (name == "font" && !value.empty())
            style.font = &Font::find(value);
        else if (std::optional<Color> color = name == "color" ? parseColor(value) : std::nullopt)
            style.color = *color;
        else if (name != "b" || !value.empty())
            return false;
        // Keeps the style from before the tag, which close brings back.
        open.push_back({std::string(name), now});
        now = style;
        return true;
    }
    const Style& style() const { return now; }

private:
    // Goes back to the style before the innermost tag of this name and drops all opened since: in
    // "<u><size=20>a</u>b" the b has neither the line nor the size. A known closing tag without an
    // opening one is swallowed.
    bool close(std::string_view name)
    {
        for (std::size_t i = open.size(); i-- > 0;) {
            if (open[i].name != name) continue;
            now = open[i].before;
            open.resize(i);
            return true;
        }
        return name == "u" || name == "size" || name == "font" || name == "color" || name == "b";
    }
    // "70%" of the label's size, "-20" units less, "+4" more, or a size.
    float readSize(std::string_view value) const
    {
        const bool isAdded = value.front() == '-' || value.front() == '+', isShare = value.back() == '%';
        float number = 0;
        std::from_chars(value.data() + (value.front() == '+'), value.data() + value.size(), number);
        // With a label of size 40, "70%" gives 28, "-20" gives 20, "+4" gives 44 and "30" gives
        // 30. All count from the label, not from an enclosing tag. An unreadable number stays 0
        // and ends as 1.
        return std::max(1.f, isShare ? base * number / 100 : isAdded ? base + number : number);
    }

    struct Open {
        std::string name;
        Style before;
    };
    std::vector<Open> open;
    float base;
    Style now;
};

bool isDigit(char32_t code) { return code >= '0' && code <= '9'; }

} // namespace

void TextLayout::read(const TextForm& form)
{
    signs.clear();
    const std::string_view text = form.text;
    Tags tags(form);
    for (std::size_t at = 0; at < text.size();) {
        if (form.hasTags && text[at] == '<') {
            const std::size_t end = text.find('>', at);
            // If the tag is refused, only the "<" becomes a sign here and reading goes on right
            // behind it.
            if (end != text.npos && tags.take(text.substr(at + 1, end - at - 1))) {
                at = end + 1;
                continue;
            }
        }
        const Style& style = tags.style();
        const char32_t code = nextLetter(text, at);
        // The font is picked letter by letter, so neighbours may differ in it even without tags.
        signs.push_back({code, &style.font->withLetter(code), style.size, style.color, style.isUnderlined, 0, 0});
    }
}

void TextLayout::measure(const TextForm& form)
{
    const bool hasCells = form.figures != TextForm::Figures::Usual;
    for (std::size_t i = 0; i < signs.size(); i++) {
        Sign& sign = signs[i];
        const Font::Letter& letter = sign.font->letter(sign.code);
        const float size = sign.size * fit;
        sign.shift = 0;
        if (sign.code == '\n') {
            sign.advance = 0;
        } else if (hasCells && isDigit(sign.code)) {
            // Centres the ink in its cell. With ink .4 wide starting at .05 and a steady cell of
            // .58, the shift is .09 - .05 = .04 of the size.
            const float ink = letter.right - letter.left;
            const float cell =
                form.figures == TextForm::Figures::Steady ? .58f : ink + (form.outline > 0 ? .13f : .09f);
            sign.advance = cell * size;
            sign.shift = ((cell - ink) / 2 - letter.left) * size;
        } else {
            sign.advance = letter.advance * size;
            // Kerning applies only within one font and one line, and is left out of the whole text
            // when figures have cells.
            if (!hasCells && i + 1 < signs.size() && signs[i + 1].font == sign.font && signs[i + 1].code != '\n')
                sign.advance += sign.font->kerning(sign.code, signs[i + 1].code) * size;
        }
        sign.advance += form.letterSpacing * size;
    }
}

// Breaks at the last space before the sign that went too far. A word wider than the line is left
// whole and makes size.x exceed the width, which arrange answers by shrinking.
void TextLayout::breakLines(const TextForm& form, float width)
{
    lines.clear();
    std::size_t begin = 0, space = 0; // the last place where the line may be broken
    float taken = 0, toSpace = 0;
    const auto end = [&](std::size_t at, float lineWidth) {
        if (at > begin) lineWidth -= form.letterSpacing * signs[at - 1].size * fit; // none after the last one
        lines.push_back({begin, at, lineWidth});
    };
    for (std::size_t i = 0; i < signs.size(); i++) {
        if (signs[i].code == '\n') {
            end(i, taken);
            begin = i + 1, taken = 0, space = 0;
            continue;
        }
        if (signs[i].code == ' ') space = i, toSpace = taken;
        taken += signs[i].advance;
        // A space at the very start of a line is no place to break, as that would leave an empty
        // line. Spaces themselves may hang over the edge.
        if (!form.wraps || taken <= width + .01f || space <= begin || signs[i].code == ' ') continue;
        end(space, toSpace);
        // What is left is the part behind the space. With signs of 10 each and a width of 35, "aa
        // bb" breaks at the first b: the line is 20 wide, and 40 - 30 = 10 goes on to the next.
        taken -= toSpace + signs[space].advance;
        begin = space + 1, space = 0;
    }
    end(signs.size(), taken);
    size.x = 0;
    for (const Line& line : lines) size.x = std::max(size.x, line.width);
    // There is at least one line, even for empty text, so the subtraction can't wrap. Size 20,
    // line height 1.2 and three lines give 20 * (.7 + 2.4) = 62.
    size.y = form.size * fit * (capitalHeight + form.lineHeight * float(lines.size() - 1));
}

void TextLayout::arrange(const TextForm& form, Rect area)
{
    constexpr float smallest = .2f;
    const auto tryFit = [&](float share) {
        fit = share;
        measure(form);
        breakLines(form, area.width);
    };
    read(form);
    tryFit(1);
    // Width grows in step with fit, so one correction is enough: 300 in an area of 240 gives .8.
    if (!form.wraps && size.x > area.width && area.width > 0) tryFit(std::max(smallest, area.width / size.x));
    while (form.wraps && fit > smallest && (size.y > area.height || size.x > area.width + .01f)) tryFit(fit * .95f);
    place(form, area);
}

void TextLayout::place(const TextForm& form, Rect area)
{
    letters.clear();
    bars.clear();
    const float capitals = capitalHeight * form.size * fit, step = form.lineHeight * form.size * fit;
    // Centres the block from the top of the capitals to the last baseline; y grows upwards. One
    // line with capitals of 14 in an area from 0 to 100 has its baseline at 43.
    float y = area.center().y + size.y / 2 - capitals; // the baseline
    for (const Line& line : lines) {
        // Negative if the line is too wide; centred text then sticks out equally on both sides.
        const float free = area.width - line.width;
        float x = area.x + (form.align == TextForm::Align::Left    ? 0
                            : form.align == TextForm::Align::Right ? free
                                                                   : free / 2);
        for (std::size_t i = line.begin; i < line.end; i++) {
            const Sign& sign = signs[i];
            const Font::Letter& letter = sign.font->letter(sign.code);
            const float size = sign.size * fit;
            if (letter.right > letter.left)
                letters.push_back({sign.code, sign.font, {x + sign.shift, y}, size, sign.color});
            if (sign.isUnderlined) {
                // Neighbouring underlined letters share one bar, which keeps the colour and
                // thickness of its first letter. Each line begins a new one.
                const bool goesOn = i > line.begin && signs[i - 1].isUnderlined && !bars.empty();
                if (goesOn)
                    bars.back().area.width += sign.advance;
                else
                    bars.push_back({{x, y - .16f * size, sign.advance, .07f * size}, sign.color});
            }
            x += sign.advance;
        }
        y -= step;
    }
}

} // namespace engine
