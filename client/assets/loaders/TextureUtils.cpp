#include "client/assets/loaders/TextureUtils.h"

#include "client/assets/loaders/WebPicture.h"
#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include "engine/render/Image.h"
#include "engine/web/WebRequest.h"

namespace client {

static bool IsAstc(const fs::path& file) {
    return file.extension().string().starts_with(".astc");
}

static Strong<Texture> Named(const std::string& path, Image image, bool fullSize) {
    Strong<Texture> texture =
        fullSize ? Texture::From(PixelFormat::Rgba8, image.width, image.height, std::move(image.pixels))
                 : Texture::From(image);
    texture->SetName(path);
    return texture;
}

Strong<Texture> TextureUtils::LoadFile(const std::string& path, bool fullSize) {
    const fs::path file = path;
    if (!fs::is_regular_file(file)) throw FileNotFound(fmt::format("error:File No Exists,url:{}", path));
    const Bytes bytes = ReadFile(file);
    if (!IsAstc(file)) return Named(path, DecodeImage(bytes, path), fullSize);
    Strong<Texture> texture;
    if (!LoadASTC(file.stem().string(), bytes, texture)) throw FormatError(fmt::format("no ASTC picture: {}", path));
    texture->SetName(path);
    return texture;
}

Sequence TextureUtils::LoadDownloaded(std::string path, std::string address, bool fullSize, Strong<Texture>* texture) {
    if (IsAstc(path)) {  // ASTC data aren't unpacked, so the texture is no larger than the file and needs no size limit
        *texture = LoadFile(path, fullSize);
        co_return;
    }
    Image image;
    co_await WebPicture::Unpack(std::string(AsText(ReadFile(path))), address, &image);
    *texture = Named(path, std::move(image), fullSize);
}

Sequence TextureUtils::Fetch(std::string address, Strong<Texture>* texture) {
    WebRequest request = WebRequest::Get(address);
    request.Send();
    co_await request;
    const std::string name(WithoutQuery(address));
    if (request.result() != WebResult::Success) {
        LogInfo("{}: {}", name, request.error().value_or(""));
        co_return;
    }
    try {
        Image image;
        co_await WebPicture::Unpack(request.TakeContent(), name, &image);
        *texture = Texture::From(image);
    } catch (const std::exception& e) {
        LogException(e, name);
    }
}

bool TextureUtils::LoadASTC(const std::string& strID, ByteView textureData, Strong<Texture>& newTexture) {
    constexpr size_t headerSize = 16, bytesPerBlock = 16;
    constexpr int maxPixels = 16384;
    newTexture = nullptr;
    if (textureData.size() < headerSize) return false;
    const int block = textureData[4];
    const auto length = [&](size_t at) {
        return textureData[at] | textureData[at + 1] << 8 | textureData[at + 2] << 16;
    };
    const int width = length(7), height = length(10);
    if (width < 1 || height < 1 || width > maxPixels || height > maxPixels) return false;
    for (int i = int(PixelFormat::Astc4x4); i <= int(PixelFormat::Astc12x12); ++i) {
        const PixelFormat format = PixelFormat(i);
        if (AstcBlockSize(format) != block) continue;
        const size_t blocks = size_t((width + block - 1) / block) * size_t((height + block - 1) / block);
        const ByteView pixels = textureData.subspan(headerSize);
        if (pixels.size() != blocks * bytesPerBlock) return false;
        newTexture = Texture::From(format, width, height, {pixels.begin(), pixels.end()});
        newTexture->SetName(
            fmt::format("{0}_{1}x{2}_{3}", strID, width, height, boost::describe::enum_to_string(format, "")));
        return true;
    }
    return false;
}

}  // namespace client
