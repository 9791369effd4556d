// The colours of a piece: those of the stage, darker or brighter by what has become of it, and the light that runs
// along a closed path.
#pragma once
#include "games/pipe/board/PipeColorModel.hpp"
#include "games/pipe/board/PipeWater.hpp"

namespace engine {
class Label;
}

class PipeTints : public PipeWater {
public:
    using ColorBlock = PipeColorModel::ColorBlock;

    Image imageBG;                        // the tile behind it
    engine::Ref<engine::Label> textLabel; // the name of START, END

    void setColors(const ColorBlock& block);
    void setInitialColor(); // END stands back until the water comes
    void setDoneColors();   // paid
    // On the closed path or not, and how far the light on it has come up.
    void setColorHighlight(bool closed, float pct, bool setPrimary, bool setSecondary);
    void clearColorHighlight();
    void stopColorAnimation();
    void setClosed(bool isPrimary, float duration, float delay); // on the closed path; a light runs through it
    void setOpen();
    void swapPathStatus(PipeTints& other); // the marks stay with the cells when two pieces change places
    static float getHighlightPercent(float now, float timeStart, float timeEnd);

protected:
    virtual bool isFilling() const = 0; // water has been in it
    std::optional<ColorBlock> colorBlock;

private:
    engine::Routine animateHighlight(bool isPrimary);
    static void exchangeClosed(PipeTints& one, bool onePrimary, PipeTints& other, bool otherPrimary);
};
