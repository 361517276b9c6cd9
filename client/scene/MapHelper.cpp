#include "client/scene/MapHelper.h"

#include "client/effects/play/EffectObject.h"
#include "client/effects/play/EffectSystemLocator.h"
#include "client/frame/GameFrame.h"
#include "client/frame/contracts/MapCameraLocator.h"
#include "client/frame/log/WarnOnce.h"
#include "client/scene/SceneModel.h"
#include "client/scene/camera/CineMapCamera.h"
#include "client/scene/live/MapManager.h"
#include "client/scene/loading/KilnSceneLoader.h"
#include "client/scene/paths/TeleportModel.h"
#include "engine/json/Records.h"
#include "engine/render/RenderSettings.h"
#include "engine/render/image/ImageEffect.h"

namespace client {
namespace {

template <class T>
T* OnMapCameraRoot() {
    auto* root = dynamic_cast<Component*>(GameFrame::mainMapCameraRoot());
    return root ? root->GetComponent<T>() : nullptr;
}

// Sets the members of an object from JSON. Members that are unknown or read-only are skipped, with one warning.
void SetMembers(const Type& type, void* object, const std::string& json) {
    JsonReader in(json);
    in.BeginObject();
    while (in.NextMember()) {
        const Field* field = type.FindField(in.key(), Lookup::Public | Lookup::Instance);
        if (!field || !field->isWritable) {
            WarnOnce("a script sets \"{}\", which {} hasn't got", in.key(), type.fullName);
            in.Skip();
        } else if (!field->set) {
            ReadJson(in, *field->type, field->At(object));
        } else {
            std::unique_ptr<void, void (*)(void*)> value(field->type->make(), field->type->destroy);
            ReadJson(in, *field->type, value.get());
            field->Set(object, field->type->Get(value.get()));
        }
    }
    in.End();
}

}  // namespace

// ---- scenes and their objects

void MapHelper::LoadScence(const std::string& assetBundleName, const std::string& scenename, bool markActive,
                           int loadSceneMode, const std::string& customID) {
    if (KilnSceneLoader* loader = KilnSceneLoader::Instance())
        loader->LoadScene(assetBundleName, scenename, markActive, LoadMode(loadSceneMode), customID);
}
void MapHelper::UnLoadScene(const std::string& sceneName) {
    if (KilnSceneLoader* loader = KilnSceneLoader::Instance()) loader->UnLoadScene(sceneName);
}
void MapHelper::ActiveEventTrigger(int id) {
    MapManager::Instance().ActiveEventTrigger(id);
}
void MapHelper::DisactiveEventTrigger(int id) {
    MapManager::Instance().DisactiveEventTrigger(id);
}
void MapHelper::InitTeleports(int sceneid) {
    MapManager::Instance().InitTeleports(sceneid);
}
std::optional<std::vector<int>> MapHelper::FindTeleport(int currentSceneID, int targetSceneID, int targetX,
                                                        int targetY) {
    std::vector<int> way = TeleportModel::Instance().FindTeleport(currentSceneID, targetSceneID, targetX, targetY);
    return way.empty() ? std::nullopt : std::optional(std::move(way));
}
void MapHelper::ShowSelectiveObstacle(int type, int value) {
    MapManager::Instance().ShowSelectiveObstacle(type, value);
}
void MapHelper::HideSelectiveObstacle(int type, int value) {
    MapManager::Instance().HideSelectiveObstacle(type, value);
}

void MapHelper::EnableNavMeshObstacle(const std::vector<std::string>& name, bool flag) {
    MapResInfo* map;
    if (!MapManager::TryGetMapResInfo(map)) return;
    for (NavMeshObstacle* obstacle : map->sceneObject().GetComponentsInChildren<NavMeshObstacle>(true))
        if (std::find(name.begin(), name.end(), obstacle->name()) != name.end())
            obstacle->sceneObject().SetActive(flag);
}

// ---- the map's camera

void MapHelper::EnableMapCamera(bool value) {
    CameraStateModule& states = MapCameraLocator::mapCameraStateModule();
    if (value)
        states.Pop(CameraStateType::FromLua);
    else
        states.Push(CameraStateType::FromLua, false);
}
void MapHelper::PushMapCameraState(const std::string& stringID, int priority, bool enableFlag) {
    MapCameraLocator::mapCameraStateModule().Push(stringID, priority, enableFlag);
}
void MapHelper::PopMapCameraState(const std::string& stringID) {
    MapCameraLocator::mapCameraStateModule().Pop(stringID);
}
void MapHelper::SetMapCameraConfig(int cameraid, const std::string& jsonData, bool storeValue, float TweenDistanceSpeed,
                                   int TweenDistanceEaseFunc) {
    if (!jsonData.empty()) {
        auto row = ReadJson<camera_config>(jsonData, "a camera's configuration");
        row.id = cameraid;
        *SceneModel::Instance().cameraConfig().Add(row) = row;  // replaces an existing row
    }
    if (IMapCamera* camera = MapCameraLocator::mapCamera()) camera->SetMapCameraParams(cameraid, storeValue);
}
void MapHelper::ActiveVirtualCamera(int index) {
    MapResInfo* map;
    const CineMapCamera* camera = CineMapCamera::Instance();
    if (camera && MapManager::TryGetMapResInfo(map)) map->ActiveVirtualCamera(index, *camera->defaultVcam);
}
void MapHelper::EnableSwitchSceneEffect() {
    if (IMapCamera* camera = MapCameraLocator::mapCamera()) camera->EnableSwitchSceneEffect();
}

bool MapHelper::CameraForward(Vec3& direction) {
    Camera* camera = GameFrame::mainMapCamera();
    direction = camera ? camera->transform().forward() : Vec3::zero;
    return camera;
}
void MapHelper::SetMainMapCameraMSAA(bool allowMSAA) {
    if (Camera* camera = GameFrame::mainMapCamera()) camera->allowMSAA = allowMSAA;
}
void MapHelper::DisableCameraBaseEffect() {
    if (Camera* camera = GameFrame::mainMapCamera())
        for (ImageEffect* effect : camera->sceneObject().GetComponents<ImageEffect>()) effect->SetEnabled(false);
}

int MapHelper::PlayEffectOnMapCamera(int id, const std::string& hp, uint8_t lod) {
    Camera* camera = GameFrame::mainMapCamera();
    if (!camera) return 0;
    Transform* node = hp.empty() ? nullptr : camera->transform().Find(hp);
    EffectObject* effect = nullptr;
    if (!EffectSystemLocator::effectManager->PlayEffect(effect, id, lod)) return 0;
    effect->transform().SetParent(node ? node : &camera->transform(), Placement::Local);
    return effect->Handle();
}

void MapHelper::MapCamera_SetDirectionalAOI(float interval, float offsetDistance, float aoiRadius, float dotValue,
                                            bool restart) {
    if (auto* updater = OnMapCameraRoot<CineMapCameraAOIUpdate>())
        updater->Setup(interval, offsetDistance, aoiRadius, dotValue, restart);
}
void MapHelper::MapCamera_SetDirectionalAOIFunc(const CineMapCameraAOIUpdate::OnAOIChange& callback) {
    if (auto* updater = OnMapCameraRoot<CineMapCameraAOIUpdate>()) updater->onAOIChangeFunc = callback;
}

void MapHelper::SetCameraShaderComponent(const std::string& typeName, const std::string& jsonData) {
    const Type* type = Type::Find(typeName);
    Camera* camera = GameFrame::mainMapCamera();
    if (!type) WarnOnce("a script sets a \"{}\" on the map's camera, which is no component", typeName);
    if (!type || !camera || !type->Is(TypeOf<Component>())) return;
    Component* component = camera->sceneObject().GetComponent(*type);
    if (!component) return;
    component->SetEnabled(true);
    SetMembers(component->type(), dynamic_cast<void*>(component), jsonData);
}

// ---- render settings and fog

void MapHelper::SetRenderSettings(const std::string& jsonData) {
    SetMembers(TypeOf<RenderSettings>(), &RenderSettings::active(), jsonData);
}

void MapHelper::SetFogParameter(bool enable, float r, float g, float b, float a, int mode, float startDis, float endDis,
                                float density) {
    RenderSettings& settings = RenderSettings::active();
    settings.fog = enable;
    if (!enable) return;
    settings.fogColor = {r, g, b, a};
    settings.fogMode = FogMode(mode);
    if (FogMode(mode) == FogMode::Linear) {
        settings.fogStartDistance = startDis;
        settings.fogEndDistance = endDis;
    } else
        settings.fogDensity = density;
}
void MapHelper::ResetFogSettings() {
    if (R4OMapSettings* map = R4OMapSettings::Instance()) map->ResetFogSettings();
}

Component* MapHelper::GetQuadTreeOnceBuilderBehaviour(const std::string& name) {
    const R4OMapSettings* settings = R4OMapSettings::Instance();
    const Type* builder = Type::Find("QuadTreeOnceBuilderBehaviour");
    if (name.empty() || !settings || !builder) return nullptr;
    for (SceneObject* object : settings->sceneObject().Tree())
        if (object->name() == name)
            if (Component* found = object->GetComponent(*builder)) return found;
    return nullptr;
}

}  // namespace client
