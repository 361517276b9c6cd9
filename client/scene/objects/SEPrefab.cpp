#include "client/scene/objects/SEPrefab.h"

#include "client/assets/loaders/AssetLoader.h"
#include "client/assets/loaders/CloneUtility.h"
#include "client/scene/live/MapManager.h"
#include "engine/render/Lightmaps.h"
#include "engine/render/StaticBatching.h"

namespace client {

void SEPrefab::Awake() {
    for (const SEPrefabConfig& each : m_PrefabConfig)
        if (each.meshRenderer)
            each.meshRenderer->SetLightmap(Lightmaps::PlaceOf(each.lightmapIndex, *sceneObject().scene()),
                                           each.lightmapScaleOffset);
    if (m_LODIndex >= 0) StartSequence(MoveToLOD());
}

// Moves the object to its level of detail, once the map's MapResInfo exists, which may awake after this object.
Sequence SEPrefab::MoveToLOD() {
    MapResInfo* map;
    co_await Until([&map] { return MapManager::TryGetMapResInfo(map); });
    if (m_LODIndex >= std::ssize(map->SceneLODRoot)) co_return;
    if (const Ref<Transform>& root = map->SceneLODRoot[size_t(m_LODIndex)]) transform().SetParent(root.get());
}

void SEPrefab::Start() {
    if (m_IsBatchingStatic) Bake();
}

void SEPrefab::Bake() {
    std::vector<SceneObject*> objects;
    for (const SEPrefabConfig& each : m_PrefabConfig)
        if (each.meshRenderer) objects.push_back(&each.meshRenderer->sceneObject());
    StaticBatching::Combine(objects, sceneObject());
}

void SEPrefabLoader::Awake() {
    for (const std::string& bundle : m_AssetBundleNames)
        AssetLoader::LoadAssetAsGameObject(bundle, "", {this, &SEPrefabLoader::OnLoadSceneObject},
                                           {eABLoadPriority::eBelowNormal});
}

void SEPrefabLoader::OnLoadSceneObject(Template* loaded, const AssetRefPtr& bundle) {
    if (!loaded) return;
    // First created as a child, so that it belongs to this scene and is unloaded with it.
    SceneObject& made =
        CloneUtility::CloneGameObject(loaded->root(), bundle, {.parent = &transform(), .inactive = true});
    made.transform().SetParent(nullptr, Placement::Local);
    made.SetActive(loaded->root().activeSelf());
}

}  // namespace client
