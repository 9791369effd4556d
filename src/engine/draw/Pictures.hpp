// Where the sprites come from: the atlases of the assets, and pictures made at run time. The renderer brings them to
// the graphics card.
#pragma once
#include "engine/draw/Atlas.hpp"
#include "engine/draw/Sprite.hpp"
#include <deque>
#include <string>
#include <vector>

namespace engine {

struct Picture : Sprite {
    int source = 0;                          // the number of its atlas; -1: its own pixels
    int x = 0, y = 0, width = 0, height = 0; // in the atlas
    std::vector<std::uint8_t> pixels;        // of its own, multiplied by alpha
};

class Pictures {
public:
    static Pictures& all();

    const Picture* find(std::string_view name) const;
    Picture& add(std::string name);
    // Opened anew each time, for its pixels. `density`: pixels a unit, 2 or 4.
    Atlas open(int source, int density) const;
    // From now on the sprites' places are those in atlases of this density.
    void setDensity(int density);

    std::deque<Picture> pictures;

private:
    Pictures();
    void readPlaces(int source, int density);
    void addName(std::string_view name, Picture& picture); // unless another picture has it
    std::vector<std::string> atlases;
    std::vector<std::pair<std::string_view, Picture*>> names; // sorted
    int density = 2;
};

} // namespace engine
