#include "client/script_api/game/GameSounds.h"

#include "client/effects/sound/SoundManager.h"

namespace client {

static SoundManager* Sounds() {
    return SoundManager::Instance();
}

void GameSounds::SoundManager_PlayBgMusic(int id) {
    if (Sounds()) Sounds()->PlayBgMusic(id);
}
int GameSounds::SoundManager_PlayBgMusicOverlay(int id) {
    return Sounds() ? Sounds()->PlayBgMusicOverlay(id) : -1;
}
void GameSounds::SoundManager_StopBgMusic() {
    if (Sounds()) Sounds()->StopBgMusic();
}
int GameSounds::SoundManager_PlayEffect(int id, bool loop, float interval, int priority) {
    return Sounds() ? Sounds()->PlayEffect(id, loop, interval, priority) : -1;
}
void GameSounds::SoundManager_PlayPreloadEffect(const std::string& soundName) {
    if (Sounds()) Sounds()->PlayPreloadEffect(soundName);
}
void GameSounds::SoundManager_StopEffect(int handleId) {
    if (Sounds()) Sounds()->StopEffect(handleId);
}
void GameSounds::SoundManager_StopEffectGroup(int groupID) {
    if (Sounds()) Sounds()->StopEffectGroup(groupID);
}
void GameSounds::SoundManager_StopAllEffect() {
    if (Sounds()) Sounds()->StopAllEffect();
}
void GameSounds::SoundManager_MaskSkillSoundSetting(bool maskwithoutplayer, bool maskwithoutplayerpet) {
    SoundManager::MaskSkillSoundSetting(maskwithoutplayer, maskwithoutplayerpet);
}
void GameSounds::SoundManager_SetMute(int soundType, bool mute) {
    if (Sounds()) Sounds()->SetMute(soundType, mute);
}
bool GameSounds::SoundManager_IsMute(int soundType) {
    return Sounds() && Sounds()->IsMute(soundType);
}
void GameSounds::SoundManager_SetVolume(int soundType, float value) {
    if (Sounds()) Sounds()->SetVolume(soundType, value);
}
void GameSounds::SoundManager_SetVolumeWithFade(int soundType, float value) {
    if (Sounds()) Sounds()->SetVolumeWithFade(soundType, value);
}
void GameSounds::SoundManager_SetSoundEffectMute(bool mute) {
    for (int each : {effects, scene, preloaded}) SoundManager_SetMute(each, mute);
}
void GameSounds::SoundManager_SetSoundEffectVolume(float value) {
    for (int each : {effects, scene, preloaded}) SoundManager_SetVolume(each, value);
}

}  // namespace client
