// Gives out the samples of a sound piece by piece, while the sound plays.
#pragma once

#include "engine/Common.h"

namespace engine {

// Converts a sample from the range of -1 to 1.
inline int16_t ToSoundSample(float value) {
    return int16_t(std::lrint(std::clamp(value, -1.0f, 1.0f) * 32767));
}

class SoundReader {
public:
    virtual ~SoundReader() = default;
    virtual void Seek(int64_t sample) = 0;  // counted per channel
    // Reads the next samples, interleaved, and returns how many there were: fewer than wanted at the end of the sound,
    // and none if the next ones don't exist yet.
    virtual size_t Read(std::span<int16_t> samples) = 0;
    // Returns another reader of the same sound.
    virtual std::shared_ptr<SoundReader> OpenAgain() const = 0;
};

}  // namespace engine
