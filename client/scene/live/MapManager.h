// The present map, for whoever lives on it, and the way to the next one.
//
//     MapManager::Instance().LoadLevel(SceneModel::GetSceneFileName("village"), "", 12);
//     MapManager::Instance().SetObstacleActive({3, 4});           // the server says which barriers stand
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

    // Made on first use, on an object of its own that survives scene loads.
    static MapManager& Instance();
    static bool hasInstance() { return bool(_instance); }

    // ---- loading

    // Through the scene between maps.
    void LoadLevel(const std::string& levelName, const std::string& dataName, int sceneID);
    void RealLoadLevel(const std::string& configName, ILoadSceneCallback loadS) {
        StartLoad(RunLoad(configName, std::move(loadS)));
    }
    // One at a time: the one before is stopped wherever it is, and nobody hears of it.
    void StartLoad(Sequence load);
    void StopLoad();
    // Before the next map comes, or only the present one's data anew.
    void PrepareForLoading(bool loadNewMap);
    void DOLeaveSceneMap();
    // Once the game has heard of the map.
    void OnSceneLoadFinish(int sceneID);
    void LeaveMode(IGameMode* newMode) override { DOLeaveSceneMap(); }

    // ---- the map's own description

    void SetMapResInfo(MapResInfo* info) { mapResInfo_ = info; }
    MapResInfo& mapResInfo() const { return *mapResInfo_; }  // throws without a map
    // False when there is no map.
    static bool TryGetMapResInfo(MapResInfo*& info);
    // What walking on its ground brings about; none without a map.
    const GroundEventConfing* GroundEvents() const { return mapResInfo_.get(); }
    // What steps on its ground look and sound like; none where it doesn't say.
    const SceneGroundEffectAsset* GetSceneGroundEffectAsset() const;
    Component* GetTrainsServerCenter() const;
    AreaTriggerManager* GetAreaTriggerManager() const;
    void SetLOD(int index);
    void SetHighestLOD();
    void SetLowestLOD();
    void AddTarget(Transform* creature, float weight, float radius);
    void RemoveTarget(Transform* creature);

    // ---- its camera

    // See CameraStateModule. Before the map camera is there, no state is kept. What is shown in place of the map is looked
    // at closely: the finest shaders, until the same state is pushed with `enable`, or popped.
    void PushMapCamera(CameraStateType stateType, bool enable);
    void PushMapCamera(CameraStateType stateType, int32_t id, bool enable);
    void PopMapCamera(CameraStateType stateType);
    void PopMapCamera(CameraStateType stateType, int32_t id);
    void PushCameraFromBehaviourTree(const Object& owner, bool flag);
    void PopCameraFromBehaviourTree(const Object& owner);

    // ---- what is on it

    // Things that triggers and actions switch, by number.
    void AddTriggerredObj(DynamicObjBase& obj);
    void RemoveTriggerredObj(const DynamicObjBase& obj);
    DynamicObjBase* GetTriggerredObjByIndex(int index) const;
    void SetTriggerObjActive(int index, bool active);

    // The places from where one is led on.
    void InitTeleports(int sceneId);
    const std::vector<const teleportconfig*>& GetTeleportsInCurrentScene() const { return m_Teleports; }
    float GetFloorY(float x, float z) const;  // -100 where there is no ground

    bool showAreaRegionGrid = false;  // for developers: the areas in their colours
    void Update() override;

    // The scripts have set everything up: triggers may speak.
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
    std::map<std::string, Claim<bool>> closeLooks_;  // by camera state
    SequenceHandle m_RealLoadLevelCoroutine;
    int loadNumber_ = 0;  // another with each start and stop
    bool isBeginningLoad_ = false;
    bool m_IsSceneReadyInGameLogic = false;
    LocalLog m_LocalLog{"MapManager", LocalLog::PrefixMode::SQBracketSpace};
};

}  // namespace client
