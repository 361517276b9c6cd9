#include "client/entity/world/EntityManager.h"

#include "client/action/ActionEvalManagerGroup.h"
#include "client/entity/buffs/CreatureBuffs.h"
#include "client/entity/control/PKModeControl.h"
#include "client/entity/culling/BodiesInTheWay.h"
#include "client/entity/culling/EntityCullerSubSystem.h"
#include "client/entity/models/CommonConfigModel.h"
#include "client/entity/models/PlayerAvatarModel.h"
#include "client/entity/player/PlayerAvatarControl.h"
#include "client/entity/settings/EntityConfig.h"
#include "client/entity/subsystems/EntityAOICacheSubSystem.h"
#include "client/entity/subsystems/EntityHookSubSystem.h"
#include "client/entity/subsystems/EntityTeleportSubSystem.h"
#include "client/entity/world/EntityBuffManager.h"
#include "client/entity/world/EntityFactory.h"
#include "client/entity/world/SceneHistory.h"
#include "client/frame/config/SceneDefault.h"
#include "client/frame/contracts/IGameStateHub.h"
#include "client/frame/contracts/LocalPlayer.h"
#include "client/scene/SceneModel.h"

namespace client {

using namespace EntitySystem::SubSystem;

Creature* EntityManager::MainPlayer() {
    return dynamic_cast<Creature*>(LocalPlayer::creature());
}

// ---- lifecycle

void EntityManager::Awake() {
    IsRealWorld = true;
    sceneObject().KeepAcrossScenes();
    sceneObject().SetLayer(SceneDefault::LAYER_ACTOR);
    s_Instance = this;
    IEntityReceiver::Provide(this);
    if (!m_inputMainPlane) LogError("Not Config MainPlayerPlaneColllier");
    m_WorldSpaceNodeRoot = &SceneObject::Create("WorldNodeRoot", &transform()).transform();
    m_CullMgr = &SceneObject::Create("EntityCullManager", &transform()).AddComponent<EntityCullManager>();
    m_entityRoot = &m_CullMgr->transform();
    IGameStateHub::Instance().RegisterControl(*this);
    IGameStateHub::Instance().AddSceneMapListener(*this);
    sceneObject().AddComponent<ActionEvalManagerGroup>();
    // The order matters: the subsystems for delayed removal, hooks and teleports are notified before the culling.
    AddSubSystem(std::make_unique<EntityAOICacheSubSystem>());
    AddSubSystem(std::make_unique<EntityHookSubSystem>());
    AddSubSystem(std::make_unique<EntityTeleportSubSystem>());
    m_Culler = &AddSubSystem(std::make_unique<EntityCullerSubSystem>());
    AddSubSystem(std::make_unique<BodiesInTheWay>());
    MsgDispatcher::AddEventListener(GlobalEventType::ARPG_MAPLOAD_FINISH, {this, &EntityManager::OnMapLoadFinish});
}

void EntityManager::Start() {
    ForEachSubSystem([](ISubSystem& each) { each.OnStart(); });
}

void EntityManager::Update() {
    Update_Impl();
    ForEachSubSystem([](ISubSystem& each) {
        if (auto* updated = dynamic_cast<IUpdateEvent*>(&each)) updated->OnUpdate();
    });
}
void EntityManager::LateUpdate() {
    ForEachSubSystem([](ISubSystem& each) {
        if (auto* late = dynamic_cast<ILateUpdateEvent*>(&each)) late->OnLateUpdate();
    });
}

void EntityManager::OnDestroy() {
    KillAllEntities();
    ForEachSubSystem([](ISubSystem& each) { each.OnDestroy(); });
    MsgDispatcher::RemoveEventListener(GlobalEventType::ARPG_MAPLOAD_FINISH, {this, &EntityManager::OnMapLoadFinish});
    if (&IEntityReceiver::Instance() == this) IEntityReceiver::Provide(nullptr);
}

void EntityManager::Join(std::unique_ptr<ISubSystem> sys) {
    if (auto* based = dynamic_cast<SubSystemBase*>(sys.get())) based->owner = this;
    m_SubSystem.push_back(std::move(sys));
}

// Calls all subsystems. An exception in one is logged and doesn't stop the others.
void EntityManager::ForEachSubSystem(const std::function<void(ISubSystem&)>& call) {
    for (size_t i = 0; i < m_SubSystem.size(); ++i) {
        ISubSystem& system = *m_SubSystem[i];
        try {
            call(system);
        } catch (const std::exception& e) {
            LogException(e, engine::NameOf(typeid(system)));
        }
    }
}

// ---- adding entities

Creature* EntityManager::CreateEntity(const CountedPtr<entity_attr>& record, const ScriptTable& table, int teamID,
                                      std::optional<int> options) {
    try {
        Creature& creature = EntityFactory::Spawn(record, table, teamID, options);
        s_Instance->AddEntity(creature.handle(), creature);
        return &creature;
    } catch (const std::exception& e) {
        LogException(e, fmt::format("entity {} of kind {}", record->handle(), record->type()));
        return nullptr;
    }
}

void EntityManager::SpawnPreloadCreature(Creature& creature, int kind) {
    const entityscriptoptions* options = CommonConfigModel::GetEntityscriptoptions(kind);
    if (options && options->spawnSteps[0]) creature.InitPhysic(options->collider3D);
}

void EntityManager::Count(const Creature& creature, int more) {
    if (creature.IsEntityOf(TYPE_DROPBAG_CLIENT)) m_ClientDropObjectCount = std::max(m_ClientDropObjectCount + more, 0);
    if (creature.IsEntityOf(TYPE_DROPBAG)) m_DropObjectCount = std::max(m_DropObjectCount + more, 0);
}

void EntityManager::AddEntity(int64_t handle, Creature& creature) {
    if (FindEntity(handle) == &creature) return;
    if (m_Entities.Contains(handle)) Remove(handle, 0, false, false);
    Count(creature, 1);
    m_Entities[handle] = &creature;
    if (creature.EntityAttr()) m_EntityAttrs.try_emplace(creature.EntityAttr()->handle(), creature.EntityAttr());
    if (SceneHistory* history = SceneHistory::Instance()) history->OnEntityCreated(creature);
    creature.transform().SetParent(m_entityRoot.get(), Placement::Local);
    creature.SetEntityWorld(this);
    if (creature.NetBufferInfo() && !creature.NetBufferInfo()->empty()) creature.buffs().TakeUpBuffs();
    ForEachSubSystem([&](ISubSystem& each) { each.OnEnterEntityWorld(creature); });
    if (creature.IsEntityOf(TYPE_OTHER_PLAYER)) PKModeControl::RefreshPets(creature);
    EntityBuffManager::Instance().OnInitBuff(creature);
}

// ---- records

CountedPtr<entity_attr> EntityManager::FindAttr(int64_t handle) const {
    auto found = m_EntityAttrs.find(handle);
    return found == m_EntityAttrs.end() ? nullptr : found->second;
}
void EntityManager::AddAttr(const CountedPtr<entity_attr>& record) {
    if (s_Instance) s_Instance->m_EntityAttrs[record->handle()] = record;
}
CountedPtr<entity_attr> EntityManager::GetAttr(int64_t handle) {
    return s_Instance ? s_Instance->FindAttr(handle) : nullptr;
}

// ---- called by the network code

std::optional<bool> EntityManager::CreateEntityInLua(int32_t entityType) {
    const entityscriptoptions* options = CommonConfigModel::GetEntityscriptoptions(entityType);
    return options ? std::optional(options->createEntityInLua) : std::nullopt;
}
int64_t EntityManager::MainPlayerHandle() {
    const int64_t known = PlayerAvatarModel::Instance().PlayerHandle();
    return known ? known : PlayerAvatarControl::PlayerHandle();
}

// Returns true if a new creature is needed for the record. If the player is already in the world, updates the existing
// creature from the record instead and returns false.
bool EntityManager::CanEntityCreate(const CountedPtr<actor_attr>& record) {
    if (record->type() == TYPE_OTHER_PLAYER)
        SubSystem<EntityAOICacheSubSystem>()->OnBeforeEntityCreate(record->handle());
    Creature* known = record->type() == TYPE_OTHER_PLAYER ? FindEntity(record->handle()) : nullptr;
    if (!known) return true;
    m_EntityAttrs[record->handle()] = known->EntityAttr();
    EntityFactory::SetUpAnew(*known, *record);
    return false;
}

// ---- notifying subsystems

void EntityManager::OnHookBuffAdd(Creature& creature, int64_t src_handle, const buffconfig& buffData) {
    SubSystem<EntityHookSubSystem>()->OnHookBuffAdd(creature, src_handle, buffData);
}
void EntityManager::OnHookBuffRemove(Creature& creature, const CountedPtr<otherPlayerbufferStruct>& buff,
                                     const buffconfig& buffData) {
    SubSystem<EntityHookSubSystem>()->OnHookBuffRemove(creature, buff->src_handle, buffData);
}

bool EntityManager::OnTeleportFinish(int64_t handle) {
    bool removed = false;
    ForEachSubSystem(
        [&](ISubSystem& each) { removed = removed || each.OnTeleportFinish(handle) == SubSystemRet::EntityRemoved; });
    return removed;
}
void EntityManager::OnPlayerTeleportFinish() {
    ForEachSubSystem([](ISubSystem& each) { each.OnPlayerTeleportFinish(); });
}

// ---- game states and maps

void EntityManager::StartupApplication() {
    EntityPool::entityRoot = Root;
    EntityPool::spawnPreloadCreature = [](IPooledEntity& entity, int kind) {
        if (auto* creature = dynamic_cast<Creature*>(&entity)) SpawnPreloadCreature(*creature, kind);
    };
    if (EntityPool* pool = EntityPool::GetInstance()) pool->Preload();
}

void EntityManager::LeaveGameState() {
    LeaveSceneMap(true);
    KillAllEntities();
}

void EntityManager::LeaveSceneMap(bool isLoadFromNewMap) {
    ForEachSubSystem([=](ISubSystem& each) { each.OnLeaveSceneMap(isLoadFromNewMap); });
    if (SceneHistory* history = SceneHistory::Instance()) history->CleanupHistory();
    EntityPool::RemoveAllDelayDestroy();
    CleanupScheduler();
}

// Applies the map's own level-of-detail distances. The event carries the scene id and whether loading succeeded.
void EntityManager::OnMapLoadFinish(const MsgDispatcher::Parms& parms) {
    EntityConfig* config = EntityDefines::entityConfig();
    if (parms.size() < 2 || !parms[1].As<bool>() || !config) return;
    const SharedList<float> distances = SceneModel::Instance().GetSceneLODDistances(parms[0].As<int>());
    if (distances)
        config->entityQualityConfig()->SetLODDistances({distances.begin(), distances.end()});
    else
        config->entityQualityConfig()->RestoreDefaultDistances();
}

}  // namespace client
