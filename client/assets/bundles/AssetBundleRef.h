// The record of a loaded bundle; each bundle has exactly one. It counts the bundle's users and keeps the bundle's
// dependencies loaded. When the last user releases it, it closes the bundle, leaves the table of loaded bundles and
// releases the dependencies.
#pragma once

#include "client/assets/bundles/AssetRef.h"
#include "engine/content/Bundle.h"

namespace client {

class AssetBundleRef;
using AssetBundleRefPtr = CountedPtr<AssetBundleRef>;

class AssetBundleRef final : public IAssetRef {
public:
    static AssetBundleRefPtr Create(const std::string& name, Bundle* bundle);

    const std::string& name() const override { return assetBundleName; }
    Bundle* assetBundle() const { return assetBundle_.get(); }
    std::vector<std::string> GetAllAssetNames() const;

    // Returns the asset with this name, always the same object; an empty name stands for the main asset. Returns null
    // if the bundle doesn't contain it.
    template <class T>
    T* LoadAsset(std::string_view asset) {
        return dynamic_cast<T*>(LoadAsset(asset, typeid(T)));
    }
    Asset* LoadAsset(std::string_view asset, const std::type_info& wanted);

    // True when all dependencies are loaded. Assets may only be loaded then.
    bool isDependencyLoadedComplete = false;
    // Keeps another bundle loaded. Ignores repeated calls and the bundle itself.
    void AddDependency(AssetBundleRefPtr record);
    size_t dependencyCount() const { return m_Dependencies.size(); }
    void MarkUnloadFalse() override;

    void SetUseTimeStamp();
    bool IsUseTimeGreaterThan(float seconds) const;

    // Called when the last user has released a record, before its bundle is closed.
    static inline std::function<void(AssetBundleRef& record)> OnDeleteSelfCallback;
    static size_t count() { return s_Count; }  // number of loaded bundles

private:
    template <class T>
    friend class ObjectPoolBase;
    void DeleteSelf() override;

    std::string assetBundleName;
    Ref<Bundle> assetBundle_;
    std::vector<AssetBundleRefPtr> m_Dependencies;
    double m_UseTimeStamp = 0;
    static inline size_t s_Count = 0;
};

}  // namespace client
