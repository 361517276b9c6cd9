#include "engine/video/FilmSound.h"

extern "C" {
#include <libavutil/channel_layout.h>
#include <libswresample/swresample.h>
}

#include "engine/video/FilmStream.h"
#include "engine/video/VideoDecoder.h"

namespace engine {
namespace {

constexpr int channels = VideoDecoder::channels, frequency = VideoDecoder::frequency;
constexpr size_t maxSamples = size_t(frequency) * channels * 60 * 20;

class FilmSound {
public:
    std::vector<float> samples;

    ~FilmSound() { av_channel_layout_uninit(&layout_); }
    void Add(const AVFrame& frame) {
        if (!IsAsBefore(frame)) {
            Convert(nullptr, 0);  // fetches the samples that the old resampler still holds
            SetUp(frame);
        }
        Convert(const_cast<const uint8_t**>(frame.extended_data), frame.nb_samples);
    }

private:
    // Returns whether the frame has the format of the previous one. A video's sound may change from stereo to mono, or
    // to another sample rate, at any frame.
    bool IsAsBefore(const AVFrame& frame) const {
        return resampler_ && format_ == frame.format && frequency_ == frame.sample_rate &&
               av_channel_layout_compare(&layout_, &frame.ch_layout) == 0;
    }
    void SetUp(const AVFrame& frame) {
        AVChannelLayout stereo = AV_CHANNEL_LAYOUT_STEREO;
        format_ = frame.format;
        frequency_ = frame.sample_rate;
        CheckFilm(av_channel_layout_copy(&layout_, &frame.ch_layout));
        SwrContext* made = nullptr;
        CheckFilm(swr_alloc_set_opts2(&made, &stereo, AV_SAMPLE_FMT_FLT, frequency, &layout_, AVSampleFormat(format_),
                                      frequency_, 0, nullptr));
        resampler_.reset(made);
        CheckFilm(swr_init(made));
    }
    void Convert(const uint8_t** from, int count) {
        if (!resampler_) return;
        const int room = swr_get_out_samples(resampler_.get(), count);
        if (room < 0 || size_t(room) > maxSamples) throw FormatError("its sound can't be converted");
        const size_t before = samples.size();
        samples.resize(before + size_t(room) * channels);
        auto* out = reinterpret_cast<uint8_t*>(samples.data() + before);
        const int written = swr_convert(resampler_.get(), &out, room, from, count);
        samples.resize(before + size_t(std::max(written, 0)) * channels);
    }

    std::unique_ptr<SwrContext, FreeBy<swr_free>> resampler_;
    AVChannelLayout layout_{};
    int format_ = AV_SAMPLE_FMT_NONE, frequency_ = 0;
};

}  // namespace

std::vector<float> ReadFilmSound(FilmSource& source, const std::atomic<bool>& stop) {
    FilmStream stream(source, AVMEDIA_TYPE_AUDIO);
    FilmSound sound;
    if (!stream.isThere()) return {};
    stream.ForEachFrame([&](const AVFrame& frame, double time, double) {
        if (sound.samples.empty())  // if the sound begins later than the picture, it starts with silence
            sound.samples.resize(std::min(size_t(time * frequency) * channels, maxSamples));
        sound.Add(frame);
        return !stop && sound.samples.size() < maxSamples;
    });
    return std::move(sound.samples);
}

}  // namespace engine
