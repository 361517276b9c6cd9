#include "client/assets/bundles/TimebasedAssetUsageManager.h"

#include "client/assets/IEffectAssets.h"
#include "client/assets/bundles/AssetBundleNameReferenceManager.h"
#include "client/assets/loaders/AssetPoolLoader.h"
#include "client/assets/pools/PoolManager.h"
#include "engine/core/Time.h"

namespace client {

AssetUsagePtr TimebasedAssetUsageManager::Use(Usages& usages, const std::string& key, const std::string& name,
                                              float useTime, const std::function<std::function<void()>()>& begin) {
    const AssetUsagePtr* known = usages.Find(key);
    AssetUsagePtr usage =
        known ? *known : usages.Add(key, std::make_shared<AssetUsage>(AssetUsage{.name = name, .undo = begin()}));
    ++usage->useCount;
    usage->unuseTimestamp = Time::realTime() + useTime;
    return usage;
}

AssetUsagePtr TimebasedAssetUsageManager::UseAssetBundleRef(const std::string& name, float useTime) {
    return Use(m_AssetBundleUsage, name, name, useTime, [&] {
        AssetBundleNameReferenceManager::Instance().RetainAssetBundleName(name);
        return [name] { AssetBundleNameReferenceManager::Instance().ReleaseAssetBundleName(name); };
    });
}

AssetUsagePtr TimebasedAssetUsageManager::UsePooledObject(const std::string& spawnPoolName,
                                                          const std::string& prefabPoolName,
                                                          const std::string& prefabPoolOption, float useTime) {
    return Use(m_PooledObjectUsage, spawnPoolName + prefabPoolName, prefabPoolName, useTime, [&] {
        AssetPoolLoader::SetCache(spawnPoolName, prefabPoolOption, prefabPoolName);
        return [=] {
            if (PoolManager::FindSpawnPool(spawnPoolName))
                AssetPoolLoader::SetCache(spawnPoolName, prefabPoolOption, prefabPoolName, "", false);
        };
    });
}

AssetUsagePtr TimebasedAssetUsageManager::UseEffect(int effectID, const std::string& prefabPoolOption, float useTime) {
    const std::string name = std::to_string(effectID);
    return Use(m_EffecttUsage, name, name, useTime, [&] {
        IEffectAssets::current->RegisterAssetCache(effectID, prefabPoolOption);
        return [=] { IEffectAssets::current->UnRegisterAssetCache(effectID, prefabPoolOption); };
    });
}

void TimebasedAssetUsageManager::Unuse(Usages& usages, const std::string& key) {
    if (AssetUsagePtr* usage = usages.Find(key)) (*usage)->Unuse();
}

void TimebasedAssetUsageManager::Drop(Usages& usages, bool all) {
    for (auto& [key, usage] : usages) {
        if (!all && usage->useCount > 0) continue;
        const AssetUsagePtr dropped = usage;
        usages.Remove(key);
        dropped->undo();
    }
}

void TimebasedAssetUsageManager::Update() {
    if (!Time::IsDue(m_UpdateTimePass, m_UpdateInterval)) return;
    for (Usages* usages : {&m_AssetBundleUsage, &m_PooledObjectUsage, &m_EffecttUsage}) Drop(*usages, false);
}

void TimebasedAssetUsageManager::ReleaseAssetBundleReference() {
    Drop(m_PooledObjectUsage, true);
    Drop(m_AssetBundleUsage, true);
}

std::string TimebasedAssetUsageManager::LogUsage() const {
    std::string report;
    auto list = [&](const char* title, const Usages& usages) {
        report += fmt::format("{}:\n", title);
        for (auto& [key, usage] : usages)
            report += fmt::format("\tname={} useCount={} time={}\n", usage->name, usage->useCount,
                                  float(Time::realTime() - usage->unuseTimestamp));
    };
    list("assetBundle", m_AssetBundleUsage);
    list("pooledObject", m_PooledObjectUsage);
    list("effectObjects", m_EffecttUsage);
    return report;
}

}  // namespace client
