#include "client/entity/looks/AssetCacheModule.h"

#include "client/actor/model/Actor.h"
#include "client/actor/slots/AttachmentSlot.h"
#include "client/assets/pools/PoolManager.h"
#include "client/entity/creature/Creature.h"

namespace client {

// Keeps the asset loaded. The creature counts as one user of it, even if several of its parts need it.
void AssetCacheModule::Keep(AssetUsagePtr usage) {
    if (usage && !m_AssetUsage.insert(usage).second) usage->Unuse();
}

void AssetCacheModule::CacheModelIAttachment(const IAttachment& row, float useTime) {
    TimebasedAssetUsageManager* usages = TimebasedAssetUsageManager::Instance();
    if (!usages) return;
    for (const std::string& name : {row.GetABName(), row.GetSkinName()})
        if (!name.empty())
            Keep(usages->UsePooledObject(PreDefinedSpawnPools::Attachments, name, "<PlayerAttachment>", useTime));
    for (const std::string& name : {row.GetAnimName(), row.GetMatName()})
        if (!name.empty()) Keep(usages->UseAssetBundleRef(name, useTime));
    const SharedList<strIntData> effects = row.GetEffects();
    for (const strIntData& effect : effects) Keep(usages->UseEffect(effect.ival, "<PlayerModelEffect>", useTime));
}

void AssetCacheModule::CacheModelAssets(float modelAssetCacheTime) {
    ReleaseCachedAssetBundleRef();
    if (!m_Creature.hasActor()) return;
    m_Creature.actor()->ForeachAttachment([&](AttachmentSlot& slot) {
        if (const IAttachment* row = slot.currentAttachmentConfig()) CacheModelIAttachment(*row, modelAssetCacheTime);
    });
}

void AssetCacheModule::KeepLonger(PrefabPoolConfig& copies) {
    copies.cullAbove = 2;
    copies.cullDelay = 120;  // seconds until unused copies are destroyed; frequent use extends this to at most 240
    copies.smartCullDelayMax = 240;
}

void AssetCacheModule::ReleaseCachedAssetBundleRef() {
    for (const AssetUsagePtr& each : std::exchange(m_AssetUsage, {})) each->Unuse();
}

}  // namespace client
