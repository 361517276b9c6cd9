// Background music, and how its volume is lowered during a voice message.
#include "client/effects/sound/SoundGroups.h"
#include "client/effects/sound/SoundManager.h"
#include "client/frame/log/WarnOnce.h"

namespace client {

// An id of 0 or less that matches no sound returns without a warning. On either early return the
// music that was playing goes on, and the remembered id stays.
void SoundManager::PlayBgMusic(int id) {
    const AssetData* song = Find(id);
    if (!song && id > 0) WarnOnce("there is no sound {} to play as background music", id);
    if (!song || !music()) return;
    lastPlayBackgroundMusicId = id;
    LogPlaySound(id, *song);
    music()->PlaySound(song->assetBundleName, song->assetName);
}
// The old id must be read first, because PlayBgMusic overwrites it. If the new song can't be
// played, the returned id is still the current one.
int SoundManager::PlayBgMusicOverlay(int id) {
    const int before = lastPlayBackgroundMusicId;
    PlayBgMusic(id);
    return before;
}
// The last id is kept, so it doesn't show whether music is playing.
void SoundManager::StopBgMusic() {
    if (music()) music()->StopSound();
}

void SoundManager::LowerMusicForVoice() {
    SoundManager* sounds = Instance();
    if (sounds && sounds->music()) voice_.Set(sounds->music()->loudest, sounds->playGCloudVoiceMusiceVolume);
}

}  // namespace client
