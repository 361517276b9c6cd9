// An effect or a sound is to play whose file isn't here yet: its download begins, and it plays when it is asked for
// again, or as soon as it has come where its row says so.
#include "client/assets/patch/WWWLoader.h"
#include "client/effects/play/GameEffectMgr.h"
#include "client/effects/sound/SoundManager.h"

namespace client {

bool GameEffectMgr::MustBeDownloaded(const EffectInfo& info) {
    if (info.playWhenDownloaded) return false;
    WWWLoader* loader = WWWLoader::Instance();
    return loader && loader->TryStartDownload(info.assetbundleName);
}

bool SoundManager::MustBeDownloaded(const AssetData& sound) {
    if (sound.playWhenDownloaded) return false;
    WWWLoader* loader = WWWLoader::Instance();
    return loader && loader->TryStartDownload(sound.assetBundleName);
}

}  // namespace client
