// Draws what can be seen: one buffer of quads a frame, in few runs, camera by camera.
#pragma once
#include "engine/draw/Camera.hpp"
#include "engine/draw/Painter.hpp"
#include "engine/draw/Visible.hpp"
#include <vector>

namespace engine {

// A picture on the graphics card that can be drawn into.
class Surface {
public:
    Surface() = default;
    Surface(const Surface&) = delete;
    ~Surface();
    void fit(int width, int height); // a new size loses the picture
    unsigned texture = 0, frame = 0;
    int width = 0, height = 0;

private:
    void drop();
    unsigned context = 0; // the number of the window that it was made for; with that one it is gone
};

class Renderer {
public:
    // Needs a current context of OpenGL ES 3; so does all below.
    Renderer();
    ~Renderer();

    struct Area {           // where the logical screen lies on the pixels
        unsigned frame = 0; // the window's, or a surface's
        int x = 0, y = 0, width = 0, height = 0;
        bool hasBars = false;
    };
    void draw(const Area& screen);

private:
    struct Pass {
        const Camera* camera; // none: the overlays
        Mat4 view;
        std::size_t firstRun, endRun;
    };
    struct Entry { // something that a camera sees, with what decides when it is drawn
        std::uint64_t key;
        std::uint32_t index;
        bool isCanvas;
        const Mat4* matrix;
    };
    struct Program {
        unsigned name = 0;
        int view = -1, tile = -1, amount = -1, step = -1, weights = -1, light = -1, fog = -1, fogRange = -1;
        unsigned drawnPass = 0;
    };

    void paintAll(const Area& screen);
    void paintCamera(const Camera& camera, const Visible& seen, const Area& screen);
    void paintLayer(const Visible::Layer& layer, const Visible& seen);
    void cutClips(const Visible& seen);
    bool isCovered(const Area& screen) const;
    void upload();
    void drawPass(const Pass& pass, const Area& area);
    void setAir(const Program& program, const Camera& camera);
    void drawRuns(const Pass& pass);
    void drawPicture(const Surface& picture, float amount);
    void blur(const Camera& camera, const Area& area);

    Program makeProgram(const char* vertex, const char* fragment, bool inAir = false);
    Program& programOf(const Painter::Run& run);

    Painter painter;
    std::vector<Pass> passes;
    std::vector<Entry> entries;
    std::vector<Rect> clips;
    Program quads[2][3]; // in clear air and not; by kind of paint
    Program copies, blurs;
    unsigned buffers[2] = {}, arrays = 0;
    std::uint32_t indexedQuads = 0;
    unsigned passNumber = 0;
    Surface halves[2], soft[2];
};

} // namespace engine
