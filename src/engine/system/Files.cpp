#include "engine/system/Files.hpp"
#include <SDL_filesystem.h>
#include <SDL_stdinc.h>
#include <cerrno>
#include <cstdlib>
#include <cstring>
#include <fcntl.h>
#include <fmt/format.h>
#include <unistd.h>

namespace engine {

namespace fs = std::filesystem;

namespace {

fs::path chosenDataFolder;

fs::path variable(const char* name)
{
    const char* value = std::getenv(name);
    return value ? value : "";
}

fs::path findAssets()
{
    if (fs::path named = variable("VARNEL_ASSETS"); !named.empty()) return named;
    if (char* base = SDL_GetBasePath()) {
        fs::path beside = fs::path(base) / "assets";
        SDL_free(base);
        std::error_code ignored;
        if (fs::is_directory(beside, ignored)) return beside;
    }
    return ASSETS_FOLDER;
}

bool writeAll(int file, std::string_view text)
{
    while (!text.empty()) {
        const ssize_t written = ::write(file, text.data(), text.size());
        if (written < 0 && errno == EINTR) continue;
        if (written < 0) return false;
        text.remove_prefix(std::size_t(written));
    }
    return true;
}

bool fail(const fs::path& path, int reason, std::string* error)
{
    if (error) *error = fmt::format("Can't write {}: {}", path.string(), std::strerror(reason));
    return false;
}

// Without this the new name itself may be lost in a power cut. Some file systems can't do it, which is no failure.
void syncFolder(const fs::path& folder)
{
    const int file = ::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (file < 0) return;
    ::fsync(file);
    ::close(file);
}

} // namespace

fs::path assetPath(const fs::path& name)
{
    static const fs::path folder = findAssets();
    return folder / name;
}

fs::path dataFolder()
{
    if (!chosenDataFolder.empty()) return chosenDataFolder;
    if (const fs::path data = variable("XDG_DATA_HOME"); data.is_absolute()) return data / "varnel";
    return variable("HOME") / ".local/share/varnel";
}

void setDataFolder(const fs::path& folder) { chosenDataFolder = folder.empty() ? folder : fs::absolute(folder); }

bool writeAtomically(const fs::path& path, std::string_view text, std::string* error)
{
    const fs::path folder = fs::absolute(path).parent_path();
    std::error_code ignored;
    fs::create_directories(folder, ignored); // if it fails, opening the file tells why

    // The process number keeps two running programs from writing into each other's half.
    const fs::path fresh = fmt::format("{}.new{}", path.string(), ::getpid());
    const int file = ::open(fresh.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644);
    bool good = file >= 0 && writeAll(file, text) && ::fsync(file) == 0;
    int reason = errno;
    if (file >= 0 && ::close(file) != 0 && good) {
        good = false;
        reason = errno;
    }
    if (good && ::rename(fresh.c_str(), path.c_str()) != 0) {
        good = false;
        reason = errno;
    }
    if (good) {
        syncFolder(folder);
        return true;
    }
    if (file >= 0) ::unlink(fresh.c_str());
    return fail(path, reason, error);
}

bool appendLines(const fs::path& path, std::string_view lines, std::string* error)
{
    std::error_code ignored;
    fs::create_directories(fs::absolute(path).parent_path(), ignored);
    const int file = ::open(path.c_str(), O_RDWR | O_CREAT | O_APPEND | O_CLOEXEC, 0644);
    if (file < 0) return fail(path, errno, error);
    const off_t end = ::lseek(file, 0, SEEK_END);
    char last = '\n'; // a crash may have left half a line
    const bool isApart = end <= 0 || ::pread(file, &last, 1, end - 1) != 1 || last == '\n';
    const bool good = (isApart || writeAll(file, "\n")) && writeAll(file, lines);
    const int reason = errno;
    if (!good && ::ftruncate(file, end) != 0) ignored = {}; // then a part stays: nothing better can be done
    ::close(file);
    return good || fail(path, reason, error);
}

} // namespace engine
