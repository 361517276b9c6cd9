// The copies of one template: those in use, and those that wait for their next use. Who comes out is new: as a copy
// goes back, its components end and others take their place, which wake with its next use. Its objects stay, and what
// is costly to make (engine/core/Renewal.h). So a component needs no reset, and Refs to those of a last life test as
// none.
//
// A SpawnPool owns it. The copy that came back last goes out first. What is too much is destroyed a few at a time, the
// later the more often the template was needed lately; the bundle of the template stays open as long as its pool.
#pragma once

#include "client/assets/bundles/AssetRef.h"
#include "engine/core/Asset.h"
#include "engine/core/Renewal.h"
#include "engine/core/SceneObject.h"

namespace client {

class SpawnPool;

// When copies that nobody uses are destroyed. Seconds.
struct PrefabPoolConfig {
    std::string configName = "<SpawnPool>";
    bool cullDespawned = true;
    int cullAbove = 0;              // this many copies stay, used ones included
    int cullDelay = 30;             // after the last use, and between two rounds
    int cullMaxPerPass = 5;         // copies in a round
    bool cullSelfWhenEmpty = true;  // the pool goes with its last copy
    // Each use soon after the last one lengthens the delay by a step; rest shortens it again.
    int smartCullDelayIncr = 3, smartCullDelayMax = 60, smartCullDelayDecrInterval = 3;

    BOOST_DESCRIBE_CLASS(PrefabPoolConfig, (),
                         (configName, cullDespawned, cullAbove, cullDelay, cullMaxPerPass, cullSelfWhenEmpty,
                          smartCullDelayIncr, smartCullDelayMax, smartCullDelayDecrInterval),
                         (), ())
};

class PrefabPool {
public:
    explicit PrefabPool(Transform& prefab);
    virtual ~PrefabPool();
    PrefabPool(const PrefabPool&) = delete;

    const Ref<Transform> prefab;
    std::string prefabPoolName;
    std::vector<std::string> otherNames;  // by which it may be asked for, too
    bool staysWhenEmpty = false;          // its template comes from no bundle: nobody would bring it again

    PrefabPoolConfig culling{.cullDespawned = false, .cullAbove = 50, .cullDelay = 60, .cullSelfWhenEmpty = false};
    void SetupCulling(const PrefabPoolConfig& config);

    int preloadAmount = 1;
    bool preloadTime = false;  // one a frame
    int preloadFrames = 2;
    float preloadDelay = 0;

    bool limitInstances = false;
    int limitAmount = 100;
    bool limitFIFO = false;  // at the limit the oldest copy in use is taken back; else there is none

    // The template's bundle.
    void SetAssetRef(AssetRefPtr assetRef) { m_AssetRef.SetAssetRef(std::move(assetRef)); }

    // None at the limit. Throws MissingObject when somebody destroyed the copy whose turn it is.
    Transform* SpawnInstance(const Vec3& position, const Quat& rotation);
    void DespawnInstance(Transform& instance);
    // It was destroyed. False when it isn't one of these.
    bool Forget(const Ref<Transform>& instance);

    const std::vector<Ref<Transform>>& spawned() const { return _spawned; }
    const std::vector<Ref<Transform>>& despawned() const { return _despawned; }
    int totalCount() const { return int(_spawned.size() + _despawned.size()); }
    double lastSpawnTime() const { return m_LastSpawnTime; }
    int runtimeCullDelay() const { return m_RuntimeCullDelay; }
    bool wantsToGo() const {
        return culling.cullSelfWhenEmpty && !staysWhenEmpty && totalCount() == 0 && running_ == 0;
    }

protected:
    virtual bool makesNew() const { return true; }

private:
    friend class SpawnPool;
    void PreloadInstances();
    void Preload();         // one more copy
    Transform* TakeFree();  // none when nothing rests here
    Transform* SpawnNew(Vec3 position, Quat rotation);
    void OnAfterSpawn();
    bool OnUpdate(float step);  // false: it wants to go
    bool MakeNew(SceneObject& instance);
    void SendStrangersAway(Transform& instance) const;
    void ForgetDestroyed();
    bool WasWrapped(const Ref<Transform>& destroyed) const;
    void DestroyLastDespawned();
    void ClearDespawned();
    void DestroyAll();

    SpawnPool* spawnPool = nullptr;
    AssetRefHolder m_AssetRef;
    Strong<Asset> m_Template;                // none for a live original
    std::vector<Ref<Transform>> _spawned;    // oldest first
    std::vector<Ref<Transform>> _despawned;  // the last one goes out next
    struct Copy {
        Renewal parts;
        bool isWrapped = false;  // its wrapper is told when it is destroyed: then it is just gone
    };
    std::unordered_map<Ref<Transform>, Copy> copies_;                   // as they were made
    double m_LastSpawnTime = -std::numeric_limits<double>::infinity();  // unscaled
    int m_RuntimeCullDelay = 60;
    float m_CullDelayTimePassed = 0, m_SmartCullDelayDecrTimePassed = 0;
    bool cullingActive = false;
    int running_ = 0;  // spawns and returns: the copies' hooks may clear all pools meanwhile
};

// Its copies stay active and as they are when they come back: their owners hide them, and see to the next use.
class NOOPPrefabPool final : public PrefabPool {
public:
    using PrefabPool::PrefabPool;

protected:
    bool makesNew() const override { return false; }
};

}  // namespace client
