// Where the letters of a label stand, in its own units. Needs no window.
#pragma once
#include "engine/draw/Font.hpp"
#include "engine/draw/Graphics.hpp"
#include <optional>
#include <vector>

namespace engine {

struct TextLayout {
    struct Letter {
        char32_t code;
        const Font* font;
        Vec2 pen; // on the baseline
        float size;
        std::optional<Color> color; // of a tag: in place of the label's
    };
    struct Bar { // under underlined letters
        Rect area;
        std::optional<Color> color;
    };
    std::vector<Letter> letters; // those that have ink
    std::vector<Bar> bars;
    Vec2 size{0};  // what the text takes
    float fit = 1; // how much smaller it was made

    // Reuses the memory of the last time.
    void arrange(const TextForm& form, Rect area);

private:
    struct Sign {
        char32_t code;
        const Font* font;
        float size;
        std::optional<Color> color;
        bool isUnderlined;
        float advance; // with kerning
        float shift;   // of the ink, within a figure's cell
    };
    struct Line {
        std::size_t begin, end;
        float width;
    };
    void read(const TextForm& form);
    void measure(const TextForm& form);
    void breakLines(const TextForm& form, float width);
    void place(const TextForm& form, Rect area);

    std::vector<Sign> signs;
    std::vector<Line> lines;
};

} // namespace engine
