// Decodes images from the web, such as portraits and notices, on a worker thread. Images that are too large are
// refused.
//
//     Image image;
//     co_await WebPicture::Unpack(request.TakeContent(), address, &image);       // throws FormatError
#pragma once

#include "client/Common.h"
#include "engine/core/Sequence.h"
#include "engine/render/Image.h"

namespace client {

struct WebPicture {
    static constexpr int64_t maxPixels = 2048 * 2048;

    // Decodes `content`, an image file that was loaded from `address`, and stores the result in `image`, which must
    // exist until the sequence ends. Images from a "file://" address came with the program and may have any size.
    static Sequence Unpack(std::string content, std::string address, Image* image);
};

}  // namespace client
