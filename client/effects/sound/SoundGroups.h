// Groups of sounds, each with a volume: background music, sound effects that share a few players, audio sources of the
// scene, and sounds that are preloaded at start-up.
#pragma once

#include "client/assets/bundles/AssetRef.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Claimed.h"
#include "engine/tween/Tween.h"

namespace client {

enum class SoundGroupType { eMusic = 0, eSound = 1, eSoundPreload = 2, eSound3D = 3 };
BOOST_DESCRIBE_ENUM(SoundGroupType, eMusic, eSound, eSoundPreload, eSound3D)

// What happens if a requested sound is already being played by a player (audio source) of the group. Yes: the first
// free player plays it, too. YesAndSteal: the same player starts it again. YesAndStealFirst and No: a free player plays
// it, too, if one comes before that player in the group's list; otherwise SoundGroupDropMode decides.
enum class CanPlayMultiSameSoundMode { Yes = 0, YesAndSteal = 1, YesAndStealFirst = 2, No = 3 };
BOOST_DESCRIBE_ENUM(CanPlayMultiSameSoundMode, Yes, YesAndSteal, YesAndStealFirst, No)
// What a group does with a requested sound when all of its audio sources are busy.
enum class SoundGroupDropMode {
    dropPlayRequest = 0,
    stealOldest = 1,
    stealLowestPrioriy = 2,
    stealLowestPrioriyAndOldest = 3
};
BOOST_DESCRIBE_ENUM(SoundGroupDropMode, dropPlayRequest, stealOldest, stealLowestPrioriy, stealLowestPrioriyAndOldest)

struct SoundGroupConfig {
    int groupID = 100;
    std::string groupDesc;
    int maxSound = 8;
    CanPlayMultiSameSoundMode canPlayMultiSameSoundMode = CanPlayMultiSameSoundMode::No;
    SoundGroupDropMode soundDropMode = SoundGroupDropMode::stealOldest;
    bool enable = false;
};
BOOST_DESCRIBE_STRUCT(SoundGroupConfig, (),
                      (groupID, groupDesc, maxSound, canPlayMultiSameSoundMode, soundDropMode, enable))

class SoundGroupBase {
public:
    explicit SoundGroupBase(SoundGroupType type) : mGroupType(type) {}
    virtual ~SoundGroupBase() = default;
    SoundGroupType groupType() const { return mGroupType; }
    bool IsMute() const { return mIsMute; }
    float Volume() const { return m_Volume; }
    virtual void SetMute(bool value) { mIsMute = value; }
    virtual void SetVolume(float value) { m_Volume = value; }
    virtual void SetVolumeWithFade(float value) { m_Volume = value; }
    virtual void Clear() {}
    virtual void Update() {}  // called every frame

protected:
    void Apply(AudioSource* source) const;

private:
    SoundGroupType mGroupType;
    bool mIsMute = false;
    float m_Volume = 1;
};

class MusicGroup : public SoundGroupBase {
public:
    float musicEnterTime = 2, musicExitTime = 2;  // seconds
    // Upper limit of the volume, which is lowered during a voice message, for example. The user's own volume setting is
    // kept and may change meanwhile.
    Claimed<float> loudest{std::numeric_limits<float>::infinity(), [this](float) { FadeToAllowed(); }};
    MusicGroup();
    void PlaySound(const std::string& bundleName, const std::string& assetName);
    void StopSound();
    void PauseSound();
    void ResumeSound();
    void SetMute(bool value) override;
    void SetVolume(float value) override;
    void SetVolumeWithFade(float value) override;
    void Clear() override;

private:
    struct Song {
        Strong<AudioClip> clip;
        AssetRefPtr bundle;
    };
    void OnAssetLoadFinish(int loadID, AudioClip* clip, const AssetRefPtr& bundle);
    void Silence();
    void Forget();  // forgets the requested music, even if it is still loading, so that it can be requested again
    void FadeIn();
    void FadeOut();
    float HeardVolume() const { return std::min(Volume(), loudest.get()); }
    void FadeToAllowed();
    void FadeTo(float volume, float seconds, std::function<void()> then);

    Ref<AudioSource> m_BgMusic;
    Song current_, next_;
    std::string m_BundleName, m_AssetName;  // bundle and name of the music that was requested last
    int m_LoadID = 0;
    Tween m_FadeTween;
    bool isLeaving_ = false;  // the current music is fading out
};

class Sound3DGroup : public SoundGroupBase {
public:
    Sound3DGroup() : SoundGroupBase(SoundGroupType::eSound3D) {}
    void AddSceneSound(AudioSource& audio);
    void RemoveSceneSound(const AudioSource& audio);
    void ClearScene() { m_SoundList.clear(); }
    void SetMute(bool value) override;
    void SetVolume(float value) override;

private:
    std::vector<Ref<AudioSource>> m_SoundList;
};

class SoundPreloadGroup : public SoundGroupBase {
public:
    SoundPreloadGroup();
    void PlaySound(const std::string& soundName);
    void StopSound(const std::string& soundName);
    void SetMute(bool value) override;
    void SetVolume(float value) override;

private:
    std::map<std::string, Ref<AudioSource>> mSoundTable;
};

}  // namespace client
