// What lies below the bubbles: ground, frame, field, counter, hopper and lamps. Its colours tell which power-up the
// round has.
#pragma once
#include "core/helpers/Colors.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/Component.hpp"
#include <vector>

class BubbleGameGrid;

struct BubbleTheme {
    engine::Color groundTop, groundBottom;
    const Colors::Ramp& frame;
    engine::Color field, well, caption, empty, counter;
};
extern const BubbleTheme bubbleThemes[3]; // by the round's power-up: bombs, rainbows, ice

class BubbleFieldView : public engine::Component {
public:
    using Graphics = std::vector<engine::Ref<engine::Graphic>>;

    engine::Ref<engine::MeshGraphic> ground;
    Graphics frames, fields, wells, captions, empties, counters; // by the colour that they take
    Graphics limit;                                              // the line that no bubble may cross
    Graphics air;                                                // rises through the field
    engine::Ref<BubbleGameGrid> grid;

    void setTheme(int index);
    const BubbleTheme& theme() const { return bubbleThemes[shownTheme]; }

protected:
    void update() override;

private:
    void updateLimit() const;
    void updateAir() const;
    int shownTheme = 2;
};
