#include "client/effects/play/EffectUtils.h"

#include "client/effects/flight/EffectBallistics.h"
#include "client/effects/flight/EffectMoveBase.h"
#include "client/effects/play/EffectSystemLocator.h"

namespace client {

bool EffectUtils::FindHardPoint(Transform*& node, const std::string& hardPointName, Transform& parent,
                                IHardPointFinder* finder) {
    if (hardPointName.empty()) return (node = &parent);
    if (finder && finder->FindBone(hardPointName, node, true, false)) return true;
    return (node = parent.Find(hardPointName));
}

bool EffectUtils::LoadEffect(Transform& parent, EffectObject*& effect, int effectID, const std::string& hardPointName,
                             const Vec3& offset, int layer, IHardPointFinder* finder,
                             std::function<void(SceneObject&)> onLoaded, int LODLevel) {
    effect = nullptr;
    Transform* node = nullptr;
    if (effectID == 0 || LODLevel == -1 || !FindHardPoint(node, hardPointName, parent, finder)) return false;
    IEffectManager& manager = *EffectSystemLocator::effectManager;
    const EffectInfo* info = manager.AllocEffectObject(effectID, true, LODLevel, effect);
    if (!info) return false;
    effect->transform().SetParent(node, Placement::Local);
    effect->transform().SetLocalPosition(offset);
    effect->onAssetLoadFinishAction = std::move(onLoaded);
    const std::shared_ptr<EffectPtr> life = effect->ThisWeakPtr();
    manager.PlayEffect(*effect, *info, layer, LifeTimeType::Loop, eABLoadPriority::eBelowNormal);
    if (!life->IsVaild()) effect = nullptr;  // the effect ended during the call
    return effect;
}

void EffectUtils::AttachEffectPositionOnly(EffectObjectBase& effect, const Vec3& offset,
                                           const std::string& hardPointName, Transform& parent,
                                           IHardPointFinder* finder) {
    Transform* anchor = nullptr;
    if (!FindHardPoint(anchor, hardPointName, parent, finder)) anchor = &parent;
    effect.transform().SetPosition(anchor->position() + parent.localRotation() * offset);
    effect.transform().SetRotation(parent.rotation());
}

void EffectUtils::AttachEffectFollowParent(EffectObjectBase& effect, const std::string& ballisticsName,
                                           int ballisticsIndex, Transform& parent,
                                           const std::shared_ptr<IGameEntityPtr>& entity) {
    effect.transform().SetPosition(parent.position());
    effect.transform().SetRotation(parent.rotation());
    const EffectBallisticsConfig* config =
        ballisticsName.empty() ? nullptr : EffectBallisticsManager::Instance().Find(ballisticsName);
    EffectMoveBase* movement =
        effect.AddAttachMovement(config ? EffectMoveType::eEffectMovePathAttach : EffectMoveType::eEffectMoveAttach);
    if (!movement) return;
    movement->SetTracing(entity);
    if (config) movement->Accept(*config, ballisticsIndex);
    movement->Run();
}

}  // namespace client
