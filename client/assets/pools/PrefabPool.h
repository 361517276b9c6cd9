// The copies of one template: those in use and the unused ones. A copy that is used again behaves like a new one: when
// it returns, its components are destroyed and replaced by new ones, which awake at its next use. Only its objects and
// some expensive components are kept (engine/core/Renewal.h). So components need no code to reset themselves, and a Ref
// to a component of an earlier use tests as null.
//
// Belongs to a SpawnPool. The copy that returned last is used first. Surplus copies are destroyed a few at a time; the
// more often the template was used lately, the longer they stay. The template's bundle stays loaded as long as this
// pool exists.
#pragma once

#include "client/assets/bundles/AssetRef.h"
#include "engine/core/Asset.h"
#include "engine/core/Renewal.h"
#include "engine/core/SceneObject.h"

namespace client {

class SpawnPool;

// Decides when unused copies are destroyed. Times are in seconds.
struct PrefabPoolConfig {
    std::string configName = "<SpawnPool>";
    bool cullDespawned = true;
    int cullAbove = 0;  // number of copies that stay; copies in use are counted, too
    // seconds from the last use of a copy to the first round of destroying copies, and between two rounds
    int cullDelay = 30;
    int cullMaxPerPass = 5;         // copies destroyed in one round
    bool cullSelfWhenEmpty = true;  // the pool is destroyed when it has no copies left
    // Unused copies of a template that is used often stay longer: each use within `cullDelay` of the previous one adds
    // `smartCullDelayIncr` to the delay, up to `smartCullDelayMax`. Every `smartCullDelayDecrInterval`, the delay
    // decreases again by the same step.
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

    // Null after the template was destroyed with its scene. The pool then only waits for the copies that are still in use.
    const Ref<Transform> prefab;
    std::string prefabPoolName;
    std::vector<std::string> otherNames;  // further names by which the template can be found
    // for templates that can't be loaded again, since they don't come from a bundle
    bool staysWhenEmpty = false;

    PrefabPoolConfig culling{.cullDespawned = false, .cullAbove = 50, .cullDelay = 60, .cullSelfWhenEmpty = false};
    void SetupCulling(const PrefabPoolConfig& config);

    int preloadAmount = 1;
    bool preloadTime = false;  // preloads one copy per frame instead of all at once
    int preloadFrames = 2;
    float preloadDelay = 0;

    bool limitInstances = false;
    int limitAmount = 100;
    bool limitFIFO = false;  // at the limit, the oldest copy in use is taken back; otherwise SpawnInstance returns null

    // Keeps the template's bundle loaded.
    void SetAssetRef(AssetRefPtr assetRef) { m_AssetRef.SetAssetRef(std::move(assetRef)); }

    // Takes an unused copy, or creates one. Returns null if the limit is reached. Throws MissingObject if the next
    // unused copy was destroyed by somebody else.
    Transform* SpawnInstance(const Vec3& position, const Quat& rotation);
    void DespawnInstance(Transform& instance);
    // Removes a copy that was destroyed. Returns false if it doesn't belong to this pool.
    bool Forget(const Ref<Transform>& instance);

    const std::vector<Ref<Transform>>& spawned() const { return _spawned; }
    const std::vector<Ref<Transform>>& despawned() const { return _despawned; }
    int totalCount() const { return int(_spawned.size() + _despawned.size()); }
    double lastSpawnTime() const { return m_LastSpawnTime; }
    int runtimeCullDelay() const { return m_RuntimeCullDelay; }
    bool wantsToGo() const {
        const bool mayGo = !prefab || (culling.cullSelfWhenEmpty && !staysWhenEmpty);
        return mayGo && totalCount() == 0 && running_ == 0;
    }

protected:
    virtual bool makesNew() const { return true; }

private:
    friend class SpawnPool;
    void PreloadInstances();
    void Preload();         // creates one more copy
    Transform* TakeFree();  // removes an unused copy from the pool's list and returns it; null if there is none
    Transform* SpawnNew(Vec3 position, Quat rotation);
    void OnAfterSpawn();
    void StartCullAbove();      // starts destroying unused copies if there are too many
    bool OnUpdate(float step);  // returns false if the pool should be destroyed
    bool MakeNew(SceneObject& instance);
    void SendStrangersAway(Transform& instance) const;
    void ForgetDestroyed();
    bool WasWrapped(const Ref<Transform>& destroyed) const;
    void DestroyLastDespawned();
    void ClearDespawned();
    void DestroyAll();

    SpawnPool* spawnPool = nullptr;
    AssetRefHolder m_AssetRef;
    Strong<Asset> m_Template;                // null if the original is an object in the scene
    std::vector<Ref<Transform>> _spawned;    // oldest first
    std::vector<Ref<Transform>> _despawned;  // the last one is used next
    struct Copy {
        Renewal parts;
        // Whether the copy has a PooledAsset. If such a copy was destroyed by its user, the pool drops it without
        // reporting an error.
        bool isWrapped = false;
    };
    std::unordered_map<Ref<Transform>, Copy> copies_;                   // original state of each copy
    double m_LastSpawnTime = -std::numeric_limits<double>::infinity();  // unscaled time
    int m_RuntimeCullDelay = 60;
    float m_CullDelayTimePassed = 0, m_SmartCullDelayDecrTimePassed = 0;
    bool cullingActive = false;
    // Number of calls in progress that spawn or return a copy. The pool isn't destroyed meanwhile, even if a callback
    // of the copy clears all pools.
    int running_ = 0;
};

// A pool whose copies stay active and unchanged when they return. Their owners hide them and prepare them for the next
// use.
class NOOPPrefabPool final : public PrefabPool {
public:
    using PrefabPool::PrefabPool;

protected:
    bool makesNew() const override { return false; }
};

}  // namespace client
