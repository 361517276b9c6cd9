#include "client/figures/stage/UIActorCamera.h"

#include "client/effects/play/EffectObject.h"
#include "client/effects/play/EffectSystemLocator.h"
#include "client/figures/stage/UIActorScene.h"
#include "client/frame/GameFrame.h"
#include "client/gui/display/DOTweenProxyExtensions.h"
#include "client/render/shader/ShaderHelper.h"
#include "engine/core/Lists.h"

namespace client {

void UIActorCamera::OnEnable() {
    GameFrame::SetUISceneCamera(cam.get());
    ShaderHelper::EnableHighEffectModel(closeLook_);
}
// Lets another enabled preview camera take over, since two stages may overlap in time and be closed in any order.
void UIActorCamera::OnDisable() {
    closeLook_.End();
    if (GameFrame::UISceneCamera() != cam.get()) return;
    GameFrame::SetUISceneCamera(nullptr);
    for (UIActorCamera* other : SceneObject::FindComponents<UIActorCamera>())
        if (other != this && other->activeAndEnabled()) other->OnEnable();
}

void UIActorCamera::SetOffset(const Vec3& offset) {
    EndShake();
    transform().SetLocalPosition(offset);
}
void UIActorCamera::UseSceneCamera() {
    cam->clearFlags = CameraClearFlags::SolidColor;
    cam->depth = float(bottomSceneDepth);
}
void UIActorCamera::UseTopSceneCamera() {
    cam->clearFlags = CameraClearFlags::Depth;
    cam->depth = float(topSceneDepth);
}

// ---- image effects

void UIActorCamera::SetGray(bool isGray) {
    if (grayScaleComponent) grayScaleComponent->SetEnabled(isGray);
    if (postProcessComponent) postProcessComponent->SetEnabled(!isGray);
}

void UIActorCamera::SetPostProcessingProfile(PostProcessProfile* profile) {
    if (postProcessComponent) postProcessComponent->SetEnabled(profile != nullptr);
    if (profile && postProcessVolume) postProcessVolume->profile = profile;
}

void UIActorCamera::SetPostProcessingProfile(const std::string& key) {
    if (key.empty()) return SetPostProcessingProfile(nullptr);
    if (postProcessComponent) postProcessComponent->SetEnabled(true);
    for (const Strong<PostProcessProfile>& each : postProcessingProfilePAK)
        if (each->name() == key) return SetPostProcessingProfile(each.get());
}

void UIActorCamera::EnablePostProcessing(int index, bool flag) {
    if (ImageEffect* effect = At(postProcessing, index).get()) effect->SetEnabled(flag);
}

void UIActorCamera::EnablePostProcessingProfile(int index) {
    if (index < 0) return SetPostProcessingProfile(nullptr);
    if (index < std::ssize(postProcessingProfile))
        return SetPostProcessingProfile(postProcessingProfile[size_t(index)].get());
    LogError("辉光配置索引有错误,当前索引为{0},请检查辉光配置!!!", index);
    SetPostProcessingProfile(nullptr);
}

// ---- effects in front of the camera, and shaking

void UIActorCamera::PlayEffect(const std::vector<int>& effectIDs) {
    RemoveEffect();
    for (int id : effectIDs) {
        EffectObject* effect = nullptr;
        if (!EffectSystemLocator::effectManager->PlayEffect(effect, id, EffectSystemLocator::globalEffectLOD()))
            continue;
        effect->transform().SetParent(&transform());
        effectHandle.push_back(effect->Handle());
    }
}
void UIActorCamera::RemoveEffect() {
    for (int handle : std::exchange(effectHandle, {})) EffectSystemLocator::effectManager->StopEffect(handle);
}

void UIActorCamera::DOShakePosition(float duration, float strength, int vibrato, float randomness) {
    EndShake();
    restingPlace_ = transform().localPosition();
    m_ShakeTweener =
        DOTweenProxyExtensions::DOShakePosition(transform(), duration, strength, vibrato, randomness, false, true);
    m_ShakeTweener->OnComplete({this, &UIActorCamera::EndShake});
}
void UIActorCamera::EndShake() {
    const std::shared_ptr<TweenProxy> shake = std::exchange(m_ShakeTweener, nullptr);
    if (!shake) return;
    shake->Kill(false);
    transform().SetLocalPosition(restingPlace_);
}

void OrthoUIActorCamera::OnEnable() {
    UIActorScene* scene = UIActorScene::Instance();
    if (Camera* camera = scene ? scene->GetUIActorCamera() : nullptr) blind_.Set(*camera, 0);
}

}  // namespace client
