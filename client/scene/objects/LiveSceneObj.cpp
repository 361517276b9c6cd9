#include "client/scene/objects/LiveSceneObj.h"

#include "client/assets/loaders/AssetLoader.h"
#include "client/assets/loaders/CloneUtility.h"
#include "client/assets/loaders/UntilThere.h"
#include "client/scene/objects/DynamicObjBase.h"
#include "client/scene/objects/SERuntimeLoadObject.h"
#include "client/scene/objects/SceneSoundObj.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Time.h"
#include "engine/render/Lightmaps.h"
#include "engine/render/Renderer.h"

namespace client {
namespace {

void LoadLightMap(const SceneObject& object, const SceneObjConfig& config) {
    if (config.lightMapping.empty()) return;
    for (Renderer* renderer : object.GetComponentsInChildren<Renderer>())
        if (const SceneObjLightMap* place = config.lightMapping.Find(renderer->name()))
            renderer->SetLightmap(Lightmaps::PlaceOf(place->lightmapIndex, *object.scene()),
                                  place->lightmapScaleOffset);
}

// Returns whether triggers and actions can still change a part of the object, by its index, or have changed it for good.
bool HasTriggeredPart(const SceneObject& object) {
    return std::ranges::any_of(object.GetComponentsInChildren<DynamicObjBase>(true),
                               [](const DynamicObjBase* part) { return part->_index > 0 && !part->isOver(); });
}

}  // namespace

SceneObject& LiveSceneObj::InitGameObject(const SceneObject& original, const AssetRefPtr& bundle, Transform* parent,
                                          const SceneObjConfig& config) {
    SceneObject& object = CloneUtility::CloneGameObject(
        original, nullptr, {.parent = parent, .position = config.position, .rotation = config.rotation});
    // The first ISceneObj hides the object, so this comes before SERuntimeLoadObject.
    if (config.configJsonData && config.configJsonData->audioSourceData && object.GetComponent<AudioSource>())
        object.GetOrAddComponent<SceneSoundObj>().SetAudioSourceData(*config.configJsonData->audioSourceData);
    object.GetOrAddComponent<SERuntimeLoadObject>().SetAssetRef(bundle);
    object.SetName(config.name);
    object.transform().SetLocalScale(config.scale);
    LoadLightMap(object, config);
    return object;
}

void LiveSceneObj::Load(eABLoadPriority priority) {
    if (config_->assetBundleName.empty()) return;
    m_IsLoading = true;
    AssetLoader::LoadAssetAsGameObject(config_->assetBundleName, "",
                                       [weak = weak_from_this()](Template* loaded, const AssetRefPtr& bundle) {
                                           const std::shared_ptr<LiveSceneObj> self = weak.lock();
                                           if (!self) return;
                                           self->m_IsLoading = false;
                                           if (self->m_IsKilled) return;
                                           if (!loaded) return self->OnMissing();
                                           SceneObject& object = InitGameObject(loaded->root(), bundle,
                                                                                self->m_Parent.get(), *self->config_);
                                           self->m_Instance = &object;
                                           self->m_RenderObject = object.GetComponent<ISceneObj>();
                                           // It may have left the view while it was loading.
                                           if (self->m_IsVisible != true) self->m_RenderObject->SetObjActive(false);
                                       },
                                       {priority, true});
}

void LiveSceneObj::OnMissing() {
    if (m_IsVisible == true) m_FetchMissing = RunSequence(FetchMissing(weak_from_this()));
}
Sequence LiveSceneObj::FetchMissing(std::weak_ptr<LiveSceneObj> object) {
    co_await UntilThere({AskFor<Template>(object.lock()->config_->assetBundleName)});
    if (const auto self = object.lock()) self->Load(eABLoadPriority::eBelowNormal);
}

void LiveSceneObj::Kill() {
    m_IsKilled = true;
    m_FetchMissing.Stop();
}

// ---- entering and leaving the view

void LiveSceneObj::OnEnterBound(eABLoadPriority priority) {
    if (m_IsVisible == true || m_IsKilled) return;
    m_IsVisible = true;
    m_LeaveKillDueTime = -1;
    if (m_IsLoading) return;
    if (!m_RenderObject)
        Load(priority);
    else if (!m_RenderObject->IsObjActive())
        m_RenderObject->SetObjActive(true);
}

void LiveSceneObj::OnLeaveBound() {
    if (m_IsVisible == false) return;
    m_IsVisible = false;
    m_FetchMissing.Stop();
    const float own = m_RenderObject ? m_RenderObject->hiddenLifetime() : -1;
    m_LeaveKillDueTime = Time::exactTime() + (own < 0 ? s_LeaveKillTime : own);
    if (m_RenderObject && m_RenderObject->IsObjActive()) m_RenderObject->SetObjActive(false);
}

void LiveSceneObj::CheckInvisibleTimeout() {
    if (m_IsVisible == true || m_IsLoading || m_LeaveKillDueTime < 0 || Time::exactTime() <= m_LeaveKillDueTime) return;
    m_LeaveKillDueTime = -1;
    // A new instance would be in its original state: a barrier that a trigger has removed would be back.
    if (m_Instance && HasTriggeredPart(*m_Instance)) return;
    if (m_RenderObject) m_RenderObject->DestroyObj();
    // Some components only end an animation or remove their children. What remains would stand beside the next
    // instance.
    if (m_Instance) Destroy(*m_Instance);
    m_RenderObject = nullptr;
}

}  // namespace client
