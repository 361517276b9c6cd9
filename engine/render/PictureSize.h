// Reads the size of an image from its header, before anything is decoded: a file of 32 KB may expand to a gigabyte.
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

// Accepts PNG and JPEG. Throws FormatError with `name` in its message. Can be called on any thread.
PictureSize ReadPictureSize(std::span<const uint8_t> bytes, std::string_view name = "picture");

}  // namespace engine
