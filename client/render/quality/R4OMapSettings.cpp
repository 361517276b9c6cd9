#include "client/render/quality/R4OMapSettings.h"

#include "client/common/components/TransformSync.h"
#include "client/render/R4OSystem.h"
#include "client/render/ShownCamera.h"
#include "client/render/quality/IT4MSceneLoadedListener.h"
#include "client/render/terrain/R4OMapLightmapSettings.h"
#include "engine/text/Text.h"

namespace client {

// ---- after the scene has loaded

Sequence R4OMapSettings::AfterSceneLoaded(bool isRuntimeScene) {
    if (std::exchange(m_HasInvokeAfterSceneLoaded, true)) co_return;
    co_await R4OSceneLoadedListener_AfterSceneLoaded(isRuntimeScene);
    FinishAfterSceneLoaded(isRuntimeScene);
}

Sequence R4OMapSettings::R4OSceneLoadedListener_AfterSceneLoaded(bool isRuntimeScene) {
    DebugLog(fmt::format("R4OSceneLoadedListener_AfterSceneLoaded Begin :{}", isRuntimeScene ? "True" : "False"));
    std::vector<Ref<IT4MSceneLoadedListener>> listeners;
    for (auto* each : sceneObject().GetComponentsInChildren<IT4MSceneLoadedListener>(true))
        listeners.emplace_back(each);
    std::stable_sort(listeners.begin(), listeners.end(),
                     [](const auto& a, const auto& b) { return a->loadOrder() < b->loadOrder(); });
    for (const Ref<IT4MSceneLoadedListener>& each : listeners) {
        if (!each || !each->isOn()) continue;
        try {  // a component that fails is left out; the map still loads
            R4OSupportSystem::AfterSceneLoaded(*each, isRuntimeScene);
        } catch (const std::exception& e) {
            LogException(e, "scenery");
        }
        co_await NextFrame();
    }
    DebugLog("R4OSceneLoadedListener_AfterSceneLoaded End");
}

void R4OMapSettings::FinishAfterSceneLoaded(bool isRuntimeScene) {
    DebugLog(fmt::format("FinishAfterSceneLoaded Begin : {}", isRuntimeScene ? "True" : "False"));
    s_Instance = this;
    m_KeyLight = FindKeyLight();
    TurnKeyLightToCamera();
    SetupRenderSettings(false);
    ApplyRenderSettings();
    DebugLog("FinishAfterSceneLoaded onAfterSceneLoaded");
    onAfterSceneLoaded.Fire();
    DebugLog("FinishAfterSceneLoaded  End");
}

void R4OMapSettings::SetupCameraEffect() {
    if (!cameraEffectSceneObject) return;
    SceneObject& effect = cameraEffectSceneObject->sceneObject();
    auto* follower = effect.GetComponent<TransformSync>();
    if (!follower) {
        follower = &effect.AddComponent<TransformSync>();
        follower->syncRotation = true;
        follower->syncRotationMode = TransformSync::SyncRotationMode::Y;
    }
    follower->m_Target = &effect.transform();
    follower->m_Source = &shown_->transform();
    follower->SetEnabled(true);  // the follower disables itself when its camera is destroyed
    cameraEffectSceneObject->disableOnGUI = true;
}

void R4OMapSettings::SetCullingGroupCamera(Camera* camera) {
    for (auto* each : sceneObject().GetComponentsInChildren<IT4MSceneLoadedListener>(true))
        each->SetCullingGroupCamera(camera);
}
void R4OMapSettings::LateUpdate() {
    Camera* camera = s_Instance.get() == this ? ShownCamera() : nullptr;
    if (!camera || camera == shown_.get()) return;
    shown_ = camera;
    SetCullingGroupCamera(camera);
    SetupCameraEffect();
}
void R4OMapSettings::ApplyLightmapData(int index) {
    if (auto* lightmaps = sceneObject().GetComponentInChildren<R4OMapLightmapSettings>(true))
        lightmaps->ApplyLightmapData(index);
}

// ---- finding parts of the map

const std::array<Ref<Transform>, 4>& R4OMapSettings::mapLODRoot() {
    if (m_MapLODRoot) return *m_MapLODRoot;
    m_MapLODRoot.emplace();
    for (Transform* child : transform().children()) {
        const std::string name = ToLower(child->name());
        for (size_t i = 0; i < m_MapLODRoot->size(); ++i)
            if (name == fmt::format("lod{}", i + 1)) (*m_MapLODRoot)[i] = child;
    }
    return *m_MapLODRoot;
}

SceneObject* R4OMapSettings::FindFromLevelDesigner(const std::string& name) {
    SceneObject* root = SceneObject::Find(LevelDesignerRootName);
    Transform* found = root ? root->transform().Find(name) : nullptr;
    return found ? &found->sceneObject() : nullptr;
}
SceneObject& R4OMapSettings::FindOrNewLevelDesigner(const std::string& name) {
    if (SceneObject* found = FindFromLevelDesigner(name)) return *found;
    SceneObject* root = SceneObject::Find(LevelDesignerRootName);
    if (!root) root = &SceneObject::Create(LevelDesignerRootName);
    return SceneObject::Create(name, &root->transform());
}

}  // namespace client
