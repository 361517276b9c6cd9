#include "engine/audio/SoundStream.h"

#include <AL/al.h>

namespace engine {

SoundStream::SoundStream(const AudioClip& clip, bool mixesToOne, double start)
    : reader_(clip.OpenReader()),
      channels_(clip.channels()),
      frequency_(clip.frequency()),
      mixesToOne_(mixesToOne && channels_ == 2),
      isShort_(clip.length() < 4),
      taken_(start),
      samples_(size_t(channels_ * std::max(frequency_ / 10, 1))) {
    reader_->Seek(int64_t(start * frequency_));
}

int SoundStream::DeletePlayed(uint32_t source) {
    ALint played = 0, bytes = 0;
    alGetSourcei(source, AL_BUFFERS_PROCESSED, &played);
    for (; played > 0; --played) {
        ALuint buffer = 0;
        ALint size = 0;
        alSourceUnqueueBuffers(source, 1, &buffer);
        alGetBufferi(buffer, AL_SIZE, &size);
        alDeleteBuffers(1, &buffer);
        bytes += size;
    }
    return bytes;
}

double SoundStream::TakeBack(uint32_t source) {
    taken_ += double(DeletePlayed(source)) / sizeof(int16_t) / (mixesToOne_ ? 1 : channels_) / frequency_;
    ALfloat offset = 0;
    alGetSourcef(source, AL_SEC_OFFSET, &offset);
    return taken_ + double(offset);
}

void SoundStream::Feed(uint32_t source, bool loops) {
    // Each buffer holds a tenth of a second. The source gets short sounds at once, since they are decoded already: so a slow
    // frame can't interrupt them. Of others, a frame only adds half a second, since decoding takes long.
    constexpr ALint most = 40, perFrame = 5;
    ALint queued = 0;
    alGetSourcei(source, AL_BUFFERS_QUEUED, &queued);
    for (const ALint wanted = isShort_ ? most : std::min(queued + perFrame, most); queued < wanted; ++queued) {
        const size_t count = ReadNext(loops);
        if (count == 0) return;
        ALuint buffer = 0;
        alGenBuffers(1, &buffer);
        alBufferData(buffer, channels_ == 2 && !mixesToOne_ ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, samples_.data(),
                     ALsizei(count * sizeof(int16_t)), frequency_);
        alSourceQueueBuffers(source, 1, &buffer);
    }
}

// Returns how many samples there are in `samples_` now.
size_t SoundStream::ReadNext(bool loops) {
    size_t count = reader_->Read(samples_);
    for (size_t more = 1; loops && more > 0 && count < samples_.size(); count += more) {
        reader_->Seek(0);
        more = reader_->Read(std::span(samples_).subspan(count));
    }
    if (!mixesToOne_) return count;
    for (size_t i = 0; i < count / 2; ++i) samples_[i] = int16_t((samples_[2 * i] + samples_[2 * i + 1]) / 2);
    return count / 2;
}

}  // namespace engine
