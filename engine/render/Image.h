// Images in memory, with rows from the bottom up as everywhere in the engine. Can be used on any thread.
//
//     Image image = DecodeImage(ReadFile("icon.png"), "icon.png");
//     WriteFile("shot.png", EncodePng(image));
#pragma once

#include "engine/math/Color.h"

namespace engine {

struct Image {
    int width = 0, height = 0;
    std::vector<uint8_t> pixels;  // RGBA, 8 bits each

    Image() = default;
    Image(int width, int height, const Color& fill = Color::clear);
    // Returns the colour of a pixel, counted from the lower left corner. Outside the image, returns the nearest pixel
    // of its edge.
    Color At(int x, int y) const;
    void Set(int x, int y, const Color& color);
    // Halves both sides `times` times, but never below one pixel.
    Image Halved(int times) const;
    // Appends all mipmaps to the pixels, the largest first, unless they are there already. Workers do this because some
    // devices need a long time for it.
    void AddMipmaps();
};

// Decodes a PNG or JPEG image, or an AstcPicture. Throws FormatError with `name` in its message.
Image DecodeImage(std::span<const uint8_t> bytes, std::string_view name = "picture");
std::vector<uint8_t> EncodePng(const Image& image);

}  // namespace engine
