/*
 * Feeds encoded pictures from memory to Sprite::decode() and checks size and pixels of what comes
 * back, for a PNG with alpha and a JPEG. Files that are damaged or no pictures at all must give
 * null. The pictures are written as hex text, which fromHex() turns into bytes before the tests
 * run.
 */
#include "engine/draw/Pictures.hpp"
#include <fstream>
#include <gtest/gtest.h>

using namespace engine;

namespace {

std::string fromHex(std::string_view hex)
{
    // Two digits make a byte, so "ff" becomes 255; a single digit left at the end is ignored.
    std::string bytes;
    for (std::size_t i = 0; i + 1 < hex.size(); i += 2)
        bytes += char(std::stoi(std::string(hex.substr(i, 2)), nullptr, 16));
    return bytes;
}

// 2 x 1 pixels: red, and green at half alpha.
const std::string png = fromHex(
    "89504e470d0a1a0a0000000d4948445200000002000000010806000000f4227f8a0000000467414d410000b18f0bfc61050000002063"
    "48524d00007a26000080840000fa00000080e8000075300000ea6000003a98000017709cba513c00000006624b474400ff00ff00ffa0"
    "bda7930000000774494d4507ea0c19023830a1283f690000001063614e760000000100000001000000000000000099dbea6a00000011"
    "4944415408d763f8cfc0f09fe13f4303001079037e31d1eeb90000002574455874646174653a63726561746500323032362d31322d32"
    "355430323a35363a34382b30303a30306a6b65c70000002574455874646174653a6d6f6469667900323032362d31322d32355430323a"
    "35363a34382b30303a30301b36dd7b0000000049454e44ae426082");
// 8 x 4 pixels, all orange.
const std::string jpeg = fromHex(
    "ffd8ffe000104a46494600010100000100010000ffdb0043000302020302020303030304030304050805050404050a070706080c0a0c"
    "0c0b0a0b0b0d0e12100d0e110e0b0b1016101113141515150c0f171816141812141514ffdb00430103040405040509050509140d0b0d"
    "1414141414141414141414141414141414141414141414141414141414141414141414141414141414141414141414141414ffc00011"
    "080004000803011100021101031101ffc40014000100000000000000000000000000000007ffc4001410010000000000000000000000"
    "0000000000ffc40014010100000000000000000000000000000008ffc40014110100000000000000000000000000000000ffda000c03"
    "010002110311003f005b130a87ffd9");

TEST(Decode, ReadsPngAndJpeg)
{
    // The cast isn't checked at run time: it relies on decode() making a Picture, the type that
    // holds the pixels.
    const auto* dots = static_cast<const Picture*>(Sprite::decode("dots", png));
    ASSERT_TRUE(dots);
    EXPECT_EQ(dots->size, Vec2(2, 1));
    // Four bytes a pixel, red, green, blue and alpha, with the colours already multiplied by
    // alpha: full green at alpha 128 is stored as 255 * 128 / 255 = 128.
    EXPECT_EQ(dots->pixels, (std::vector<std::uint8_t>{255, 0, 0, 255, 0, 128, 0, 128}));
    // Compares pointers: the same name must give the same object again and not a second one.
    EXPECT_EQ(Sprite::decode("dots", png), dots); // each visit to a screen may load it anew
    const auto* flat = static_cast<const Picture*>(Sprite::decode("flat", jpeg));
    ASSERT_TRUE(flat);
    EXPECT_EQ(flat->size, Vec2(8, 4));
    // JPEG loses a little of the colour, hence the tolerance. It has no alpha, so that must be
    // filled in as exactly 255.
    EXPECT_NEAR(flat->pixels[0], 250, 4);
    EXPECT_NEAR(flat->pixels[1], 140, 4);
    EXPECT_EQ(flat->pixels[3], 255);
}

TEST(Decode, RefusesWhatIsNoPicture)
{
    // The two files cut short begin like good ones, so a look at the first bytes isn't enough to
    // refuse them. Failure is a null result and not an exception.
    for (const std::string& file : {std::string(), std::string("<html>404</html>"), png.substr(0, 50),
                                    jpeg.substr(0, 100), std::string(3000, '\xff')})
        EXPECT_FALSE(Sprite::decode("broken", file));
}

} // namespace
