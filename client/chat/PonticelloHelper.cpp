#include "client/chat/PonticelloHelper.h"

#include <soundtouch/SoundTouch.h>

#include "engine/audio/AudioClip.h"
#include "engine/core/Log.h"
#include "engine/platform/Platform.h"

namespace client {
namespace {

std::vector<float> Change(const AudioClip& clip, float tempo, float pitch) {
    soundtouch::SoundTouch changer;
    changer.setSampleRate(uint32_t(clip.frequency()));
    changer.setChannels(uint32_t(clip.channels()));
    // With a tempo of 0, the result would be infinite.
    changer.setTempo(tempo > 0 ? std::clamp(tempo, 0.1f, 10.0f) : 1);
    changer.setPitchSemiTones(std::clamp(pitch, -36.0f, 36.0f));
    changer.putSamples(clip.samples().data(), uint32_t(clip.sampleCount()));
    changer.flush();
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
        return AudioClip::Encode(changed, clip->channels(), clip->frequency());
    } catch (const std::exception& e) {
        LogException(e, "voice clip");
        return std::nullopt;
    }
}

}  // namespace client
