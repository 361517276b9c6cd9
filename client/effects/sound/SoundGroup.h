// Sound effects that share a few players (audio sources). When all are busy, the group's rule decides which sound is
// stopped.
//
//     int handle = group.PlaySound("sound/hit.ab", "hit", 12, false, 0, 3);      // -1: not played
//     group.StopSound(handle);                                                   // does nothing if the sound has ended
#pragma once

#include "client/effects/sound/SoundGroups.h"
#include "engine/core/SceneObject.h"

namespace client {

class SoundGroup;

// Returns a factor for the sound's own volume, from 0 to 1. It is called when the sound starts, and in every frame
// while the sound loops. An empty function means 1.
using Loudness = std::function<float()>;

// One of the audio sources that a group shares, and the sound that it plays.
class SoundEffectInfo {
public:
    SoundEffectInfo(SoundGroup& group, AudioSource& source) : audioSource(&source), group_(group) {}

    Ref<AudioSource> audioSource;
    bool isFree = true;
    int soundConfigID = 0;
    int priority = 0;
    double stamp = 0;  // real time of the request

    int handle() const { return m_Handle; }
    int Play(const std::string& bundleName, const std::string& assetName, int soundConfigID, bool loop, float interval,
             int priority, Loudness loudness);
    void Stop();
    void Reset();
    // Returns whether this is a looping sound that is out of earshot. It keeps playing, since it may come nearer.
    bool IsUnheard() const { return m_IsLoop && loudness_ && loudness_() == 0; }
    void FollowLoudness();  // updates the volume of a looping sound
    // Returns the id of the group that plays the sound; -1 if the sound has ended.
    static int SoundHandleForGroupID(int handle);

private:
    static constexpr float SHORT_SOUND_LENGTH = 3;  // seconds; the bundles of shorter sounds stay loaded longer
    static void OnResourceLoaded(int handle, AudioClip* clip, const AssetRefPtr& bundle);
    void Begin(AudioClip& clip, const AssetRefPtr& bundle);
    static Sequence ResetAfter(int handle, float seconds);
    static Sequence PlayAgainAndAgain(int handle, float period);
    static SoundEffectInfo* Player(int handle);  // returns the player of a sound; null if the sound has ended
    static std::unordered_map<int, SoundEffectInfo*>& Playing();

    int m_Handle = 0;
    SoundGroup& group_;
    std::string m_BundleName, m_AssetName;
    Loudness loudness_;
    float interval = 0;
    bool m_IsLoop = false;
    AssetRefPtr assetRef_;
    SequenceHandle waiting_;  // waits until the sound ends or has to be repeated
};

class SoundGroup : public SoundGroupBase {
public:
    explicit SoundGroup(const SoundGroupConfig& config);
    int PlaySound(const std::string& bundleName, const std::string& assetName, int soundConfigID, bool loop,
                  float interval, int priority, Loudness loudness = nullptr);
    bool StopSound(int handleId);
    bool IsPlaying(int handleId) const { return Find(handleId); }
    void StopAllSound();
    void SetMute(bool value) override;
    void SetVolume(float value) override;
    void Clear() override;
    void Update() override;

    int id() const { return config_.groupID; }
    // Returns how loud a sound may start. If the same sound has started at this moment, its loudness is subtracted:
    // identical waves add up, so several equal hits at once would be too loud.
    float LeftOf(float loudness, int soundConfigID);
    void ForgetStart(int soundConfigID) { starts_.erase(soundConfigID); }

private:
    struct Start {
        int frame;
        double time;     // real time
        float loudness;  // of all sounds that started at this moment
    };
    SoundEffectInfo* Find(int handleId) const;
    SoundEffectInfo* GetFreeSoundPlayer(int soundConfigID) const;
    SoundEffectInfo* Steal(int priority);

    SoundGroupConfig config_;
    std::map<int, Start> starts_;  // the last one of each sound, by its id
    std::vector<std::unique_ptr<SoundEffectInfo>> m_SoundList;
};

}  // namespace client
