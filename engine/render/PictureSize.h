// What a picture's header states, before anything is unpacked: 32 KB may stand for a gigabyte.
//
//     PictureSize size = ReadPictureSize(bytes, "portrait.png");
//     if (size.pixels() > most) throw FormatError("too large for a portrait");
#pragma once

#include "engine/Common.h"

namespace engine {

struct PictureSize {
    int width = 0, height = 0;
    int64_t pixels() const { return int64_t(width) * height; }
};

// PNG or JPEG. Throws FormatError with `name`. Any thread.
PictureSize ReadPictureSize(std::span<const uint8_t> bytes, std::string_view name = "picture");

}  // namespace engine
