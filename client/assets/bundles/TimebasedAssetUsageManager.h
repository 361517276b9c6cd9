// Keeps assets ready for as long as at least one creature uses them. Creatures report the beginning and the end of each
// use:
//
//     AssetUsagePtr mane = TimebasedAssetUsageManager::Instance()->UseAssetBundleRef("mat/mane.ab");
//     mane->Unuse();                                             // once for each Use... call
//
// While a bundle is in use, AssetCacheManager doesn't release it. While a pooled object is in use, its pool has other
// culling settings. While an effect is in use, its assets are cached. Twice a second, all this is undone for assets
// that have no users any more.
#pragma once

#include "client/frame/base/Singleton.h"
#include "engine/core/OrderedMap.h"

namespace client {

struct AssetUsage {
    static constexpr float defaultUseTime = 180;  // seconds; only shown in the report of loaded assets

    std::string name;
    int useCount = 0;
    double unuseTimestamp = 0;
    std::function<void()> undo;

    void Unuse() { --useCount; }
};
using AssetUsagePtr = std::shared_ptr<AssetUsage>;

class TimebasedAssetUsageManager : public SharedSingletonBehaviour<TimebasedAssetUsageManager> {
public:
    float m_UpdateInterval = 0.5f;

    AssetUsagePtr UseAssetBundleRef(const std::string& name, float useTime = AssetUsage::defaultUseTime);
    // Registers a use of a pooled object. `prefabPoolOption` names the culling settings that its pool has meanwhile. If
    // the object is already in use, the settings of the first use stay.
    AssetUsagePtr UsePooledObject(const std::string& spawnPoolName, const std::string& prefabPoolName,
                                  const std::string& prefabPoolOption, float useTime = AssetUsage::defaultUseTime);
    AssetUsagePtr UseEffect(int effectID, const std::string& prefabPoolOption,
                            float useTime = AssetUsage::defaultUseTime);
    // End a use by name or id. Do nothing if no use of the asset was registered.
    void UnuseAssetBundleRef(const std::string& name) { Unuse(m_AssetBundleUsage, name); }
    void UnusePooledObject(const std::string& spawnPoolName, const std::string& prefabPoolName) {
        Unuse(m_PooledObjectUsage, spawnPoolName + prefabPoolName);
    }
    void UnuseEffect(int effectID) { Unuse(m_EffecttUsage, std::to_string(effectID)); }

    // Ends all uses of bundles and pooled objects, but not those of effects.
    void ReleaseAssetBundleReference();
    std::string LogUsage() const;

    void Update() override;

    BOOST_DESCRIBE_CLASS(TimebasedAssetUsageManager, (Component), (m_UpdateInterval), (), ())

private:
    using Usages = OrderedMap<std::string, AssetUsagePtr>;
    static AssetUsagePtr Use(Usages& usages, const std::string& key, const std::string& name, float useTime,
                             const std::function<std::function<void()>()>& begin);
    static void Unuse(Usages& usages, const std::string& key);
    static void Drop(Usages& usages, bool all);

    Usages m_AssetBundleUsage, m_PooledObjectUsage, m_EffecttUsage;
    float m_UpdateTimePass = 0;
};

}  // namespace client
