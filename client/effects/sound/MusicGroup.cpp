// Background music: the most recent request is played, and one piece fades out before the next fades in.
#include "client/assets/loaders/AssetLoader.h"
#include "client/effects/sound/SoundGroups.h"
#include "client/effects/sound/SoundManager.h"

namespace client {

MusicGroup::MusicGroup() : SoundGroupBase(SoundGroupType::eMusic) {
    SceneObject* owner = SceneObject::Find("BgMusic");
    if (!owner) return;
    m_BgMusic = &owner->AddComponent<AudioSource>([](AudioSource& source) { source.playOnAwake = false; });
}

void MusicGroup::PlaySound(const std::string& bundleName, const std::string& assetName) {
    if (m_BundleName == bundleName && m_AssetName == assetName) return;
    Forget();
    m_BundleName = bundleName;
    m_AssetName = assetName;
    FadeOut();
    AssetLoader::LoadAsset<AudioClip>(bundleName, assetName,
                                      [loadID = m_LoadID](AudioClip* clip, const AssetRefPtr& bundle) {
                                          SoundManager* manager = SoundManager::Instance();
                                          if (MusicGroup* music = manager ? manager->music() : nullptr)
                                              music->OnAssetLoadFinish(loadID, clip, bundle);
                                      },
                                      {.priority = eABLoadPriority::eBelowNormal});
}

void MusicGroup::StopSound() {
    Forget();
    FadeOut();
}

void MusicGroup::OnAssetLoadFinish(int loadID, AudioClip* clip, const AssetRefPtr& bundle) {
    if (loadID != m_LoadID) return;
    if (!clip) return Forget();
    SoundManager::Instance()->AddAssetRef(bundle, false);
    next_ = {clip, bundle};
    if (!m_BgMusic || !m_BgMusic->isPlaying()) FadeIn();
}

// Fades to the allowed volume. Music that is already fading out continues to do so; the next piece then fades in only
// up to the allowed volume.
void MusicGroup::FadeToAllowed() {
    constexpr float seconds = 0.4f;
    if (!m_BgMusic || isLeaving_) return;
    FadeTo(HeardVolume(), seconds, nullptr);
}

void MusicGroup::FadeTo(float volume, float seconds, std::function<void()> then) {
    std::exchange(m_FadeTween, {}).Kill();
    isLeaving_ = then != nullptr;
    m_FadeTween = Tweens::To(m_BgMusic->volume, std::clamp(volume, 0.0f, 1.0f), seconds, *m_BgMusic);
    m_FadeTween.OnComplete([this, then = std::move(then)] {
        m_FadeTween = {};
        isLeaving_ = false;
        if (then) then();
    });
}

void MusicGroup::FadeOut() {
    std::exchange(m_FadeTween, {}).Kill();
    if (!m_BgMusic || !m_BgMusic->isPlaying()) return;
    FadeTo(0, musicExitTime, [this] { next_.clip ? FadeIn() : Silence(); });
}

void MusicGroup::FadeIn() {
    current_ = std::exchange(next_, {});
    if (!m_BgMusic) return;
    m_BgMusic->SetClip(current_.clip);
    m_BgMusic->loop = true;
    m_BgMusic->mute = IsMute();
    m_BgMusic->volume = 0;
    m_BgMusic->Play();
    FadeTo(HeardVolume(), musicEnterTime, nullptr);
}

void MusicGroup::Clear() {
    Silence();
    Forget();
}
void MusicGroup::Forget() {
    m_BundleName.clear();
    m_AssetName.clear();
    next_ = {};
    ++m_LoadID;
}
void MusicGroup::Silence() {
    std::exchange(m_FadeTween, {}).Kill();
    isLeaving_ = false;
    if (m_BgMusic) {
        m_BgMusic->Stop();
        m_BgMusic->SetClip(nullptr);
        m_BgMusic->loop = true;
        m_BgMusic->mute = IsMute();
        m_BgMusic->volume = 0;
    }
    current_ = next_ = {};
}

void MusicGroup::PauseSound() {
    if (m_BgMusic) m_BgMusic->Stop();
}
void MusicGroup::ResumeSound() {
    if (m_BgMusic) m_BgMusic->Play();
}
void MusicGroup::SetMute(bool value) {
    SoundGroupBase::SetMute(value);
    if (m_BgMusic) m_BgMusic->mute = value;
}
void MusicGroup::SetVolume(float value) {
    SoundGroupBase::SetVolume(value);
    if (isLeaving_) return;  // The next piece will fade in to this volume.
    std::exchange(m_FadeTween, {}).Kill(true);
    if (m_BgMusic) m_BgMusic->volume = HeardVolume();
}
void MusicGroup::SetVolumeWithFade(float value) {
    SoundGroupBase::SetVolumeWithFade(value);
    if (isLeaving_) return;
    std::exchange(m_FadeTween, {}).Kill(true);
    if (m_BgMusic) FadeTo(HeardVolume(), musicEnterTime, nullptr);
}

}  // namespace client
