#include "engine/audio/AudioClip.h"

#include <sndfile.h>

#include "engine/audio/AudioMixer.h"
#include "engine/core/Log.h"
#include "engine/files/BinaryWriter.h"

namespace engine {
namespace {

struct Source {
    ByteView bytes;
    sf_count_t at = 0;
};

Source& From(void* user) {
    return *static_cast<Source*>(user);
}

SF_VIRTUAL_IO memoryFile{
    [](void* user) { return sf_count_t(From(user).bytes.size()); },
    [](sf_count_t offset, int whence, void* user) {
        Source& source = From(user);
        sf_count_t base = whence == SEEK_SET ? 0 : whence == SEEK_CUR ? source.at : sf_count_t(source.bytes.size());
        return source.at = std::clamp<sf_count_t>(base + offset, 0, sf_count_t(source.bytes.size()));
    },
    [](void* into, sf_count_t count, void* user) {
        Source& source = From(user);
        count = std::min(count, sf_count_t(source.bytes.size()) - source.at);
        std::copy_n(source.bytes.begin() + source.at, count, static_cast<uint8_t*>(into));
        source.at += count;
        return count;
    },
    [](const void*, sf_count_t, void*) { return sf_count_t(0); },
    [](void* user) { return From(user).at; },
};

constexpr sf_count_t maxSamples = 64 << 20;  // the largest clip that is decoded: 12 minutes in stereo

}  // namespace

AudioClip::AudioClip(std::vector<float> samples, int channels, int frequency)
    : samples_(std::move(samples)), channels_(channels), frequency_(frequency) {
    samples_.resize(samples_.size() -
                    samples_.size() % size_t(channels));  // drops an incomplete stereo frame at the end
}

AudioClip::~AudioClip() {
    AudioMixer::Release(*this);
}

Strong<AudioClip> AudioClip::FromSamples(std::vector<float> samples, int channels, int frequency) {
    if (channels < 1 || channels > 2 || frequency < 1)
        throw BadArgument(fmt::format("a sound can't have {} channels at {} Hz", channels, frequency));
    return MakeAsset<AudioClip>(std::move(samples), channels, frequency);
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
    for (float sample : samples) out.Write<int16_t>(int16_t(std::lrint(std::clamp(sample, -1.0f, 1.0f) * 32767)));
    return out.bytes();
}

Strong<AudioClip> AudioClip::Decode(ByteView bytes, const std::string& name) {
    Sound sound = DecodeSound(bytes, name);
    Strong<AudioClip> clip = FromSamples(std::move(sound.samples), sound.channels, sound.frequency);
    clip->SetName(name);
    return clip;
}

AudioClip::Sound AudioClip::DecodeSound(ByteView bytes, const std::string& name) {
    Source source{bytes};
    SF_INFO info{};
    std::unique_ptr<SNDFILE, int (*)(SNDFILE*)> file(sf_open_virtual(&memoryFile, SFM_READ, &info, &source), sf_close);
    if (!file) throw FormatError(fmt::format("sound \"{}\": {}", name, sf_strerror(nullptr)));
    if (info.channels < 1 || info.channels > 2)
        throw FormatError(
            fmt::format("sound \"{}\" has {} channels, but only mono and stereo are supported", name, info.channels));
    if (info.frames <= 0 || info.frames > maxSamples / info.channels)
        throw FormatError(fmt::format("sound \"{}\" can't be loaded with {} samples in {} channels", name, info.frames,
                                      info.channels));
    std::vector<float> samples(size_t(info.frames) * size_t(info.channels));
    sf_count_t read = sf_readf_float(file.get(), samples.data(), info.frames);
    constexpr sf_count_t inexact = 2 * 1152;  // MP3 files only tell their length in blocks
    if (read + inexact < info.frames)
        LogWarning("sound \"{}\" is cut off after {:.1f} of {:.1f} seconds", name, double(read) / info.samplerate,
                   double(info.frames) / info.samplerate);
    samples.resize(size_t(read) * size_t(info.channels));
    return {std::move(samples), info.channels, info.samplerate};
}

}  // namespace engine
