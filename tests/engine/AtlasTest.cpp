/*
 * Checks the picture atlases and the code that opens them. The first tests open real atlases and
 * look at sizes, borders, spacing and pixels; the last writes damaged copies to a temporary file
 * and expects each to be refused with the file's name.
 */
#include "engine/draw/Atlas.hpp"
#include "engine/system/Files.hpp"
#include <fstream>
#include <gmock/gmock.h>

using engine::Atlas;
using engine::AtlasSprite;

namespace {

// Throws instead of returning null, so callers can use the result directly. The pointer leads into
// the atlas and is valid only as long as that lives.
const AtlasSprite* find(const Atlas& atlas, std::string_view name)
{
    for (const AtlasSprite& sprite : atlas.sprites())
        if (sprite.name == name) return &sprite;
    throw std::runtime_error("no sprite " + std::string(name));
}

// Rows follow one another without gaps, four bytes to a pixel. The numbers are widened before they
// are multiplied.
const std::uint8_t* pixelAt(const Atlas& atlas, int x, int y)
{
    return atlas.pixels() + (std::size_t(y) * std::size_t(atlas.width()) + std::size_t(x)) * 4;
}

} // namespace

TEST(Atlas, KnowsEachPieceBySizeBordersAndTint)
{
    for (int density : {2, 4}) {
        const Atlas atlas("common", density);
        const AtlasSprite* button = find(atlas, "kit/button-primary");
        EXPECT_EQ(button->width, 72 * density);
        EXPECT_EQ(button->height, 60 * density);
        EXPECT_EQ(button->unitWidth, 72);
        EXPECT_EQ(button->unitHeight, 60);
        // The borders are in units, not pixels, so they are the same at both densities.
        EXPECT_THAT((std::vector{button->left, button->top, button->right, button->bottom}),
                    testing::ElementsAre(28, 24, 28, 30));
        EXPECT_FALSE(button->tint);
        EXPECT_TRUE(find(atlas, "kit/icon-pause")->tint);
    }
    // The temporary atlas lives until the end of the statement, just long enough to read the
    // width.
    EXPECT_EQ(find(Atlas("halvek", 2), "emblems/halvek")->unitWidth, 128);
}

TEST(Atlas, PicturesAreApartAndBlendWithoutSeams)
{
    const Atlas atlas("common", 2);
    for (const AtlasSprite& sprite : atlas.sprites())
        for (const AtlasSprite& other : atlas.sprites())
            if (&other != &sprite) {
                // A gap of 4 pixels along one axis is enough, which leaves 2 for each neighbour.
                const bool apart = sprite.x + sprite.width + 4 <= other.x || other.x + other.width + 4 <= sprite.x ||
                                   sprite.y + sprite.height + 4 <= other.y || other.y + other.height + 4 <= sprite.y;
                EXPECT_TRUE(apart) << sprite.name << " and " << other.name;
            }

    for (int y = 0; y < atlas.height(); ++y)
        for (int x = 0; x < atlas.width(); ++x) {
            const std::uint8_t* pixel = pixelAt(atlas, x, y);
            // A colour multiplied by its alpha can't exceed it. The assertion ends the test at the
            // first wrong pixel instead of reporting thousands.
            ASSERT_LE(std::max({pixel[0], pixel[1], pixel[2]}), pixel[3])
                << "not multiplied by alpha at " << x << "," << y;
        }

    const AtlasSprite* white = find(atlas, "white");
    // Starts 2 pixels outside the picture: its edge is repeated there, so that smoothing at the
    // border blends white with white.
    for (int y = white->y - 2; y < white->y + white->height + 2; ++y)
        for (int x = white->x - 2; x < white->x + white->width + 2; ++x)
            EXPECT_THAT(std::vector<int>(pixelAt(atlas, x, y), pixelAt(atlas, x, y) + 4), testing::Each(255));
}

TEST(Atlas, NamesAMissingOrDamagedFile)
{
    const std::string whole = engine::readFile(engine::assetPath("art/halvek@2.atlas"));
    std::string outside = whole;
    // Both texts have nine characters, so only the width changes and the rest of the file stays in
    // place.
    outside.replace(outside.find(" 256 256 "), 9, " 956 256 "); // wider than the atlas

    // The process number keeps test runs at the same time from sharing a file.
    const std::filesystem::path file =
        std::filesystem::path(testing::TempDir()) / ("broken-" + std::to_string(getpid()) + ".atlas");
    const auto messageFor = [&](const std::string& text) -> std::string {
        std::ofstream(file, std::ios::binary) << text;
        try {
            Atlas{file};
        } catch (const std::runtime_error& error) {
            return error.what();
        }
        return "opened";
    };
    // Shows that the unchanged copy opens, so the failures below come from the damage alone.
    EXPECT_EQ(messageFor(whole), "opened");
    // In turn: empty, cut off early, one byte short, a picture beyond the edge, a header that
    // claims about ten billion pixels, and text that is no atlas.
    for (const std::string& text : {std::string(), whole.substr(0, 40), whole.substr(0, whole.size() - 1), outside,
                                    "atlas-1 99999 99999 1 64\n" + whole, std::string(5000, 'x')})
        EXPECT_EQ(messageFor(text), "The atlas " + file.string() + " is damaged");

    std::filesystem::remove(file);
    // For a missing file only the path in the message is fixed, not the wording.
    EXPECT_THAT([&] { Atlas{file}; }, testing::ThrowsMessage<std::runtime_error>(testing::HasSubstr(file.string())));
}
