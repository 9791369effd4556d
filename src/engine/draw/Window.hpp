// The window that everything is drawn in, or a picture in its place. Without one nothing is drawn, and drawing costs
// nothing.
#pragma once
#include "engine/base/Math.hpp"
#include <filesystem>
#include <string>
#include <string_view>

namespace engine {

struct Window {
    enum class Kind { Shown, Offscreen };

    // Opens it together with SDL's video; from now on each step() draws a frame. In pixels; 0: the usual size, 540
    // along the short side of the screen. If there is no display or no OpenGL ES 3: a line in the log, and false.
    static bool open(Kind kind = Kind::Shown, Vec2 pixels = Vec2(0), const std::string& title = "Varnel");
    static void close();
    static bool isOpen();
    static void setTitle(const std::string& title);
    static void setIcon(std::string_view picture); // of an atlas, for title bars and task lists

    // Shows the frame drawn last. Waits for the display if it can. The window also follows the logical screen when that
    // has turned or wants to be full.
    static void present();
    // Off: steps draw nothing, for all but the last of several steps between two pictures.
    static void setDrawing(bool on);

    // A point of the window as SDL's events give it (from the upper left) on the logical screen (from the bottom left).
    // In the bars it lies outside the screen.
    static Vec2 toScreen(Vec2 point);

    // Draws what is there now and writes it as PNG, without the bars. On failure: a line in the log, and false.
    static bool savePicture(const std::filesystem::path& file);
};

} // namespace engine
