/*
 * Keeps one table of named pictures, filled from the atlases when it is first asked for, and later
 * by pictures made from pixels. Atlases are listed first, then their places are read in that
 * order, and last come the short names, which only fill gaps. The pictures lie in a deque and the
 * sorted name list points into it, so a sprite pointer once handed out stays good while the table
 * grows or the density changes.
 */
#include "engine/draw/Pictures.hpp"
#include "engine/base/Log.hpp"
#include "engine/system/Files.hpp"
#include <algorithm>
#include <set>

namespace engine {

Pictures& Pictures::all()
{
    // Made on first use and never destroyed, so sprites stay valid even while other statics are
    // torn down at exit.
    static Pictures& pictures = *new Pictures;
    return pictures;
}

// The common atlas comes first, then the titles' own in the order of their names.
Pictures::Pictures()
{
    atlases.push_back("common");
    std::error_code error;
    for (const auto& file : std::filesystem::directory_iterator(assetPath("art"), error)) {
        const std::string name = file.path().stem().string();
        if (file.path().extension() == ".atlas" && name.ends_with("@2") && name != "common@2")
            atlases.push_back(name.substr(0, name.size() - 2));
    }
    // Folders are read in no fixed order. Sorting makes the atlas numbers, and who wins a name
    // that occurs twice, the same everywhere.
    std::sort(atlases.begin() + 1, atlases.end());
    for (std::size_t i = 0; i < atlases.size(); i++) readPlaces(int(i), density);
    // A picture "kit/button" is also found as "button", unless that name is taken already; so the
    // order of the folders matters.
    for (std::string_view folder : {"kit/", "samples/", "emblems/"})
        for (Picture& picture : pictures)
            if (picture.name.starts_with(folder))
                addName(std::string_view(picture.name).substr(folder.size()), picture);
}

Atlas Pictures::open(int source, int density) const { return Atlas(atlases[std::size_t(source)], density); }

void Pictures::readPlaces(int source, int density)
{
    try {
        const Atlas atlas = open(source, density);
        const Vec2 whole(atlas.width(), atlas.height());
        for (const AtlasSprite& sprite : atlas.sprites()) {
            const Picture* known = find(sprite.name);
            if (known && known->source != source) continue; // the first atlas has it too
            // Known pictures are changed in place, since others hold pointers to them.
            Picture& picture = known ? const_cast<Picture&>(*known) : add(sprite.name);
            picture.source = source;
            picture.x = sprite.x, picture.y = sprite.y, picture.width = sprite.width, picture.height = sprite.height;
            picture.size = {sprite.unitWidth, sprite.unitHeight};
            // Pixels a unit: 200 pixels for 100 units give 2.
            picture.detail = float(sprite.width) / sprite.unitWidth;
            picture.left = sprite.left, picture.top = sprite.top;
            picture.right = sprite.right, picture.bottom = sprite.bottom;
            picture.uvMin = Vec2(sprite.x, sprite.y) / whole;
            picture.uvMax = picture.uvMin + Vec2(sprite.width, sprite.height) / whole;
        }
    } catch (const std::exception& error) {
        Log::error("{}", error.what());
    }
}

void Pictures::setDensity(int wanted)
{
    if (density == wanted) return;
    density = wanted;
    for (std::size_t i = 0; i < atlases.size(); i++) readPlaces(int(i), density);
}

const Picture* Pictures::find(std::string_view name) const
{
    // The search stops at the first name not less than the wanted one, which may be a different
    // name or the end.
    const auto found = std::lower_bound(names.begin(), names.end(), name,
                                        [](const auto& entry, std::string_view word) { return entry.first < word; });
    return found != names.end() && found->first == name ? found->second : nullptr;
}

Picture& Pictures::add(std::string name)
{
    // A deque doesn't move its elements when it grows, so the pointers and the views of their
    // names in the list hold.
    Picture& picture = pictures.emplace_back();
    picture.name = std::move(name);
    addName(picture.name, picture);
    return picture;
}

void Pictures::addName(std::string_view name, Picture& picture)
{
    const auto place = std::lower_bound(names.begin(), names.end(), name,
                                        [](const auto& entry, std::string_view word) { return entry.first < word; });
    if (place == names.end() || place->first != name) names.insert(place, {name, &picture});
}

const Sprite* Sprite::find(std::string_view name)
{
    if (const Picture* found = Pictures::all().find(name)) return found;
    static std::set<std::string, std::less<>> missed;
    if (!missed.contains(name)) {
        missed.emplace(name);
        Log::warning("There is no picture '{}'", name);
    }
    return nullptr;
}

std::vector<const Sprite*> Sprite::series(std::string_view stem)
{
    std::vector<const Sprite*> found;
    // Counts from 1 and stops at the first gap. It asks the table directly, as Sprite::find would
    // log the end of each series as a missing picture.
    while (const Sprite* next = Pictures::all().find(fmt::format("{}-{}", stem, found.size() + 1)))
        found.push_back(next);
    return found;
}

const Sprite* Sprite::make(std::string name, int width, int height, const unsigned char* pixels)
{
    if (width <= 0 || height <= 0) return nullptr;
    std::vector<std::uint8_t> own(pixels, pixels + std::size_t(width) * std::size_t(height) * 4);
    // For each colour byte, i | 3 is the alpha of the same pixel: bytes 4 to 6 use byte 7. A
    // colour of 200 with alpha 128 becomes 100.
    for (std::size_t i = 0; i < own.size(); i++)
        if (i % 4 != 3) own[i] = std::uint8_t(own[i] * own[i | 3] / 255);
    const Picture* known = Pictures::all().find(name);
    // Equal width and equally many pixels mean equal height too. Atlas pictures have no pixels
    // here, so they don't match.
    if (known && known->width == width && known->pixels == own) return known;

    Picture& picture = Pictures::all().add(std::move(name));
    picture.source = -1;
    picture.width = width, picture.height = height;
    picture.size = {width, height};
    picture.detail = 1;
    picture.pixels = std::move(own);
    return &picture;
}

} // namespace engine
