/*
 * Describes the machine from files of the Linux kernel, with `uname` to fall back on, and hands
 * clipboard and links to SDL. Platform, orientation and version sit in one shared state that the
 * setters overwrite. The wish to quit is kept apart from it in an atomic, since it may come from
 * another thread; it stays until `forgetQuit` clears it.
 */
#include "engine/system/Device.hpp"
#include "engine/base/Log.hpp"
#include "engine/base/Static.hpp"
#include <SDL_clipboard.h>
#include <SDL_error.h>
#include <SDL_misc.h>
#include <atomic>
#include <fstream>
#include <sys/utsname.h>

namespace engine {

namespace {

struct DeviceState {
    int platform = Device::desktop, orientation = 1;
    std::string version = "1.0";
};
DeviceState& deviceState()
{
    static Static<DeviceState> state;
    return *state;
}

// Any thread may end the program: exceptions are noticed in all of them.
std::atomic<std::optional<int>> quitCode;
const AtReset forgetsQuit(Device::forgetQuit);

std::string firstLine(const char* file)
{
    std::string line;
    std::ifstream in(file);
    std::getline(in, line);
    // Cuts at the first zero byte. Without one, `find` gives npos and the whole line stays; a file
    // that can't be opened gives an empty string.
    return line.substr(0, line.find('\0'));
}

} // namespace

int Device::platform() { return deviceState().platform; }
void Device::setPlatform(int code) { deviceState().platform = code; }

std::string Device::model()
{
    const std::string board = firstLine("/sys/devices/virtual/dmi/id/product_name");
    // Empty where the system has no such file or doesn't let it be read. Then the answer is made
    // of system and machine, as in "Linux x86_64".
    if (!board.empty()) return board;
    utsname system{};
    return uname(&system) == 0 ? std::string(system.sysname) + " " + system.machine : "unknown";
}

std::string Device::processor()
{
    std::ifstream in("/proc/cpuinfo");
    // Takes the first match, so the first processor speaks for all. The name starts two characters
    // after the position of ": ". Some architectures list no "model name"; there the machine's
    // type, such as "aarch64", has to do.
    for (std::string line; std::getline(in, line);)
        if (line.starts_with("model name"))
            if (const auto colon = line.find(": "); colon != line.npos) return line.substr(colon + 2);
    utsname system{};
    return uname(&system) == 0 ? system.machine : "unknown";
}

int Device::orientation() { return deviceState().orientation; }
void Device::setOrientation(int orientation) { deviceState().orientation = orientation; }
const std::string& Device::appVersion() { return deviceState().version; }
void Device::setAppVersion(std::string version) { deviceState().version = std::move(version); }
void Device::quit(int code) { quitCode = code; }
std::optional<int> Device::quitRequested() { return quitCode; }
void Device::forgetQuit() { quitCode = std::nullopt; }

void Device::copyText(const std::string& text)
{
    if (SDL_SetClipboardText(text.c_str()) != 0) Log::warning("the text can't be copied: {}", SDL_GetError());
}

std::string Device::copiedText()
{
    char* copied = SDL_GetClipboardText();
    // Copied before SDL's own memory is given back; null becomes an empty string.
    const std::string text = copied ? copied : "";
    SDL_free(copied);
    // "one\r\ntwo" gives "one". Without a line break the position is npos, which keeps the whole
    // text.
    return text.substr(0, text.find_first_of("\r\n"));
}

void Device::openLink(const std::string& url)
{
    // The system's own opener decides by the scheme: anything else could start a program.
    if (!url.starts_with("https://") && !url.starts_with("http://"))
        return Log::warning("'{}' is no web address: it isn't opened", url);
    if (SDL_OpenURL(url.c_str()) != 0) Log::warning("'{}' can't be opened: {}", url, SDL_GetError());
}

} // namespace engine
