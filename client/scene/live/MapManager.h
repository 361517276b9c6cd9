// The current map: its objects, obstacles and camera states; and loading of another map.
//
//     MapManager::Instance().LoadLevel(SceneModel::GetSceneFileName("village"), "", 12);
//     MapManager::Instance().SetObstacleActive({3, 4});           // the server decides which barriers are active
//     MapManager::Instance().SetTriggerObjActive(7, true);
#pragma once

#include "client/frame/CameraState.h"
#include "client/frame/contracts/IGameStateListener.h"
#include "client/scene/groundevents/GroundEffects.h"
#include "client/scene/live/MapObstacles.h"
#include "client/scene/live/SceneObjectLayerManager.h"
#include "client/scene/loading/MapLoader.h"
#include "client/scene/loading/MapResInfo.h"
#include "client/tables/EntityTables.h"

namespace client {

class DynamicObjBase;

class MapManager : public SceneObjectLayerManager, public MapObstacles, public IGameModeListener {
public:
    static constexpr const char* loadSceneName = "LoadScene";

    // Created on first use, on an object that survives scene loads.
    static MapManager& Instance();
    static bool hasInstance() { return bool(_instance); }

    // ---- loading

    // Loads the map by way of an empty intermediate scene.
    void LoadLevel(const std::string& levelName, const std::string& dataName, int sceneID);
    void RealLoadLevel(const std::string& configName, ILoadSceneCallback loadS) {
        StartLoad(RunLoad(configName, std::move(loadS)));
    }
    // Runs the sequence that loads a map. A previous one is stopped, and its callback isn't called.
    void StartLoad(Sequence load);
    void StopLoad();
    // Notifies the game that the map is left and removes its obstacles, and with `loadNewMap` also its other objects.
    // Called before the next map is loaded, or before only the current map's data is read again.
    void PrepareForLoading(bool loadNewMap);
    void DOLeaveSceneMap();
    // Sets up triggers, camera and quality tier for the new map, after it has been loaded.
    void OnSceneLoadFinish(int sceneID);
    void LeaveMode(IGameMode* newMode) override { DOLeaveSceneMap(); }

    // ---- the map's MapResInfo

    void SetMapResInfo(MapResInfo* info) { mapResInfo_ = info; }
    MapResInfo& mapResInfo() const { return *mapResInfo_; }  // throws if there is no map
    // Gets the current map's MapResInfo. Returns false if there is no map.
    static bool TryGetMapResInfo(MapResInfo*& info);
    // Effects of walking on the map's ground. Null if there is no map.
    const GroundEventConfing* GroundEvents() const { return mapResInfo_.get(); }
    // Effects and sounds of footsteps. Null if the map doesn't define them.
    const SceneGroundEffectAsset* GetSceneGroundEffectAsset() const;
    Component* GetTrainsServerCenter() const;
    AreaTriggerManager* GetAreaTriggerManager() const;
    void SetLOD(int index);
    void SetHighestLOD();
    void SetLowestLOD();
    void AddTarget(Transform* creature, float weight, float radius);
    void RemoveTarget(Transform* creature);

    // ---- the map's camera

    // Push or pop a state of the map's camera, see CameraStateModule. While a state with `enable` = false exists,
    // something else is shown instead of the map, with the highest shader quality.
    void PushMapCamera(CameraStateType stateType, bool enable);
    void PushMapCamera(CameraStateType stateType, int32_t id, bool enable);
    void PopMapCamera(CameraStateType stateType);
    void PopMapCamera(CameraStateType stateType, int32_t id);
    void PushCameraFromBehaviourTree(const Object& owner, bool flag);
    void PopCameraFromBehaviourTree(const Object& owner);

    // ---- objects of the map

    // Objects that triggers and actions switch on and off, by index.
    void AddTriggerredObj(DynamicObjBase& obj);
    void RemoveTriggerredObj(const DynamicObjBase& obj);
    DynamicObjBase* GetTriggerredObjByIndex(int index) const;
    void SetTriggerObjActive(int index, bool active);

    // Collects the teleports that lead away from a scene, for GetTeleportsInCurrentScene().
    void InitTeleports(int sceneId);
    const std::vector<const teleportconfig*>& GetTeleportsInCurrentScene() const { return m_Teleports; }
    float GetFloorY(float x, float z) const;  // returns the height of the ground, or -100 if it is unknown

    bool showAreaRegionGrid = false;  // developer display of the attribute areas
    void Update() override;

    // Set by the scripts when they have set up the scene. Triggers are ignored before that.
    static bool isSceneReadyInGameLogic() { return _instance && _instance->m_IsSceneReadyInGameLogic; }
    void SetSceneReadyInGameLogic(bool flag) { m_IsSceneReadyInGameLogic = flag; }

    BOOST_DESCRIBE_CLASS(MapManager, (SceneObjectLayerManager), (showAreaRegionGrid), (), ())

protected:
    SceneObject* selectiveObstacleRoot() const override;
    Transform& obstacleParent() const override { return transform(); }

private:
    static Sequence RunLoad(std::string configName, ILoadSceneCallback loadS);
    static Sequence InNextFrame(Sequence load);
    void LookClosely(const std::string& state, bool closely);

    static inline Ref<MapManager> _instance;
    Ref<MapResInfo> mapResInfo_;
    std::map<int, Ref<DynamicObjBase>> triggerredObjDic;
    std::vector<const teleportconfig*> m_Teleports;
    std::map<std::string, Claim<bool>> closeLooks_;  // claims for the highest shader quality, by camera state
    SequenceHandle m_RealLoadLevelCoroutine;
    int loadNumber_ = 0;  // changes whenever a load is started or stopped
    bool isBeginningLoad_ = false;
    bool m_IsSceneReadyInGameLogic = false;
    LocalLog m_LocalLog{"MapManager", LocalLog::PrefixMode::SQBracketSpace};
};

}  // namespace client
