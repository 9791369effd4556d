// Pictures by name. Sprites live as long as the program and compare by identity.
#pragma once
#include "engine/base/Math.hpp"
#include <string>
#include <string_view>
#include <vector>

namespace engine {

struct Sprite {
    std::string name;
    Vec2 size{0};                                   // in canvas units
    float left = 0, top = 0, right = 0, bottom = 0; // borders of a 9-slice, in canvas units
    Vec2 uvMin{0}, uvMax{1};                        // upper left and lower right corner in the texture
    float detail = 2;                               // pixels of the texture a unit
    int texture = -1;                               // the renderer's number for it; -1 until it is first drawn

    // By folder and file name without ending: "pipe/cell". The folder may be left out for what titles share: a bare
    // name is looked for in `kit`, `samples` and `emblems`, in this order. "white" is a filled area. None, and a line
    // in the log the first time, if there is no such picture.
    static const Sprite* find(std::string_view name);
    // "gem-1", "gem-2" ... or "mergegame/atom-1", "mergegame/atom-2" ... as far as they go.
    static std::vector<const Sprite*> series(std::string_view stem);
    // The content of a PNG or JPEG file, one unit a pixel. None, and a line in the log, if it is something else.
    static const Sprite* decode(std::string name, std::string_view file);
    // Of pixels that came from elsewhere: rows from the top, 4 bytes a pixel (red, green, blue, alpha). The same
    // picture under the same name is the same sprite.
    static const Sprite* make(std::string name, int width, int height, const unsigned char* pixels);
};

} // namespace engine
