// A sound in memory. Short sounds are held as samples of 16 bits. Long ones of bundles stay encoded, and are decoded
// while they play: a song of four minutes would take 42 MB otherwise.
//
//     Strong<AudioClip> clip = AudioClip::Decode(bytes, "steps.ogg");       // WAV, OGG and other libsndfile formats
//     Strong<AudioClip> spoken = AudioClip::FromSamples(samples, 1, 8000);  // a recording
#pragma once

#include "engine/audio/SoundReader.h"
#include "engine/core/Asset.h"
#include "engine/files/Bytes.h"
#include "engine/math/Scalar.h"

namespace engine {

class AudioClip : public Asset {
public:
    struct Sound {
        std::shared_ptr<SoundReader> reader;
        int channels = 1, frequency = 0;
        int64_t length = 0;  // samples per channel
    };
    // Decodes a sound file, on any thread. One of more than `longest` seconds is only opened. Throws FormatError, with
    // `name` in its text, if the data are broken.
    static Sound DecodeSound(Bytes file, const std::string& name, double longest = kInfinity);
    static Strong<AudioClip> Decode(ByteView bytes, const std::string& name);
    // Returns a WAV file with 16 bits per sample.
    static Bytes Encode(std::span<const float> samples, int channels, int frequency);
    static Strong<AudioClip> FromSamples(std::span<const float> samples, int channels, int frequency);
    static Strong<AudioClip> From(Sound sound) { return MakeAsset<AudioClip>(std::move(sound)); }

    int channels() const { return sound_.channels; }
    int frequency() const { return sound_.frequency; }
    int sampleCount() const { return int(sound_.length); }  // per channel
    float length() const { return float(sampleCount()) / float(frequency()); }
    std::vector<float> samples() const;  // Decodes the whole clip. The samples are interleaved, from -1 to 1.
    // Returns a reader that nothing else uses.
    std::shared_ptr<SoundReader> OpenReader() const;

    BOOST_DESCRIBE_CLASS(AudioClip, (Asset), (), (), ())

private:
    template <class T, class... A>
    friend Strong<T> MakeAsset(A&&...);
    explicit AudioClip(Sound sound) : sound_(std::move(sound)) {}

    const Sound sound_;
};

}  // namespace engine
