// Converts the frames of a video into pictures of one size and format. Only this folder includes this header.
//
//     FrameScaler scaler(width, height);
//     picture.pixels = scaler.PictureOf(frame);
//
// FFmpeg writes whole groups of pixels, even beyond the end of a row, and a manipulated video controls what is written
// there. The padding in rows of `rowSize` bytes keeps such writes inside the buffer.
#pragma once

extern "C" {
#include <libswscale/swscale.h>
}

#include "engine/Common.h"

struct AVFrame;

namespace engine {

class FrameScaler {
public:
    // `width` and `height` are the size to which frames are scaled, before they are turned clockwise by `quarterTurns`.
    FrameScaler(int width, int height, int quarterTurns = 0);

    // Returns RGBA pixels, rows from the bottom up; empty if FFmpeg can't convert the frame's format.
    std::vector<uint8_t> PictureOf(const AVFrame& frame);
    // Writes RGBA pixels into `rows`: `height` rows of `rowSize` bytes each, from the top down. Returns false on
    // failure.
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
