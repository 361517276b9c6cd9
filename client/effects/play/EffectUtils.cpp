#include "client/effects/play/EffectUtils.h"

#include "client/effects/play/EffectSystemLocator.h"

namespace client {

Transform* EffectUtils::FindHardPoint(const std::string& hpName, Transform& parent, IHardPointFinder* finder) {
    if (hpName.empty()) return &parent;
    Transform* found = nullptr;
    if (finder && finder->FindBone(hpName, found, true, false)) return found;
    return parent.Find(hpName);
}

EffectObject* EffectUtils::LoadEffect(Transform& parent, int effectID, const std::string& hpName, const Vec3& offset,
                                      int rendererLayer, IHardPointFinder* finder,
                                      std::function<void(SceneObject&)> loadCallback, int LODLevel) {
    if (effectID == 0 || LODLevel == -1) return nullptr;
    Transform* node = FindHardPoint(hpName, parent, finder);
    if (!node) return nullptr;
    EffectObject* effect =
        EffectSystemLocator::effectManager->SpawnEffect(effectID, LODLevel, rendererLayer, LifeTimeType::Loop);
    if (!effect) return nullptr;
    effect->transform().SetParent(node, Placement::Local);
    effect->transform().SetLocalPosition(offset);
    if (SceneObject* arrived = effect->renderObject())
        loadCallback(*arrived);
    else
        effect->onAssetLoadFinishAction = std::move(loadCallback);
    return effect;
}

}  // namespace client
