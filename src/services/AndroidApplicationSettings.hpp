// Android's status bar and navigation bar: the wanted states and colours, and what the window is told of them.
// Elsewhere it only keeps the values.
#pragma once
#include <cstdint>
#include <functional>

class AndroidApplicationSettings {
public:
    enum class States { Unknown, Visible, VisibleOverContent, TranslucentOverContent, Hidden };

    // Android's own constants; the other states and dimmed bars will need those that are not sent yet.
    static constexpr std::uint32_t WINDOW_FLAG_FULLSCREEN = 0x400, WINDOW_FLAG_FORCE_NOT_FULLSCREEN = 0x800,
                                   WINDOW_FLAG_LAYOUT_IN_SCREEN = 0x100, WINDOW_FLAG_TRANSLUCENT_STATUS = 0x4000000,
                                   WINDOW_FLAG_TRANSLUCENT_NAVIGATION = 0x8000000,
                                   WINDOW_FLAG_DRAWS_SYSTEM_BAR_BACKGROUNDS = 0x80000000;
    static constexpr std::int32_t VIEW_SYSTEM_UI_FLAG_VISIBLE = 0, VIEW_SYSTEM_UI_FLAG_LOW_PROFILE = 1,
                                  VIEW_SYSTEM_UI_FLAG_HIDE_NAVIGATION = 2, VIEW_SYSTEM_UI_FLAG_FULLSCREEN = 4,
                                  VIEW_SYSTEM_UI_FLAG_LAYOUT_STABLE = 0x100,
                                  VIEW_SYSTEM_UI_FLAG_LAYOUT_HIDE_NAVIGATION = 0x200,
                                  VIEW_SYSTEM_UI_FLAG_LAYOUT_FULLSCREEN = 0x400, VIEW_SYSTEM_UI_FLAG_IMMERSIVE = 0x800,
                                  VIEW_SYSTEM_UI_FLAG_IMMERSIVE_STICKY = 0x1000;
    static constexpr std::uint32_t DEFAULT_BACKGROUND_COLOR = 0xFF000000; // ARGB: black

    static AndroidApplicationSettings& instance(); // the first use shows both bars in black

    // A new state is applied at once. So far both bars are shown, whatever the state.
    States statusBarState() const { return _statusBarState; }
    States navigationBarState() const { return _navigationBarState; }
    bool dimmed() const { return _dimmed; }
    void setStatusBarState(States state) { change(_statusBarState, state); }
    void setNavigationBarState(States state) { change(_navigationBarState, state); }
    void setDimmed(bool dimmed) { change(_dimmed, dimmed); }

    // ARGB. Not sent before applyColors().
    std::uint32_t statusBarColor() const { return _statusBarColor; }
    std::uint32_t navigationBarColor() const { return _navigationBarColor; }
    void setStatusBarColor(std::uint32_t color) { _statusBarColor = color; }
    void setNavigationBarColor(std::uint32_t color) { _navigationBarColor = color; }

    void applyColors();
    void applyStates();
    // Sent only if they differ from what was sent last.
    void setFlags(std::int32_t value);
    void setSystemUiVisibility(std::int32_t value);
    static void runOnAndroidUiThread(std::function<void()> target); // nothing on other platforms

private:
    template <class T> void change(T& field, T value)
    {
        if (field == value) return;
        field = value;
        applyStates();
    }

    States _statusBarState = States::Visible, _navigationBarState = States::Visible;
    std::uint32_t _statusBarColor = DEFAULT_BACKGROUND_COLOR, _navigationBarColor = DEFAULT_BACKGROUND_COLOR;
    bool _dimmed = false, isLoaded = false;
    std::int32_t flagsValue = 0, systemUiVisibilityValue = 0;
};
