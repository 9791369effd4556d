// Where the program finds its assets and keeps its data, and how it saves without losing anything.
#pragma once
#include <filesystem>
#include <string>
#include <string_view>

namespace engine {

// Where a file of the assets lies: assetPath("content/titles.json"). The folder is the one that VARNEL_ASSETS names,
// else `assets` beside the program, else the one that the build made. Doesn't look whether the file is there.
std::filesystem::path assetPath(const std::filesystem::path& name);

// The folder for all that the program keeps for this user: $XDG_DATA_HOME/varnel or ~/.local/share/varnel, unless
// setDataFolder names another. It may not exist yet; writeAtomically makes it. For a user without a home folder it is a
// place where nothing can be written, which the log tells once.
std::filesystem::path dataFolder();
void setDataFolder(const std::filesystem::path& folder);

// The whole content. Throws engine::Error, which names file and reason, if it can't be read.
std::string readFile(const std::filesystem::path& path);

// Writes a whole file so that after a crash, a power cut or on a full disk either the new text or the old file is
// there, never a part. Makes missing folders. On failure returns false, says why in `error` and leaves the old file.
bool writeAtomically(const std::filesystem::path& path, std::string_view text, std::string* error = nullptr);

// Adds whole lines to the end of a file, or nothing; the rest as above. A power cut may take the last lines away again,
// unless they are to be on the disk at once, which takes its time.
enum class Flush { Later, AtOnce };
bool appendLines(const std::filesystem::path& path, std::string_view lines, std::string* error = nullptr,
                 Flush flush = Flush::Later);

// Holds a file or folder as long as it lives, and at most until the program ends. Only others who lock it notice.
class FileLock {
public:
    enum class For { One, Many };                                              // many programs can hold it together
    explicit FileLock(const std::filesystem::path& path, For whom = For::One); // waits for its turn
    ~FileLock();
    FileLock(const FileLock&) = delete;
    static bool isHeld(const std::filesystem::path& path); // by any program, this one too

private:
    int handle; // below 0 if there is no such file: then nobody has to wait
};

} // namespace engine
