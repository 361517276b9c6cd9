#include "engine/render/Astc.h"

#define ASTCENC_DYNAMIC_LIBRARY  // the shared library exports C functions
#include <astcenc.h>

#include "engine/core/Errors.h"

namespace engine {
namespace {

constexpr astcenc_swizzle allChannels{ASTCENC_SWZ_R, ASTCENC_SWZ_G, ASTCENC_SWZ_B, ASTCENC_SWZ_A};

void Check(astcenc_error error) {
    if (error) throw FormatError(fmt::format("ASTC: {}", astcenc_get_error_string(error)));
}

using Context = std::unique_ptr<astcenc_context, void (*)(astcenc_context*)>;

Context ContextFor(const astcenc_config& config) {
    astcenc_context* context = nullptr;
    Check(astcenc_context_alloc(&config, 1, &context));
    return {context, astcenc_context_free};
}

astcenc_config ConfigFor(int block, float quality, unsigned flags) {
    astcenc_config config{};
    Check(astcenc_config_init(ASTCENC_PRF_LDR, unsigned(block), unsigned(block), 1, quality, flags, &config));
    return config;
}

struct PackedHeader {  // the blocks follow
    std::array<char, 4> mark{};
    uint16_t width = 0, height = 0;
};
constexpr std::pair<PixelFormat, std::array<char, 4>> marks[] = {{AstcPicture::format, {'A', 'S', 'T', 'C'}},
                                                                 {AstcPicture::fine, {'A', 'S', 'T', '4'}}};

}  // namespace

Image DecodeAstc(std::span<const uint8_t> blocks, int width, int height, int block) {
    const auto context = ContextFor(ConfigFor(block, 0, ASTCENC_FLG_DECOMPRESS_ONLY));
    const int across = (width + block - 1) / block, down = (height + block - 1) / block;
    if (blocks.size() / 16 < size_t(across) * size_t(down))
        throw FormatError(fmt::format("{} bytes are too few for {} x {} pixels in ASTC blocks of {}", blocks.size(),
                                      width, height, block));
    Image image(width, height);
    void* pixels = image.pixels.data();
    astcenc_image into{unsigned(width), unsigned(height), 1, ASTCENC_TYPE_U8, &pixels};
    Check(astcenc_decompress_image(context.get(), blocks.data(), blocks.size(), &into, &allChannels, 0));
    return image;
}

std::vector<uint8_t> AstcPicture::Encode(Image image, PixelFormat format, bool isLight) {
    PackedHeader header{.width = uint16_t(image.width), .height = uint16_t(image.height)};
    for (const auto& [known, mark] : marks)
        if (known == format) header.mark = mark;
    std::vector<uint8_t> file(sizeof header);
    std::memcpy(file.data(), &header, sizeof header);
    astcenc_config config = ConfigFor(AstcBlockSize(format), ASTCENC_PRE_FAST, 0);  // slower modes hardly look better
    // Otherwise, the encoder stops earlier, which takes half the time.
    if (isLight) config.tune_db_limit = 45;
    const Context context = ContextFor(config);
    for (;; image = image.Halved(1)) {
        const size_t begin = file.size(), size = BytesOf(format, image.width, image.height);
        file.resize(begin + size);
        void* pixels = image.pixels.data();
        astcenc_image from{unsigned(image.width), unsigned(image.height), 1, ASTCENC_TYPE_U8, &pixels};
        Check(astcenc_compress_image(context.get(), &from, &allChannels, &file[begin], size, 0));
        Check(astcenc_compress_reset(context.get()));
        if (image.width == 1 && image.height == 1) return file;
    }
}

std::optional<AstcPicture> AstcPicture::Read(std::span<const uint8_t> file) {
    PackedHeader header;
    if (file.size() < sizeof header) return {};
    std::memcpy(&header, file.data(), sizeof header);
    if (!header.width || !header.height) return {};
    for (const auto& [format, mark] : marks) {
        const AstcPicture picture{{header.width, header.height, format, true}, file.subspan(sizeof header)};
        if (header.mark == mark && picture.blocks.size() == picture.form.bytes()) return picture;
    }
    return {};
}

GpuId MakeReadableTexture(Device& device, TextureForm form, std::span<const uint8_t> pixels) {
    const int block = AstcBlockSize(form.format);
    if (!block || device.Supports(form.format, false)) return device.MakeTexture(form, pixels);
    form.format = PixelFormat::Rgba8;
    return device.MakeTexture(form, DecodeAstc(pixels, form.width, form.height, block).pixels);
}

}  // namespace engine
