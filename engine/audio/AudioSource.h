// Plays sounds, at the position of its object if `spatial` is set.
//
//     AudioSource& music = object.AddComponent<AudioSource>();
//     music.SetClip(song);
//     music.SetLoop(true);
//     music.Play();                     // the clip, from its beginning
//     music.PlayOneShot(click);         // plays at the same time as the clip
//
// Volumes above 1 are stored, but mixed as 1. A spatial source has its full volume up to `minDistance` and fades
// linearly to silence at `maxDistance`. At most 32 voices are mixed, chosen by priority and then by volume; the others
// continue silently.
#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/core/Component.h"

namespace engine {

class AudioSource : public Component {
public:
    AudioClip* clip() const { return clip_.get(); }
    void SetClip(Strong<AudioClip> clip);  // a different clip stops the previous one, but no one-shots
    bool loop = false, mute = false, playOnAwake = true, spatial = false;
    float volume = 1, pitch = 1, minDistance = 1, maxDistance = 500;
    // the user's volume setting for this kind of sound; `volume` and `mute` belong to the source itself
    float groupVolume = 1;
    bool groupMute = false;
    int priority = 128;                         // 0 is the highest
    float dopplerLevel = 1, reverbZoneMix = 1;  // stored only, without effect

    void SetLoop(bool value) { loop = value; }

    void Play();
    void PlayOneShot(Strong<AudioClip> clip, float volumeScale = 1);
    void Stop();  // also stops one-shots
    void Pause();
    void UnPause();
    bool isPlaying() const;
    float time() const;  // position in the clip, in seconds
    void SetTime(float seconds);
    // Returns the volume factor of a spatial source at this distance from the listener.
    float ShareHeardFrom(float distance) const;

    void OnEnable() override;
    void OnDisable() override;

    BOOST_DESCRIBE_CLASS(AudioSource, (Component),
                         (loop, mute, playOnAwake, spatial, volume, pitch, minDistance, maxDistance, priority,
                          dopplerLevel, reverbZoneMix),
                         (), (clip_))

private:
    Strong<AudioClip> clip_;
};

// The position and orientation from which sounds are heard. The most recently enabled listener counts.
class AudioListener : public Component {
public:
    void OnEnable() override;
    void OnDisable() override;
    BOOST_DESCRIBE_CLASS(AudioListener, (Component), (), (), ())
};

}  // namespace engine
