// Plays effects by their ids in the effect table. Effect objects and their assets are pooled; callers refer to effects
// by handles.
//
// The manager lives on the object "[Runtime]GameEffectMgr"; EffectSystemLocator::effectManager points to it. It also
// plays the effects that belong permanently to models (IdleEffectGroupData).
#pragma once

#include "client/effects/play/EffectObject.h"
#include "client/effects/play/IEffectManager.h"
#include "client/files/RawDataDictionary.h"
#include "client/frame/base/Singleton.h"
#include "client/frame/contracts/IGameStateListener.h"
#include "client/tables/WritableTable.h"

namespace client {

class EffectAlarmRegion;

class GameEffectMgr : public SharedSingletonBehaviour<GameEffectMgr>, public IEffectManager, public IGameStateListener {
public:
    static constexpr const char* HIT_GROUPID = "hit";  // group id of all hit effects, by which they can be counted
    static constexpr const char* UIPool = "[Pool]UIEffect";
    static inline bool syncLoadFlag = false;
    static constexpr float AlarmYOffset = 0.1f;
    static constexpr int ALARMKEY = 10000000;

    // Creates the manager. Must be called before anything is preloaded.
    static GameEffectMgr& Create();
    void LoadConfigs();
    // Makes the manager's object the parent of unused effect objects. Called when the pools exist.
    void StartupApplication() override;
    static Transform* Root() { return Instance() ? &Instance()->transform() : nullptr; }
    std::string poolname = "[Pool]GameEffect";

    int EffectObjectCount() const override { return int(effList.size()); }
    EffectObjectBase* FindEffect(int handle) const override;
    EffectObjectBase* FindEffectByUserID(const IObjectLookupItem& item, const std::string& guid, int index) override;
    const EffectInfo* GetEffectInfo(int effectID) override;
    RawDataIntDictionary<EffectInfo>& EffectInfoDict() { return effectInfoDict; }

    const EffectInfo* AllocEffectObject(int effectID, bool isPoolable, int LODLevel, EffectObject*& obj) override;
    using IEffectManager::PlayEffect;
    bool PlayEffect(EffectObjectBase& effect, const EffectInfo& info, int layer, LifeTimeType eventType,
                    Priority priority, const std::string& spawnPoolName) override;
    bool PlayEffect(EffectObject*& obj, int effectID, int LODLevel, int layer, LifeTimeType eventType,
                    Priority priority, const std::string& spawnPoolName) override;
    EffectObject* PlayUIEffect(int effectID, Transform& parent, Placement placement, LifeTimeType eventType,
                               Priority priority, int layer) override;
    EffectObject* PlayUIEffectEx(int effectID, Transform& parent, const std::string& sortLayerID, int sortOrder,
                                 int layer, LifeTimeType eventType, Priority priority) override;
    void AttachEffect(EffectObjectBase& effect, SceneObject* go, const Vec3& position,
                      const std::string& hardPointName) override;
    bool SpawnAndAttachEffect(int effectID, int LODLevel, SceneObject& parent, const Vec3& position,
                              const std::string& hardPointName, EffectObject*& obj) override;

    void StopEffect(int handle) override;
    void StopEffect(int handle, float delay) override;
    void StopAllEffect() override;
    void SleepEffect(int handle) override;
    void SleepEffect(int handle, Transform& parentNode) override;
    void SetEffectGroupID(int handle, const std::string& groupID) override;
    void StopEffectByGroupID(const std::string& groupID) override;
    int CountEffectByGroupID(const std::string& groupID) const override;
    void CollectEffect(bool collect) override;

    std::string Preload(int effectID, const std::string& spawnPoolName) override;
    void RegisterAssetCache(int effectID, const std::string& option, const std::string& spawnPoolName) override;
    void UnRegisterAssetCache(int effectID, const std::string& option, const std::string& spawnPoolName) override;
    void ApplyLocalTransform(int effectID, Transform& trans) override;

    void Detaching(Transform& tr) override { tr.SetParent(&transform()); }
    void ClearEffectHandle(int handle) override;
    void ToStringBuilder(std::string& sb) const override;

    // Create warning areas on the ground. `color` is 1 or 2, `angle` in whole degrees. Return null if the table has no
    // such warning.
    static EffectAlarmRegion* CreateAlarmFan(const Vec3& basePos, float radius, int angle, int color);
    static EffectAlarmRegion* CreateAlarmRect(const Vec3& basePos, float width, float height, int color);
    static EffectAlarmRegion* CreateAlarmCircle(const Vec3& basePos, float radius, int color);

    void Awake() override;
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(GameEffectMgr, (Component), (poolname, syncLoadFlag), (), ())

private:
    static bool MustBeDownloaded(const EffectInfo& info);
    void Enter(EffectObjectBase& effect);
    EffectObject& NewObject(bool isPoolable);
    void Spawn(EffectObjectBase& effect, const std::string& pool, const std::string& bundle, const std::string& asset,
               int materialGroupID, Priority priority);
    void OnSpawnAssetFinish(int handle, int materialGroupID, const PooledAssetPtr& asset);
    Sequence StopLater(int handle, float delay);
    static EffectAlarmRegion* PlayAlarm(int id, const Vec3& scale, const Vec3& basePos);

    // The effect table. After reloading its rows, it adds the permanent effects of models again.
    struct EffectTable : RawDataIntDictionary<EffectInfo> {
        using RawDataIntDictionary<EffectInfo>::RawDataIntDictionary;
        void Reload() override;
    };
    EffectTable effectInfoDict{effectconfig::URL, effectconfig::MAXKEY, effectconfig::SPLITTER, effectconfig::CRC};
    WritableTable<EffectInfo> scriptRows{effectInfoDict};
    // Calls `call` for each effect. `call` may start and stop effects; those that it starts are skipped.
    void ForEach(const std::function<void(EffectObjectBase&)>& call) const;
    struct Entry {
        int handle;
        Ref<EffectObjectBase> effect;
    };
    // returns the entry with this handle or the next higher one
    std::vector<Entry>::const_iterator Find(int handle) const;

    std::vector<Entry> effList;  // sorted by handle
    // effects whose bundles are cached: the effect's id, and the name of the pool settings that apply to its bundle
    std::set<std::pair<int, std::string>> m_CacheEffectIDs;
    std::vector<int> m_CollectEffectList;
    bool m_IsCollect = false;
    static inline int sEffectTag = 0;  // the last handle that was assigned
};

}  // namespace client
