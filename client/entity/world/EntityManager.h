// The game's entity world. It holds every creature on the map, and notifies the subsystems (subsystems/) when one is
// added or removed.
//
//     if (Creature* wolf = EntityManager::Instance()->FindEntity(handle)) ...
//     EntityManager::Instance()->RemoveEntity(handle, 0.5f, false);     // a subsystem may delay the removal
//
// It lives on a persistent object and is emptied whenever the player leaves the game. The map of entities holds Refs,
// so destroyed creatures test as null, and creatures may be added and removed during iteration.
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
    // a wide, flat collider at the player's feet, which shows where touches hit the ground
    Ref<BoxCollider> m_inputMainPlane;
    // Some entities created by the client are switched off while they are farther from the player than
    // m_EntityChechRadiu metres. This is checked every m_EntityChechDeltaTime seconds.
    float m_EntityChechDeltaTime = 0.2f, m_EntityChechRadiu = 20;

    static EntityManager* Instance() { return s_Instance.get(); }
    static Creature* MainPlayer();
    static Transform* Root() { return s_Instance ? s_Instance->entityRoot() : nullptr; }
    Transform* entityRoot() override { return m_entityRoot.get(); }
    Transform* worldSpaceNodeRoot() override { return m_WorldSpaceNodeRoot.get(); }

    // ---- adding and removing

    // Creates the creature, binds it to its record and script table, sets it up by the options of the kind `options`
    // (default: its own) and adds it to the world. If that fails, it logs the error and returns null.
    static Creature* CreateEntity(const CountedPtr<entity_attr>& record, const ScriptTable& table = {}, int teamID = -1,
                                  std::optional<int> options = {});
    static void SpawnPreloadCreature(Creature& creature, int kind);
    void AddEntity(int64_t handle, Creature& creature) override;
    void RemoveEntity(int64_t handle, float delay, bool isClearing) override;
    void KillAllEntities();
    // Returns false while a subsystem still needs the creature. Only other players are ever kept.
    bool CanEntityRemove(const Creature& creature);
    Signal<void(int64_t)> onEntityRemoveEvent;  // fired after each removal
    int dropObjectCount() const { return m_DropObjectCount; }
    int clientDropObjectCount() const { return m_ClientDropObjectCount; }

    // Returns the attribute record with this handle, or null. Records can exist before their entities.
    CountedPtr<entity_attr> FindAttr(int64_t handle) const;
    static void AddAttr(const CountedPtr<entity_attr>& record);
    static CountedPtr<entity_attr> GetAttr(int64_t handle);

    // ---- subsystems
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
    // Notifies the subsystems that the entity's teleport has ended. Returns true if one of them has removed the entity.
    bool OnTeleportFinish(int64_t handle);
    void OnPlayerTeleportFinish();

    // ---- queries. If several entities match equally well, the first one is returned.
    Creature* FindEntityTypeID(int64_t id, const std::set<int>& types) const;  // an `id` below 0 matches any
    std::vector<Creature*> GetEntitiesByID(uint32_t id, int kind) const;
    // Returns the entity nearest to the one with `handle`. `distance` is set to the squared distance; to `sqrDistance`
    // if no entity is nearer than that, or to -1 if `handle` is unknown. `mask` combines camps and kinds.
    Creature* FindClosestEntity(int64_t handle, int mask, float sqrDistance, float& distance) const;
    Creature* FindClosestEntityByID(int64_t handle, int64_t entityID, float sqrDistance, float& distance) const;
    Creature* CollideClosestEntity(int64_t handle, int mask, float sqrDistance, bool checkSelectable,
                                   float& distance) const;
    // Searches the entities of a kind. Puts each one that is nearer than all found before it at the front of the list,
    // so that the nearest comes first. With a `sqrDistance` of -1, all entities of the kind are added.
    void FindClosestEntitiesByType_All(int64_t handle, int kind, std::vector<Creature*>& list, float sqrDistance) const;

    void ClearCurrentTarget(int64_t handle);
    // Puts all creatures on the ground of the new map.
    void DetectGround();
    // Sets `y` to the height of the ground. If that is unknown, sets it to the local player's height and returns false.
    bool DetectGroundHeight(float x, float z, float& y) override;
    // Returns the point where a touch ray hits the ground plane at the player's feet. Returns false and zero if it
    // misses.
    bool GetTouchPosition(const Transform& playerTransform, const Ray& ray, Vec3& pos) const;
    bool GetTouchDirection(const Transform& playerTransform, const Ray& ray, Vec2& dir) const;
    void RefreshHUDDisplay(int kind);
    void FlushAllCreatureStealthState();

    // ---- callbacks installed by scripts and rules
    template <class Args>
    using LuaMethod = std::function<bool(const std::string& methodName, Creature& creature, const std::vector<Args>&)>;
    static inline LuaMethod<std::string> luaFunctionWithStringArray;
    static inline LuaMethod<int> luaFunctionWithIntArray;
    static bool CallLuaFunction(const std::string& methodName, Creature& creature,
                                const std::vector<std::string>& texts);
    static bool CallLuaFunction(const std::string& methodName, Creature& creature, const std::vector<int>& integers);
    // Returns the style of a creature's overhead display. Null until the rules are loaded.
    static inline std::function<int(ICreature& creature)> onHUDStyleRefresh;

    // ---- called by the network code
    std::optional<bool> CreateEntityInLua(int32_t entityType) override;
    int64_t MainPlayerHandle() override;
    bool CanEntityCreate(const CountedPtr<actor_attr>& record) override;
    void SpawnAndAddCreature(const CountedPtr<monster_attr>& record, int32_t entityType) override {
        CreateEntity(record, {}, -1, entityType);
    }

    // ---- game states and maps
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
