// Keeps all voices (sounds that are being played) and mixes the most important ones on the audio device.
//
//     AudioMixer::Install(world, AudioMixer::Output::Speakers);   // works silently if there is no device
//     AudioMixer::Install(world, AudioMixer::Output::Memory);     // tests: Render() returns the mixed samples
//
// The time of a voice follows the frames' clock, so it starts and ends in the same way without a device. The device
// mixes on a thread of its own, which never calls back.
#pragma once

#include "engine/audio/AudioSource.h"
#include "engine/audio/SoundStream.h"

namespace engine {

class World;

class AudioMixer {
public:
    enum class Output { Speakers, Memory, Silence };
    static constexpr int maxHeard = 32;
    static constexpr int memoryFrequency = 44100;

    static void Install(World& world, Output output);
    static void Shutdown();
    static float masterVolume;
    static bool muted;

    static void Advance(float seconds);
    // Pauses or resumes all sounds on the device, which would otherwise keep playing while no frames run, as during a
    // phone call.
    static void Rest(bool rests);
    // Returns the next stereo samples, for Output::Memory.
    static std::vector<float> Render(float seconds);
    static int voiceCount();
    static int heardCount();

private:
    friend class AudioSource;
    friend class AudioListener;

    struct Voice {
        Ref<AudioSource> source;
        Strong<AudioClip> clip;
        bool main = false, paused = false;  // main: plays the source's own clip, and isn't a one-shot
        float scale = 1;
        double time = 0;
        bool runs = false;     // was playing at the last frame, so the next one advances its time
        double late = 0;       // how many seconds after the start of the last frame the voice began to play
        uint32_t channel = 0;  // the OpenAL source that plays the voice; 0 while the voice isn't mixed
        std::unique_ptr<SoundStream> stream;  // feeds `channel`
        float loudness = 0;
        bool loops() const { return main && source->loop; }
    };

    static void Start(AudioSource& source, Strong<AudioClip> clip, bool main, float scale);
    static void StopWhere(const std::function<bool(const Voice&)>& which);
    static Voice* MainVoice(const AudioSource& source);
    static Transform* Ear();  // transform of the listener; null if there is no listener
    static float LoudnessOf(const Voice& voice);
    static void ReplaceLostDevice(float seconds);
    static void Pass(Voice& voice, float seconds);
    static void CatchUp(Voice& voice);
    static void Hear(Voice& voice);
    static void Silence(Voice& voice);
    static void Place(const Voice& voice);

    static std::vector<Voice> voices_;
    static std::vector<Ref<AudioListener>> listeners_;
};

}  // namespace engine
