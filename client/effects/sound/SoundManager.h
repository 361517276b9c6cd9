// Plays all sounds and music by the ids of the sound table.
//
//     int handle = SoundManager::Instance()->PlayEffect(12, false, 0, 0);      // -1: not played
//     SoundManager::Instance()->PlayBgMusic(3);                                // fades from the current music
//
// It belongs to a persistent object that also has the audio listener, and that follows the local player.
#pragma once

#include "client/assets/bundles/AssetRefCacheGroup.h"
#include "client/effects/sound/SoundDataModel.h"
#include "client/effects/sound/SoundGroup.h"

namespace client {

class SoundManager : public Component {
public:
    std::vector<SoundGroupConfig> m_SoundGroupConfig;
    // handle of the last sound that was played with `UseGameSharedSound`; only one such sound plays at a time
    static inline int sGameSharedHandleId = 0;
    // Mute the skill sounds of other players and of their pets.
    static inline bool sMaskWithoutPlayerSkillSound = true, sMaskWithoutPlayerPetSkillSound = true;
    float playGCloudVoiceMusiceVolume = 0.2f;  // upper limit of the music's volume while a voice message plays

    static SoundManager* Instance() { return m_Instance.get(); }
    static void UpdateAudioListenerPos(const Vec3& heroStands);
    // turns the listener with the camera, so that left and right match the picture
    static void TurnAudioListener(const Quat& view);
    void SetAssetDataSource(std::unique_ptr<ISoundDataModel> model) { m_SoundDataModel = std::move(model); }

    bool Has(int id) const { return Find(id); }  // whether the sound table has this id
    // Plays a sound and returns its handle. Priority 0 means the priority in the table.
    int PlayEffect(int id, bool loop, float interval, int priority, Loudness loudness = nullptr);
    // Returns a higher priority, for the local player's own actions.
    static int PriorityOfOwn(int priority);
    // Returns the loudness of a sound at `place`: 1 near the listener, 0 out of earshot.
    float ShareHeardFrom(const Vec3& place) const;
    void StopEffect(int handleId);
    bool IsEffectPlaying(int handleId) const;
    void StopEffectGroup(int groupID);
    void StopAllEffect();
    void PlayPreloadEffect(const std::string& soundName);
    void PlayBgMusic(int id);
    // plays other music and returns the id of the previous one, so that the caller can return to it
    int PlayBgMusicOverlay(int id);
    void StopBgMusic();
    static void LowerMusicForVoice();  // lowers the music while a voice message plays
    static void GiveMusicBack() { voice_.End(); }
    MusicGroup* music() const { return Group<MusicGroup>(int(SoundGroupType::eMusic)); }

    void AddSceneSound(AudioSource& source);
    void RemoveSceneSound(const AudioSource& source);
    void ClearSceneSound();

    // `soundType` is the id of a group, or 1 for all groups of sound effects. If the group is unknown, the setters do
    // nothing, and GetVolume returns infinity.
    void SetMute(int soundType, bool mute);
    bool IsMute(int soundType) const;
    void SetVolume(int soundType, float value);
    float GetVolume(int soundType) const;
    void SetVolumeWithFade(int soundType, float value);
    static void MaskSkillSoundSetting(bool maskwithoutplayer, bool maskwithoutplayerpet);
    AudioSource* GetVoiceSound();

    // Keeps the bundle of a clip loaded while it is played; bundles of short sounds a little longer.
    void AddAssetRef(const AssetRefPtr& newAssetRef, bool shortSound);
    void ReleaseAll();
    void ReleaseAssetBundleReference() { ReleaseAll(); }
    AudioClipCacheGroup& audioClipAssetCacheGroup();
    void RegisterAssetCache(int id);
    void UnRegisterAssetCache(int id);

    void Awake() override;
    void Update() override;
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(SoundManager, (Component), (m_SoundGroupConfig, playGCloudVoiceMusiceVolume), (), ())

private:
    static constexpr size_t MAX_CACHE = 16;
    static constexpr float soundCacheUpdateTime = 1;
    template <class T>
    T* Group(int key) const {
        auto found = m_SoundGroups.find(key);
        return found == m_SoundGroups.end() ? nullptr : dynamic_cast<T*>(found->second.get());
    }
    void ForType(int soundType, const std::function<void(SoundGroupBase&)>& call) const;
    const AssetData* Find(int id) const { return m_SoundDataModel ? m_SoundDataModel->GetAssetData(id) : nullptr; }
    static bool MustBeDownloaded(const AssetData& sound);
    void ReleaseUnusedBundle();
    static void LogPlaySound(int id, const AssetData& sound);

    static inline Ref<SoundManager> m_Instance;
    static inline Claim<float> voice_;
    std::map<int, std::unique_ptr<SoundGroupBase>> m_SoundGroups;
    std::unique_ptr<ISoundDataModel> m_SoundDataModel;
    // bundles of recent sounds, and of the short ones among them; the most recently used bundle is the last
    std::vector<AssetRefPtr> m_AudioAssetBundleUsage, m_CachedAssetBundleUsage;
    AudioClipCacheGroup* m_AudioClipAssetCacheGroup = nullptr;
    Ref<AudioSource> _voiceSound;
    float soundCacheUpdateTimePass = 0;
    int lastPlayBackgroundMusicId = -1;
};

}  // namespace client
