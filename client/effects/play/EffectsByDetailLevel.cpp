// Whether an effect plays at all: its file has to be here, and the level of detail has to want it.
#include "client/assets/patch/WWWLoader.h"
#include "client/effects/play/GameEffectMgr.h"

namespace client {

// Its download begins then; the effect plays when it is asked for again.
bool GameEffectMgr::MustBeDownloaded(const EffectInfo& info) {
    if (info.playWhenDownloaded) return false;
    WWWLoader* loader = WWWLoader::Instance();
    return loader && loader->TryStartDownload(info.assetbundleName);
}

const EffectInfo* GameEffectMgr::AllocEffectObject(int effectID, bool isPoolable, int LODLevel, EffectObject*& obj) {
    obj = nullptr;
    const EffectInfo* info = GetEffectInfo(effectID);
    if (!info || info->assetbundleName.empty() || MustBeDownloaded(*info)) return nullptr;
    const bool shows =
        LODLevel < 0 || info->LODFlag == LODFlagMask::All || (LODLevel < 8 && int(info->LODFlag) & 1 << LODLevel);
    if (!shows) return nullptr;
    const std::string& bundle = info->GetAssetBundleNameLOD(LODLevel);
    if (bundle.empty()) return nullptr;
    obj = &NewObject(isPoolable);
    obj->assetbundleName = bundle;
    return info;
}

}  // namespace client
