#include "client/figures/showcase/CSGUI3DShowCase.h"

#include "client/assets/loaders/CloneUtility.h"
#include "client/figures/showcase/CSGUI3DShowCaseManager.h"
#include "client/figures/stage/UIActorScene.h"
#include "client/frame/config/SceneDefault.h"
#include "engine/core/Lists.h"
#include "engine/core/Naming.h"

namespace client {

// ---- initialisation and destruction

void CSGUI3DShowCase::Awake() {
    for (const Ref<CSGUI3DDisplayStand>& stand : m_displayStand)
        if (stand) stand->Initialize(m_gui3DCamera.get());
    CSGUI3DShowCaseManager* manager = CSGUI3DShowCaseManager::Instance();
    if (!manager) return;
    Vec3 place;
    m_usedChunkIndex = manager->GetChunk(place);
    transform().SetLocalPosition(place);
    if (m_CopyLocalRotationFromShowCaseManager) transform().SetLocalRotation(manager->transform().localRotation());
    CheckControllerUIActorSceneLight(true);
}

void CSGUI3DShowCase::OnEnable() {
    if (changeLayer) {
        SetObjectLayer();
        SetCameraCullingMask();
        for (size_t i = 0; i < m_displayStand.size(); ++i)
            if (m_displayStand[i]) SetStandLayer(*m_displayStand[i]);
    }
    CheckControllerUIActorSceneLight(true);
    if (snapsOnceShown_) SnapAll();
}
void CSGUI3DShowCase::OnDisable() {
    if (changeLayer) {
        ReleaseObjectLayer();
        ResetCameraCullingMask();
        for (size_t i = 0; i < m_displayStand.size(); ++i)
            if (m_displayStand[i]) m_displayStand[i]->SetLayer(-1);
    }
    CheckControllerUIActorSceneLight(false);
}
void CSGUI3DShowCase::OnDestroy() {
    ReleaseObjectLayer();
    CSGUI3DShowCaseManager* manager = CSGUI3DShowCaseManager::Instance();
    if (manager && m_usedChunkIndex >= 0) manager->ClearChunk(m_usedChunkIndex);
    CheckControllerUIActorSceneLight(false);
}

// ---- layers

static std::array<int, 4> UsableLayers() {
    return {SceneDefault::LAYER_UI3D_SHOWCASE0, SceneDefault::LAYER_UI3D_SHOWCASE1, SceneDefault::LAYER_UI3D_SHOWCASE2,
            SceneDefault::LAYER_UI3D_SHOWCASE3};
}
bool CSGUI3DShowCase::IsUsableLayer(int layer) {
    return Contains(UsableLayers(), layer);
}

void CSGUI3DShowCase::SetObjectLayer() {
    ReleaseObjectLayer();
    for (int layer : UsableLayers()) {
        if (!s_using_layers.insert(layer).second) continue;
        usingLayer = layer;
        return;
    }
}
void CSGUI3DShowCase::ReleaseObjectLayer() {
    s_using_layers.erase(std::exchange(usingLayer, -1));
}

static int Bit(int layer) {
    return layer < 0 ? 0 : 1 << layer;
}
void CSGUI3DShowCase::SetCameraCullingMask() {
    if (!m_gui3DCamera) return;
    ResetCameraCullingMask();
    if (isNeedEffectLayer) MakeEffectCamera();
    if (m_eff3DCamera && usingLayer >= 0) m_eff3DCamera->cullingMask = m_gui3DCamera->cullingMask | Bit(usingLayer + 1);
    m_gui3DCamera->cullingMask |= Bit(usingLayer);
    for (int layer : addLayers) m_gui3DCamera->cullingMask |= Bit(layer);
}
// The effect camera renders just before the main camera.
void CSGUI3DShowCase::MakeEffectCamera() {
    if (m_eff3DCamera) return;
    const Transform& eye = m_gui3DCamera->transform();
    SceneObject& object = SceneObject::Create(eye.name() + "(Effects)", eye.parent());
    object.transform().SetLocal(eye.localPosition(), eye.localRotation(), eye.localScale());
    m_eff3DCamera = &object.AddComponent<Camera>([&](Camera& made) {
        made.CopyFrom(*m_gui3DCamera);
        made.cullingMask = 0;
        made.depth = m_gui3DCamera->depth - 1;
    });
}
void CSGUI3DShowCase::ResetCameraCullingMask() {
    if (m_gui3DCamera) m_gui3DCamera->cullingMask = Bit(Layers::Number("UI"));
}

// ---- the stands

void CSGUI3DShowCase::SetStandLayer(CSGUI3DDisplayStand& stand) const {
    stand.SetIsNeedEffectLayer(isNeedEffectLayer);
    stand.SetLayer(usingLayer);
}
void CSGUI3DShowCase::AddDisplayStand(CSGUI3DDisplayStand& stand) {
    m_displayStand.emplace_back(&stand);
    stand.Initialize(m_gui3DCamera.get());
    if (usingLayer >= 0) SetStandLayer(stand);
}
void CSGUI3DShowCase::SetDisplayStand(int index, RectTransform* target, int depthOffset) {
    if (CSGUI3DDisplayStand* found = stand(index)) found->SetTarget(target, depthOffset);
}
void CSGUI3DShowCase::LoadDisplayStand(int standID, const std::string& assetBundleName, const std::string& assetName,
                                       int id, CSGUI3DDisplayStand::Loaded callback, bool unloadOld) {
    CSGUI3DDisplayStand* found = stand(standID);
    if (!found) return;
    if (unloadOld) found->DestroyAllLoaded();
    found->LoadGameObject(assetBundleName, assetName, id, std::move(callback), {m_priority, m_syncLoad});
}
void CSGUI3DShowCase::SetStandLocation(int standID, int id, const Vec3& localPositon, const Vec3& localEulerAngles) {
    if (CSGUI3DDisplayStand* found = stand(standID)) found->SetStandLocation(id, localPositon, localEulerAngles);
}
void CSGUI3DShowCase::Apply(SceneObject& newGO) {
    if (CSGUI3DDisplayStand* first = stand(0)) first->Apply(newGO);
}

void CSGUI3DShowCase::SnapAll() {
    for (size_t i = 0; i < m_displayStand.size(); ++i)
        if (m_displayStand[i]) m_displayStand[i]->SnapToTarget();
    snapsOnceShown_ = !activeAndEnabled();
    if (!snapsOnceShown_) StartSequence(SnapLater());
}
Sequence CSGUI3DShowCase::SnapLater() {
    co_await EndOfFrame();
    co_await FixedStep();
    for (size_t i = 0; i < m_displayStand.size(); ++i)
        if (m_displayStand[i]) m_displayStand[i]->SnapToTarget();
}

// ---- the light of the character previews

void CSGUI3DShowCase::SetLightControllerInfo(bool isControllerLight, bool lightState, LightShadows lightShadowsType) {
    controllerUIActorSceneLight = isControllerLight;
    uiActorSceneLightShadows = lightShadowsType;
    CheckControllerUIActorSceneLight(lightState);
}
void CSGUI3DShowCase::CheckControllerUIActorSceneLight(bool state) {
    if (controllerUIActorSceneLight) UIActorScene::UseActorLight(*this, state, uiActorSceneLightShadows);
}

// ---- creation for UI windows

void CSGUI3DShowCaseCreator::Awake() {
    if (!m_showCasePrefab) return;
    SceneObject& made = CloneUtility::CloneGameObject(m_showCasePrefab->root());
    made.KeepAcrossScenes();
    m_showcaseGameObject = &made;
    m_showcase = made.GetComponent<CSGUI3DShowCase>();
    CSGUI3DShowCaseManager* manager = CSGUI3DShowCaseManager::Instance();
    if (manager) made.transform().SetParent(&manager->transform(), Placement::Local);
    for (size_t i = 0; m_showcase && i < m_target.size(); ++i)
        m_showcase->SetDisplayStand(int(i), m_target[i].get(), m_depthOffset);
}
void CSGUI3DShowCaseCreator::OnDestroy() {
    if (m_showcaseGameObject) Destroy(*m_showcaseGameObject);
}

}  // namespace client
