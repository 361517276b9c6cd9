#include "engine/video/FrameScaler.h"

extern "C" {
#include <libavutil/frame.h>
}

namespace engine {

FrameScaler::FrameScaler(int width, int height)
    : width(width),
      height(height),
      rowSize((width * 4 + int(sizeof(Group)) - 1) / int(sizeof(Group)) * int(sizeof(Group))) {}

bool FrameScaler::Scale(const AVFrame& frame, std::span<uint8_t> rows) {
    scaler_.reset(sws_getCachedContext(scaler_.release(), frame.width, frame.height, AVPixelFormat(frame.format), width,
                                       height, AV_PIX_FMT_RGBA, SWS_BILINEAR, nullptr, nullptr, nullptr));
    if (!scaler_) return false;
    uint8_t* const planes[4] = {rows.data()};
    const int steps[4] = {rowSize};
    return sws_scale(scaler_.get(), frame.data, frame.linesize, 0, frame.height, planes, steps) == height;
}

std::vector<uint8_t> FrameScaler::PictureOf(const AVFrame& frame) {
    rows_.resize(size_t(rowSize) * size_t(height) / sizeof(Group));
    const std::span rows(rows_.data()->bytes, size_t(rowSize) * size_t(height));
    if (!Scale(frame, rows)) return {};
    std::vector<uint8_t> pixels;
    pixels.reserve(size_t(width) * size_t(height) * 4);
    for (int y = height - 1; y >= 0; --y) {
        const uint8_t* row = rows.data() + size_t(y) * size_t(rowSize);
        pixels.insert(pixels.end(), row, row + size_t(width) * 4);
    }
    return pixels;
}

}  // namespace engine
