// The sounds of the assets, by name.
#pragma once
#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

struct AudioClip {
    std::string name;
    float length = 0; // seconds
    float volume = 1; // the authored source volume
    bool isMusic = false;

    std::filesystem::path file() const;

    // By file name without folder and ending; none, and a line in the log the first time, if there is no such sound.
    static const AudioClip* find(std::string_view name);
    static std::vector<const AudioClip*> all();                         // in the order of the list
    static std::vector<const AudioClip*> series(std::string_view stem); // "merge-01", "merge-02" ...
};

} // namespace engine
