// Pictures packed into one texture, as the build makes them from the SVGs. "common" holds what the titles share; every
// other folder of pictures has one, together with the emblem of its name. All of them hold "white", an opaque pixel for
// filled areas.
#pragma once
#include <cstdint>
#include <filesystem>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

struct AtlasSprite {
    std::string name;                               // folder and file name without ending: "kit/box"
    int x = 0, y = 0, width = 0, height = 0;        // its pixels, counted from the upper left
    float unitWidth = 0, unitHeight = 0;            // its size in canvas units
    float left = 0, top = 0, right = 0, bottom = 0; // borders in units that keep their size when it is stretched
    bool tint = false;                              // drawn in white and grey, to be multiplied with a colour
};

class Atlas {
public:
    // There are two densities: 2 pixels a canvas unit, enough for windows up to 540 x 960, and 4. Throws
    // std::runtime_error, which names the file, if it is missing or damaged.
    Atlas(std::string_view name, int density);
    explicit Atlas(const std::filesystem::path& path);

    int width() const { return columns; }
    int height() const { return rows; }
    const std::vector<AtlasSprite>& sprites() const { return table; }

    // Rows from the top, 4 bytes a pixel: red, green and blue, already multiplied by alpha, and alpha. So blend with
    // (ONE, ONE_MINUS_SRC_ALPHA). Each picture's edge is repeated for 2 pixels around it.
    const std::uint8_t* pixels() const { return file.get() + start; }
    void releaseRows(int count) const; // gives the memory of the first rows back, once they are on the graphics card

private:
    void read(std::string_view text);

    std::shared_ptr<const std::uint8_t> file;
    std::size_t start = 0; // of the pixels
    int columns = 0, rows = 0;
    std::vector<AtlasSprite> table;
};

} // namespace engine
