// Pictures in memory, rows from the bottom up as everywhere in the engine. Any thread.
//
//     Image image = DecodeImage(ReadFile("icon.png"), "icon.png");
//     WriteFile("shot.png", EncodePng(image));
#pragma once

#include "engine/math/Color.h"

namespace engine {

struct Image {
    int width = 0, height = 0;
    std::vector<uint8_t> pixels;  // red, green, blue, opacity

    Image() = default;
    Image(int width, int height, const Color& fill = Color::clear);
    Color At(int x, int y) const;  // from the lower left; outside it the nearest edge
    void Set(int x, int y, const Color& color);
    // Each side divided by two, `times` over, down to one pixel.
    Image Halved(int times) const;
};

// PNG or JPEG. Throws FormatError with `name`.
Image DecodeImage(std::span<const uint8_t> bytes, std::string_view name = "picture");
std::vector<uint8_t> EncodePng(const Image& image);

}  // namespace engine
