// The fonts of the assets: measures in fractions of the type size, and letters as pictures.
#pragma once
#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

struct FT_FaceRec_;
struct hb_font_t;

namespace engine {

class Font {
public:
    // "Bold", "Medium" or "Regular"; also as a part of a longer name. Others are Bold. Lives as long as the program.
    static const Font& find(std::string_view name);
    // The font to write this letter with: this one, or one that knows more alphabets.
    const Font& withLetter(char32_t code) const;

    struct Letter {
        unsigned glyph = 0;
        float advance = 0;
        float left = 0, bottom = 0, right = 0, top = 0; // what has ink, from the pen on the baseline
    };
    const Letter& letter(char32_t code) const;
    float kerning(char32_t left, char32_t right) const; // to add to the left one's advance

    struct Bitmap {
        int left = 0, bottom = 0, width = 0, height = 0; // pixels from the pen on the baseline
        std::vector<std::uint8_t> coverage;              // rows from the top
    };
    // At a type size in pixels, moved to the right by `shift` pixels; `outline` pixels fatter all around.
    Bitmap draw(char32_t code, float pixels, float shift, float outline) const;

    const int number;

private:
    explicit Font(int number);
    static const Font& get(int number);
    Letter measure(char32_t code) const;
    float measureKerning(char32_t left, char32_t right) const;

    FT_FaceRec_* face = nullptr;
    hb_font_t* shaper = nullptr;
    mutable std::unordered_map<char32_t, Letter> letters;
    mutable std::unordered_map<std::uint64_t, float> pairs;
    // The same for plain letters, which are nearly all; a letter's advance of -1 and a pair's of NaN are unknown.
    mutable std::array<Letter, 128> plain;
    mutable std::vector<float> plainPairs;
};

} // namespace engine
