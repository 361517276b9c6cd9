#include "client/effects/sound/SoundGroups.h"

#include "client/effects/sound/SoundManager.h"
#include "client/frame/log/WarnOnce.h"

namespace client {

void SoundGroupBase::Apply(AudioSource* source) const {
    if (!source) return;
    source->groupMute = mIsMute;
    source->groupVolume = m_Volume;
}

// ---- Sound3DGroup

void Sound3DGroup::AddSceneSound(AudioSource& audio) {
    Apply(&audio);
    m_SoundList.emplace_back(&audio);
}
void Sound3DGroup::RemoveSceneSound(const AudioSource& audio) {
    std::erase_if(m_SoundList, [&](const Ref<AudioSource>& each) { return !each || each.get() == &audio; });
}
void Sound3DGroup::SetMute(bool value) {
    SoundGroupBase::SetMute(value);
    for (const Ref<AudioSource>& source : m_SoundList)
        if (source) source->groupMute = value;
}
void Sound3DGroup::SetVolume(float value) {
    SoundGroupBase::SetVolume(value);
    for (const Ref<AudioSource>& source : m_SoundList) Apply(source.get());
}

// ---- SoundPreloadGroup

SoundPreloadGroup::SoundPreloadGroup() : SoundGroupBase(SoundGroupType::eSoundPreload) {
    if (SceneObject* owner = SceneObject::Find("PreloadSound"))
        for (AudioSource* source : owner->GetComponentsInChildren<AudioSource>())
            mSoundTable.emplace(source->name(), source);
}
void SoundPreloadGroup::PlaySound(const std::string& soundName) {
    const auto found = mSoundTable.find(soundName);
    if (found == mSoundTable.end())
        WarnOnce("there is no preloaded sound \"{}\"", soundName);
    else if (found->second)
        found->second->Play();
}
void SoundPreloadGroup::StopSound(const std::string& soundName) {
    if (auto found = mSoundTable.find(soundName); found != mSoundTable.end() && found->second) found->second->Stop();
}
void SoundPreloadGroup::SetMute(bool value) {
    SoundGroupBase::SetMute(value);
    for (auto& [name, source] : mSoundTable)
        if (source) source->groupMute = value;
}
void SoundPreloadGroup::SetVolume(float value) {
    SoundGroupBase::SetVolume(value);
    for (auto& [name, source] : mSoundTable) Apply(source.get());
}

}  // namespace client
