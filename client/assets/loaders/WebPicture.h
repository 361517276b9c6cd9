// Pictures that others offer: portraits, notices. A worker unpacks them, and none that is larger than a screen's.
//
//     Image image;
//     co_await WebPicture::Unpack(request.TakeContent(), address, &image);       // throws FormatError
#pragma once

#include "client/Common.h"
#include "engine/core/Sequence.h"
#include "engine/render/Image.h"

namespace client {

struct WebPicture {
    static constexpr int64_t mostPixels = 2048 * 2048;

    // What came with the program (from a "file://") is taken in any size. The variable has to last as long as the
    // sequence.
    static Sequence Unpack(std::string content, std::string address, Image* image);
};

}  // namespace client
