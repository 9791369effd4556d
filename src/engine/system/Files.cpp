/*
 * Finds the program's folders from environment variables with fallbacks, and reads, replaces,
 * extends and locks files by POSIX calls. To replace a file, it writes a new one beside it, syncs
 * that and renames it over the old one, so the old content stays until the last step. Appending
 * works in place instead, and after a failure cuts the file back to its former length. Writers
 * return false and fill in a reason if asked; `readFile` throws.
 */
#include "engine/system/Files.hpp"
#include "engine/base/Errors.hpp"
#include "engine/base/Log.hpp"
#include <SDL_filesystem.h>
#include <SDL_stdinc.h>
#include <cerrno>
#include <csignal>
#include <cstdlib>
#include <cstring>
#include <fcntl.h>
#include <fmt/format.h>
#include <pwd.h>
#include <sys/file.h>
#include <unistd.h>

namespace engine {

namespace fs = std::filesystem;

namespace {

fs::path chosenDataFolder;
constexpr const char* freshMark = ".new"; // of a file that is being written, before the number of its process

fs::path variable(const char* name)
{
    const char* value = std::getenv(name);
    // An unset variable and an empty one look the same to the callers.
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

fs::path findHome()
{
    // A relative path is passed over, since it would mean another place with each working
    // directory.
    if (const fs::path home = variable("HOME"); home.is_absolute()) return home;
    const passwd* user = ::getpwuid(::getuid());
    if (user && fs::path(user->pw_dir).is_absolute()) return user->pw_dir;
    static bool isTold = false;
    if (!std::exchange(isTold, true))
        Log::warning("There is no home folder, and so nothing is kept: no settings, no scores");
    // This is no folder, so nothing can be made beneath it: each write fails in the ordinary way,
    // and callers need no special case.
    return "/dev/null";
}

bool writeAll(int file, std::string_view text)
{
    while (!text.empty()) {
        // May take fewer bytes than it was offered, so the rest goes round again. EINTR means that
        // a signal came before anything was written.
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

// What a program that was killed has left half written.
void removeLeftovers(const fs::path& path)
{
    // For "scores.json" this is "scores.json.new", and a file "scores.json.new4711" belongs to
    // process 4711.
    const std::string stem = path.filename().string() + freshMark;
    std::error_code ignored;
    for (const auto& entry : fs::directory_iterator(path.parent_path(), ignored)) {
        const std::string name = entry.path().filename().string();
        if (!name.starts_with(stem)) continue;
        const int process = std::atoi(name.c_str() + stem.size());
        // Signal 0 only asks whether the process exists. ESRCH says that it doesn't; with EPERM it
        // runs under another user, and its file must stay. Numbers up to 0 are ruled out because
        // `kill` takes them for groups of processes.
        if (process > 0 && ::kill(process, 0) != 0 && errno == ESRCH) fs::remove(entry.path(), ignored);
    }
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
    // Searched for at the first call only: changing the variable later has no effect.
    static const fs::path folder = findAssets();
    return folder / name;
}

fs::path dataFolder()
{
    if (!chosenDataFolder.empty()) return chosenDataFolder;
    if (const fs::path data = variable("XDG_DATA_HOME"); data.is_absolute()) return data / "varnel";
    return findHome() / ".local/share/varnel";
}

// Made absolute, so that a later change of the working directory doesn't move the data. An empty
// path brings back the default folder.
void setDataFolder(const fs::path& folder) { chosenDataFolder = folder.empty() ? folder : fs::absolute(folder); }

std::string readFile(const fs::path& path)
{
    const int file = ::open(path.c_str(), O_RDONLY | O_CLOEXEC);
    std::string text;
    // Above 0 means go on, 0 the end of the file, below 0 failure. A failed `open` thus skips the
    // loop and reaches the throw with its errno intact.
    ssize_t taken = file < 0 ? -1 : 1;
    for (char part[1 << 16]; taken > 0;) {
        taken = ::read(file, part, sizeof part);
        if (taken > 0) text.append(part, std::size_t(taken));
        // Not a count here: it only keeps the loop going after a signal.
        if (taken < 0 && errno == EINTR) taken = 1;
    }
    // Kept before `close`, which may overwrite errno.
    const int reason = errno;
    if (file >= 0) ::close(file);
    if (taken < 0) throw Error(fmt::format("Can't read {}: {}", path.string(), std::strerror(reason)));
    return text;
}

bool writeAtomically(const fs::path& path, std::string_view text, std::string* error)
{
    // A bare "a.json" has an empty parent path; made absolute first, it has a real one.
    const fs::path folder = fs::absolute(path).parent_path();
    std::error_code ignored;
    fs::create_directories(folder, ignored); // if it fails, opening the file tells why

    // The process number keeps two running programs from writing into each other's half.
    removeLeftovers(fs::absolute(path));
    // Lies in the same folder as the target, because `rename` can't cross file systems.
    const fs::path fresh = fmt::format("{}{}{}", path.string(), freshMark, ::getpid());
    const int file = ::open(fresh.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644);
    // The content must be on the disk before the rename, or a power cut could leave the new name
    // with missing content.
    bool good = file >= 0 && writeAll(file, text) && ::fsync(file) == 0;
    int reason = errno;
    // Some file systems report a failed write only on closing. An earlier failure keeps its own
    // reason.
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

bool appendLines(const fs::path& path, std::string_view lines, std::string* error, Flush flush)
{
    std::error_code ignored;
    fs::create_directories(fs::absolute(path).parent_path(), ignored);
    const int file = ::open(path.c_str(), O_RDWR | O_CREAT | O_APPEND | O_CLOEXEC, 0644);
    if (file < 0) return fail(path, errno, error);
    // Serves twice: to find the last byte, and as the length to go back to if writing fails.
    const off_t end = ::lseek(file, 0, SEEK_END);
    char last = '\n'; // a crash may have left half a line
    // An empty file or one that ends in a line break needs nothing. After "a\nb" a line break goes
    // in first, so that the new lines don't join the "b".
    const bool isApart = end <= 0 || ::pread(file, &last, 1, end - 1) != 1 || last == '\n';
    const bool good =
        (isApart || writeAll(file, "\n")) && writeAll(file, lines) && (flush == Flush::Later || ::fsync(file) == 0);
    const int reason = errno;
    // Takes away the added line break along with whatever part of the lines was written.
    if (!good && ::ftruncate(file, end) != 0) ignored = {}; // then a part stays: nothing better can be done
    ::close(file);
    return good || fail(path, reason, error);
}

static int openToLock(const fs::path& path) { return ::open(path.c_str(), O_RDONLY | O_CLOEXEC); }

FileLock::FileLock(const fs::path& path, For whom) : handle(openToLock(path))
{
    if (handle >= 0) ::flock(handle, whom == For::One ? LOCK_EX : LOCK_SH);
}
FileLock::~FileLock()
{
    // Closing gives up the lock. The system closes the handle when the program dies, so no lock
    // outlives it.
    if (handle >= 0) ::close(handle);
}
bool FileLock::isHeld(const fs::path& path)
{
    // Opened anew, because flock locks belong to the opening, not to the process: that is how a
    // FileLock of this same program is noticed too.
    const int handle = openToLock(path);
    if (handle < 0) return false;
    // Asks for the exclusive lock, which a shared one also refuses. Errors other than EWOULDBLOCK
    // count as free.
    const bool isFree = ::flock(handle, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK;
    ::close(handle);
    return !isFree;
}

} // namespace engine
