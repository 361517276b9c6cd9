// Plays effects by their number: pooled objects with pooled pictures, known by handles.
//
// It lives on "[Runtime]GameEffectMgr" and is what EffectSystemLocator::effectManager means. Its rows come from the
// effect table and from the groups that play all the time on models.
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
    static constexpr const char* HIT_GROUPID = "hit";  // of hits, which are counted
    static constexpr const char* UIPool = "[Pool]UIEffect";
    static inline bool syncLoadFlag = false;
    static constexpr float AlarmYOffset = 0.1f;
    static constexpr int ALARMKEY = 10000000;

    // Made before anything is preloaded.
    static GameEffectMgr& Create();
    void LoadConfigs();
    void StartupApplication() override;  // when the pools are there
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

    // Warning areas on the ground: colours 1 and 2, angles in whole degrees. None for one that the table lacks.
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

    // With the effects of models behind its rows, also when it is read anew.
    struct EffectTable : RawDataIntDictionary<EffectInfo> {
        using RawDataIntDictionary<EffectInfo>::RawDataIntDictionary;
        void Reload() override;
    };
    EffectTable effectInfoDict{effectconfig::URL, effectconfig::MAXKEY, effectconfig::SPLITTER, effectconfig::CRC};
    WritableTable<EffectInfo> scriptRows{effectInfoDict};
    // Calls may play and end effects meanwhile; those that are new by then aren't visited.
    void ForEach(const std::function<void(EffectObjectBase&)>& call) const;
    struct Entry {
        int handle;
        Ref<EffectObjectBase> effect;
    };
    std::vector<Entry>::const_iterator Find(int handle) const;  // or the next one

    std::vector<Entry> effList;                              // handles grow
    std::set<std::pair<int, std::string>> m_CacheEffectIDs;  // with the options of their pool
    std::vector<int> m_CollectEffectList;
    bool m_IsCollect = false;
    static inline int sEffectTag = 0;  // the last handle
};

}  // namespace client
