// Android's status bar and navigation bar: the wanted states and colours, and what the window is told of them.
// Elsewhere it only keeps the values.
#pragma once
#include <cstdint>

class AndroidApplicationSettings {
public:
    enum class States { Unknown, Visible, VisibleOverContent, TranslucentOverContent, Hidden };

    static AndroidApplicationSettings& instance(); // the first use shows both bars in black

    // A new state is applied at once. So far both bars are shown, whatever the state.
    States statusBarState() const { return statusState; }
    States navigationBarState() const { return navigationState; }
    bool dimmed() const { return isDimmed; }
    void setStatusBarState(States state) { change(statusState, state); }
    void setNavigationBarState(States state) { change(navigationState, state); }
    void setDimmed(bool dimmed) { change(isDimmed, dimmed); }

    // ARGB. Not sent before applyColors().
    std::uint32_t statusBarColor() const { return statusColor; }
    std::uint32_t navigationBarColor() const { return navigationColor; }
    void setStatusBarColor(std::uint32_t color) { statusColor = color; }
    void setNavigationBarColor(std::uint32_t color) { navigationColor = color; }

    void applyColors();
    void applyStates();
    // Sent only if they differ from what was sent last.
    void setFlags(std::int32_t value);
    void setSystemUiVisibility(std::int32_t value);

private:
    static constexpr std::uint32_t black = 0xFF000000;

    template <class T> void change(T& field, T value)
    {
        if (field == value) return;
        field = value;
        applyStates();
    }

    States statusState = States::Visible, navigationState = States::Visible;
    std::uint32_t statusColor = black, navigationColor = black;
    bool isDimmed = false, isLoaded = false;
    std::int32_t flagsValue = 0, systemUiVisibilityValue = 0;
};
