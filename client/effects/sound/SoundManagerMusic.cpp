// Background music, and how it makes room for a voice message.
#include "client/effects/sound/SoundGroups.h"
#include "client/effects/sound/SoundManager.h"

namespace client {

void SoundManager::PlayBgMusic(int id) {
    const AssetData* song = Find(id);
    if (!song || !music()) return;
    lastPlayBackgroundMusicId = id;
    music()->PlaySound(song->assetBundleName, song->assetName);
}
int SoundManager::PlayBgMusicOverlay(int id) {
    const int before = lastPlayBackgroundMusicId;
    PlayBgMusic(id);
    return before;
}
void SoundManager::StopBgMusic() {
    if (music()) music()->StopSound();
}

void SoundManager::LowerMusicForVoice() {
    SoundManager* sounds = Instance();
    constexpr int music = int(SoundGroupType::eMusic);
    if (!sounds || !sounds->music() || sounds->GetVolume(music) <= sounds->playGCloudVoiceMusiceVolume) return;
    volumeBeforeVoice_ = sounds->GetVolume(music);
    sounds->SetVolume(music, sounds->playGCloudVoiceMusiceVolume);
}
void SoundManager::GiveMusicBack() {
    const std::optional<float> volume = std::exchange(volumeBeforeVoice_, std::nullopt);
    SoundManager* sounds = Instance();
    if (volume && sounds && sounds->music()) sounds->SetVolume(int(SoundGroupType::eMusic), *volume);
}

}  // namespace client
