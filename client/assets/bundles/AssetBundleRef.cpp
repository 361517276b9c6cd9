#include "client/assets/bundles/AssetBundleRef.h"

#include "client/common/AssetUtils.h"
#include "engine/core/Lists.h"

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

void AssetBundleRef::Renew(Bundle& copy) {
    if (Ref<Bundle> damaged = std::exchange(assetBundle_, &copy)) damaged->Unload(UnloadAssets::No);
}

void AssetBundleRef::AddDependency(AssetBundleRefPtr record) {
    if (record.get() == this || Contains(m_Dependencies, record) || Contains(m_Circle, record.get())) return;
    // The manifest names all that a bundle needs, directly or not, so those of a circle name each other. Would they
    // hold each other, none of them would ever end.
    const AssetBundleRefPtr self(this);
    if (RemoveFirst(record->m_Dependencies, self)) {
        record->m_Circle.push_back(this);
        m_Circle.push_back(record.get());
    } else {
        m_Dependencies.push_back(std::move(record));
    }
}

void AssetBundleRef::SetUseTimeStamp() {
    m_UseTimeStamp = Time::realTime();
}

bool AssetBundleRef::IsUseTimeGreaterThan(float seconds) const {
    return Time::realTime() - m_UseTimeStamp > seconds;
}

}  // namespace client
