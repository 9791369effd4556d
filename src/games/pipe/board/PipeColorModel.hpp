// The colours of a stage: each has a hue of its own, in which everything but the copper is tinted.
#pragma once
#include "engine/base/Math.hpp"
#include "engine/base/Static.hpp"

struct PipeColorModel {
    struct ColorBlock {
        engine::Color goalText;
        engine::Color shapeEmpty, shapeEmptyClosed; // the bore of a pipe, and on the closed path
        engine::Color shapeFill;                    // the water
        engine::Color shapeDone, shapeDoneEmpty;    // water and bore of a piece that has been paid
        engine::Color shapeBG, shapeBGClosed, shapeBGFill, shapeBGDone;
        engine::Color cameraBG, imageBG, gridBG, gridHighlight;
    };
    static ColorBlock getColorBlockFromBase(int stage);

    static inline engine::Static<std::vector<ColorBlock>> colorBlocks; // ready-made ones, for who wants others
    static const ColorBlock& getColorBlock(int index)
    {
        return colorBlocks->at(std::size_t(index) % colorBlocks->size());
    }
};
