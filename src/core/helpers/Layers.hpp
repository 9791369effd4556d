// Arithmetic on layer masks: bit n stands for layer n. The layers' names come with it: Layers::Boundary.
#pragma once
#include "engine/scene/SceneObject.hpp"

struct Layers : engine::Layer {
    using Preset = Number;
    static constexpr int All = 0x7FFFFFFF; // layers 0 to 30

    static constexpr int MaskIn(int id) { return int(1u << (id & 31)); }
    static constexpr int MaskAdd(int mask, int id) { return mask | MaskIn(id); }
    static constexpr int MaskOut(int mask, int id) { return mask & ~MaskIn(id); }
};

struct LayerModel : engine::Layer {
    using Presets = Number;
    static constexpr int All = 0x0FFFFFFF; // layers 0 to 27

    static constexpr int MaskIn(int id) { return Layers::MaskIn(id); }
    template <class... Ids> static constexpr int MaskOut(int mask, Ids... ids) { return mask & ~(MaskIn(ids) | ...); }
};
