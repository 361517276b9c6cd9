#include "client/figures/stage/templates/UIActorStageSettings.h"

#include "client/figures/stage/UIActorScene.h"
#include "engine/animation/Animator.h"
#include "engine/core/Lists.h"

namespace client {

void UIActorStageSettings::Start() {
    enableUIActorSceneCamera = !sceneObject().GetComponentInChildren<Camera>();
    m_HasStarted = true;
    TakeOver();
}
void UIActorStageSettings::OnEnable() {
    if (m_HasStarted) TakeOver();
}
void UIActorStageSettings::OnDisable() {
    cameraOff_.End();
    UIActorScene* scene = UIActorScene::Instance();
    if (scene && controlUIActorSceneLight) UIActorScene::SetActorLightActive(scene->isShown(), false);
    // Another stage may have set its own node in the meantime.
    if (scene && fLookAnimatorLookAtNode && scene->GetFLookAnimatorLookAtNode() == fLookAnimatorLookAtNode.get())
        scene->SetFLookAnimatorLookAtNode(nullptr);
}

void UIActorStageSettings::TakeOver() {
    UIActorScene* scene = UIActorScene::Instance();
    if (!scene || !scene->isHidden()) Apply();
    if (scene && fLookAnimatorLookAtNode) scene->SetFLookAnimatorLookAtNode(fLookAnimatorLookAtNode.get());
}
void UIActorStageSettings::Apply() {
    cameraOff_.End();
    UIActorScene* scene = UIActorScene::Instance();
    if (scene && enableUIActorSceneCamera) scene->EnableCamera(true);
    if (scene && !enableUIActorSceneCamera && scene->actorCamera)
        ClaimSwitch(cameraOff_, scene->actorCamera->sceneObject(), false);
    if (controlUIActorSceneLight) UIActorScene::SetActorLightActive(enableUIActorSceneLight, false);
}

void UIActorStageSettings::SetChildActive(int index, bool isActive) {
    if (SceneObject* child = At(childTransformArray, index).get()) child->SetActive(isActive);
}
void UIActorStageSettings::SetChildAnimatorEnable(int index, bool isActive) {
    const SceneObject* child = At(childTransformArray, index).get();
    if (Animator* animator = child ? child->GetComponent<Animator>() : nullptr) animator->SetEnabled(isActive);
}

}  // namespace client
