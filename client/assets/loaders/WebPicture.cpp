#include "client/assets/loaders/WebPicture.h"

#include "engine/core/Errors.h"
#include "engine/files/Bytes.h"
#include "engine/jobs/ThreadPool.h"
#include "engine/render/PictureSize.h"

namespace client {

Sequence WebPicture::Unpack(std::string content, std::string address, Image* image) {
    const auto unpacked = std::make_shared<Image>();
    const bool isOurs = address.starts_with("file://");
    JobHandle work = ThreadPool::Shared().Start([unpacked, isOurs, address, content = std::move(content)](const Job&) {
        const PictureSize size = ReadPictureSize(AsBytes(content), address);
        if (!isOurs && size.pixels() > mostPixels)
            throw FormatError(
                fmt::format("{}: {} x {} pixels are too many for a web picture", address, size.width, size.height));
        *unpacked = DecodeImage(AsBytes(content), address);
    });
    co_await work;
    work->RethrowError();
    *image = std::move(*unpacked);
}

}  // namespace client
