/*
 * Changes the tempo and pitch of an encoded voice clip and returns the result as a WAV file.
 * Ponticello does this on Android alone and hands the bytes back unchanged elsewhere.
 * PonticelloAndroid decodes the clip, passes its float samples through SoundTouch in Change and
 * packs them with WriteWav. An exception or an empty result becomes nullopt.
 */
#include "client/app/PonticelloHelper.h"

#include <soundtouch/SoundTouch.h>

#include "engine/audio/AudioClip.h"
#include "engine/core/Log.h"
#include "engine/files/BinaryWriter.h"
#include "engine/platform/Platform.h"

namespace client {
namespace {

// 16 bits a sample.
Bytes WriteWav(std::span<const float> samples, int channels, int frequency) {
    // Two bytes a sample, counted over all channels: one second of stereo at 44100 Hz has 88200
    // samples, so size is 176400 and the RIFF size below is 176436.
    const uint32_t size = uint32_t(samples.size() * 2);
    BinaryWriter out;
    auto tag = [&](std::string_view text) {
        for (char c : text) out.Write<uint8_t>(uint8_t(c));
    };
    tag("RIFF"), out.Write<uint32_t>(36 + size), tag("WAVE");
    tag("fmt "), out.Write<uint32_t>(16);
    out.Write<uint16_t>(1), out.Write<uint16_t>(uint16_t(channels));
    out.Write<uint32_t>(uint32_t(frequency)), out.Write<uint32_t>(uint32_t(frequency * channels * 2));
    out.Write<uint16_t>(uint16_t(channels * 2)), out.Write<uint16_t>(16);
    tag("data"), out.Write<uint32_t>(size);
    // Clamping first keeps loud samples inside the range of int16: 1.5 becomes 32767 and -1
    // becomes -32767.
    for (float sample : samples) out.Write<int16_t>(int16_t(std::lrint(std::clamp(sample, -1.0f, 1.0f) * 32767)));
    return out.bytes();
}

std::vector<float> Change(const AudioClip& clip, float tempo, float pitch) {
    soundtouch::SoundTouch changer;
    changer.setSampleRate(uint32_t(clip.frequency()));
    changer.setChannels(uint32_t(clip.channels()));
    changer.setTempo(tempo);
    changer.setPitchSemiTones(pitch);
    changer.putSamples(clip.samples().data(), uint32_t(clip.sampleCount()));
    // Pushes out what SoundTouch still holds back; without it the end of the clip would be
    // missing.
    changer.flush();
    // numSamples counts per channel, so the interleaved buffer needs that number times the
    // channels.
    std::vector<float> changed(size_t(changer.numSamples()) * size_t(clip.channels()));
    changer.receiveSamples(changed.data(), changer.numSamples());
    return changed;
}

}  // namespace

std::optional<Bytes> PonticelloHelper::Ponticello(Bytes buff, float tempo, float pitch) {
    if (Platform::kind != PlatformKind::Android) return buff;
    return PonticelloAndroid(buff, tempo, pitch);
}

std::optional<Bytes> PonticelloHelper::PonticelloAndroid(ByteView buff, float tempo, float pitch) {
    try {
        Strong<AudioClip> clip = AudioClip::Decode(buff, "voice clip");
        std::vector<float> changed = Change(*clip, tempo, pitch);
        if (changed.empty()) return std::nullopt;
        return WriteWav(changed, clip->channels(), clip->frequency());
    } catch (const std::exception& e) {
        LogException(e, "voice clip");
        return std::nullopt;
    }
}

}  // namespace client
