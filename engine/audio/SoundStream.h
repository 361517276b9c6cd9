// Reads a sound while it plays, up to four seconds ahead, and hands it to a source of the audio device.
#pragma once

#include "engine/audio/AudioClip.h"

namespace engine {

class SoundStream {
public:
    // `mixesToOne`: mixes stereo sounds down to mono.
    SoundStream(const AudioClip& clip, bool mixesToOne, double start);
    // Deletes the buffers that the source has played, which are all once it was stopped. Returns their size in bytes.
    static int DeletePlayed(uint32_t source);
    // Takes back what the source has played, which is everything once it was stopped. Returns up to which second it has
    // played the sound; if the sound loops, this exceeds its length until Rewind is called.
    double TakeBack(uint32_t source);
    void Rewind(double seconds) { taken_ -= seconds; }
    // To be called in each frame.
    void Feed(uint32_t source, bool loops);

private:
    size_t ReadNext(bool loops);

    const std::shared_ptr<SoundReader> reader_;
    const int channels_, frequency_;
    const bool mixesToOne_, isShort_;
    double taken_;  // position in the sound up to which the source's buffers were taken back
    std::vector<int16_t> samples_;
};

}  // namespace engine
