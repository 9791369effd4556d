// From the scene to quads: what each camera sees, from back to front, and then the overlays. Needs no window.
#pragma once
#include "engine/draw/Painter.hpp"
#include "engine/draw/Visible.hpp"

namespace engine {

class ScenePainter {
public:
    struct Pass {
        const Camera* camera; // none: the overlays
        Mat4 view;
        std::size_t firstRun, endRun;
    };
    Painter painter;
    std::vector<Pass> passes;

    void paint(float pixelsPerUnit); // everything anew

private:
    struct Entry { // something that a camera sees, with what decides when it is drawn
        std::uint64_t key;
        std::uint32_t index;
        bool isCanvas;
        const Mat4* matrix;
    };
    void cutClips();
    void begin(const Camera* camera, const Mat4& view);
    void paintLayer(const Visible::Layer& layer);
    void sort(const Camera& camera);
    void paintThings();
    static Painter::Grid gridOf(const Camera& camera, float pixelsPerUnit);

    const Visible* seen = nullptr;
    std::vector<Entry> entries;
    std::vector<Rect> clips;
};

} // namespace engine
