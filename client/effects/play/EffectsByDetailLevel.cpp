// Which effects play at which level of detail, and with which files.
#include "client/effects/play/GameEffectMgr.h"

namespace client {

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
