#include "engine/audio/DeviceCopy.h"

#include <AL/al.h>

#include "engine/jobs/ThreadPool.h"

namespace engine {

// In samples. Clips up to `longClip` are converted at once, on the main thread.
constexpr size_t longClip = 1 << 19, pieceSize = 1 << 18;

bool DeviceCopy::Advance(const Source& source, bool mixesToOne, int device) {
    if (std::exchange(device_, device) != device) {
        buffers_.clear();
        converted_ = nullptr;
        taken_ = 0;
    }
    if (!converted_ && !buffers_.empty()) return true;
    if (!converted_) {
        converted_ = std::make_shared<Converted>();
        const auto convert = [=, into = converted_](const Job&) { *into = Convert(source, mixesToOne); };
        conversion_ = source.samples->size() > longClip ? ThreadPool::Shared().Start(convert) : nullptr;
        if (!conversion_) *converted_ = Convert(source, mixesToOne);
    }
    if (conversion_ && !conversion_->isDone()) return false;
    const int format = source.channels == 2 && !mixesToOne ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16;
    do TakePiece(format, source.frequency);
    while (converted_ && !conversion_);
    return !converted_;
}

void DeviceCopy::TakePiece(int format, int frequency) {
    const size_t size = std::min(pieceSize, converted_->size() - taken_);
    alGenBuffers(1, &buffers_.emplace_back());
    alBufferData(buffers_.back(), format, converted_->data() + taken_, int(size * sizeof(int16_t)), frequency);
    taken_ += size;
    if (taken_ < converted_->size()) return;
    converted_ = nullptr;
    conversion_ = nullptr;
}

DeviceCopy::Converted DeviceCopy::Convert(const Source& source, bool mixesToOne) {
    const std::vector<float>& from = *source.samples;
    const auto convert = [](float value) { return int16_t(std::clamp(value, -1.0f, 1.0f) * 32767); };
    Converted samples(mixesToOne ? from.size() / 2 : from.size());
    for (size_t i = 0; i < samples.size(); ++i)
        samples[i] = convert(mixesToOne ? (from[2 * i] + from[2 * i + 1]) / 2 : from[i]);
    return samples;
}

void DeviceCopy::Release(int device) {
    if (!buffers_.empty() && device_ == device) alDeleteBuffers(int(buffers_.size()), buffers_.data());
    buffers_.clear();
}

}  // namespace engine
