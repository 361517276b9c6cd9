// Converts the sound of a video into samples of one format, even if its own format changes within the video. Only this
// folder includes this header.
#pragma once

extern "C" {
#include <libavutil/frame.h>
#include <libswresample/swresample.h>
}

#include "engine/video/FilmParts.h"

namespace engine {

class FilmSound {
public:
    ~FilmSound() { av_channel_layout_uninit(&layout_); }
    // Returns interleaved samples with the channels and the frequency of VideoDecoder.
    std::vector<int16_t> SamplesOf(const AVFrame& frame);

private:
    bool IsAsBefore(const AVFrame& frame) const;
    void SetUp(const AVFrame& frame);
    void Convert(const uint8_t** from, int count, std::vector<int16_t>& into);

    std::unique_ptr<SwrContext, FreeBy<swr_free>> resampler_;
    AVChannelLayout layout_{};
    int format_ = AV_SAMPLE_FMT_NONE, frequency_ = 0;
};

}  // namespace engine
