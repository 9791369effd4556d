// Pictures on the graphics card. All of it needs the window's context.
#pragma once

namespace engine {

// A texture that is smooth between its pixels and ends at its edges; it is bound for what comes next.
unsigned makeTexture(int width, int height, int levels = 1);

// One that can be drawn into.
class Surface {
public:
    Surface() = default;
    Surface(const Surface&) = delete;
    ~Surface();
    void fit(int width, int height); // a new size loses the picture
    static void startAgain();        // there is a new window: with the last one all surfaces have gone

    unsigned texture = 0, frame = 0;
    int width = 0, height = 0;

private:
    void drop();
    unsigned context = 0; // the number of the window that it was made for
};

} // namespace engine
