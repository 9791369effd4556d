// The device and the running program.
#pragma once
#include <optional>
#include <string>

namespace engine {

struct Device {
    static constexpr int iPhone = 8, android = 11, desktop = 13;
    static int platform();
    static void setPlatform(int code); // for tests
    static std::string model();
    static std::string processor();
    static int orientation(); // 0 unknown, 1 portrait, 2 upside down, 3 and 4 landscape, 5 and 6 lying
    static void setOrientation(int orientation);
    static const std::string& appVersion(); // "major.minor"
    static void setAppVersion(std::string version);
    // The program ends after this frame, with this exit code. From any thread.
    static void quit(int code = 0);
    static std::optional<int> quitRequested();
    static void forgetQuit();                      // it goes on after all: for scripts that try everything
    static void copyText(const std::string& text); // for pasting it elsewhere
    static std::string copiedText();               // its first line; empty if there is none
    static void openLink(const std::string& url);  // http and https only; never through a shell
};

} // namespace engine
