#include "client/effects/sound/SoundManager.h"

#include "client/frame/config/AppDataModel.h"
#include "client/frame/log/WarnOnce.h"
#include "engine/core/Log.h"
#include "engine/math/Scalar.h"

namespace client {

void SoundManager::Awake() {
    sceneObject().KeepAcrossScenes();
    m_Instance = this;
    m_SoundGroups[int(SoundGroupType::eSoundPreload)] = std::make_unique<SoundPreloadGroup>();
    m_SoundGroups[int(SoundGroupType::eMusic)] = std::make_unique<MusicGroup>();
    m_SoundGroups[int(SoundGroupType::eSound3D)] = std::make_unique<Sound3DGroup>();
    std::erase_if(m_SoundGroupConfig, [](const SoundGroupConfig& config) { return !config.enable; });
    for (auto config = m_SoundGroupConfig.rbegin(); config != m_SoundGroupConfig.rend(); ++config)
        m_SoundGroups[config->groupID] = std::make_unique<SoundGroup>(*config);
}

// Moves the audio listener to the local player's position, not to that of the camera.
void SoundManager::UpdateAudioListenerPos(const Vec3& heroStands) {
    if (m_Instance) m_Instance->transform().SetPosition(heroStands);
}
void SoundManager::TurnAudioListener(const Quat& view) {
    if (m_Instance) m_Instance->transform().SetRotation(view);
}

// ---- sound effects

int SoundManager::PlayEffect(int id, bool loop, float interval, int priority, Loudness loudness) {
    const AssetData* sound = id == 0 ? nullptr : Find(id);
    if (!sound && id > 0) WarnOnce("there is no sound {} in the table soundconfig", id);
    if (!sound || MustBeDownloaded(*sound)) return -1;
    SoundGroup* group = Group<SoundGroup>(sound->soundGroupID);
    if (!group) {
        WarnOnce("sound {} can't be played: the SoundManager has no group {}", id, sound->soundGroupID);
        return -1;
    }
    LogPlaySound(id, *sound);
    return group->PlaySound(sound->assetBundleName, sound->assetName, id, loop, interval,
                            priority == 0 ? sound->priority : priority, std::move(loudness));
}
void SoundManager::LogPlaySound(int id, const AssetData& sound) {
    if (AppDataModel::AppConfig_GetBool("logPlaySound"))
        LogInfo("play sound {} {} {}", id, sound.assetBundleName, sound.assetName);
}
void SoundManager::StopEffect(int handleId) {
    if (auto* group = Group<SoundGroup>(SoundEffectInfo::SoundHandleForGroupID(handleId))) group->StopSound(handleId);
}
bool SoundManager::IsEffectPlaying(int handleId) const {
    auto* group = Group<SoundGroup>(SoundEffectInfo::SoundHandleForGroupID(handleId));
    return group && group->IsPlaying(handleId);
}
void SoundManager::StopEffectGroup(int groupID) {
    if (auto* group = Group<SoundGroup>(groupID)) group->StopAllSound();
}
void SoundManager::StopAllEffect() {
    for (const SoundGroupConfig& config : m_SoundGroupConfig) StopEffectGroup(config.groupID);
}
// Returns the priority for a sound of the local player: when all audio sources are busy, sounds of other creatures are
// replaced first.
int SoundManager::PriorityOfOwn(int priority) {
    constexpr int advantage = 100, highest = 999;
    return std::min(priority + advantage, highest);
}
float SoundManager::ShareHeardFrom(const Vec3& place) const {
    constexpr float near = 1.5f, far = 18;  // metres: full volume up to `near`, silence from `far` on
    const float share = InverseLerp(far, near, Distance(place, transform().position()));
    return share * share;
}
void SoundManager::PlayPreloadEffect(const std::string& soundName) {
    if (auto* group = Group<SoundPreloadGroup>(int(SoundGroupType::eSoundPreload))) group->PlaySound(soundName);
}

// ---- audio sources of the scene

void SoundManager::AddSceneSound(AudioSource& source) {
    if (auto* group = Group<Sound3DGroup>(int(SoundGroupType::eSound3D))) group->AddSceneSound(source);
}
void SoundManager::RemoveSceneSound(const AudioSource& source) {
    if (auto* group = Group<Sound3DGroup>(int(SoundGroupType::eSound3D))) group->RemoveSceneSound(source);
}
void SoundManager::ClearSceneSound() {
    if (auto* group = Group<Sound3DGroup>(int(SoundGroupType::eSound3D))) group->ClearScene();
}

// ---- volume and mute settings

void SoundManager::ForType(int soundType, const std::function<void(SoundGroupBase&)>& call) const {
    const auto tell = [&](int key) {
        if (auto* group = Group<SoundGroupBase>(key)) call(*group);
    };
    if (soundType != int(SoundGroupType::eSound)) return tell(soundType);
    for (const SoundGroupConfig& config : m_SoundGroupConfig) tell(config.groupID);
}
void SoundManager::SetMute(int soundType, bool mute) {
    ForType(soundType, [mute](SoundGroupBase& group) { group.SetMute(mute); });
}
void SoundManager::SetVolume(int soundType, float value) {
    ForType(soundType, [value](SoundGroupBase& group) { group.SetVolume(value); });
}
void SoundManager::SetVolumeWithFade(int soundType, float value) {
    ForType(soundType, [value](SoundGroupBase& group) { group.SetVolumeWithFade(value); });
}
float SoundManager::GetVolume(int soundType) const {
    const auto* group = Group<SoundGroupBase>(soundType);
    return group ? group->Volume() : std::numeric_limits<float>::infinity();
}
bool SoundManager::IsMute(int soundType) const {
    const bool all = soundType == int(SoundGroupType::eSound);
    if (all && m_SoundGroupConfig.empty()) return true;
    const auto* group = Group<SoundGroupBase>(all ? m_SoundGroupConfig.front().groupID : soundType);
    return group && group->IsMute();
}
void SoundManager::MaskSkillSoundSetting(bool maskwithoutplayer, bool maskwithoutplayerpet) {
    sMaskWithoutPlayerSkillSound = maskwithoutplayer;
    sMaskWithoutPlayerPetSkillSound = maskwithoutplayerpet;
}
AudioSource* SoundManager::GetVoiceSound() {
    SceneObject* owner = _voiceSound ? nullptr : SceneObject::Find("VoiceSound");
    if (owner) _voiceSound = owner->GetComponent<AudioSource>();
    return _voiceSound.get();
}

}  // namespace client
