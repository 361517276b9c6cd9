// The one record of a loaded bundle. It counts who uses the bundle and holds those that the bundle needs; with its last
// holder it closes the bundle, leaves the table of loaded ones and lets go of what it needed.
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

    // The same name gives the same asset, an empty one the main asset; none when the bundle hasn't got it.
    template <class T>
    T* LoadAsset(std::string_view asset) {
        return dynamic_cast<T*>(LoadAsset(asset, typeid(T)));
    }
    Asset* LoadAsset(std::string_view asset, const std::type_info& wanted);

    // Only once all that it needs is here, a bundle's assets may be loaded.
    bool isDependencyLoadedComplete = false;
    // Holds on to it, once, and never to itself.
    void AddDependency(AssetBundleRefPtr record);
    size_t dependencyCount() const { return m_Dependencies.size(); }
    void MarkUnloadFalse() override;

    void SetUseTimeStamp();
    bool IsUseTimeGreaterThan(float seconds) const;

    // Told when a record ends, before its bundle closes.
    static inline std::function<void(AssetBundleRef& record)> OnDeleteSelfCallback;
    static size_t count() { return s_Count; }  // of all that are in use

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
