// The game's entity world. Every creature on the map is in it, from the server's announcement to its removal; services
// (subsystems/) join in on the way.
//
//     if (Creature* wolf = EntityManager::Instance()->FindEntity(handle)) ...
//     EntityManager::Instance()->RemoveEntity(handle, 0.5f, false);     // unless somebody needs it a little longer
//
// It lives on a persistent object and is emptied whenever the game is left. Creatures keep the Refs in its map honest;
// anybody may add and remove some while it is walked.
#pragma once

#include "client/entity/culling/EntityCullManager.h"
#include "client/entity/subsystems/ISubSystem.h"
#include "client/entity/world/EntityLookup.h"
#include "client/frame/MsgDispatcher.h"
#include "client/frame/contracts/IGameStateListener.h"
#include "client/net/IEntityReceiver.h"
#include "engine/physics/Collider.h"

namespace client {

class EntityCullerSubSystem;

class EntityManager : public EntityLookup, public IEntityReceiver, public IGameStateListener, public ISceneMapListener {
public:
    Ref<BoxCollider> m_inputMainPlane;                             // wide and flat: where touches meet the ground
    float m_EntityChechDeltaTime = 0.2f, m_EntityChechRadiu = 20;  // of entities that the client makes itself

    static EntityManager* Instance() { return s_Instance.get(); }
    static Creature* MainPlayer();
    static Transform* Root() { return s_Instance ? s_Instance->entityRoot() : nullptr; }
    Transform* entityRoot() override { return m_entityRoot.get(); }
    Transform* worldSpaceNodeRoot() override { return m_WorldSpaceNodeRoot.get(); }

    // ---- coming and going
    // All of it: made, bound to its record and its script table, set up by its kind's options, and in the world. None,
    // with a line in the log, when it can't be set up.
    static Creature* CreateEntity(const CountedPtr<entity_attr>& record, const ScriptTable& table = {},
                                  int teamID = -1);
    static void SpawnPreloadCreature(Creature& creature, int kind);
    void AddEntity(int64_t handle, Creature& creature) override;
    void RemoveEntity(int64_t handle, float delay, bool isClearing) override;
    void KillAllEntities();
    // Somebody may still need another player.
    bool CanEntityRemove(const Creature& creature);
    Signal<void(int64_t)> onEntityRemoveEvent;  // after each removal
    int dropObjectCount() const { return m_DropObjectCount; }
    int clientDropObjectCount() const { return m_ClientDropObjectCount; }

    // Records, also of entities that are yet to be made. None for unknown handles.
    CountedPtr<entity_attr> FindAttr(int64_t handle) const;
    static void AddAttr(const CountedPtr<entity_attr>& record);
    static CountedPtr<entity_attr> GetAttr(int64_t handle);

    // ---- services
    template <class System>
    System& AddSubSystem(std::unique_ptr<System> sys) {
        System& added = *sys;
        Join(std::move(sys));
        return added;
    }
    template <class System>
    System* SubSystem() const {
        for (const auto& each : m_SubSystem)
            if (auto* found = dynamic_cast<System*>(each.get())) return found;
        return nullptr;
    }
    EntityCullManager& cullManager() const { return *m_CullMgr; }
    EntityCullerSubSystem& entityCullGroupSubSystem() const { return *m_Culler; }
    void OnHookBuffAdd(Creature& creature, int64_t src_handle, const buffconfig& buffData) override;
    void OnHookBuffRemove(Creature& creature, const CountedPtr<otherPlayerbufferStruct>& buff,
                          const buffconfig& buffData) override;
    // True when a service removed the entity.
    bool OnTeleportFinish(int64_t handle);
    void OnPlayerTeleportFinish();

    // ---- questions. The first of equals is answered.
    Creature* FindEntityTypeID(int64_t id, const std::set<int>& types) const;  // any id below 0
    std::vector<Creature*> GetEntitiesByID(uint32_t id, int kind) const;
    // The nearest to the entity under `handle`. `distance` is squared: its own, `sqrDistance` when nobody is nearer, or
    // -1 when there is no such entity. `mask` is one of camps and kinds.
    Creature* FindClosestEntity(int64_t handle, int mask, float sqrDistance, float& distance) const;
    Creature* FindClosestEntityByID(int64_t handle, int64_t entityID, float sqrDistance, float& distance) const;
    Creature* CollideClosestEntity(int64_t handle, int mask, float sqrDistance, bool checkSelectable,
                                   float& distance) const;
    // Each that was nearer than those before it, nearest first; with -1 all of the kind.
    void FindClosestEntitiesByType_All(int64_t handle, int kind, std::vector<Creature*>& list, float sqrDistance) const;

    void ClearCurrentTarget(int64_t handle);
    // All stand on the ground of the new map.
    void DetectGround();
    // The local player's height where the ground is unknown.
    bool DetectGroundHeight(float x, float z, float& y) override;
    // Where a touch meets the plane at the player's feet; false and zero when it doesn't.
    bool GetTouchPosition(const Transform& playerTransform, const Ray& ray, Vec3& pos) const;
    bool GetTouchDirection(const Transform& playerTransform, const Ray& ray, Vec2& dir) const;
    void RefreshHUDDisplay(int kind);
    void FlushAllCreatureStealthState();

    // ---- installed by scripts and rules
    template <class Args>
    using LuaMethod = std::function<bool(const std::string& methodName, Creature& creature, const std::vector<Args>&)>;
    static inline LuaMethod<std::string> luaFunctionWithStringArray;
    static inline LuaMethod<int> luaFunctionWithIntArray;
    static bool CallLuaFunction(const std::string& methodName, Creature& creature,
                                const std::vector<std::string>& texts);
    static bool CallLuaFunction(const std::string& methodName, Creature& creature, const std::vector<int>& integers);
    // The style of the signs over a creature's head. None before the rules are loaded.
    static inline std::function<int(ICreature& creature)> onHUDStyleRefresh;

    // ---- for the network
    std::optional<bool> CreateEntityInLua(int32_t entityType) override;
    int64_t MainPlayerHandle() override;
    bool CanEntityCreate(const CountedPtr<actor_attr>& record) override;
    void SpawnAndAddCreature(const CountedPtr<monster_attr>& record, int32_t entityType) override {
        CreateEntity(record);
    }

    // ---- where the game stands
    void StartupApplication() override;
    void LeaveGameState() override;
    void QuitApplication() override { KillAllEntities(); }
    void LeaveMode() { KillAllEntities(); }
    void EnterSceneMap(bool isLoadFromNewMap) override { DetectGround(); }
    void LeaveSceneMap(bool isLoadFromNewMap) override;

    void Awake() override;
    void Start() override;
    void Update() override;
    void LateUpdate() override;
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(EntityManager, (EntityLookup), (m_inputMainPlane, m_EntityChechDeltaTime, m_EntityChechRadiu),
                         (), ())

private:
    void Join(std::unique_ptr<ISubSystem> sys);
    void ForEachSubSystem(const std::function<void(ISubSystem&)>& call);
    void Remove(int64_t handle, float delay, bool isClearing, bool mayBeHeld);
    void Count(const Creature& creature, int more);
    void OnMapLoadFinish(const MsgDispatcher::Parms& parms);
    Creature* Nearest(int64_t handle, float sqrDistance, float& distance,
                      const std::function<bool(const Creature&)>& counts) const;

    static inline Ref<EntityManager> s_Instance;
    Ref<Transform> m_entityRoot, m_WorldSpaceNodeRoot;
    Ref<EntityCullManager> m_CullMgr;
    EntityCullerSubSystem* m_Culler = nullptr;
    std::vector<std::unique_ptr<ISubSystem>> m_SubSystem;
    std::unordered_map<int64_t, CountedPtr<entity_attr>> m_EntityAttrs;
    int m_DropObjectCount = 0, m_ClientDropObjectCount = 0;
};

}  // namespace client
