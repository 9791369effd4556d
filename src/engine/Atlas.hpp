#pragma once

#include <cstddef>
#include <cstdint>
#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// One picture of an atlas.
struct AtlasSprite {
    std::string name;                               ///< the picture's file name without folder and ending
    int x = 0, y = 0, width = 0, height = 0;        ///< its pixels, counted from the upper left
    float unitWidth = 0, unitHeight = 0;            ///< its size in canvas units
    float left = 0, top = 0, right = 0, bottom = 0; ///< borders in units that keep their size when it is stretched
    bool tint = false;                              ///< drawn in white and grey, to be multiplied with a colour
};

/// Pictures packed into one texture. "common" holds all that the titles share; beside it each title has one of its
/// own, with its emblem. All of them hold "white", an opaque pixel for filled areas.
class Atlas {
public:
    /// Opens an atlas of the assets. There are two densities: 2 pixels a canvas unit, enough for windows up to
    /// 540 x 960, and 4. Throws std::runtime_error, which names the file, if it is missing or damaged.
    Atlas(std::string_view name, int density);
    explicit Atlas(const std::filesystem::path& file);
    Atlas(Atlas&& other) noexcept;
    Atlas& operator=(Atlas&& other) noexcept;
    ~Atlas();

    int width() const { return _width; }
    int height() const { return _height; }

    /// Rows from the top, 4 bytes a pixel: red, green, blue, already multiplied by alpha, and alpha. So blend with
    /// (ONE, ONE_MINUS_SRC_ALPHA). Each picture's edge is repeated for 2 pixels around it.
    const std::uint8_t* pixels() const { return _pixels; }

    /// Gives the memory of the pixels back, once they are on the graphics card.
    void releasePixels();

    const std::vector<AtlasSprite>& sprites() const { return _sprites; }

    /// The sprite of that name, or null.
    const AtlasSprite* find(std::string_view name) const;

private:
    void readTable(std::string_view file);

    void* _file = nullptr;
    std::size_t _size = 0;
    const std::uint8_t* _pixels = nullptr;
    int _width = 0, _height = 0;
    std::vector<AtlasSprite> _sprites; // by name
};

} // namespace engine
