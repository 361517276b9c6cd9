#include "client/scene/loading/MapResInfo.h"

#include "client/assets/loaders/AssetLoader.h"
#include "client/assets/loaders/CloneUtility.h"
#include "client/frame/config/CSTRING.h"
#include "client/frame/config/SceneDefault.h"
#include "client/render/quality/R4OMapSettings.h"
#include "client/scene/ground/GridMap.h"
#include "client/scene/loading/KilnSceneLoader.h"
#include "client/scene/loading/LoadScene.h"
#include "engine/core/Log.h"
#include "engine/core/Scene.h"
#include "engine/json/Records.h"
#include "engine/render/Light.h"
#include "engine/text/Format.h"

namespace client {

// ---- initialisation

void MapResInfo::Awake() {
    ReadGroundEvents();
    if (versionCode > 1) TakeRootsFromSettings();
    LogInfo("{}", FormatText(CSTRING::GET_CN(BuiltInText::MapIsReady), LoadScene::nextSceneName));
    GridMap::Instance().detectGroundWithRaycast = m_DetectgroundWhenStand;
    tellCreatures(m_DetectgroundWhenStand);
    HideInterfaceFromLight();
}

void MapResInfo::ReadGroundEvents() {
    if (GroundEventConfigAsset) try {
            static_cast<GroundEventConfing&>(*this) =
                ReadJson<GroundEventConfing>(GroundEventConfigAsset->text(), GroundEventConfigAsset->name());
        } catch (const Failure& e) {
            LogException(e, "the map's ground events");
        }
    if (!_Ground_FogEffectConfig.empty()) return;
    // If no fog is configured, uses the scene's own fog for ground event 0.
    const RenderSettings& air = RenderSettings::Of(*sceneObject().scene());
    const Color& color = air.fogColor.own();
    _Ground_FogEffectConfig.push_back(
        {0, color.r, color.g, color.b, color.a, air.fogStartDistance.own(), air.fogEndDistance.own()});
}

void MapResInfo::TakeRootsFromSettings() {
    if (!m_R4OMapSettings) m_R4OMapSettings = SceneObject::FindComponent<R4OMapSettings>();
    if (!m_R4OMapSettings) return;
    _thisMapOnly = &m_R4OMapSettings->sceneObject();
    if (m_R4OMapSettings->navMeshRoot)
        _navRoot = &m_R4OMapSettings->navMeshRoot->sceneObject();
    else
        LogError("场景无法找到NavRoot : {}", LoadScene::nextSceneName);
    if (m_R4OMapSettings->dynamicLightRoot) _runtimeLightRoot = &m_R4OMapSettings->dynamicLightRoot->sceneObject();
    const auto& levels = m_R4OMapSettings->mapLODRoot();
    SceneLODRoot.assign(levels.begin(), levels.end());
}

void MapResInfo::HideInterfaceFromLight() {
    const SceneObject* root = _runtimeLightRoot ? _runtimeLightRoot.get() : _thisMapOnly.get();
    if (Light* light = root ? root->GetComponentInChildren<Light>(true) : nullptr)
        light->cullingMask &= ~SceneDefault::SCENE_INVISIBLE_MASK();
}

// ---- child scenes and further assets

Sequence MapResInfo::LoadChildMap() {
    for (const ChildScene& child : std::vector(m_ChildScenes)) {
        try {  // a child scene that can't be loaded is left out
            co_await KilnSceneLoader::Instance()->LoadSceneFromAssetBundle(child.abname, child.scenename,
                                                                           child.isMainScene, LoadMode::Added, "");
        } catch (const std::exception& e) {
            LogException(e, "a part of the map");
            continue;
        }
        if (child.PostLoadOperation.empty()) continue;
        co_await NextFrame();
        for (ChildSceneOp operation : child.PostLoadOperation)
            if (operation == ChildSceneOp::eSetThisMapOnly) TakeThisMapOnly(child.scenename);
    }
}

// Stores the object "ThisMapOnly" of the child scene. Searches only that scene, because others may have such an object,
// too.
void MapResInfo::TakeThisMapOnly(const std::string& childScene) {
    const Scene* child = Scenes::Find(childScene);
    for (SceneObject* root : child ? child->roots() : std::vector<SceneObject*>())
        if (root->name() == "ThisMapOnly") _thisMapOnly = root;
}

void MapResInfo::LoadAsset(const std::string& assetBundleName, const std::string& parentPath,
                           Delegate<void(SceneObject* object)> callback) {
    AssetLoader::LoadAssetAsGameObject(
        assetBundleName, "",
        [self = Ref<MapResInfo>(this), parentPath, callback](Template* loaded, const AssetRefPtr& bundle) {
            SceneObject* parent = !parentPath.empty() ? SceneObject::Find(parentPath)
                                  : self              ? &self->sceneObject()
                                                      : nullptr;
            const bool isWanted = self && loaded && parent;
            callback(isWanted ? &CloneUtility::CloneGameObject(loaded->root(), bundle, {.parent = &parent->transform()})
                              : nullptr);
        },
        {eABLoadPriority::eImportant});
}

void MapResInfo::SetLOD(int index) {
    if (index < 0 || index >= std::ssize(SceneLODRoot)) return;
    for (int i = 0; i < std::ssize(SceneLODRoot); ++i)
        if (const Ref<Transform>& root = SceneLODRoot[size_t(i)]) root->sceneObject().SetActive(i <= index);
}

// ---- cameras

void MapResInfo::ActiveVirtualCamera(VirtualCamera* sceneVcam, const VirtualCamera& globalVirtualCamera) {
    if (!sceneVcam) return;
    if (!sceneVcam->follow()) sceneVcam->SetFollow(globalVirtualCamera.follow());
    if (!sceneVcam->lookAt())
        sceneVcam->SetLookAt(_targetGroup ? &_targetGroup->transform() : globalVirtualCamera.lookAt());
    sceneVcam->sceneObject().SetActive(true);
}

void MapResInfo::ActiveVirtualCamera(int index, const VirtualCamera& globalVirtualCamera) {
    for (int i = 0; i < std::ssize(virtualCameraArray); ++i) {
        const Ref<VirtualCamera> camera = virtualCameraArray[size_t(i)];
        if (i == index)
            ActiveVirtualCamera(camera.get(), globalVirtualCamera);
        else if (camera)
            camera->sceneObject().SetActive(false);
    }
}

bool MapResInfo::HasVirtualCamera(const VirtualCamera& camera) const {
    const auto isIt = [&](const Ref<VirtualCamera>& each) { return each.get() == &camera; };
    return isIt(_sceneVcam) || std::ranges::any_of(virtualCameraArray, isIt);
}

void MapResInfo::AdddTarget(Transform* creature, float weight, float radius) {
    if (!creature || !_targetGroup) return;
    for (const GroupMember& member : _targetGroup->members)
        if (member.target == Ref<Transform>(creature)) return;
    _targetGroup->members.push_back({creature, weight, radius});
}

void MapResInfo::RemoveTarget(Transform* creature) {
    if (creature && _targetGroup)
        std::erase_if(_targetGroup->members,
                      [&](const GroupMember& member) { return member.target == Ref<Transform>(creature); });
}

}  // namespace client
