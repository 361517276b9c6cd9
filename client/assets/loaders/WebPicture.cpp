#include "client/assets/loaders/WebPicture.h"

#include "engine/core/Errors.h"
#include "engine/files/Bytes.h"
#include "engine/jobs/ThreadPool.h"
#include "engine/render/PictureSize.h"
#include "engine/web/WebRequest.h"

namespace client {

Sequence WebPicture::Unpack(std::string content, std::string address, Image* image) {
    const auto unpacked = std::make_shared<Image>();
    const bool isOurs = address.starts_with("file://");
    const std::string name(WithoutQuery(address));
    JobHandle work = ThreadPool::Shared().Start([unpacked, isOurs, name, content = std::move(content)](const Job&) {
        const PictureSize size = ReadPictureSize(AsBytes(content), name);
        if (!isOurs && size.pixels() > maxPixels)
            throw FormatError(
                fmt::format("{}: {} x {} pixels are too many for a web picture", name, size.width, size.height));
        *unpacked = DecodeImage(AsBytes(content), name);
    });
    co_await NextFrame();  // so that a callback for the image never runs inside the call that requested it
    co_await work;
    work->RethrowError();
    *image = std::move(*unpacked);
}

}  // namespace client
