#include "client/entity/modules/CreatureHookModule.h"

#include "client/entity/buffs/CreatureBuffs.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/creature/OffGroundReason.h"
#include "client/entity/settings/EntityCommonConfig.h"
#include "client/frame/contracts/LocalPlayer.h"

namespace client {

// ---- functions of Creature, through which lower modules reach this one

bool Creature::Hook(int srcActionID, ICreature& dst, int, const std::string& HP) {
    return creatureHookerModule()->Hook(srcActionID, dst, HP);
}
void Creature::OnHook(TransformHook& hook, ICreature& carrier) {
    creatureHookerModule()->OnHook(hook, carrier);
}
void Creature::OnUnHook(ICreature&) {
    creatureHookerModule()->OnUnHook();
}

// ---- carrying others

bool CreatureHookModule::Hook(int srcActionID, ICreature& dst, const std::string& HP) {
    return m_Creature.hasActor() && m_Enabled && CarriedCreatures::Hook(m_Creature, srcActionID, dst, HP);
}
bool CreatureHookModule::Hook(int srcActionID, int dstID, int dstActionID, const std::string& HP) {
    ICreature* dst = nullptr;
    return ICreature::sLookup().Get(dstID, dst) && m_Creature.Hook(srcActionID, *dst, dstActionID, HP);
}
void CreatureHookModule::UnHook(const std::string& HP, int srcActionID, int dstActionID, const ICreature* who) {
    CarriedCreatures::UnHook(m_Creature, HP, srcActionID, dstActionID, who);
}
void CreatureHookModule::UnHookAll(int srcActionID, int dstActionID) {
    CarriedCreatures::UnHookAll(m_Creature, srcActionID, dstActionID);
}

// ---- being carried

// Only the latest carrier keeps the creature. It isn't put down in between, so that it doesn't touch the ground.
void CreatureHookModule::LeaveFormerCarrier(TransformHook& next) {
    const Ref<TransformHook> last = std::exchange(point_, &next);
    if (!last || last == Ref(&next) || last->targetNodeID != m_Creature.objectLookupID) return;
    last->targetNodeID = 0;
    last->onLostCallback = nullptr;  // the creature is still carried
    last->SetTargetNode(nullptr);
    auto* carrier = last->sceneObject().GetComponentInParent<ICreature>(true);
    if (carrier && &m_Creature == LocalPlayer::creature()) carrier->SetDontCullFlag(DontCullFlag::DontCullHook, false);
}

void CreatureHookModule::OnHook(TransformHook& hook, const ICreature& carrier) {
    LeaveFormerCarrier(hook);
    // It would walk in the air and never arrive, or fly on from where it is put down.
    if (m_Creature.IsWalking() || m_Creature.HasMoveTween()) m_Creature.StopMove(true, true);
    if (&carrier == LocalPlayer::creature()) m_Creature.SetDontCullFlag(DontCullFlag::DontCullHook, true);
    m_Creature.SetOnGround(false, OffGroundReason::Hook);
    hangsStraight_.Set(m_Creature.SupportChangeDirAnimation, false);
    m_Creature.HideOutfitWhileCarried(EntityDefines::entityCommonConfig().hookOutfitOption);
    m_Creature.SetAbnormalCondition(eAbnormalConditions::eBuffOnMountSeat, true);
    // The creaturePtr becomes invalid when the creature is returned to the pool, so the callbacks don't affect its next
    // use.
    hook.isStillIt = [rider = m_Creature.creaturePtr()] { return rider->IsVaild(); };
    hook.onLostCallback = [this, rider = m_Creature.creaturePtr()](int id, TransformHook::LostTargetFlag why) {
        if (rider->IsVaild()) OnLostTransformHook(id, int(why));
    };
}

void CreatureHookModule::OnUnHook() {
    m_Creature.SetDontCullFlag(DontCullFlag::DontCullHook, false);
    m_Creature.SetOnGround(true, OffGroundReason::Hook);
    hangsStraight_.End();
    m_Creature.SetDir(m_Creature.Dir());  // upright, however it was held
    m_Creature.DetectGround();
    m_Creature.SetAbnormalCondition(eAbnormalConditions::eBuffOnMountSeat, false);
    m_Creature.HideOutfitWhileCarried({});
}

// Called when this creature is no longer carried. If the creature that carried it went out of sight, the buffs attach
// it again later. If another creature has taken its place (`Change`), it isn't attached again.
void CreatureHookModule::OnLostTransformHook(int id, int flag) {
    if (id != 0 && flag != int(TransformHook::LostTargetFlag::Change)) m_Creature.buffs().HangByBuffs(0);
    m_Creature.OnEntityEvent(eEntityEvent::eOnLostTransformHook, id, flag);
}

}  // namespace client
