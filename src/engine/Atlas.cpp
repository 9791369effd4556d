/*
 * Opens a packed picture file by mapping it into memory and checks its table before anyone sees
 * it. The table is copied into a sorted list of sprites, while the pixels stay in the mapping and
 * are reached through a pointer. releasePixels ends the mapping, after which the size and the
 * sprites can still be asked for. An atlas owns its mapping alone and can be moved.
 */
#include "engine/Atlas.hpp"

#include "engine/Files.hpp"

#include <algorithm>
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
#include <utility>

namespace engine {

Atlas::Atlas(std::string_view name, int density) : Atlas(assetPath(fmt::format("art/{}@{}.atlas", name, density))) {}

// The file is mapped, not read: its pixels go from the disk cache straight to the graphics card.
Atlas::Atlas(const std::filesystem::path& path)
{
    const int file = ::open(path.c_str(), O_RDONLY | O_CLOEXEC);
    struct stat about {};
    // An empty file can't be mapped. It leaves _file null, which isn't MAP_FAILED, so readTable
    // finds no head and the file is reported as damaged.
    if (file >= 0 && ::fstat(file, &about) == 0 && about.st_size > 0) {
        _size = std::size_t(about.st_size);
        _file = ::mmap(nullptr, _size, PROT_READ, MAP_PRIVATE, file, 0);
    }
    // Saved before close, which may overwrite errno. The mapping itself outlasts the descriptor.
    const int error = errno;
    if (file >= 0) ::close(file);
    if (file < 0 || _file == MAP_FAILED)
        throw std::runtime_error(fmt::format("Can't open the atlas {}: {}", path.string(), std::strerror(error)));

    try {
        readTable({static_cast<const char*>(_file), _size});
    } catch (const std::exception&) {
        // The destructor doesn't run for a constructor that throws, so the mapping has to be
        // released here.
        releasePixels();
        throw std::runtime_error(fmt::format("The atlas {} is damaged", path.string()));
    }
}

// First "atlas-1 width height sprites start-of-pixels", then a line for each sprite.
void Atlas::readTable(std::string_view file)
{
    const auto require = [](bool fact) {
        if (!fact) throw std::runtime_error("damaged");
    };
    std::string_view head = file.substr(0, file.find('\n'));
    std::istringstream text{std::string(head)};
    text.imbue(std::locale::classic());
    std::string kind;
    std::size_t count = 0, start = 0;
    text >> kind >> _width >> _height >> count >> start;
    // start has to lie inside the file, or the subtraction in the next check would wrap around.
    require(text && kind == "atlas-1" && _width > 0 && _height > 0 && start < file.size());
    // The pixels fill the rest of the file exactly: 64 x 32 pixels need 8192 bytes after start.
    require(file.size() - start == std::size_t(_width) * std::size_t(_height) * 4);

    text.str(std::string(file.substr(head.size(), start - head.size())));
    // Reading the last number of the head reached the end of the text; without clear that state
    // would stop the loop at once.
    text.clear();
    AtlasSprite sprite;
    while (text >> sprite.name >> sprite.x >> sprite.y >> sprite.width >> sprite.height >> sprite.unitWidth >>
           sprite.unitHeight >> sprite.left >> sprite.top >> sprite.right >> sprite.bottom >> sprite.tint) {
        // Subtracting from the atlas width avoids the overflow that x + width could cause with
        // large numbers.
        require(sprite.x >= 0 && sprite.width > 0 && sprite.width <= _width - sprite.x);
        require(sprite.y >= 0 && sprite.height > 0 && sprite.height <= _height - sprite.y);
        _sprites.push_back(sprite);
    }
    // The loop also ends at a line it can't read, and the count then comes out short.
    require(_sprites.size() == count);
    // find searches by halves and depends on this order.
    std::sort(_sprites.begin(), _sprites.end(), [](auto& a, auto& b) { return a.name < b.name; });
    _pixels = reinterpret_cast<const std::uint8_t*>(file.data()) + start;
}

// Emptying the other's _file leaves a single owner, so the memory is unmapped once.
Atlas::Atlas(Atlas&& other) noexcept
    : _file(std::exchange(other._file, nullptr)),
      _size(other._size),
      _pixels(std::exchange(other._pixels, nullptr)),
      _width(other._width),
      _height(other._height),
      _sprites(std::move(other._sprites))
{
}

Atlas& Atlas::operator=(Atlas&& other) noexcept
{
    // The old mapping goes to the other atlas and is released along with it.
    std::swap(_file, other._file);
    std::swap(_size, other._size);
    std::swap(_pixels, other._pixels);
    std::swap(_width, other._width);
    std::swap(_height, other._height);
    std::swap(_sprites, other._sprites);
    return *this;
}

Atlas::~Atlas() { releasePixels(); }

void Atlas::releasePixels()
{
    // Both pointers are cleared afterwards, so a second call, such as the destructor's, does
    // nothing.
    if (_file) ::munmap(_file, _size);
    _file = nullptr;
    _pixels = nullptr;
}

const AtlasSprite* Atlas::find(std::string_view name) const
{
    const auto found =
        std::lower_bound(_sprites.begin(), _sprites.end(), name,
                         [](const AtlasSprite& sprite, std::string_view word) { return sprite.name < word; });
    // lower_bound gives the first name that isn't smaller, which may be another one: a search for
    // "b" among "a" and "c" stops at "c".
    return found != _sprites.end() && found->name == name ? &*found : nullptr;
}

} // namespace engine
