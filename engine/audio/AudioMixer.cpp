#include "engine/audio/AudioMixer.h"

#include <AL/al.h>

#include "engine/audio/AudioDevice.h"
#include "engine/audio/AudioTypes.h"
#include "engine/content/AssetKinds.h"
#include "engine/core/NamedOperation.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"
#include "engine/core/World.h"
#include "engine/math/Scalar.h"

namespace engine {
namespace {

float untilNextDevice = kInfinity;    // seconds until the next attempt to open a device; infinite while one is open
double frameStart = 0;                // real time at which the current frame began
constexpr double longestDecoded = 5;  // in seconds; longer sounds of bundles are decoded while they play
constexpr float shortestPause = 3, longestPause = 60;
float pause = shortestPause;  // seconds between two attempts to open a device

}  // namespace

float AudioMixer::masterVolume = 1;
bool AudioMixer::muted = false;
std::vector<AudioMixer::Voice> AudioMixer::voices_;
std::vector<Ref<AudioListener>> AudioMixer::listeners_;

void RegisterAudioTypes() {
    Register<AudioClip>("engine.AudioClip");
    Register<AudioSource>("engine.AudioSource").Saved("clip_");
    AddOperation<&AudioSource::Play>("Play");
    AddOperation<&AudioSource::Stop>("Stop");
    AddOperation<&AudioSource::Pause>("Pause");
    AddOperation<&AudioSource::UnPause>("UnPause");
    AddOperation<+[](AudioSource& it, AudioClip* clip) { it.PlayOneShot(clip); }>("PlayOneShot");
    Register<AudioListener>("engine.AudioListener");
    AssetKinds::Add<AudioClip>(
        "audio",
        [](AssetFile& file) {
            file.prepared = AudioClip::DecodeSound(std::move(file.bytes), file.name, longestDecoded);
        },
        [](AssetFile& file) { return AudioClip::From(std::move(std::any_cast<AudioClip::Sound&>(file.prepared))); });
}

void AudioMixer::Install(World& world, Output output) {
    Shutdown();
    RegisterAudioTypes();
    if (!AudioDevice::Open(output) && output != Output::Silence) {
        LogInfo("no sound device was found, so no sound can be heard");
        AudioDevice::Close();
        if (output == Output::Speakers) untilNextDevice = 0;
    }
    world.OnPhase(Phase::Begin, "sound clock", [] { frameStart = Time::realTime(); });
    // Runs after the late updates, which still move the sources.
    world.OnPhase(Phase::Particles, "sound", [] { Advance(Time::unscaledDelta()); });
    world.pausing.Add(&AudioMixer::Rest);
}

void AudioMixer::Shutdown() {
    StopWhere([](const Voice&) { return true; });
    listeners_.clear();
    AudioDevice::Close();
    untilNextDevice = kInfinity;
}

// Replaces a device that was lost, as when headphones are unplugged. All voices continue on the next available one.
void AudioMixer::ReplaceLostDevice(float seconds) {
    if (AudioDevice::isLost()) {
        for (Voice& voice : voices_) Silence(voice);
        AudioDevice::Close();
        untilNextDevice = 0;
    }
    untilNextDevice -= seconds;
    if (untilNextDevice > 0) return;
    const bool isFound = AudioDevice::Open(Output::Speakers);
    if (!isFound) AudioDevice::Close();
    untilNextDevice = isFound ? kInfinity : pause;
    // The pause between attempts grows, because opening a device takes long and the drivers log an error at each
    // failure.
    pause = isFound ? shortestPause : std::min(pause * 2, longestPause);
}

void AudioMixer::Start(AudioSource& source, Strong<AudioClip> clip, bool main, float scale) {
    if (clip->sampleCount() == 0) return;  // an empty clip would end at once
    voices_.push_back({.source = &source, .clip = std::move(clip), .main = main, .scale = scale});
}

void AudioMixer::StopWhere(const std::function<bool(const Voice&)>& which) {
    std::erase_if(voices_, [&](Voice& voice) {
        if (!which(voice)) return false;
        Silence(voice);
        return true;
    });
}

AudioMixer::Voice* AudioMixer::MainVoice(const AudioSource& source) {
    for (Voice& voice : voices_)
        if (voice.main && voice.source.get() == &source) return &voice;
    return nullptr;
}

static float PitchOf(const AudioSource& source) {
    return std::max(source.pitch, 0.01f);
}

void AudioMixer::Pass(Voice& voice, float seconds) {
    if (voice.runs && !voice.paused && voice.source && voice.clip) {
        voice.time += std::max(double(seconds) - voice.late, 0.0) * PitchOf(*voice.source);
        if (voice.stream) CatchUp(voice);
        if (const double length = voice.clip->length(); voice.loops() && voice.time >= length) {
            const double past = voice.time - std::fmod(voice.time, length);
            voice.time -= past;
            if (voice.stream) voice.stream->Rewind(past);
        }
    }
    voice.late = voice.runs ? 0 : Time::realTime() - frameStart;
    voice.runs = !voice.paused;
}

// In a very long frame, the device plays on for longer than the clocks show. The voice's time catches up, and with it the
// pictures of a video.
void AudioMixer::CatchUp(Voice& voice) {
    constexpr double noticed = 0.03;
    const double sinceStart = (Time::realTime() - frameStart) * PitchOf(*voice.source);
    const double played = voice.stream->TakeBack(voice.channel) - sinceStart;
    if (played > voice.time + noticed) voice.time = played;
}

void AudioMixer::Advance(float seconds) {
    ReplaceLostDevice(seconds);
    AudioDevice::StopFaded();
    for (Voice& voice : voices_) Pass(voice, seconds);
    StopWhere([&](const Voice& voice) {
        if (!voice.source || !voice.clip) return true;
        // written this way, a NaN from the pitch also ends the voice
        return !voice.loops() && !(voice.time < voice.clip->length());
    });
    std::vector<Voice*> ranking;
    for (Voice& voice : voices_) {
        voice.loudness = LoudnessOf(voice);
        if (AudioDevice::isOpen()) ranking.push_back(&voice);
    }
    std::stable_sort(ranking.begin(), ranking.end(), [](const Voice* a, const Voice* b) {
        bool hearA = a->loudness > 0, hearB = b->loudness > 0;
        if (hearA != hearB) return hearA;
        if (a->source->priority != b->source->priority) return a->source->priority < b->source->priority;
        return a->loudness > b->loudness;
    });
    for (size_t i = 0; i < ranking.size(); ++i)
        if (i >= size_t(maxHeard) || ranking[i]->loudness <= 0) Silence(*ranking[i]);
    for (size_t i = 0; i < std::min(ranking.size(), size_t(maxHeard)); ++i)
        if (ranking[i]->loudness > 0) Hear(*ranking[i]);
}

void AudioMixer::Rest(bool rests) {
    for (const Voice& voice : voices_) {
        // Pauses only voices that are playing, and resumes only paused ones: resuming a voice that has just ended would
        // start it again. A voice without a channel counts as stopped.
        ALint state = AL_STOPPED;
        if (voice.channel) alGetSourcei(voice.channel, AL_SOURCE_STATE, &state);
        if (rests && state == AL_PLAYING) alSourcePause(voice.channel);
        if (!rests && state == AL_PAUSED) alSourcePlay(voice.channel);
    }
}

// Returns whether the device has played all that it got so far. That happens if a very long frame delays the rest.
static bool HasRunDry(uint32_t channel) {
    ALint state = AL_PLAYING;
    alGetSourcei(channel, AL_SOURCE_STATE, &state);
    return state == AL_STOPPED;
}

void AudioMixer::Hear(Voice& voice) {
    const bool begins = !voice.channel;
    if (begins) {
        // The device can give only mono sounds a position.
        voice.stream = std::make_unique<SoundStream>(*voice.clip, voice.source->spatial, voice.time);
        voice.channel = AudioDevice::TakeChannel();
    }
    const bool rests = begins || HasRunDry(voice.channel);
    if (rests) voice.stream->TakeBack(voice.channel);  // The channel would play it again.
    voice.stream->Feed(voice.channel, voice.loops());
    Place(voice);
    if (rests && voice.time > 0) alSourcei(voice.channel, AL_SAMPLE_OFFSET, 1);  // then the device fades it in
    if (rests) alSourcePlay(voice.channel);
}

void AudioMixer::Place(const Voice& voice) {
    const AudioSource& source = *voice.source;
    alSourcef(voice.channel, AL_GAIN, voice.loudness);
    alSourcef(voice.channel, AL_PITCH, PitchOf(source));
    // The device gets the direction relative to the listener, in its right-handed coordinates.
    alSourcei(voice.channel, AL_SOURCE_RELATIVE, AL_TRUE);
    Transform* ear = Ear();
    Vec3 at = source.spatial && ear
                  ? ear->InverseTransformDirection(source.transform().position() - ear->position()).normalized()
                  : Vec3::zero;
    alSource3f(voice.channel, AL_POSITION, at.x, at.y, -at.z);
}

void AudioMixer::Silence(Voice& voice) {
    if (!voice.channel) return;
    AudioDevice::FadeOut(std::exchange(voice.channel, 0));
    voice.stream = nullptr;
}

std::vector<float> AudioMixer::Render(float seconds) {
    return AudioDevice::Render(seconds);
}

int AudioMixer::voiceCount() {
    return int(voices_.size());
}

int AudioMixer::heardCount() {
    return int(std::count_if(voices_.begin(), voices_.end(), [](const Voice& voice) { return voice.channel != 0; }));
}

}  // namespace engine
