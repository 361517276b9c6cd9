#include "client/entity/skills/SkillAssetCacheModule.h"

#include "client/effects/play/EffectSystemLocator.h"
#include "client/effects/sound/SoundManager.h"
#include "client/entity/models/SkillModel.h"
#include "client/entity/skills/SkillModule.h"

namespace client {
namespace {

void KeepEffect(int id, bool keep) {
    IEffectManager& effects = *EffectSystemLocator::effectManager;
    const std::string option = "<PlayerSkillEffect>";
    keep ? effects.RegisterAssetCache(id, option) : effects.UnRegisterAssetCache(id, option);
}
void KeepSound(int id, bool keep) {
    SoundManager* sounds = SoundManager::Instance();
    if (sounds) keep ? sounds->RegisterAssetCache(id) : sounds->UnRegisterAssetCache(id);
}

// Caches the needed assets instead of the previous ones. Assets that are no longer needed are released first. This can
// unload a bundle that also contains needed assets, so all needed assets are cached again afterwards.
void Replace(std::set<int>& cached, std::set<int> needed, void (*keepAsset)(int id, bool keep)) {
    for (int id : cached)
        if (!needed.contains(id)) keepAsset(id, false);
    for (int id : needed) keepAsset(id, true);
    cached = std::move(needed);
}

}  // namespace

void SkillAssetCacheModule::CacheAssets(const SkillModule& skills) {
    std::set<int> effects, sounds;
    for (auto& [id, usage] : skills.m_SkillUseInfo) {
        const skilllookup* row = SkillModel::GetSkillLookup(id);
        if (!row) continue;
        effects.insert(row->mainEffectIDS.begin(), row->mainEffectIDS.end());
        effects.insert(row->secondEffectIDS.begin(), row->secondEffectIDS.end());
        sounds.insert(row->soundIDS.begin(), row->soundIDS.end());
    }
    Replace(cachedEffectIDS, std::move(effects), KeepEffect);
    Replace(cachedSoundIDS, std::move(sounds), KeepSound);
}

void SkillAssetCacheModule::Clear() {
    Replace(cachedEffectIDS, {}, KeepEffect);
    Replace(cachedSoundIDS, {}, KeepSound);
}

}  // namespace client
