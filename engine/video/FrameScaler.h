// Makes pictures of one size and format out of a film's frames. Only this folder includes it.
//
//     FrameScaler scaler(width, height);
//     picture.pixels = scaler.PictureOf(frame);
//
// The library writes whole groups of pixels, over a row's end, too, and what it writes there the film's maker chooses.
// So it gets rows of `rowSize` bytes, which have room for that.
#pragma once

extern "C" {
#include <libswscale/swscale.h>
}

#include "engine/Common.h"

struct AVFrame;

namespace engine {

class FrameScaler {
public:
    // Of the frames; a picture lies on its side after an odd number of quarter turns, clockwise.
    FrameScaler(int width, int height, int quarterTurns = 0);

    // Red, green, blue, opacity; rows from the bottom up. Empty when the library doesn't know the frame's format.
    std::vector<uint8_t> PictureOf(const AVFrame& frame);
    // The same into `height` padded rows, from the top down.
    bool Scale(const AVFrame& frame, std::span<uint8_t> rows);
    const int width, height, rowSize, quarterTurns;

private:
    struct alignas(64) Group {
        uint8_t bytes[64];
    };
    struct Free {
        void operator()(SwsContext* scaler) const { sws_freeContext(scaler); }
    };
    std::unique_ptr<SwsContext, Free> scaler_;
    std::vector<Group> rows_;
};

}  // namespace engine
