#include "client/figures/stage/UIActorScene.h"

#include "client/assets/bundles/AssetBundleCacheManager.h"
#include "client/entity/culling/EntityCullManager.h"
#include "client/entity/player/PlayerInput.h"
#include "client/figures/stage/templates/UIActorPlayerWaterStepControl.h"
#include "client/figures/stage/templates/UIActorStageSettings.h"
#include "client/hud/notices/BottomMsgTip.h"
#include "client/hud/overhead/HUDCanvas.h"
#include "client/render/quality/CustomQuality.h"
#include "client/render/shader/ShaderHelper.h"
#include "client/ui/models/UI3DWorldToUIPosition.h"
#include "engine/core/Naming.h"
#include "engine/core/Scene.h"

namespace client {

static constexpr float normalView = 40;  // field of view in degrees

void UIActorScene::Awake() {
    SharedSingletonBehaviour::Awake();
    UI3DWorldToUIPosition::uiActorScene = &sceneObject();
    m_RendererLayer = std::max(0, Layers::Number(rendererLayerName));
    sceneObject().KeepAcrossScenes();
    lightController = UIActorSceneLightController(lightRoot ? &lightRoot->sceneObject() : nullptr);
    RunSequence(LoadProfiles());
}
Sequence UIActorScene::LoadProfiles() {
    co_await Until([] { return AssetBundleCacheManager::ready(); });
    AssetLoader::LoadAssetList<PostProcessProfile>("stage/posteffectprofiles_pak.ab",
                                                   {this, &UIActorScene::OnProfilesLoaded});
}
void UIActorScene::OnProfilesLoaded(const std::vector<PostProcessProfile*>& profiles, const AssetRefPtr& bundle) {
    m_PostProcessProfileAssetRef.SetAssetRef(bundle);
    if (actorCamera) actorCamera->postProcessingProfilePAK = {profiles.begin(), profiles.end()};
}

// ---- showing and hiding the character previews

void UIActorScene::SuspendWorldView() {
    EntityCullManager::m_IgnoreSkillNetPacket = true;
    if (PlayerInput* input = PlayerInput::Instance()) input->Silence(suspended_.input);
    if (HUDCanvas* signs = HUDCanvas::Instance()) signs->Pause(suspended_.signs);
    if (BottomMsgTip* tip = BottomMsgTip::Instance()) tip->Pause(suspended_.tips);
}

void UIActorScene::EnableSceneCamera() {
    EntityCullManager::m_IgnoreSkillNetPacket = false;
    if (!Instance()) return;
    Instance()->suspended_ = {};
    Instance()->closeLook_.End();
}

void UIActorScene::ShowScene(float cameraAngleX, float offsetX, float offsetY, float offsetZ) {
    SetCameraParam(cameraAngleX, {(offsetX - 0.5f) * 2, (offsetY - 0.5f) * 2, offsetZ}, normalView);
    actorStage->ShowStage(true);
    actorRoot->sceneObject().SetActive(true);
    ApplyStageSettings();
    darkened_.clear();
}

void UIActorScene::ShowAndResetScene(bool resetAll) {
    if (resetAll) {
        SetCameraParam(0, {}, normalView);
        actorStage->ShowStage(true);
        actorRoot->sceneObject().SetActive(true);
        tableRoot->sceneObject().SetActive(true);
    }
    ApplyStageSettings();
    ReflectProfile();
    darkened_.clear();
    QualitySettingsDefault::Instance().SetUIActorQuality();
}

void UIActorScene::ApplyStageSettings() {
    SuspendWorldView();
    ShaderHelper::EnableHighEffectModel(closeLook_);  // highest level of detail, also if the stage has its own camera
    if (auto* settings = actorStage->sceneObject().GetComponentInChildren<UIActorStageSettings>())
        settings->Apply();
    else
        SetActorLightActive(true, false);
    EnableCamera(true);  // UIActorStageSettings disables the set's camera if the stage has its own
}

void UIActorScene::HideScene() {
    isHidden_ = true;
    EnableCamera(false);
    SetActorLightActive(false, false);
    light_.End();
    closeLook_.End();
    DarkenStage();
    QualitySettingsDefault::Instance().Restore();
}

void UIActorScene::ReflectProfile() {
    if (environmentRenderSettingProfile.empty()) return;
    environmentRenderSettingProfile[size_t(m_RenderSettingsIndex)]->Apply(
        lightRoot ? lightRoot->sceneObject().GetComponentInChildren<Light>() : nullptr, light_);
}
// Disables the environment settings of the stage, which may stay loaded while it is hidden.
void UIActorScene::DarkenStage() {
    if (!actorStage) return;
    std::vector<Claim<bool>> darkened;
    for (auto* light : actorStage->sceneObject().GetComponentsInChildren<EnvironmentRenderSettingBriskBehaviour>(true))
        ClaimSwitch(darkened.emplace_back(), *light, false);
    darkened_ = std::move(darkened);
}
void UIActorScene::SetCustomReflection(int profile) {
    if (profile >= 0 && profile < std::ssize(environmentRenderSettingProfile)) m_RenderSettingsIndex = profile;
}

// ---- the camera

void UIActorScene::EnableCamera(bool flag) {
    isHidden_ &= !flag;
    isShown_ = flag;
    if (actorCamera) actorCamera->sceneObject().SetActive(flag);
}
void UIActorScene::SetCameraAngleX(float angle) {
    _cameraAngleX = angle;
    actorCamera->transform().SetLocalEulerAngles({angle, 0, 0});
}
void UIActorScene::SetCameraOffset(const Vec3& offset) {
    _cameraOffset = offset;
    actorCamera->SetOffset(offset);
}
void UIActorScene::SetCameraParam(float cameraAngleX, const Vec3& offset, float fov) {
    SetCameraAngleX(cameraAngleX);
    SetCameraOffset(offset);
    actorCamera->SetCameraFOV(fov);
}

// ---- the light

void UIActorScene::UseActorLight(Component& component, bool flag, LightShadows shadow) {
    if (UIActorScene* scene = Instance())
        flag ? scene->lightController.UseActorLight(component, shadow)
             : scene->lightController.UnuseActorLight(component);
}
void UIActorScene::SetActorLightActive(bool active, bool force) {
    if (UIActorScene* scene = Instance())
        force ? scene->lightController.ForceSetActorLightActive(active)
              : scene->lightController.SetActorLightActive(active);
}
void UIActorScene::ForceActorLight(Claim<bool>& claim, bool active) {
    if (UIActorScene* scene = Instance()) scene->lightController.ForceActorLight(claim, active);
}
bool UIActorScene::GetActorLightActiveState() {
    return Instance() && Instance()->lightController.GetActorLightActiveState();
}

// ---- called by components of the stage

Transform* UIActorScene::GetFLookAnimatorLookAtNode() const {
    Transform* own = actorStage ? actorStage->fLookAnimatorLookAtNode.get() : nullptr;
    return own ? own : lookAtNode.get();
}
void UIActorScene::SetFLookAnimatorLookAtNode(Transform* node) {
    actorStage->fLookAnimatorLookAtNode = node;
    for (const auto& [index, player] : _playerDic)
        if (player) player->InitLookAnimator();
}
void UIActorScene::SetWaterStepControl(UIActorPlayerWaterStepControl* ctrl, bool flag) {
    m_WaterStepControl = flag ? ctrl : nullptr;
}

}  // namespace client
