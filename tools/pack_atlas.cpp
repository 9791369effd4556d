// Draws pictures into one atlas, ready to be handed to the graphics card.
//   pack_atlas OUTPUT ART_FOLDER DENSITY NAME...
// NAME is "kit/box": its picture is ART_FOLDER/kit/box.svg, its row stands in ART_FOLDER/kit/index.tsv. DENSITY is the
// number of pixels to a unit.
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
#include <librsvg/rsvg.h>
#include <map>
#include <memory>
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

Picture drawPicture(const std::string& name, const std::filesystem::path& file, const Row& row, int density)
{
    // Light, smoke and backgrounds are soft; sharper ones would only take memory.
    for (const char* soft : {"/fx-", "/ground", "/sky"})
        if (name.find(soft) != std::string::npos) density = 2;

    GError* problem = nullptr;
    const std::unique_ptr<RsvgHandle, void (*)(void*)> svg(rsvg_handle_new_from_file(file.c_str(), &problem),
                                                           g_object_unref);
    if (!svg) throw std::runtime_error(fmt::format("{}: {}", file.string(), problem->message));
    double width = 0, height = 0;
    rsvg_handle_get_intrinsic_size_in_pixels(svg.get(), &width, &height);
    if (width <= 0 || width / row.width != height / row.height)
        throw std::runtime_error(fmt::format("{}: its {} x {} units don't fit the index, which says {} x {}",
                                             file.string(), width, height, row.width, row.height));

    const RsvgRectangle all{0, 0, width * density, height * density};
    Picture picture{name, row, int(all.width), int(all.height), {}};
    picture.pixels.resize(std::size_t(picture.width) * picture.height * 4);
    cairo_surface_t* surface = cairo_image_surface_create_for_data(picture.pixels.data(), CAIRO_FORMAT_ARGB32,
                                                                   picture.width, picture.height, picture.width * 4);
    cairo_t* canvas = cairo_create(surface);
    const bool isDrawn = rsvg_handle_render_document(svg.get(), canvas, &all, &problem);
    cairo_destroy(canvas);
    cairo_surface_destroy(surface);
    if (!isDrawn) throw std::runtime_error(fmt::format("{}: {}", file.string(), problem->message));
    for (std::size_t i = 0; i < picture.pixels.size(); i += 4) std::swap(picture.pixels[i], picture.pixels[i + 2]);
    return picture;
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

void pack(const std::string& output, const std::filesystem::path& art, int density,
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
        pictures.push_back(drawPicture(name, art / (name + ".svg"), rows.at(name), density));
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
    if (count < 5) throw std::runtime_error("usage: pack_atlas OUTPUT ART_FOLDER DENSITY NAME...");
    pack(words[1], words[2], std::stoi(words[3]), {words + 4, words + count});
} catch (const std::exception& problem) {
    fmt::print(stderr, "pack_atlas: {}\n", problem.what());
    return 1;
}
