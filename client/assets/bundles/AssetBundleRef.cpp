/*
 * Gives access to the content of a loaded bundle and notes when it was last used, so that idle
 * bundles can be found.
 */
#include "client/assets/bundles/AssetBundleRef.h"

#include "client/common/AssetUtils.h"

namespace client {

std::vector<std::string> AssetBundleRef::GetAllAssetNames() const {
    std::vector<std::string> names;
    for (const Bundle::Entry& entry : assetBundle_->entries()) names.push_back(entry.name);
    return names;
}

Asset* AssetBundleRef::LoadAsset(std::string_view asset, const std::type_info& wanted) {
    AssetUtils::MarkIO();
    return assetBundle_ ? assetBundle_->Load(asset, wanted) : nullptr;
}

void AssetBundleRef::SetUseTimeStamp() {
    m_UseTimeStamp = Time::realTime();
}

bool AssetBundleRef::IsUseTimeGreaterThan(float seconds) const {
    // The limit itself doesn't count: with 5 seconds, the result turns true only after more than
    // 5.
    return Time::realTime() - m_UseTimeStamp > seconds;
}

}  // namespace client
