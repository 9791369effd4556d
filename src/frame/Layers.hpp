// Arithmetic on layer masks: bit n stands for layer n.
#pragma once
#include <cstdint>

struct Layers {
    enum Preset { Default = 0, TransparentFX = 1, IgnoreRaycast = 2, Water = 4, UI = 5, Player = 8, Boundary = 9 };
    static constexpr int All = 0x7FFFFFFF; // layers 0 to 30

    // The id wraps at 32, so 33 gives the same bit as 1. The shift is done unsigned so that layer
    // 31 can reach the top bit.
    static constexpr int MaskIn(int id) { return int(1u << (id & 31)); }
    static constexpr int MaskAdd(int mask, int id) { return mask | MaskIn(id); }
    static constexpr int MaskOut(int mask, int id) { return mask & ~MaskIn(id); }
};

struct LayerModel {
    enum Presets {
        Default = 0,
        TransparentFX = 1,
        IgnoreRaycast = 2,
        Water = 4,
        UI = 5,
        Player = 8,
        Boundary = 9,
        Sky = 10,
        SkyGlare = 11
    };
    static constexpr int All = 0x0FFFFFFF; // layers 0 to 27

    static constexpr int MaskIn(int id) { return Layers::MaskIn(id); }
    // Takes out several layers at once, and needs at least one id because an empty fold over |
    // doesn't compile. MaskOut(All, 5, 10) clears 0x20 and 0x400 and gives 0x0FFFFBDF.
    template <class... Ids> static constexpr int MaskOut(int mask, Ids... ids) { return mask & ~(MaskIn(ids) | ...); }
};
