#include "engine/audio/DeviceCopy.h"

#include <AL/al.h>

#include "engine/audio/AudioClip.h"

namespace engine {

void DeviceCopy::Grow(const AudioClip& clip, bool mixesToOne, int device) {
    constexpr size_t maxSamples = 1 << 18;  // samples in one buffer: three seconds of a song
    if (std::exchange(device_, device) != device) {
        buffers_.clear();
        taken_ = 0;
    }
    if (IsComplete(clip)) return;
    const std::span from =
        std::span(clip.samples()).subspan(taken_).first(std::min(maxSamples, clip.samples().size() - taken_));
    const auto convert = [](float value) { return int16_t(std::clamp(value, -1.0f, 1.0f) * 32767); };
    std::vector<int16_t> samples(mixesToOne ? from.size() / 2 : from.size());
    for (size_t i = 0; i < samples.size(); ++i)
        samples[i] = convert(mixesToOne ? (from[2 * i] + from[2 * i + 1]) / 2 : from[i]);
    alGenBuffers(1, &buffers_.emplace_back());
    alBufferData(buffers_.back(), clip.channels() == 2 && !mixesToOne ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16,
                 samples.data(), int(samples.size() * sizeof(int16_t)), clip.frequency());
    taken_ += from.size();
}

bool DeviceCopy::IsComplete(const AudioClip& clip) const {
    return taken_ == clip.samples().size();
}

float DeviceCopy::length(const AudioClip& clip) const {
    return float(taken_) / float(clip.channels() * clip.frequency());
}

void DeviceCopy::Release(int device) {
    if (!buffers_.empty() && device_ == device) alDeleteBuffers(int(buffers_.size()), buffers_.data());
    buffers_.clear();
}

}  // namespace engine
