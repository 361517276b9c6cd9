#include "client/entity/clips/ActorAnimEventPreview.h"

#include "client/entity/kinds/Avatar.h"
#include "engine/animation/Animator.h"
#include "engine/core/Instantiate.h"

namespace client {

ImpulseSource& ActorAnimEventHandlerManager::GetCinemachineImpulseSource(const ImpulseSource& original) {
    Ref<ImpulseSource>& known = m_CinemachineImpulseSource[original.instanceId()];
    if (!known) known = &Instantiate(original, {.parent = &transform()});
    return *known;
}

void TestActorAnimEventHandler::PlayAnimationClip() {
    if (auto* avatar = sceneObject().GetComponentInChildren<Avatar>())
        avatar->SetLODSetting(MakeAsset<EntityLODSettingData>());
    auto* animator = sceneObject().GetComponentInChildren<Animator>();
    if (!animator || !animatorOverrideController) return;
    animator->sceneObject().GetOrAddComponent<ActorAnimEventHandler>();
    animatorOverrideController->overrides = animatorOverrideController->pairs();
    for (AnimatorOverrideController::Pair& each : animatorOverrideController->overrides)
        each.replacement = targetAnimationClip;
    animator->SetController(animatorOverrideController);
    animator->Rebind();
    animator->Play("0");
    if (!m_TargetEffectRoot) return;
    m_TargetEffectRoot->SetActive(false);
    m_TargetEffectRoot->SetActive(true);
}

}  // namespace client
