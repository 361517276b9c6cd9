#include "engine/video/FilmSound.h"

#include "engine/video/VideoDecoder.h"

namespace engine {

constexpr int channels = VideoDecoder::channels, frequency = VideoDecoder::frequency;

std::vector<int16_t> FilmSound::SamplesOf(const AVFrame& frame) {
    std::vector<int16_t> samples;
    if (!IsAsBefore(frame)) {
        Convert(nullptr, 0, samples);  // fetches the samples that the old resampler still holds
        SetUp(frame);
    }
    Convert(const_cast<const uint8_t**>(frame.extended_data), frame.nb_samples, samples);
    return samples;
}

// Returns whether the frame has the format of the previous one. A video's sound may change from stereo to mono, or to
// another sample rate, at any frame.
bool FilmSound::IsAsBefore(const AVFrame& frame) const {
    return resampler_ && format_ == frame.format && frequency_ == frame.sample_rate &&
           av_channel_layout_compare(&layout_, &frame.ch_layout) == 0;
}

void FilmSound::SetUp(const AVFrame& frame) {
    AVChannelLayout stereo = AV_CHANNEL_LAYOUT_STEREO;
    format_ = frame.format;
    frequency_ = frame.sample_rate;
    CheckFilm(av_channel_layout_copy(&layout_, &frame.ch_layout));
    SwrContext* made = nullptr;
    CheckFilm(swr_alloc_set_opts2(&made, &stereo, AV_SAMPLE_FMT_S16, frequency, &layout_, AVSampleFormat(format_),
                                  frequency_, 0, nullptr));
    resampler_.reset(made);
    CheckFilm(swr_init(made));
}

void FilmSound::Convert(const uint8_t** from, int count, std::vector<int16_t>& into) {
    if (!resampler_) return;
    constexpr int most = frequency * 60;  // per frame; a manipulated video could ask for any amount
    const int room = swr_get_out_samples(resampler_.get(), count);
    if (room < 0 || room > most) throw FormatError("its sound can't be converted");
    const size_t before = into.size();
    into.resize(before + size_t(room) * channels);
    auto* out = reinterpret_cast<uint8_t*>(into.data() + before);
    const int written = swr_convert(resampler_.get(), &out, room, from, count);
    into.resize(before + size_t(std::max(written, 0)) * channels);
}

}  // namespace engine
