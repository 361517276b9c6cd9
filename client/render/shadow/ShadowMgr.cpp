#include "client/render/shadow/ShadowMgr.h"

#include "client/frame/config/SceneDefault.h"
#include "client/frame/contracts/IGameStateHub.h"
#include "client/render/shadow/ShadowBlur.h"
#include "client/render/shadow/ShadowNodeManager.h"
#include "engine/core/Lists.h"
#include "engine/render/RenderScene.h"

namespace client {
namespace {

const int& ShadowTex() {
    static const int id = PropertyId("_ShadowTex");
    return id;
}

}  // namespace

void ShadowMgr::Awake() {
    instance_ = this;
    ShadowReceiver::shadowReceiverManager = this;
    ProjectShadowMapSceneConfig::projectiveShadowMapManager = this;
    IGameStateHub::Instance().AddSceneMapListener(*this);
    m_ShadowNodeManager = GetComponent<ShadowNodeManager>();
    R4OQualityGlobalSettings::onQualitySettingsChange.Add({this, &ShadowMgr::OnQualityChange});
    SetShadowType(ProjectorShadowType::eSoft);
}
void ShadowMgr::OnDestroy() {
    IGameStateHub::Instance().RemoveSceneMapListener(*this);
    R4OQualityGlobalSettings::onQualitySettingsChange.Remove({this, &ShadowMgr::OnQualityChange});
    DisableShadow();
}

// ---- switching shadows on and off

void ShadowMgr::SetShadowType(ProjectorShadowType type) {
    if (std::exchange(m_ProjectorShadowType, type) == type) return;
    if (type == ProjectorShadowType::eNone) return DisableShadow();
    if (type != ProjectorShadowType::eSoft && type != ProjectorShadowType::eMid) return;
    const bool soft = type == ProjectorShadowType::eSoft;
    EnableShadow(soft ? m_SoftViewSize : m_HardViewSize, soft ? m_SoftViewTexSize : m_HardViewTexSize);
    EnableSoft(soft && m_EnableShadowBlur);
}

void ShadowMgr::SetPause(bool pause) {
    m_Pause = pause;
    m_EnableShadowDirtyFlag = true;
}
// While a full-screen window hides the world, the map's camera is off and no shadows are needed.
void ShadowMgr::OnMapCameraEnabled(bool flag) {
    if (ShadowMgr* shadows = Instance()) shadows->SetPause(!flag);
}
void ShadowMgr::SetEnableProjectiveShadow(bool enable) {
    if (std::exchange(m_EnableProjectiveShadow, enable) != enable) m_EnableShadowDirtyFlag = true;
}

void ShadowMgr::EnableShadow(float projectSize, int rtSize) {
    DisableShadowAndReleaseResource();
    ProjectorSize = projectSize;
    m_EnableShadow = true;
    m_ShadowRenderTexture = ShadowNodeManager::MakeTexture(rtSize);
    m_Shadow_Projector = &SceneObject::Create("Shadow_Projector", &transform());
    m_ShadowCamera =
        &ShadowNodeManager::MakeCamera(*m_Shadow_Projector, *m_ShadowRenderTexture, ProjectorSize, float(farClipPlane));
    m_ShadowCamera->cullingMask = 1 << SceneDefault::LAYER_SHADOWCAST;
    m_ShadowCamera->drawsShadowsOnly = true;
    m_ShadowCamera->SetReplacementShader(m_CastShadowShader.get(), m_ReplacementShaderTag);
    if (m_ProjectiveMaterial) m_ProjectiveMaterial->SetTexture(ShadowTex(), m_ShadowRenderTexture.get());
    for (size_t i = 0; i < m_ShadowReceivers.size(); ++i)
        if (m_ShadowReceivers[i]) m_ShadowReceivers[i]->EnableShadow(m_ProjectiveMaterial.get());
    m_NotifyShadowCasterFlag = m_EnableShadowDirtyFlag = true;
}

void ShadowMgr::EnableSoft(bool soft) {
    if (!m_ShadowBlur && !soft) return;
    if (!m_ShadowBlur) m_ShadowBlur = &m_Shadow_Projector->AddComponent<ShadowBlur>();
    if (!m_ShadowBlur->m_blurMat) m_ShadowBlur->m_blurMat = MakeAsset<Material>(m_BlurShader.get());
    m_ShadowBlur->SetEnabled(soft);
}

void ShadowMgr::DisableShadow() {
    DisableShadowAndReleaseResource();
    DisableReceivers();
}
void ShadowMgr::DisableShadowAndReleaseResource() {
    m_EnableShadow = false;
    RenderScene::current().SetWindow(nullptr, {});
    if (m_Shadow_Projector) DestroyImmediate(*m_Shadow_Projector);
    m_ShadowRenderTexture = nullptr;
    if (m_ProjectiveMaterial) m_ProjectiveMaterial->SetTexture(ShadowTex(), &Texture::white());
    if (m_ShadowNodeManager) m_ShadowNodeManager->DisableShadowAndReleaseResource();
    m_EnableShadowDirtyFlag = true;
}
void ShadowMgr::DisableReceivers() {
    for (size_t i = 0; i < m_ShadowReceivers.size(); ++i)
        if (m_ShadowReceivers[i]) m_ShadowReceivers[i]->DisableShadow();
    m_NotifyShadowCasterFlag = true;
}

void ShadowMgr::ApplyEnableFlags() {
    if (!std::exchange(m_EnableShadowDirtyFlag, false)) return;
    const bool on = hasHero_ && IsProjectiveShadowEnabled();
    if (m_Shadow_Projector) m_Shadow_Projector->SetActive(on);
    if (m_ProjectiveMaterial)
        m_ProjectiveMaterial->SetTexture(ShadowTex(), on ? m_ShadowRenderTexture.get() : &Texture::white());
    if (m_ShadowNodeManager) m_ShadowNodeManager->SetPause(!IsShadowNodesEnabled());
}

// ---- shadow casters and receivers

void ShadowMgr::AddShadowCaster(IShadowCaster& caster) {
    if (!Contains(m_ShadowCaster, &caster)) m_ShadowCaster.push_back(&caster);
}
void ShadowMgr::RemoveShadowCaster(IShadowCaster& caster) {
    std::erase(m_ShadowCaster, &caster);
}
void ShadowMgr::NotifyShadowCaster() {
    m_NotifyShadowCasterFlag = false;
    const bool on = m_EnableShadow && !m_ShadowReceivers.empty();
    const std::vector<IShadowCaster*> casters = m_ShadowCaster;
    for (IShadowCaster* caster : casters) {
        try {
            if (Contains(m_ShadowCaster, caster)) caster->OnProjectorShadowEnable(on);
        } catch (const std::exception& e) {
            LogException(e, "a creature's shadow");  // the remaining casters are still notified
        }
    }
}

void ShadowMgr::AddReceiver(ShadowReceiver& receiver) {
    m_ShadowReceivers.emplace_back(&receiver);
    if (m_EnableShadow) receiver.EnableShadow(m_ProjectiveMaterial.get());
    m_NotifyShadowCasterFlag = true;
}
void ShadowMgr::RemoveReceiver(ShadowReceiver& receiver) {
    receiver.DisableShadow();
    RemoveFirst(m_ShadowReceivers, Ref(&receiver));
    m_NotifyShadowCasterFlag = true;
}
void ShadowMgr::SetShadowReceiversActive(bool active, std::vector<Claim<bool>>& claims) const {
    const std::vector<Ref<ShadowReceiver>> receivers = m_ShadowReceivers;
    for (const Ref<ShadowReceiver>& each : receivers)
        if (each) ClaimSwitch(claims.emplace_back(), each->sceneObject(), active);
}
int ShadowMgr::invisibleLayer() const {
    return SceneDefault::LAYER_SCENE_INVISIBLE;
}
void ShadowMgr::SetSceneConfig(ProjectShadowMapSceneConfig& config) {
    config.sun.Set(m_ShadowSunDir, config.transform().eulerAngles());
}

// ---- following the local player

void ShadowMgr::SetFollowTarget(const std::shared_ptr<IGameEntityPtr>& target) {
    m_Target = target;
    plainTarget_ = nullptr;
}
void ShadowMgr::SetFollowTarget(Transform* target) {
    m_Target = nullptr;
    plainTarget_ = target;
}
void ShadowMgr::StopFollowing(const std::shared_ptr<IGameEntityPtr>& target) {
    if (m_Target == target) m_Target = nullptr;
}
Transform* ShadowMgr::target() const {
    if (!m_Target) return plainTarget_.get();
    const auto* place = dynamic_cast<const ICachedTransform*>(m_Target.get());
    return place && m_Target->handle() != 0 ? place->cachedTransform() : nullptr;
}

void ShadowMgr::LateUpdate() {
    if (m_NotifyShadowCasterFlag) NotifyShadowCaster();
    if (m_ShadowNodeManager) m_ShadowNodeManager->ClearCommandBuffer();
    RemoveDead(m_ShadowReceivers);
    Transform* hero = IsShadowNodesEnabled() && !m_ShadowReceivers.empty() ? target() : nullptr;
    m_EnableShadowDirtyFlag |= std::exchange(hasHero_, hero != nullptr) != (hero != nullptr);
    ApplyEnableFlags();
    if (hero && m_EnableProjectiveShadow) Project(hero->position());
    if (!m_ShadowNodeManager) return;
    if (hero)
        m_ShadowNodeManager->OnLateUpdate(*hero, !m_EnableProjectiveShadow);
    else
        m_ShadowNodeManager->ShowNone();
}

}  // namespace client
