// All voices, and the device that makes them heard.
//
//     AudioMixer::Install(world, AudioMixer::Output::Speakers);   // falls back to silence when there is no device
//     AudioMixer::Install(world, AudioMixer::Output::Memory);     // tests: Render() gives what would be heard
//
// Voices live by the frame's clock, so without a device every state is reported as with one. The device mixes on a
// thread of its own that never calls back.
#pragma once

#include "engine/audio/AudioSource.h"

namespace engine {

class World;

class AudioMixer {
public:
    enum class Output { Speakers, Memory, Silence };
    static constexpr int mostHeard = 32;
    static constexpr int memoryFrequency = 44100;

    static void Install(World& world, Output output);
    static void Shutdown();
    static float masterVolume;
    static bool muted;

    static void Advance(float seconds);
    // The device mixes on by itself: while no frames come, as during a phone call, it has to be told.
    static void Rest(bool rests);
    // Stereo samples, for Output::Memory.
    static std::vector<float> Render(float seconds);
    static int voiceCount();
    static int heardCount();

private:
    friend class AudioSource;
    friend class AudioListener;
    friend class AudioClip;

    struct Voice {
        Ref<AudioSource> source;
        Strong<AudioClip> clip;
        bool main = false, paused = false;  // the source's own clip, or a sound beside it
        float scale = 1;
        double time = 0;
        bool runs = false;     // since the last frame, which counts for its time
        uint32_t channel = 0;  // the device's source while it is heard
        float loudness = 0;
        bool loops() const { return main && source->loop; }
    };

    static void Start(AudioSource& source, Strong<AudioClip> clip, bool main, float scale);
    static void StopWhere(const std::function<bool(const Voice&)>& which);
    static Voice* MainVoice(const AudioSource& source);
    static Transform* Ear();  // none where nobody listens
    static float LoudnessOf(const Voice& voice);
    static void ReplaceLostDevice(float seconds);
    static void Pass(Voice& voice, float seconds);
    static void Hear(Voice& voice);
    static void Silence(Voice& voice);
    static void Place(const Voice& voice);
    static const DeviceCopy* CopyOf(AudioClip& clip, bool spatial);  // null while it is on its way to the device
    static void Release(AudioClip& clip);

    static std::vector<Voice> voices_;
    static std::vector<Ref<AudioListener>> listeners_;
};

}  // namespace engine
