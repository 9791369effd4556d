/*
 * Reads the list of sounds at its first use and answers questions by name from it. The list
 * doesn't change afterwards, so the pointers handed out stay good until the program's statics are
 * destroyed. Lookups walk the list from the front, and a miss is logged and answered with nothing.
 */
#include "engine/sound/AudioClip.hpp"
#include "engine/base/Log.hpp"
#include "engine/system/Files.hpp"
#include <cstdlib>
#include <deque>
#include <fstream>
#include <set>
#include <sstream>

namespace engine {

namespace {

// name, kind ("effect", "series of 5", "loop", "music"), length, role and volume, parted by tabs
std::deque<AudioClip> readClips()
{
    std::deque<AudioClip> clips;
    const auto path = assetPath("sound/index.tsv");
    std::ifstream file(path);
    std::string line;
    std::getline(file, line); // the headings
    while (std::getline(file, line)) {
        std::istringstream cells(line);
        std::string name, kind, length, role, volume;
        for (auto* cell : {&name, &kind, &length, &role, &volume}) std::getline(cells, *cell, '\t');
        const AudioClip clip{name, std::strtof(length.c_str(), nullptr), std::strtof(volume.c_str(), nullptr),
                             kind == "music"};
        int count = 0;
        // A row "merge" of kind "series of 3" becomes merge-01 to merge-03, all with the row's
        // length and volume. Other kinds leave count at 0 and add the one clip.
        if (std::sscanf(kind.c_str(), "series of %d", &count) != 1) clips.push_back(clip);
        for (int i = 1; i <= count; i++) {
            clips.push_back(clip);
            clips.back().name += fmt::format("-{:02}", i);
        }
    }
    if (clips.empty()) Log::error("no sounds: {} is missing or empty", path.string());
    return clips;
}
const std::deque<AudioClip>& clips()
{
    static const std::deque<AudioClip> all = readClips();
    return all;
}

} // namespace

std::filesystem::path AudioClip::file() const
{
    // Loops lie with the effects; only the kind "music" goes to the other folder.
    return assetPath(std::filesystem::path("sound") / (isMusic ? "music" : "effects") / (name + ".ogg"));
}

const AudioClip* AudioClip::find(std::string_view name)
{
    for (const AudioClip& clip : clips())
        if (clip.name == name) return &clip;
    static std::set<std::string, std::less<>> missed;
    if (missed.emplace(name).second) Log::warning("there is no sound '{}'", name);
    return nullptr;
}

std::vector<const AudioClip*> AudioClip::all()
{
    std::vector<const AudioClip*> every;
    for (const AudioClip& clip : clips()) every.push_back(&clip);
    return every;
}

std::vector<const AudioClip*> AudioClip::series(std::string_view stem)
{
    std::vector<const AudioClip*> found;
    // One pass is enough because readClips() adds a series in rising order. A gap ends it: of 01,
    // 02 and 04 only the first two are found.
    for (const AudioClip& clip : clips())
        if (clip.name == fmt::format("{}-{:02}", stem, found.size() + 1)) found.push_back(&clip);
    if (found.empty()) Log::warning("there is no series of sounds '{}'", stem);
    return found;
}

} // namespace engine
