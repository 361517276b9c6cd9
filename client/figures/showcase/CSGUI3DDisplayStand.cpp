#include "client/figures/showcase/CSGUI3DDisplayStand.h"

#include "client/actor/model/Actor.h"
#include "client/assets/loaders/CloneUtility.h"
#include "client/common/components/CameraComponents.h"
#include "client/common/components/LifetimeComponents.h"
#include "client/effects/play/EffectObject.h"
#include "client/effects/play/EffectSystemLocator.h"
#include "client/figures/showcase/CSGUI3DShowCase.h"
#include "client/frame/config/SceneDefault.h"
#include "engine/core/Lists.h"
#include "engine/ui/Canvas.h"

namespace client {

void CSGUI3DDisplayStand::Awake() {
    effectRoot = &SceneObject::Create("effectRoot", transform().parent()).transform();
}
// Props aren't children of the stand, so they must be destroyed explicitly.
void CSGUI3DDisplayStand::OnDestroy() {
    RemoveRootEffect();
    DestroyAllLoaded();
}

// ---- position

void CSGUI3DDisplayStand::SetTarget(RectTransform* target, int depthOffset) {
    m_gui2DRoot = target;
    m_depthOffset = depthOffset;
    if (target) target->sceneObject().GetOrAddComponent<BriskEnableTracker>();
    SnapToTarget();
}

void CSGUI3DDisplayStand::SnapToTarget() {
    const Camera* eye = m_gui3DCamera.get();
    if (!m_gui2DRoot || !eye) return;
    const Canvas* canvas = Canvas::Above(*m_gui2DRoot);
    const Camera* window = canvas ? canvas->camera() : nullptr;
    Vec3 point = m_gui2DRoot->position();  // in pixels if the canvas is an overlay
    if (window) {
        point = window->WorldToScreen(point);
        point.z = 0;
    }
    if (eye->orthographic)
        return transform().SetPosition(eye->ScreenToWorld(point) + eye->transform().forward() * distanceZ);
    const Ray ray = eye->ScreenRay(point.xy());
    transform().SetPosition(ray.origin + ray.direction * distanceZ);
}

// ---- props

void CSGUI3DDisplayStand::LoadGameObject(const std::string& assetbundleName, const std::string& assetName, int id,
                                         Loaded callback, AssetLoadOptions options) {
    CreateStandGameObjectParent(id);
    loader.LoadGameObject(
        assetbundleName, assetName, id,
        [this, callback = std::move(callback)](int id, Template* loaded) { OnLoadGameObject(id, loaded, callback); },
        options);
}
void CSGUI3DDisplayStand::OnLoadGameObject(int id, Template* loaded, const Loaded& callback) {
    const Ref<SceneObject> holder = m_loadedGameObject[id];
    if (!loaded || !holder) return;
    SceneObject& made = CloneUtility::CloneGameObject(loaded->root(), nullptr, {.parent = &holder->transform()});
    auto& renderers = made.GetOrAddComponent<RendererGroupBehaviour>();
    if (!renderers.rendererGroup()) renderers.CacheRenderers();
    Apply(made);
    if (callback) callback(id, made);
}

SceneObject& CSGUI3DDisplayStand::CreateStandGameObjectParent(int id) {
    Ref<SceneObject>& holder = m_loadedGameObject[id];
    if (holder) Destroy(*holder);
    holder = &SceneObject::Create(fmt::format("StandParent_{0}", id));
    return *holder;
}
void CSGUI3DDisplayStand::SetStandLocation(int id, const Vec3& localPosition, const Vec3& localEulerAngles) {
    auto found = m_loadedGameObject.find(id);
    if (found == m_loadedGameObject.end() || !found->second) return;
    found->second->transform().SetLocalPosition(localPosition);
    found->second->transform().SetLocalEulerAngles(localEulerAngles);
}
void CSGUI3DDisplayStand::DestroyAllLoaded() {
    for (const auto& [id, holder] : std::exchange(m_loadedGameObject, {}))
        if (holder) Destroy(*holder);
    loader.OnDespawn();
}

// ---- layers

void CSGUI3DDisplayStand::SetLayer(int layer) {
    if (layer == -1) {
        if (m_gui3DCamera) m_gui3DCamera->cullingMask = 0;
        m_usingLayer = m_effLayer = SceneDefault::LAYER_SCENE_INVISIBLE;
        return;
    }
    m_usingLayer = m_effLayer = layer;
    if (m_isNeedEffectLayer && CSGUI3DShowCase::IsUsableLayer(layer + 1)) m_effLayer = layer + 1;
    SetAllRendererGroupBehaviourValue();
}
void CSGUI3DDisplayStand::SetAllRendererGroupBehaviourValue() {
    // SetRendererLayer also applies to parts that are attached later.
    for (Actor* figure : modelRoot().sceneObject().GetComponentsInChildren<Actor>(true))
        figure->SetRendererLayer(m_usingLayer);
    RendererUtils::SetRendererGroupLayer(modelRoot().sceneObject(), m_usingLayer);
    if (effectRoot) RendererUtils::SetRendererGroupLayer(effectRoot->sceneObject(), m_effLayer);
    for (const auto& [id, holder] : m_loadedGameObject)
        if (holder) RendererUtils::SetRendererGroupLayer(*holder, m_usingLayer);
}

void CSGUI3DDisplayStand::Apply(SceneObject& newGO) {
    if (auto* renderers = newGO.GetComponent<RendererGroupBehaviour>()) renderers->SetRendererLayer(m_usingLayer);
}
void CSGUI3DDisplayStand::RevertAll() {
    for (const auto& [id, holder] : std::map(m_loadedGameObject))
        if (holder) Revert(*holder);
}

void CSGUI3DLayeredDisplayStand::Apply(SceneObject& newGO) {
    newGO.GetOrAddComponent<GameObjectLayerSetting>().Apply(m_usingLayer);
    if (gui3DCamera()) gui3DCamera()->cullingMask = 1 << m_usingLayer;
}
void CSGUI3DLayeredDisplayStand::Revert(SceneObject& newGO) {
    for (GameObjectLayerSetting* moved : newGO.GetComponentsInChildren<GameObjectLayerSetting>(true)) moved->Revert();
}

// ---- effects

int CSGUI3DDisplayStand::PlayEffect(int effectID, const Vec3& offset) {
    EffectObject* effect = nullptr;
    if (!effectRoot || !EffectSystemLocator::effectManager->PlayEffect(
                           effect, effectID, EffectSystemLocator::globalEffectLOD(), m_effLayer))
        return -1;
    // The layer may change before the effect has loaded.
    effect->onAssetLoadFinishAction = [self = Ref<CSGUI3DDisplayStand>(this)](SceneObject& rendered) {
        if (self) RendererUtils::SetRendererGroupLayer(rendered, self->m_effLayer);
    };
    effect->transform().SetParent(effectRoot.get(), Placement::Local);
    effect->transform().SetLocalPosition(offset);
    m_RootEffectHandles.push_back(effect->Handle());
    return effect->Handle();
}
void CSGUI3DDisplayStand::PlayEffect(const std::vector<int>& effectIDs) {
    for (int effectID : effectIDs) PlayEffect(effectID, {});
}
void CSGUI3DDisplayStand::SetEffectRootLocation(const Vec3& localPostion, const Vec3& localAngle) {
    if (!effectRoot) return;
    effectRoot->SetLocalPosition(localPostion);
    effectRoot->SetLocalEulerAngles(localAngle);
}
void CSGUI3DDisplayStand::RemoveRootEffect(int handle) {
    if (RemoveFirst(m_RootEffectHandles, handle)) EffectSystemLocator::effectManager->StopEffect(handle);
}
void CSGUI3DDisplayStand::RemoveRootEffect() {
    for (int handle : std::exchange(m_RootEffectHandles, {})) EffectSystemLocator::effectManager->StopEffect(handle);
}

}  // namespace client
