/*
 * Opens an SDL window with an OpenGL ES 3 context and draws each frame into it, or into an
 * offscreen picture in its place. The whole state hangs on the single pointer `now`, which is null
 * while nothing is open. At the draw phase a frame first follows the logical screen's direction
 * and full-screen wish, then is drawn into the area computed from the drawable pixels; showing it
 * is a separate call. Points from events and saved pictures go through that same area, so they
 * agree with what is drawn. A failed opening is taken apart by the same closing code as a finished
 * one.
 */
#include "engine/draw/Window.hpp"
#include "engine/base/Log.hpp"
#include "engine/draw/Pictures.hpp"
#include "engine/draw/Renderer.hpp"
#include "engine/draw/Sheet.hpp"
#include "engine/scene/Frame.hpp"
#include "engine/scene/Screen.hpp"
#include "engine/scene/World.hpp"
#include <SDL.h>
#include <algorithm>
#include <epoxy/gl.h>
#include <optional>
#include <png.h>
#ifdef __linux__
#include <dlfcn.h>
#include <link.h>
#endif

namespace engine {

namespace {

// A square screen counts as standing up, here and wherever else the two sides are compared.
Vec2 usualSize()
{
    constexpr float shortSide = 540, longSide = 960;
    return Screen::width() > Screen::height() ? Vec2(longSide, shortSide) : Vec2(shortSide, longSide);
}

// Where a window can stand, below its title bar.
std::optional<SDL_Rect> roomOnDesktop(SDL_Window* window)
{
    constexpr int titleBar = 40;
    SDL_Rect room{};
    // SDL answers with a negative index on failure; the first display then stands in, as it does
    // before there is a window.
    const int display = window ? std::max(0, SDL_GetWindowDisplayIndex(window)) : 0;
    if (SDL_GetDisplayUsableBounds(display, &room) || room.w <= 0 || room.h <= titleBar) return {};
    room.y += titleBar, room.h -= titleBar;
    return room;
}

// Smaller on a desktop that hasn't the room for it.
Vec2 fitted(Vec2 size, SDL_Window* window = nullptr)
{
    const auto room = roomOnDesktop(window);
    // One factor for both sides keeps the shape, and the 1 keeps it from growing. With 720 units
    // of height free, 540 x 960 gets the factor 0.75 and becomes 405 x 720. Without known bounds
    // the size stays as asked.
    return room ? size * std::min({1.f, float(room->w) / size.x, float(room->h) / size.y}) : size;
}

// The window lies down or stands up around its middle, and stays on the desktop.
void turnWindow(SDL_Window* window, Vec2 size)
{
    int x = 0, y = 0, width = 0, height = 0;
    SDL_GetWindowPosition(window, &x, &y);
    SDL_GetWindowSize(window, &width, &height);
    const int newWidth = int(size.x), newHeight = int(size.y);
    // Half the difference on each side keeps the middle in place: from 540 x 960 to 960 x 540
    // moves x by -210 and y by +210.
    x += (width - newWidth) / 2, y += (height - newHeight) / 2;
    if (const auto room = roomOnDesktop(window)) {
        // The inner max matters when the window is larger than the room: the upper limit would
        // fall below the lower one, which std::clamp doesn't allow. Such a window starts at the
        // room's edge.
        x = std::clamp(x, room->x, std::max(room->x, room->x + room->w - newWidth));
        y = std::clamp(y, room->y, std::max(room->y, room->y + room->h - newHeight));
    }
    SDL_SetWindowSize(window, newWidth, newHeight);
    SDL_SetWindowPosition(window, x, y);
}

struct Open {
    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
    std::optional<Renderer> renderer;
    std::optional<Surface> picture; // offscreen: drawn on in place of the window
    bool isLying = false, isFullScreen = false;
    Vec2 chosenSize{0}; // of the window, as long as nobody else has changed it

    // Drawable pixels, which on dense displays can be more than the units that SDL_GetWindowSize
    // gives.
    Vec2 pixels() const
    {
        if (picture) return {picture->width, picture->height};
        int width = 0, height = 0;
        SDL_GL_GetDrawableSize(window, &width, &height);
        return {width, height};
    }

    // The logical screen in the middle, as large as it fits. A bar thinner than a pixel is none.
    Renderer::Area area() const
    {
        const Vec2 whole = pixels(), screen = Screen::size();
        // The tighter side decides. A 540 x 960 screen in 1000 x 960 pixels gets scale 1, and 460
        // pixels remain for two bars of 230.
        const float scale = std::min(whole.x / screen.x, whole.y / screen.y);
        Vec2 size = screen * scale;
        // In 541 x 961 pixels that screen comes to about 540.6 x 961; the missing 0.4 is filled
        // up, so no bar is reported.
        if (whole.x - size.x < 1) size.x = whole.x;
        if (whole.y - size.y < 1) size.y = whole.y;
        const int width = int(std::lround(size.x)), height = int(std::lround(size.y));
        return {picture ? picture->frame : 0,
                (int(whole.x) - width) / 2,
                (int(whole.y) - height) / 2,
                width,
                height,
                width < int(whole.x) || height < int(whole.y)};
    }

    // Acts on changes of the logical screen, not on its state, so a window that the player pulls
    // into another shape is left as it is until the screen turns.
    void followScreen()
    {
        const bool lies = Screen::width() > Screen::height();
        // The exchange stores the new direction while comparing with the old one, so each turn is
        // handled once.
        if (lies != std::exchange(isLying, lies)) {
            const Vec2 size = pixels();
            int width = 0, height = 0;
            SDL_GetWindowSize(window, &width, &height);
            if (picture && (size.x > size.y) != lies)
                picture->fit(int(size.y), int(size.x));
            else if (!picture && (width > height) != lies) {
                // SDL keeps whole numbers while a fitted size can have fractions, hence the floor.
                // A window still at the chosen size gets the usual size for the new direction; one
                // with another size has its sides swapped.
                const bool isOurs = Vec2(width, height) == glm::floor(chosenSize);
                chosenSize = fitted(isOurs ? usualSize() : Vec2(height, width), window);
                turnWindow(window, chosenSize);
            }
        }
        if (Screen::isFullScreen() != isFullScreen && !picture) {
            isFullScreen = Screen::isFullScreen();
            SDL_SetWindowFullscreen(window, isFullScreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
        }
    }
};

// Null means that nothing is open.
std::unique_ptr<Open> now;
bool isDrawing = true;

// Stays registered after the window is closed, so it has to check for one. Following comes first
// because it can change the pixels from which the area is computed.
void drawFrame()
{
    if (!now || !isDrawing) return;
    now->followScreen();
    now->renderer->draw(now->area());
}

// Left alone, SDL falls back on drivers that show nothing.
const char* displayDrivers()
{
#ifdef __linux__
    // With either variable set, the desktop drivers are tried first and KMSDRM last.
    return SDL_getenv("DISPLAY") || SDL_getenv("WAYLAND_DISPLAY") ? "x11,wayland,KMSDRM" : "KMSDRM";
#else
    return nullptr;
#endif
}

// Graphics drivers never free some of what they hold. Once they are unloaded, leak checkers take that for ours, so they
// stay loaded.
void keepDrivers()
{
#ifdef __linux__
    const auto keep = [](dl_phdr_info* library, std::size_t, void*) {
        // The main program is listed with an empty name and is passed over. RTLD_NOLOAD loads
        // nothing new; with RTLD_NODELETE it just marks what is already there to stay. The 0
        // returned below lets the walk go on.
        if (*library->dlpi_name) ::dlopen(library->dlpi_name, RTLD_NOW | RTLD_NOLOAD | RTLD_NODELETE);
        return 0;
    };
    ::dl_iterate_phdr(keep, nullptr);
#endif
}

// The log line comes before close(), whose own SDL calls could replace the error text. The result
// is false so that open() can return it directly.
bool noWindow(const char* what)
{
    Log::error("{}: {}", what, SDL_GetError());
    Window::close();
    return false;
}

} // namespace

bool Window::isOpen() { return now != nullptr; }

bool Window::open(Kind kind, Vec2 pixels, const std::string& title)
{
    close();
    now = std::make_unique<Open>();
    const bool isOffscreen = kind == Kind::Offscreen;
#ifdef __linux__
    // Where a desktop has no message bus, whoever looks for one would start it: not a game's affair.
    ::setenv("DBUS_SESSION_BUS_ADDRESS", "unix:runtime=yes", 0);
#endif
    // SDL reads this hint while video starts, so it has to be set before.
    SDL_SetHint(SDL_HINT_VIDEODRIVER, isOffscreen ? "offscreen" : displayDrivers());
    if (SDL_InitSubSystem(SDL_INIT_VIDEO)) {
        // Replaces SDL's own message, so the log tells the player what to do.
        SDL_SetError("start it on a desktop, or with --offscreen and a play script");
        return noWindow("There is no display to open a window on");
    }
    // Fitting asks for the desktop's bounds, so video must already run. A size given by the caller
    // leaves chosenSize at 0, and the window then doesn't count as having our size.
    if (pixels == Vec2(0)) pixels = now->chosenSize = isOffscreen ? usualSize() : fitted(usualSize());
    // These attributes apply to windows and contexts made later, so they come before both.
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
    const Uint32 flags =
        isOffscreen ? Uint32(SDL_WINDOW_OPENGL) : SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
    // Offscreen the window merely carries the context; the requested size goes to the picture
    // below.
    now->window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                                   isOffscreen ? 16 : int(pixels.x), isOffscreen ? 16 : int(pixels.y), flags);
    if (!now->window) return noWindow("Can't open a window with OpenGL ES 3");
    now->context = SDL_GL_CreateContext(now->window);
    if (!now->context) return noWindow("This machine has no OpenGL ES 3");
    // -1 asks for adaptive sync, which not every driver has; then plain sync is tried.
    if (SDL_GL_SetSwapInterval(-1)) SDL_GL_SetSwapInterval(1);

    now->renderer.emplace();
    if (isOffscreen) now->picture.emplace().fit(int(pixels.x), int(pixels.y));
    now->isLying = Screen::width() > Screen::height(); // a window that was asked to be wider keeps its bars
    // Being static, it is made at the first successful opening and serves later ones too.
    static const AtPhase draws(Phase::Draw, drawFrame);
    return true;
}

void Window::close()
{
    if (!now) return;
    // Has to run while the drivers are still loaded, thus before the context and SDL's video go.
    keepDrivers();
    if (now->context) {
        // What holds OpenGL objects goes while the context still exists.
        Sheet::get().stop();
        now->picture.reset();
        now->renderer.reset();
        SDL_GL_DeleteContext(now->context);
    }
    if (now->window) SDL_DestroyWindow(now->window);
    now.reset();
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

void Window::present()
{
    if (now && !now->picture) SDL_GL_SwapWindow(now->window);
}

void Window::setDrawing(bool on) { isDrawing = on; }

Vec2 Window::toScreen(Vec2 point)
{
    if (!now) return point;
    int width = 1, height = 1;
    SDL_GetWindowSize(now->window, &width, &height);
    const Vec2 pixels = now->pixels();
    const Renderer::Area area = now->area();
    // Events count in window units and are scaled to pixels; for a picture they are taken as
    // pixels already.
    const Vec2 at = now->picture ? point : point * pixels / Vec2(width, height);
    // The area counts from the lower left, so y is turned over first. In a window without bars the
    // point (0, 0) becomes (0, screen height).
    return (Vec2(at.x, pixels.y - at.y) - Vec2(area.x, area.y)) / Vec2(area.width, area.height) * Screen::size();
}

void Window::setTitle(const std::string& title)
{
    if (now) SDL_SetWindowTitle(now->window, title.c_str());
}

void Window::setIcon(std::string_view name)
{
    const Picture* picture = Pictures::all().find(name);
    if (!now || now->picture || !picture || picture->source < 0) return;
    const Atlas atlas = Pictures::all().open(picture->source, 2);
    const auto place = std::ranges::find(atlas.sprites(), name, &AtlasSprite::name);
    if (place == atlas.sprites().end()) return;

    std::vector<std::uint8_t> pixels; // not multiplied by alpha
    for (int y = place->y; y < place->y + place->height; y++) {
        const std::uint8_t* row =
            atlas.pixels() + (std::size_t(y) * std::size_t(atlas.width()) + std::size_t(place->x)) * 4;
        for (int i = 0; i < place->width * 4; i++) {
            // i | 3 is the alpha byte of the same pixel: 4 to 7 all give 7.
            const int alpha = row[i | 3];
            // Divides the alpha out again: 64 at alpha 128 becomes 127. Alpha 0 would divide by
            // zero, so those bytes are copied as they are.
            pixels.push_back(i % 4 == 3 || alpha == 0 ? row[i] : std::uint8_t(std::min(255, row[i] * 255 / alpha)));
        }
    }
    // The surface borrows the bytes of `pixels`, which must outlive it.
    SDL_Surface* icon = SDL_CreateRGBSurfaceWithFormatFrom(pixels.data(), place->width, place->height, 32,
                                                           place->width * 4, SDL_PIXELFORMAT_RGBA32);
    if (!icon) return;
    SDL_SetWindowIcon(now->window, icon);
    SDL_FreeSurface(icon);
}

bool Window::savePicture(const std::filesystem::path& file)
{
    if (!now) {
        Log::error("Nothing is drawn in this run, so there is no picture for {}", file.string());
        return false;
    }
    // Draws anew even while drawing is switched off, so the picture doesn't depend on an earlier
    // frame.
    now->followScreen();
    const Renderer::Area area = now->area();
    now->renderer->draw(area);
    std::vector<std::uint8_t> pixels(std::size_t(area.width) * std::size_t(area.height) * 4);
    glBindFramebuffer(GL_FRAMEBUFFER, area.frame);
    glReadPixels(area.x, area.y, area.width, area.height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    // Makes every pixel opaque, whatever alpha the drawing left in the frame.
    for (std::size_t i = 3; i < pixels.size(); i += 4) pixels[i] = 255;

    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = png_uint_32(area.width), image.height = png_uint_32(area.height);
    image.format = PNG_FORMAT_RGBA;
    // Rows come from the bottom.
    if (png_image_write_to_file(&image, file.c_str(), false, pixels.data(), -area.width * 4, nullptr)) return true;
    Log::error("Can't write the picture {}: {}", file.string(), image.message);
    return false;
}

} // namespace engine
