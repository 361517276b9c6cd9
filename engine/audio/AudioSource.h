// Where a sound comes from.
//
//     AudioSource& music = object.AddComponent<AudioSource>();
//     music.SetClip(song);
//     music.SetLoop(true);
//     music.Play();                     // the clip, anew
//     music.PlayOneShot(click);         // a voice of its own beside it
//
// Volumes above 1 are kept and held to 1 in the mix. A source with `spatial` is full up to `minDistance` and fades
// evenly to silence at `maxDistance`. Of all voices 32 are heard, by priority, then loudness; the others run on in
// silence.
#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/core/Component.h"

namespace engine {

class AudioSource : public Component {
public:
    AudioClip* clip() const { return clip_.get(); }
    void SetClip(Strong<AudioClip> clip);  // another one ends the clip's voice, not the others
    bool loop = false, mute = false, playOnAwake = true, spatial = false;
    float volume = 1, pitch = 1, minDistance = 1, maxDistance = 500;
    float groupVolume = 1;  // the player's word on all sounds of its kind; `volume` and `mute` stay its author's
    bool groupMute = false;
    int priority = 128;                         // 0 first
    float dopplerLevel = 1, reverbZoneMix = 1;  // kept, not heard

    void SetLoop(bool value) { loop = value; }

    void Play();
    void PlayOneShot(Strong<AudioClip> clip, float volumeScale = 1);
    void Stop();  // every voice of this source
    void Pause();
    void UnPause();
    bool isPlaying() const;
    float time() const;  // into the clip
    void SetTime(float seconds);
    // How much is left of a spatial sound so far away.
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

// The ear; the newest enabled one hears.
class AudioListener : public Component {
public:
    void OnEnable() override;
    void OnDisable() override;
    BOOST_DESCRIBE_CLASS(AudioListener, (Component), (), (), ())
};

}  // namespace engine
