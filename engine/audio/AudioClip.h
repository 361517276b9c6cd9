// A sound in memory.
//
//     Strong<AudioClip> clip = AudioClip::Decode(bytes, "steps.ogg");       // WAV, OGG and other libsndfile formats
//     Strong<AudioClip> spoken = AudioClip::FromSamples(samples, 1, 8000);  // a recording
#pragma once

#include "engine/audio/DeviceCopy.h"
#include "engine/core/Asset.h"
#include "engine/files/Bytes.h"

namespace engine {

class AudioClip : public Asset {
public:
    struct Sound {
        std::vector<float> samples;
        int channels = 1, frequency = 0;
    };
    // Decodes a sound file, on any thread. Throws FormatError, with `name` in its text, if the data are broken.
    static Sound DecodeSound(ByteView bytes, const std::string& name);
    static Strong<AudioClip> Decode(ByteView bytes, const std::string& name);
    // Returns a WAV file with 16 bits per sample.
    static Bytes Encode(std::span<const float> samples, int channels, int frequency);
    static Strong<AudioClip> FromSamples(std::vector<float> samples, int channels, int frequency);

    int channels() const { return channels_; }
    int frequency() const { return frequency_; }
    int sampleCount() const { return int(samples_.size()) / channels_; }  // per channel
    float length() const { return float(sampleCount()) / float(frequency_); }
    const std::vector<float>& samples() const { return samples_; }  // interleaved, -1 to 1

    ~AudioClip() override;
    BOOST_DESCRIBE_CLASS(AudioClip, (Asset), (), (), ())

private:
    friend class AudioMixer;
    template <class T, class... A>
    friend Strong<T> MakeAsset(A&&...);
    AudioClip(std::vector<float> samples, int channels, int frequency);

    std::vector<float> samples_;
    int channels_, frequency_;
    // the clip's copies on the audio device: one unchanged, one mixed down to mono for spatial sounds
    std::array<DeviceCopy, 2> copies_;
};

}  // namespace engine
