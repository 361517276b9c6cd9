#include "engine/video/FrameScaler.h"

extern "C" {
#include <libavutil/frame.h>
}

namespace engine {

FrameScaler::FrameScaler(int width, int height, int quarterTurns)
    : width(width),
      height(height),
      rowSize((width * 4 + int(sizeof(Group)) - 1) / int(sizeof(Group)) * int(sizeof(Group))),
      quarterTurns(quarterTurns) {}

bool FrameScaler::Scale(const AVFrame& frame, std::span<uint8_t> rows) {
    // Where FFmpeg has no optimised code for the processor, it skips the last column of an odd width, unless accurate
    // rounding is on.
    const int way = SWS_BILINEAR | (width % 2 ? SWS_ACCURATE_RND : 0);
    scaler_.reset(sws_getCachedContext(scaler_.release(), frame.width, frame.height, AVPixelFormat(frame.format), width,
                                       height, AV_PIX_FMT_RGBA, way, nullptr, nullptr, nullptr));
    if (!scaler_) return false;
    uint8_t* const planes[4] = {rows.data()};
    const int steps[4] = {rowSize};
    return sws_scale(scaler_.get(), frame.data, frame.linesize, 0, frame.height, planes, steps) == height;
}

std::vector<uint8_t> FrameScaler::PictureOf(const AVFrame& frame) {
    rows_.resize(size_t(rowSize) * size_t(height) / sizeof(Group));
    const std::span rows(rows_.data()->bytes, size_t(rowSize) * size_t(height));
    if (!Scale(frame, rows)) return {};
    // Byte offsets into the scaled frame, for each number of quarter turns: where the picture's lower left pixel is,
    // and the steps to the next pixel on the right and to the next row above.
    const ptrdiff_t pixel = 4, row = rowSize, right = (width - 1) * pixel, bottom = (height - 1) * row;
    const std::array<ptrdiff_t, 3> ways[] = {
        {bottom, pixel, -row}, {bottom + right, -row, -pixel}, {right, -pixel, row}, {0, row, pixel}};
    const auto [begin, toRight, up] = ways[quarterTurns];
    const int across = quarterTurns % 2 ? height : width, rowCount = quarterTurns % 2 ? width : height;
    std::vector<uint8_t> pixels(size_t(width) * size_t(height) * 4);
    uint8_t* to = pixels.data();
    for (int y = 0; y < rowCount; ++y) {
        const uint8_t* from = rows.data() + begin + y * up;
        if (toRight == pixel) {
            to = std::copy_n(from, across * pixel, to);
            continue;
        }
        for (int x = 0; x < across; ++x) to = std::copy_n(from + x * toRight, pixel, to);
    }
    return pixels;
}

}  // namespace engine
