#include "engine/audio/AudioClip.h"

#include "engine/audio/SoundFile.h"
#include "engine/core/Log.h"
#include "engine/files/BinaryWriter.h"

namespace engine {
namespace {

class HeldSamples : public SoundReader {
public:
    HeldSamples(std::vector<int16_t> samples, int channels)
        : samples_(std::make_shared<const std::vector<int16_t>>(std::move(samples))), channels_(channels) {}

    void Seek(int64_t sample) override { next_ = std::min(size_t(sample) * size_t(channels_), samples_->size()); }
    size_t Read(std::span<int16_t> into) override {
        const size_t count = std::min(into.size(), samples_->size() - next_);
        std::copy_n(samples_->begin() + ptrdiff_t(next_), count, into.begin());
        next_ += count;
        return count;
    }
    std::shared_ptr<SoundReader> OpenAgain() const override { return std::make_shared<HeldSamples>(*this); }

private:
    std::shared_ptr<const std::vector<int16_t>> samples_;
    int channels_;
    size_t next_ = 0;
};

AudioClip::Sound Hold(std::vector<int16_t> samples, int channels, int frequency) {
    const size_t length = samples.size() / size_t(channels);
    samples.resize(length * size_t(channels));  // drops an incomplete stereo frame at the end
    return {std::make_shared<HeldSamples>(std::move(samples), channels), channels, frequency, int64_t(length)};
}

}  // namespace

Strong<AudioClip> AudioClip::FromSamples(std::span<const float> samples, int channels, int frequency) {
    if (channels < 1 || channels > 2 || frequency < 1)
        throw BadArgument(fmt::format("a sound can't have {} channels at {} Hz", channels, frequency));
    std::vector<int16_t> stored(samples.size());
    std::transform(samples.begin(), samples.end(), stored.begin(), ToSoundSample);
    return From(Hold(std::move(stored), channels, frequency));
}

std::vector<float> AudioClip::samples() const {
    std::vector<int16_t> stored(size_t(sound_.length) * size_t(channels()));
    const std::shared_ptr<SoundReader> reader = OpenReader();
    reader->Seek(0);
    stored.resize(reader->Read(stored));
    std::vector<float> samples(stored.size());
    std::transform(stored.begin(), stored.end(), samples.begin(), [](int16_t sample) { return float(sample) / 32767; });
    return samples;
}

std::shared_ptr<SoundReader> AudioClip::OpenReader() const {
    const bool isFree = sound_.reader.use_count() == 1;
    return isFree ? sound_.reader : sound_.reader->OpenAgain();
}

Bytes AudioClip::Encode(std::span<const float> samples, int channels, int frequency) {
    const uint32_t size = uint32_t(samples.size() * 2);
    BinaryWriter out;
    auto tag = [&](std::string_view text) {
        for (char c : text) out.Write<uint8_t>(uint8_t(c));
    };
    tag("RIFF");
    out.Write<uint32_t>(36 + size);
    tag("WAVE");
    tag("fmt ");
    out.Write<uint32_t>(16);
    out.Write<uint16_t>(1);
    out.Write<uint16_t>(uint16_t(channels));
    out.Write<uint32_t>(uint32_t(frequency));
    out.Write<uint32_t>(uint32_t(frequency * channels * 2));
    out.Write<uint16_t>(uint16_t(channels * 2));
    out.Write<uint16_t>(16);
    tag("data");
    out.Write<uint32_t>(size);
    for (float sample : samples) out.Write<int16_t>(ToSoundSample(sample));
    return out.bytes();
}

Strong<AudioClip> AudioClip::Decode(ByteView bytes, const std::string& name) {
    Strong<AudioClip> clip = From(DecodeSound(Bytes(bytes.begin(), bytes.end()), name));
    clip->SetName(name);
    return clip;
}

AudioClip::Sound AudioClip::DecodeSound(Bytes bytes, const std::string& name, double longest) {
    const auto file = std::make_shared<SoundFile>(std::make_shared<const Bytes>(std::move(bytes)), name);
    const int channels = file->channels(), frequency = file->frequency();
    const std::optional<int64_t> length = file->length();
    std::vector<int16_t> samples, piece(size_t(frequency * channels));
    while (const size_t count = file->Read(piece)) {
        // Even of a long sound the beginning is decoded. The library prepares its tables for that, which would delay the
        // frame in which the sound starts.
        if (length && double(*length) > longest * frequency) return {file, channels, frequency, *length};
        // Only the end tells the length of some MP3 files.
        if (samples.size() + count > size_t(SoundFile::maxSamples))
            throw FormatError(fmt::format("sound \"{}\" is too long", name));
        samples.insert(samples.end(), piece.begin(), piece.begin() + ptrdiff_t(count));
    }
    samples.shrink_to_fit();
    Sound sound = Hold(std::move(samples), channels, frequency);
    constexpr int64_t inexact = 2 * 1152;  // MP3 files only tell their length in blocks
    if (length && sound.length + inexact < *length)
        LogWarning("sound \"{}\" is cut off after {:.1f} of {:.1f} seconds", name, double(sound.length) / frequency,
                   double(*length) / frequency);
    return sound;
}

}  // namespace engine
