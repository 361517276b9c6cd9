// Computes how loud the listener hears a sound, which depends on the distance of its source.
#include "engine/audio/AudioMixer.h"
#include "engine/core/Transform.h"
#include "engine/math/Scalar.h"

namespace engine {

float AudioSource::ShareHeardFrom(float distance) const {
    return 1 - InverseLerp(minDistance, std::max(maxDistance, minDistance + 1e-3f), distance);
}

Transform* AudioMixer::Ear() {
    return listeners_.empty() || !listeners_.back() ? nullptr : &listeners_.back()->transform();
}

float AudioMixer::LoudnessOf(const Voice& voice) {
    const AudioSource& source = *voice.source;
    if (muted || source.mute || source.groupMute || voice.paused) return 0;
    float loudness = Clamp01(source.volume * voice.scale) * Clamp01(source.groupVolume) * Clamp01(masterVolume);
    Transform* ear = Ear();
    if (!source.spatial || !ear) return loudness;
    return loudness * source.ShareHeardFrom(Distance(source.transform().position(), ear->position()));
}

}  // namespace engine
