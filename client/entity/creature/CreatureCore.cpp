#include "client/entity/creature/CreatureCore.h"

#include "client/actor/ghosts/EffectGhostMotion.h"
#include "client/actor/model/Actor.h"
#include "client/actor/slots/AttachmentSlot.h"
#include "client/common/TransformUtil.h"
#include "client/entity/ai/AITeam.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/creature/OffGroundReason.h"
#include "client/entity/culling/CullModule.h"
#include "client/entity/culling/VisiblityModule.h"
#include "client/entity/followers/ClientFollowerManager.h"
#include "client/entity/modules/ActionModule.h"
#include "client/entity/modules/CreatureHookModule.h"

namespace client {

// ---- identity

void CreatureCore::OnCreate(int64_t handle, int type, bool resetAnimation) {
    SetHandle(handle);
    m_HUDPrefabIndex = type;
    resetAnimationIDWhenChangeBody = resetAnimation;
}

bool CreatureCore::GetObject(int id, Creature*& creature) {
    ICreature* found = nullptr;
    creature = sLookup().Get(id, found) ? dynamic_cast<Creature*>(found) : nullptr;
    return creature != nullptr;
}

void CreatureCore::SetEntityAttr(CountedPtr<entity_attr> record) {
    MovableSceneObject::SetEntityAttr(std::move(record));
    m_WeakCreaturePtr->SetEntityType(entityType());
}

void CreatureCore::EnterLookup() {
    LeaveLookup();  // removes the id from `Awake`, which a creature still has if it was created in advance for the pool
    sLookup().OnAwake(*this);
    m_WeakCreaturePtr = std::make_shared<CreaturePtr>(this);
    m_WeakTransformPtr = std::make_shared<WeakPtr<Transform>>(&transform());
}
void CreatureCore::LeaveLookup() {
    if (objectLookupID == 0) return;
    sLookup().OnDestroy(*this);
    m_WeakCreaturePtr->Clean();
    m_WeakTransformPtr->Clean();
}

// ---- lifecycle

void CreatureCore::Awake() {
    EnterLookup();
    MovableSceneObject::Awake();
    InitActor();
}

void CreatureCore::BeginLife() {
    MovableSceneObject::BeginLife();
    Renew<CreatureLife>(*this);
    ForEachModule([](IEntityModule& module) { module.BeginLife(); });
}

void CreatureCore::OnRespawn() {
    EnterLookup();
    MovableSceneObject::OnRespawn();
}

void CreatureCore::OnBeforeDespawn(float delay) {
    AITeam::UnRegister(m_AIGroupID, self());
    ClientFollowerManager::Instance().DestroyAllFollower(handle());
}

void CreatureCore::DespawnSelf_Impl(float delay) {
    OnBeforeDespawn(delay);
    MovableSceneObject::DespawnSelf_Impl(delay);
}

// Ends everything that still runs on the creature before its modules and its record are released.
void CreatureCore::OnDespawn() {
    Creature& all = self();
    m_LifeCycleState = LifeCycleState::Despawned;
    m_CanLateUpdate = false;
    if (CreatureHookModule* hooks = FindModule<CreatureHookModule>()) hooks->UnHookAll(0, CarriedCreatures::idle);
    if (NetBufferInfo()) NetBufferInfo()->clear();
    all.RemoveFromCinemachineTargetGroup();
    all.StopCommand(0, nullptr);
    all.StopMoveCommand(false);
    all.HideAlarm();
    StopMovement();
    if (ActionModule* actions = FindModule<ActionModule>()) actions->EndAll();
    m_CurrentTarget = CreaturePtr::emptyptr();
    if (m_Actor) {
        AttachmentSlot::EndEffectsBelow(transform());  // first, so that they fade out in their place
        TransformUtil::Reset(transform());
        TransformUtil::Reset(m_Actor->modelRoot());
    }
    ForEachModule([](IEntityModule& module) { module.OnRecycle(); });
    if (auto* ghosts = GetComponent<EffectGhostMotion>()) DestroyImmediate(*ghosts);
    MovableSceneObject::OnDespawn();
}

void CreatureCore::OnRecycle(bool onDestroy) {
    ResetUpdateIntervals();
    LeaveLookup();
    MovableSceneObject::OnRecycle(onDestroy);
}

bool CreatureCore::IsVisible() const {
    const CullModule* cull = FindModule<CullModule>();
    const VisiblityModule* shown = FindModule<VisiblityModule>();
    return m_LifeCycleState == LifeCycleState::Active && cull && !cull->isCulled() &&
           (!shown || shown->IsModelVisible());
}

void CreatureCore::InitEntityPropertyForDisplayLogic() {
    SetOnGround(false, OffGroundReason::Display);
    SetChangeDirOptions(false, false);
    SetIsFaceModelVisible(true);
    SetLODSetting(EntityQualityConfigAsset::bestLOD);
    SetCullGroupState(true);
    m_LifeCycleState = LifeCycleState::Active;
}

}  // namespace client
