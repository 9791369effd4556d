// The pictures and letters on the graphics card. As many as fit share one texture, so that a screen is drawn in few
// runs.
#pragma once
#include "engine/draw/Font.hpp"
#include "engine/draw/Pictures.hpp"
#include <memory>
#include <unordered_map>
#include <vector>

namespace engine {

class Sheet {
public:
    struct Glyph {
        Vec2 uvMin{0}, uvMax{0};                         // an empty margin of one pixel lies around it
        int left = 0, bottom = 0, width = 0, height = 0; // pixels from the pen
    };

    Sheet();
    static Sheet& get();
    // The window has become so large that pictures need this many pixels a unit, or it is new.
    void start(float pixelsPerUnit);
    void stop();

    void load(const Sprite& sprite);
    // Sizes are in pixels. `quarter`: how many quarters of a pixel the pen stands to the right of a whole one.
    const Glyph& glyph(const Font& font, char32_t code, float pixels, int quarter, float outline);
    // After a frame for which the room was too small: starts with an empty sheet, and the frame must be painted anew.
    bool makeRoom();
    Vec2 texel() const { return {1 / float(width), 1 / float(height)}; }
    unsigned revision() const { return changes; } // counts up when letters have lost their places
    unsigned textureName(int texture) const { return texture < 0 ? small : textures[std::size_t(texture)]; }
    void makeSmall(); // brings the small copy of the sheet up to date; see Painter::smallTexture

private:
    void loadAtlas(int source);
    void loadOwn(Picture& picture);
    void startAgain();
    int addTexture(int width, int height);

    struct Room; // that is still free
    std::unique_ptr<Room> room;
    std::vector<unsigned> textures; // the first one is the sheet
    std::unordered_map<std::uint64_t, Glyph> glyphs;
    std::vector<std::uint8_t> pixels; // room for a letter
    int width = 0, height = 0, density = 0;
    unsigned changes = 0, small = 0;
    bool isSmallFresh = false;
    bool isFull = false;
};

} // namespace engine
