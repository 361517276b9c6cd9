#include "engine/audio/AudioSource.h"

#include "engine/audio/AudioMixer.h"

namespace engine {

void AudioSource::SetClip(Strong<AudioClip> clip) {
    if (clip == clip_) return;
    AudioMixer::StopWhere([this](const AudioMixer::Voice& voice) { return voice.main && voice.source.get() == this; });
    clip_ = std::move(clip);
}

void AudioSource::Play() {
    AudioMixer::StopWhere([this](const AudioMixer::Voice& voice) { return voice.main && voice.source.get() == this; });
    if (clip_ && activeAndEnabled()) AudioMixer::Start(*this, clip_, true, 1);
}

void AudioSource::PlayOneShot(Strong<AudioClip> clip, float volumeScale) {
    if (clip && activeAndEnabled()) AudioMixer::Start(*this, std::move(clip), false, volumeScale);
}

void AudioSource::Stop() {
    AudioMixer::StopWhere([this](const AudioMixer::Voice& voice) { return voice.source.get() == this; });
}

void AudioSource::Pause() {
    if (AudioMixer::Voice* voice = AudioMixer::MainVoice(*this)) voice->paused = true;
}

void AudioSource::UnPause() {
    if (AudioMixer::Voice* voice = AudioMixer::MainVoice(*this)) voice->paused = false;
}

bool AudioSource::isPlaying() const {
    return std::any_of(AudioMixer::voices_.begin(), AudioMixer::voices_.end(),
                       [this](const AudioMixer::Voice& voice) { return voice.source.get() == this && !voice.paused; });
}

float AudioSource::time() const {
    AudioMixer::Voice* voice = AudioMixer::MainVoice(*this);
    return voice ? float(voice->time) : 0;
}

void AudioSource::SetTime(float seconds) {
    AudioMixer::Voice* voice = AudioMixer::MainVoice(*this);
    if (!voice || !voice->clip) return;  // the clip's bundle may just have been unloaded
    AudioMixer::Silence(*voice);         // the next frame starts it again at the new time
    voice->time = std::clamp(seconds, 0.0f, voice->clip->length());
    voice->runs = false;
}

void AudioSource::OnEnable() {
    if (playOnAwake) Play();
}

void AudioSource::OnDisable() {
    Stop();
}

void AudioListener::OnEnable() {
    AudioMixer::listeners_.push_back(this);
}

void AudioListener::OnDisable() {
    std::erase(AudioMixer::listeners_, Ref<AudioListener>(this));
}

}  // namespace engine
