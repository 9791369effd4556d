/*
 * Turns the bytes of a PNG or JPEG picture into a Sprite. Sprite::decode picks the reader by the
 * first four bytes, the reader fills a Pixels with red, green, blue and alpha, and Sprite::make
 * gets the result. Both readers take the size from the file's header and pass it through
 * Pixels::make before they decode, so a size over the limit costs no pixel memory. A failure ends
 * in a warning and a null pointer.
 */
#include "engine/base/Log.hpp"
#include "engine/draw/Sprite.hpp"
#include <csetjmp>
#include <cstdio> // jpeglib.h needs it
#include <jpeglib.h>
#include <png.h>

namespace engine {

namespace {

constexpr unsigned largest = 4096; // pixels a side; a picture from the web may claim anything

struct Pixels {
    unsigned width = 0, height = 0;
    std::vector<unsigned char> rgba;
    bool make()
    {
        if (!width || !height || width > largest || height > largest) return false;
        // Widened before the product is taken; the most it can ask for is 4096 x 4096 x 4 =
        // 67,108,864 bytes.
        rgba.assign(std::size_t(width) * height * 4, 255);
        return true;
    }
};

bool readPng(std::string_view file, Pixels& into)
{
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_memory(&image, file.data(), file.size())) return false;
    image.format = PNG_FORMAT_RGBA;
    into.width = image.width, into.height = image.height;
    if (into.make() && png_image_finish_read(&image, nullptr, into.rgba.data(), 0, nullptr)) return true;
    // When the size was refused, nothing else has released what the reader holds.
    png_image_free(&image);
    return false;
}

bool readJpeg(std::string_view file, Pixels& into)
{
    struct Failure : jpeg_error_mgr {
        std::jmp_buf back;
    } failure;
    jpeg_decompress_struct picture{};
    picture.err = jpeg_std_error(&failure);
    // libjpeg relies on this not returning, and its default handler would end the program.
    failure.error_exit = [](j_common_ptr from) { std::longjmp(static_cast<Failure*>(from->err)->back, 1); };
    failure.output_message = [](j_common_ptr) {};
    // No object with a destructor may be made between here and the end: a damaged file jumps back.
    if (setjmp(failure.back)) {
        jpeg_destroy_decompress(&picture);
        return false;
    }
    jpeg_create_decompress(&picture);
    jpeg_mem_src(&picture, reinterpret_cast<const unsigned char*>(file.data()), file.size());
    jpeg_read_header(&picture, true);
    // Has to stand between the header, which sets a default for it, and the start, which goes by
    // it.
    picture.out_color_space = JCS_EXT_RGBA;
    into.width = picture.image_width, into.height = picture.image_height;
    const bool fits = into.make();
    if (fits) jpeg_start_decompress(&picture);
    while (fits && picture.output_scanline < picture.output_height) {
        unsigned char* row = &into.rgba[std::size_t(picture.output_scanline) * into.width * 4];
        jpeg_read_scanlines(&picture, &row, 1);
    }
    jpeg_destroy_decompress(&picture);
    return fits;
}

} // namespace

const Sprite* Sprite::decode(std::string name, std::string_view file)
{
    Pixels pixels;
    const bool isRead = file.starts_with("\x89PNG") ? readPng(file, pixels) : readJpeg(file, pixels);
    if (isRead) return make(std::move(name), int(pixels.width), int(pixels.height), pixels.rgba.data());
    Log::warning("the picture '{}' can't be read: it is damaged, too large, or neither PNG nor JPEG", name);
    return nullptr;
}

} // namespace engine
