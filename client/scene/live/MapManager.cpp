/*
 * Carries out the change from one map to another and passes requests on to the current map's
 * MapResInfo, camera states and registered objects. LoadLevel leaves the old map and opens the
 * intermediate scene, while StartLoad runs the sequence that loads a map's content. Both compare
 * loadNumber_ before and after code that may call listeners, to find out whether a newer request
 * has replaced theirs. Without a MapResInfo, the functions that forward to it do nothing or return
 * null.
 */
#include "client/scene/live/MapManager.h"

#include "client/frame/config/CSTRING.h"
#include "client/frame/contracts/IGameStateHub.h"
#include "client/frame/contracts/MapCameraLocator.h"
#include "client/render/quality/R4OQualitySettingsBriskBehaviour.h"
#include "client/render/shader/ShaderHelper.h"
#include "client/scene/SceneModel.h"
#include "client/scene/SceneModel_M3.h"
#include "client/scene/ground/GridMap.h"
#include "client/scene/loading/LoadScene.h"
#include "client/scene/loading/MapResInfo.h"
#include "client/scene/objects/DynamicObjBase.h"
#include "engine/core/Log.h"
#include "engine/core/Scene.h"
#include "engine/render/Render.h"
#include "engine/text/Format.h"

namespace client {

MapManager& MapManager::Instance() {
    if (!_instance) {
        SceneObject& owner = SceneObject::Create("[Runtime]MapManager");
        owner.KeepAcrossScenes();
        _instance = &owner.AddComponent<MapManager>();
    }
    return *_instance;
}

// ---- loading

void MapManager::LoadLevel(const std::string& levelName, const std::string& dataName, int sceneID) {
    LogInfo("{}", FormatText(CSTRING::GET_CN(BuiltInText::LoadsMap), levelName, dataName, sceneID));
    StopLoad();
    // StopLoad has just raised the number, say to 5. If a listener calls LoadLevel during
    // PrepareForLoading, the number is 6 afterwards, and going on would overwrite the newer
    // request's names in LoadScene.
    const int number = loadNumber_;
    PrepareForLoading(true);
    if (number != loadNumber_) return;  // a listener has requested another load
    LoadScene::nextSceneName = levelName;
    LoadScene::nextSceneDataName = dataName;
    LoadScene::sceneID = sceneID;
    Render::keepsPicture = true;
    Scenes::Load(loadSceneName);
    InitTeleports(sceneID);
}

// During the first step of a load, listeners are notified that the old map is left, and may start another load or stop
// loading. That request wins: the nested load begins in the next frame, after the current step has ended, so that the
// two don't overwrite each other's state.
void MapManager::StartLoad(Sequence load) {
    StopLoad();
    const int number = loadNumber_;
    // The previous value is put back below, so the flag stays set until the outermost call has
    // finished its first step, however deeply the calls are nested.
    const bool insideAnother = std::exchange(isBeginningLoad_, true);
    const SequenceHandle begun = StartSequence(insideAnother ? InNextFrame(std::move(load)) : std::move(load));
    isBeginningLoad_ = insideAnother;
    // If the number has changed, a nested call has already stored its own handle or has asked for
    // loading to stop. This older sequence is then ended, and its handle must not replace the
    // stored one.
    if (number == loadNumber_)
        m_RealLoadLevelCoroutine = begun;
    else
        begun.Stop();
}

// Takes the sequence by value, so that the coroutine's frame owns it while it waits for the next
// frame.
Sequence MapManager::InNextFrame(Sequence load) {
    co_await NextFrame();
    co_await std::move(load);
}

void MapManager::StopLoad() {
    // Raised even if no load seems to be running: during a load's first step its handle isn't
    // stored yet, and the changed number is how StartLoad learns that it has to stop it.
    ++loadNumber_;
    if (m_RealLoadLevelCoroutine.isDone()) return;
    // No warning if the map is complete and only the callback is still to be called.
    if (MapLoader::Instance() && MapLoader::Instance()->IsLoadingMap())
        LogWarning("Last Scene is NOT Finish Loading Force End Loading");
    m_RealLoadLevelCoroutine.Stop();
}

// The arguments are taken by value because the coroutine outlives the call that starts it; a
// reference to the caller's string could dangle after the first wait.
Sequence MapManager::RunLoad(std::string configName, ILoadSceneCallback loadS) {
    co_await MapLoader::Instance()->DoLoadScene(std::move(configName), std::move(loadS));
}

void MapManager::OnSceneLoadFinish(int sceneID) {
    m_LocalLog.LogInfo("OnSceneLoadFinish Begin");
    // Has an effect only if the scripts have already reported the scene as ready; otherwise
    // AreaCheck returns at once and a later Update does the first check.
    if (AreaTriggerManager* triggers = GetAreaTriggerManager()) triggers->AreaCheck();
    if (IMapCamera* camera = MapCameraLocator::mapCamera()) {
        camera->RestoreDefaultCameraParams();
        camera->ResetCameraPositionNow();
    }
    const sceneconfig* row = SceneModel::Instance().GetSceneConfig(sceneID);
    // A scene without a row in the table keeps the quality setting that is in force.
    if (auto* quality = R4OQualitySettingsBriskBehaviour::instance(); quality && row)
        quality->SetCurrentSceneQualitySetting(row->sceneQualitySetting);
    IGameStateHub::Instance().OnSceneLoadFinish();
    m_LocalLog.LogInfo("OnSceneLoadFinish End");
}

// ---- the map's MapResInfo

bool MapManager::TryGetMapResInfo(MapResInfo*& info) {
    // Reads _instance directly, so that asking for the map doesn't create the manager. `info` is
    // set to null on failure.
    info = _instance ? _instance->mapResInfo_.get() : nullptr;
    return info;
}

const SceneGroundEffectAsset* MapManager::GetSceneGroundEffectAsset() const {
    return mapResInfo_ ? mapResInfo_->groundEffectAsset.get() : nullptr;
}
Component* MapManager::GetTrainsServerCenter() const {
    return mapResInfo_ ? mapResInfo_->_trainServerCenter.get() : nullptr;
}
AreaTriggerManager* MapManager::GetAreaTriggerManager() const {
    return mapResInfo_ ? mapResInfo_->_areaTriggerMgr.get() : nullptr;
}
SceneObject* MapManager::selectiveObstacleRoot() const {
    return mapResInfo_ ? mapResInfo_->_selectiveObstacleRoot.get() : nullptr;
}

void MapManager::SetLOD(int index) {
    if (mapResInfo_) mapResInfo_->SetLOD(index);
}
void MapManager::SetHighestLOD() {
    if (mapResInfo_) mapResInfo_->SetHighestLOD();
}
void MapManager::SetLowestLOD() {
    SetLOD(0);
}

void MapManager::AddTarget(Transform* creature, float weight, float radius) {
    if (mapResInfo_) mapResInfo_->AdddTarget(creature, weight, radius);
}
void MapManager::RemoveTarget(Transform* creature) {
    if (mapResInfo_) mapResInfo_->RemoveTarget(creature);
}

// ---- the map's camera

namespace {

// Null lets the functions below skip the camera states if there is no map camera, while they still
// update the claims for the shader quality.
CameraStateModule* CameraStates() {
    return MapCameraLocator::hasMapCamera() ? &MapCameraLocator::mapCameraStateModule() : nullptr;
}

}  // namespace

// Each camera state has one entry in closeLooks_. Pushing a state twice reuses its entry, so one
// pop removes it, while the entries of other states remain. Popping a state that has no entry is
// harmless.
void MapManager::LookClosely(const std::string& state, bool closely) {
    if (closely) return ShaderHelper::EnableHighEffectModel(closeLooks_[state]);
    closeLooks_.erase(state);
    // a Lua script may have enabled the highest shader quality without a claim
    ShaderHelper::EnableHighEffectModel(false);
}

void MapManager::PushMapCamera(CameraStateType stateType, bool enable) {
    if (auto* states = CameraStates()) states->Push(stateType, enable);
    LookClosely(CameraState::GetID(stateType), !enable);
}
void MapManager::PushMapCamera(CameraStateType stateType, int32_t id, bool enable) {
    if (auto* states = CameraStates()) states->Push(stateType, id, enable);
    // The id is part of the key, so states of the same type but with different ids hold separate
    // claims. The matching pop must build the same key, or the claim stays.
    LookClosely(CameraState::GetID(stateType, std::to_string(id)), !enable);
}
void MapManager::PopMapCamera(CameraStateType stateType) {
    if (auto* states = CameraStates()) states->Pop(stateType);
    LookClosely(CameraState::GetID(stateType), false);
}
void MapManager::PopMapCamera(CameraStateType stateType, int32_t id) {
    if (auto* states = CameraStates()) states->Pop(stateType, id);
    LookClosely(CameraState::GetID(stateType, std::to_string(id)), false);
}

// Switches to or from a behaviour tree's camera. It shows the same map, so the shader quality stays.
void MapManager::PushCameraFromBehaviourTree(const Object& owner, bool flag) {
    if (auto* states = CameraStates()) states->Push(CameraStateType::CutScene, owner, flag);
}
void MapManager::PopCameraFromBehaviourTree(const Object& owner) {
    if (auto* states = CameraStates()) states->Pop(CameraStateType::CutScene, owner.instanceId());
}

void MapManager::Update() {
    SceneObjectLayerManager::Update();
    if (showAreaRegionGrid) SceneModel_M3::Instance().DrawAreaRegion();
}

// ---- objects of the map

void MapManager::AddTriggerredObj(DynamicObjBase& obj) {
    // A later object with the same index replaces the earlier one.
    triggerredObjDic[obj._index] = &obj;
}
void MapManager::RemoveTriggerredObj(const DynamicObjBase& obj) {
    auto found = triggerredObjDic.find(obj._index);
    // Compares the object too, not just the index: if B has replaced A under index 7, removing A
    // must leave B registered.
    if (found != triggerredObjDic.end() && found->second.get() == &obj) triggerredObjDic.erase(found);
}

// Searches all loaded scenes for an inactive object, which hasn't registered itself yet.
static DynamicObjBase* FindAsleep(int index) {
    for (const auto& scene : Scenes::all())
        for (const SceneObject* root : scene->roots())
            for (DynamicObjBase* each : root->GetComponentsInChildren<DynamicObjBase>(true))
                if (each->_index == index) return each;
    return nullptr;
}
// Asks the registry first, because FindAsleep walks through all loaded scenes. An entry whose
// object is gone counts as missing. An index of 0 or less is found only if it is registered, so
// objects that share such an index aren't picked at random.
DynamicObjBase* MapManager::GetTriggerredObjByIndex(int index) const {
    const auto found = triggerredObjDic.find(index);
    if (found != triggerredObjDic.end() && found->second) return found->second.get();
    return index > 0 ? FindAsleep(index) : nullptr;
}
void MapManager::SetTriggerObjActive(int index, bool active) {
    if (DynamicObjBase* obj = GetTriggerredObjByIndex(index)) obj->SetObjActive(active);
}

void MapManager::InitTeleports(int sceneId) {
    constexpr int leadsOn = 2;
    m_Teleports.clear();
    // Stores pointers to the table's rows, not copies, so the rows must stay in place while the
    // list is in use.
    for (const teleportconfig& each : SceneModel::Instance().Teleportconfig().GetData())
        if (each.posType == leadsOn && each.fromSceneid == sceneId) m_Teleports.push_back(&each);
}

float MapManager::GetFloorY(float x, float z) const {
    float y;
    // `y` has no initial value and is read only if DetectGround reports success.
    return GridMap::Instance().DetectGround(x, z, y) ? y : -100;
}

}  // namespace client
