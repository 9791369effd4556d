/*
 * Maps an atlas file and parses its text header into a sprite table, leaving the pixels in the
 * mapping for the caller to upload. Opening, mapping and checking all happen in the constructor,
 * so later calls can rely on the size and the pixel offset. Copies share one mapping.
 */
#include "engine/draw/Atlas.hpp"
#include "engine/system/Files.hpp"
#include <cerrno>
#include <cstring>
#include <fcntl.h>
#include <fmt/format.h>
#include <locale>
#include <sstream>
#include <stdexcept>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>

namespace engine {

namespace {

void require(bool fact)
{
    if (!fact) throw std::runtime_error("damaged");
}

} // namespace

Atlas::Atlas(std::string_view name, int density) : Atlas(assetPath(fmt::format("art/{}@{}.atlas", name, density))) {}

// The file is mapped, not read: its pixels go from the disk cache straight to the graphics card.
Atlas::Atlas(const std::filesystem::path& path)
{
    const int handle = ::open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (handle < 0) throw std::runtime_error(fmt::format("Can't open {}: {}", path.string(), std::strerror(errno)));
    struct stat about {};
    ::fstat(handle, &about);
    const std::size_t size = std::size_t(about.st_size);
    void* mapped = ::mmap(nullptr, size, PROT_READ, MAP_PRIVATE, handle, 0);
    ::close(handle);

    try {
        require(mapped != MAP_FAILED); // empty, or a folder
        // The mapping outlasts the closed handle; the last copy of the pointer unmaps it.
        file = {static_cast<const std::uint8_t*>(mapped), [=](const std::uint8_t*) { ::munmap(mapped, size); }};
        read({static_cast<const char*>(mapped), size});
    } catch (const std::exception&) {
        throw std::runtime_error(fmt::format("The atlas {} is damaged", path.string()));
    }
}

void Atlas::releaseRows(int count) const
{
    // Counted from the start of the mapping, header included, because madvise wants a page-aligned
    // address.
    const std::size_t size = start + std::size_t(count) * std::size_t(columns) * 4;
    ::madvise(const_cast<std::uint8_t*>(file.get()), size, MADV_DONTNEED); // they can still be read from the disk
}

// First "atlas-1 width height sprites start-of-pixels", then a line for each sprite.
void Atlas::read(std::string_view text)
{
    const std::string_view head = text.substr(0, text.find('\n'));
    std::istringstream words{std::string(head)};
    words.imbue(std::locale::classic());
    std::string kind;
    std::size_t count = 0;
    words >> kind >> columns >> rows >> count >> start;
    // Without a line break the head is the whole text, and no start can pass both bounds.
    require(words && kind == "atlas-1" && columns > 0 && rows > 0 && start > head.size() && start < text.size());
    require(text.size() - start == std::size_t(columns) * std::size_t(rows) * 4);

    words.str(std::string(text.substr(head.size(), start - head.size())));
    // Reading the last number can hit the end of the head, and the flag left by that would stop
    // the loop below at once.
    words.clear();
    AtlasSprite sprite;
    while (words >> sprite.name >> sprite.x >> sprite.y >> sprite.width >> sprite.height >> sprite.unitWidth >>
           sprite.unitHeight >> sprite.left >> sprite.top >> sprite.right >> sprite.bottom >> sprite.tint) {
        // Subtracting from columns avoids the overflow that x + width could have.
        require(sprite.x >= 0 && sprite.width > 0 && sprite.width <= columns - sprite.x);
        require(sprite.y >= 0 && sprite.height > 0 && sprite.height <= rows - sprite.y);
        table.push_back(sprite);
    }
    // A line that doesn't parse ends the loop early; the count exposes that.
    require(table.size() == count);
}

} // namespace engine
