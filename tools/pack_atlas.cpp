// Packs pictures into one atlas, ready to be handed to the graphics card.
//   pack_atlas OUTPUT ART_FOLDER PICTURE_FOLDER NAME...
// NAME is "kit/box": its picture is PICTURE_FOLDER/kit/box.png, its row stands in ART_FOLDER/kit/index.tsv.
// "white", an opaque square for filled areas of any size, lies in every atlas.
//
// An atlas starts with a table in plain text (`head -5 FILE` shows it), see src/engine/draw/Atlas.cpp for the reader.
// After it come the pixels, with their colours already multiplied by alpha: only so do they blend and scale without
// dark or bright seams.
#include <algorithm>
#include <cmath>
#include <cstdint>
#include <cstdio>
#include <filesystem>
#include <fmt/format.h>
#include <fstream>
#include <map>
#include <png.h>
#include <sstream>
#include <stb/stb_rect_pack.h>
#include <stdexcept>
#include <vector>

namespace {

constexpr int padding = 2;   // on each side, filled with the picture's own edge
constexpr int grid = 4;      // places are multiples of it, so that the picture can be halved cleanly
constexpr int tableEnd = 64; // pixels begin at a multiple of it
constexpr int whiteSide = 4;

struct Row {
    float width, height;
    std::string borders, tint;
};

struct Picture {
    std::string name;
    Row row;
    int width, height;
    std::vector<std::uint8_t> pixels;
    int x = 0, y = 0;

    int cellWidth() const { return (width + 2 * padding + grid - 1) / grid * grid; }
    int cellHeight() const { return (height + 2 * padding + grid - 1) / grid * grid; }
};

using Rows = std::map<std::string, Row>;

void readIndex(const std::filesystem::path& path, Rows& rows)
{
    std::ifstream file(path);
    if (!file) throw std::runtime_error(fmt::format("{}: can't be read", path.string()));
    std::string line;
    std::getline(file, line);
    while (std::getline(file, line)) {
        std::istringstream fields(line);
        std::string name, width, height, borders, tint;
        for (std::string* field : {&name, &width, &height, &borders, &tint}) std::getline(fields, *field, '\t');
        rows[std::filesystem::path(name).replace_extension()] = {std::stof(width), std::stof(height),
                                                                 borders == "-" ? "0 0 0 0" : borders, tint};
    }
}

Picture readPicture(const std::string& name, const std::filesystem::path& file, const Row& row)
{
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    png_image_begin_read_from_file(&image, file.c_str());
    image.format = PNG_FORMAT_RGBA;
    std::vector<std::uint8_t> pixels(PNG_IMAGE_SIZE(image));
    if (!png_image_finish_read(&image, nullptr, pixels.data(), 0, nullptr))
        throw std::runtime_error(fmt::format("{}: {}", file.string(), image.message));

    const int width = int(image.width), height = int(image.height);
    if (float(width) / row.width != float(height) / row.height)
        throw std::runtime_error(fmt::format("{}: {} x {} pixels don't fit the index, which says {} x {} units",
                                             file.string(), width, height, row.width, row.height));
    for (std::size_t i = 0; i < pixels.size(); i += 4)
        for (std::size_t channel = i; channel < i + 3; ++channel)
            pixels[channel] = std::uint8_t((pixels[channel] * pixels[i + 3] + 127) / 255);
    return {name, row, width, height, std::move(pixels)};
}

// Returns the height used.
int place(std::vector<Picture>& pictures, int width)
{
    constexpr int endless = 1 << 20;
    std::vector<stbrp_rect> places;
    for (const Picture& picture : pictures)
        places.push_back({int(places.size()), picture.cellWidth() / grid, picture.cellHeight() / grid, 0, 0, 0});
    std::vector<stbrp_node> nodes(std::size_t(width / grid));
    stbrp_context context;
    stbrp_init_target(&context, width / grid, endless, nodes.data(), int(nodes.size()));
    stbrp_pack_rects(&context, places.data(), int(places.size()));
    int height = 0;
    for (const stbrp_rect& at : places) {
        Picture& picture = pictures[std::size_t(at.id)];
        picture.x = at.x * grid + padding;
        picture.y = at.y * grid + padding;
        height = std::max(height, (at.y + at.h) * grid);
    }
    return height;
}

void draw(const Picture& picture, std::vector<std::uint8_t>& sheet, int sheetWidth)
{
    for (int y = -padding; y < picture.height + padding; ++y)
        for (int x = -padding; x < picture.width + padding; ++x) {
            const int fromX = std::clamp(x, 0, picture.width - 1), fromY = std::clamp(y, 0, picture.height - 1);
            std::copy_n(&picture.pixels[std::size_t(fromY * picture.width + fromX) * 4], 4,
                        &sheet[std::size_t((picture.y + y) * sheetWidth + picture.x + x) * 4]);
        }
}

void pack(const std::string& output, const std::filesystem::path& art, const std::filesystem::path& folder,
          const std::vector<std::string>& names)
{
    Rows rows;
    for (const std::string& name : names)
        if (!rows.contains(name)) readIndex(art / std::filesystem::path(name).parent_path() / "index.tsv", rows);
    std::vector<Picture> pictures{{"white",
                                   {1, 1, "0 0 0 0", "tint"},
                                   whiteSide,
                                   whiteSide,
                                   std::vector<std::uint8_t>(whiteSide * whiteSide * 4, 255)}};
    int area = 0, width = 0;
    for (const std::string& name : names) {
        if (!rows.contains(name))
            throw std::runtime_error(fmt::format("{}: its folder's index.tsv has no row for it", name));
        pictures.push_back(readPicture(name, folder / (name + ".png"), rows.at(name)));
        area += pictures.back().cellWidth() * pictures.back().cellHeight();
        width = std::max(width, pictures.back().cellWidth());
    }
    // About square; of the widths near it the one that leaves least empty.
    width = std::max(width, int(std::sqrt(area)) / grid * grid);
    int least = width * place(pictures, width);
    for (int tried = width, last = width * 5 / 4; tried < last; tried += 4 * grid)
        if (const int size = tried * place(pictures, tried); size < least) {
            least = size;
            width = tried;
        }
    const int height = place(pictures, width);

    std::vector<std::uint8_t> sheet(std::size_t(width) * height * 4);
    std::string table;
    for (const Picture& picture : pictures) {
        draw(picture, sheet, width);
        table += fmt::format("{} {} {} {} {} {} {} {} {}\n", picture.name, picture.x, picture.y, picture.width,
                             picture.height, picture.row.width, picture.row.height, picture.row.borders,
                             picture.row.tint == "tint" ? 1 : 0);
    }
    const auto head = [&](std::size_t start) {
        return fmt::format("atlas-1 {} {} {} {:7}\n", width, height, pictures.size(), start);
    };
    const std::size_t start = (head(0).size() + table.size() + tableEnd - 1) / tableEnd * tableEnd;
    table = head(start) + table;
    table.resize(start, '\n');

    std::ofstream file(output, std::ios::binary);
    file << table;
    file.write(reinterpret_cast<const char*>(sheet.data()), std::streamsize(sheet.size()));
    file.close();
    if (!file) throw std::runtime_error(fmt::format("{}: can't be written", output));
}

} // namespace

int main(int count, char** words)
try {
    if (count < 5) throw std::runtime_error("usage: pack_atlas OUTPUT INDEX PICTURE_FOLDER NAME...");
    pack(words[1], words[2], words[3], {words + 4, words + count});
} catch (const std::exception& problem) {
    fmt::print(stderr, "pack_atlas: {}\n", problem.what());
    return 1;
}
