// Draws what the scene painter has laid out: one buffer of quads a frame, in few runs, camera by camera.
#pragma once
#include "engine/draw/ScenePainter.hpp"
#include "engine/draw/Surface.hpp"

namespace engine {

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
    using Pass = ScenePainter::Pass;
    struct Program {
        unsigned name = 0;
        int view = -1, tile = -1, amount = -1, step = -1, weights = -1, light = -1, fog = -1, fogRange = -1;
        unsigned drawnPass = 0;
    };

    bool isCovered(const Area& screen) const;
    void upload();
    void drawPass(const Pass& pass, const Area& area);
    void setAir(const Program& program, const Camera& camera);
    void drawRuns(const Pass& pass);
    void drawPicture(const Surface& picture, float amount);
    void blur(const Camera& camera, const Area& area);
    float setBlurWeights(float spread);

    // `words`: what the shaders' source begins with.
    static Program makeProgram(const char* vertex, const char* fragment, const char* words = "");
    Program& programOf(const Painter::Run& run);

    ScenePainter scene;
    Program quads[2][3]; // in clear air and not; by kind of paint
    Program copies, blurs;
    unsigned buffers[2] = {}, arrays = 0;
    std::uint32_t indexedQuads = 0;
    unsigned passNumber = 0;
    Surface halves[2], soft[2];
};

} // namespace engine
