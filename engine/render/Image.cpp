#include "engine/render/Image.h"

#include <cstdio>
// The header of libjpeg requires that stdio was included before.
#include <jpeglib.h>
// jerror.h requires jpeglib.h.
#include <jerror.h>
#include <png.h>

#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/render/Astc.h"
#include "engine/render/PictureSize.h"

namespace engine {
namespace {

constexpr int maxPixelsPerSide = 16384;

void CheckSize(uint64_t width, uint64_t height, std::string_view name) {
    if (width == 0 || height == 0 || width > maxPixelsPerSide || height > maxPixelsPerSide)
        throw FormatError(fmt::format("{}: a picture can't have {} x {} pixels", name, width, height));
}

auto* RowOf(auto& image, int rowFromTop) {
    return image.pixels.data() + size_t(image.height - 1 - rowFromTop) * size_t(image.width) * 4;
}

void ReadPngHeader(png_image& png, std::span<const uint8_t> bytes, std::string_view name) {
    constexpr size_t markSize = 8;
    if (bytes.size() < markSize || png_sig_cmp(bytes.data(), 0, markSize))
        throw FormatError(fmt::format("{}: not a PNG or JPEG picture", name));
    png.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_memory(&png, bytes.data(), bytes.size()))
        throw FormatError(fmt::format("{}: {}", name, png.message));
}

PictureSize PngSize(std::span<const uint8_t> bytes, std::string_view name) {
    png_image png{};
    ReadPngHeader(png, bytes, name);
    png_image_free(&png);
    CheckSize(png.width, png.height, name);
    return {int(png.width), int(png.height)};
}

Image DecodePng(std::span<const uint8_t> bytes, std::string_view name) {
    png_image png{};
    ReadPngHeader(png, bytes, name);
    Image image;
    try {
        CheckSize(png.width, png.height, name);
        if (const uint8_t depth = bytes[24], isInterlaced = bytes[28]; depth == 16 && isInterlaced)
            throw FormatError(
                fmt::format("{}: an interlaced PNG can't have 16 bits per channel: save it without interlacing", name));
        png.format = PNG_FORMAT_RGBA;
        // Treats 16-bit images like all others; by default libpng takes them for linear.
        png.flags |= PNG_IMAGE_FLAG_16BIT_sRGB;
        image = Image(int(png.width), int(png.height));
    } catch (...) {
        png_image_free(&png);
        throw;
    }
    // The negative stride stores the first row last.
    if (!png_image_finish_read(&png, nullptr, image.pixels.data(), -image.width * 4, nullptr))
        throw FormatError(fmt::format("{}: {}", name, png.message));
    return image;
}

[[noreturn]] void ThrowJpeg(j_common_ptr jpeg) {
    char text[JMSG_LENGTH_MAX];
    jpeg->err->format_message(jpeg, text);
    throw FormatError(text);
}

// Refuses manipulated files: an empty scan takes only a few bytes, but as much time as decoding the whole image.
void RefuseInfiniteScans(j_common_ptr jpeg) {
    constexpr int maxScans = 100;
    if (reinterpret_cast<j_decompress_ptr>(jpeg)->input_scan_number > maxScans)
        throw FormatError(fmt::format("more than {} scans", maxScans));
}

struct JpegReader {
    jpeg_decompress_struct jpeg{};
    jpeg_error_mgr errors{};
    jpeg_progress_mgr progress{.progress_monitor = RefuseInfiniteScans};
    bool isCutOff = false;  // the decoder has reached the end of the file too early, and makes up the rest
    JpegReader() {
        jpeg.err = jpeg_std_error(&errors);
        errors.error_exit = ThrowJpeg;
        errors.emit_message = [](j_common_ptr decoder, int) {
            if (decoder->err->msg_code == JWRN_JPEG_EOF)
                static_cast<JpegReader*>(decoder->client_data)->isCutOff = true;
        };
        jpeg.client_data = this;
        jpeg_create_decompress(&jpeg);
        jpeg.progress = &progress;
    }
    ~JpegReader() { jpeg_destroy_decompress(&jpeg); }
};

// Returns how cameras want a JPEG image to be turned: the number from 1 to 8 that they store in its Exif data. 1 leaves
// it as it is, 6 turns it clockwise, 8 counterclockwise; 5 to 8 exchange width and height.
int OrientationOf(const jpeg_decompress_struct& jpeg) {
    constexpr std::string_view exif("Exif\0\0", 6);
    constexpr uint32_t orientationTag = 0x0112;
    for (const jpeg_marker_struct* marker = jpeg.marker_list; marker; marker = marker->next) {
        std::string_view data(reinterpret_cast<const char*>(marker->data), marker->data_length);
        if (!data.starts_with(exif)) continue;
        data.remove_prefix(exif.size());
        const bool isLittleEndian = data.starts_with("II");
        const auto number = [&](size_t at, size_t size) {
            uint32_t value = 0;
            if (at + size > data.size()) return value;
            for (size_t i = 0; i < size; ++i)
                value = value << 8 | uint8_t(data[isLittleEndian ? at + size - 1 - i : at + i]);
            return value;
        };
        const size_t table = number(4, 4);
        for (size_t i = 0; i < number(table, 2); ++i)
            if (const size_t entry = table + 2 + i * 12; number(entry, 2) == orientationTag)
                return std::clamp(int(number(entry + 8, 2)), 1, 8);
    }
    return 1;
}

Image Turned(const Image& image, int orientation) {
    const bool isOnItsSide = orientation >= 5, fromRight = orientation == 2 || orientation == 3 || orientation >= 7,
               fromBottom = orientation == 3 || orientation == 4 || orientation == 6 || orientation == 7;
    Image turned = isOnItsSide ? Image(image.height, image.width) : Image(image.width, image.height);
    for (int y = 0; y < turned.height; ++y)
        for (int x = 0; x < turned.width; ++x) {
            const int column = isOnItsSide ? y : x, row = isOnItsSide ? x : y;
            const uint8_t* from = RowOf(image, fromBottom ? image.height - 1 - row : row) +
                                  size_t(fromRight ? image.width - 1 - column : column) * 4;
            std::copy_n(from, 4, RowOf(turned, y) + size_t(x) * 4);
        }
    return turned;
}

// Reads the header of a JPEG image, calls `use` with the decoder, and returns the result of `use`.
template <class Use>
auto ReadJpeg(std::span<const uint8_t> bytes, std::string_view name, Use use) try {
    JpegReader reader;
    jpeg_decompress_struct& jpeg = reader.jpeg;
    jpeg_mem_src(&jpeg, bytes.data(), static_cast<unsigned long>(bytes.size()));
    jpeg_save_markers(&jpeg, JPEG_APP0 + 1, 0xFFFF);  // for the Exif data
    jpeg_read_header(&jpeg, TRUE);
    CheckSize(jpeg.image_width, jpeg.image_height, name);
    auto result = use(jpeg);
    if (reader.isCutOff) LogWarning("{}: the picture is cut off", name);
    return result;
} catch (const FormatError& e) {
    std::string_view text = e.what();
    throw FormatError(text.starts_with(name) ? std::string(text) : fmt::format("{}: {}", name, text));
}

Image UnpackJpeg(jpeg_decompress_struct& jpeg) {
    if (jpeg.num_components == 4)
        throw FormatError("the picture has the colours of a printer (CMYK): only RGB and grey pictures are supported");
    jpeg.out_color_space = JCS_EXT_RGBA;
    jpeg_start_decompress(&jpeg);
    Image image(int(jpeg.output_width), int(jpeg.output_height));
    while (jpeg.output_scanline < jpeg.output_height) {
        JSAMPROW row = RowOf(image, int(jpeg.output_scanline));
        jpeg_read_scanlines(&jpeg, &row, 1);
    }
    const int orientation = OrientationOf(jpeg);
    jpeg_finish_decompress(&jpeg);
    return orientation == 1 ? image : Turned(image, orientation);
}

bool IsJpeg(std::span<const uint8_t> bytes) {
    return bytes.size() >= 3 && bytes[0] == 0xFF && bytes[1] == 0xD8;
}

}  // namespace

Image::Image(int width, int height, const Color& fill)
    : width(width), height(height), pixels(size_t(width) * size_t(height) * 4) {
    auto bytes = fill.bytes();
    if (bytes != std::array<uint8_t, 4>{})
        for (size_t i = 0; i < pixels.size(); ++i) pixels[i] = bytes[i % 4];
}

Color Image::At(int x, int y) const {
    if (pixels.empty()) return Color::clear;
    x = std::clamp(x, 0, width - 1);
    y = std::clamp(y, 0, height - 1);
    const uint8_t* p = &pixels[(size_t(y) * size_t(width) + size_t(x)) * 4];
    return Color::FromBytes(p[0], p[1], p[2], p[3]);
}

void Image::Set(int x, int y, const Color& color) {
    if (x < 0 || y < 0 || x >= width || y >= height) return;
    auto bytes = color.bytes();
    std::copy(bytes.begin(), bytes.end(), &pixels[(size_t(y) * size_t(width) + size_t(x)) * 4]);
}

Image Image::Halved(int times) const {
    if (times <= 0 || (width <= 1 && height <= 1)) return *this;
    Image half(std::max(1, width / 2), std::max(1, height / 2));
    // The neighbours of a pixel to the right and above, as distances in bytes. A side of one pixel has none.
    const size_t row = size_t(width) * 4, right = width > 1 ? 4 : 0, above = height > 1 ? row : 0;
    uint8_t* to = half.pixels.data();
    for (size_t y = 0; y < size_t(half.height); ++y)
        for (size_t x = 0; x < size_t(half.width) * 4; ++x) {
            const uint8_t* from = &pixels[y * 2 * row + x / 4 * 8 + x % 4];
            *to++ = uint8_t((from[0] + from[right] + from[above] + from[above + right] + 2) / 4);
        }
    return half.Halved(times - 1);
}

void Image::AddMipmaps() {
    constexpr size_t last = 4;  // bytes of the smallest
    if (pixels.size() <= last || pixels.size() != size_t(width) * size_t(height) * 4) return;
    pixels.reserve(pixels.size() / 3 * 4 + 4 * size_t(width + height));
    for (Image next = Halved(1);; next = next.Halved(1)) {
        pixels.insert(pixels.end(), next.pixels.begin(), next.pixels.end());
        if (next.pixels.size() == last) return;
    }
}

Image DecodeImage(std::span<const uint8_t> bytes, std::string_view name) {
    if (const auto astc = AstcPicture::Read(bytes))
        return DecodeAstc(astc->blocks, astc->form.width, astc->form.height, AstcBlockSize(astc->form.format));
    return IsJpeg(bytes) ? ReadJpeg(bytes, name, UnpackJpeg) : DecodePng(bytes, name);
}

PictureSize ReadPictureSize(std::span<const uint8_t> bytes, std::string_view name) {
    if (!IsJpeg(bytes)) return PngSize(bytes, name);
    return ReadJpeg(bytes, name, [](const jpeg_decompress_struct& jpeg) {
        const PictureSize size{int(jpeg.image_width), int(jpeg.image_height)};
        return OrientationOf(jpeg) >= 5 ? PictureSize{size.height, size.width} : size;
    });
}

std::vector<uint8_t> EncodePng(const Image& image) {
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    png.width = png_uint_32(image.width);
    png.height = png_uint_32(image.height);
    png.format = PNG_FORMAT_RGBA;
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(png);
    std::vector<uint8_t> bytes(size);
    if (!png_image_write_to_memory(&png, bytes.data(), &size, 0, image.pixels.data(), -image.width * 4, nullptr))
        throw FormatError(
            fmt::format("a picture of {} x {} can't be written: {}", image.width, image.height, png.message));
    bytes.resize(size);
    return bytes;
}

}  // namespace engine
