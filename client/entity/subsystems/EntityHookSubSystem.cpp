#include "client/entity/subsystems/EntityHookSubSystem.h"

#include "client/entity/buffs/CreatureBuffs.h"
#include "client/entity/modules/CreatureHookModule.h"
#include "client/entity/world/EntityManager.h"
#include "client/tables/BuffEffectTables.h"
#include "client/tables/SharedTable.h"
#include "engine/core/Attempt.h"

namespace client {

static const buffconfig* HookOf(int buffID) {
    const buffconfig* config = FindRow<buffconfig>(buffID);
    return config && config->hasHookData() ? config : nullptr;
}
static void RunAction(Creature* creature, int actionID) {
    if (creature && actionID > 0) creature->CommandAny(actionID, 0);
}

void EntityHookSubSystem::AddHookBuffQueue(int64_t srcHandle, int64_t dstHandle, int buffID) {
    if (!HookOf(buffID)) return LogError("buff {} can't hook anybody: it has no hook data", buffID);
    const EntityHookBuff asked{srcHandle, dstHandle, buffID};
    auto& list = m_EntityHookBuffWaitList;  // the same request may come again when buffs are rebuilt
    if (std::find(list.begin(), list.end(), asked) == list.end()) list.push_back(asked);
}

// ---- attaching creatures to those that carry them

void EntityHookSubSystem::OnHookBuffAdd(Creature& thisCreature, int64_t src_handle, const buffconfig& buff) {
    thisCreature.SetAbnormalCondition(eAbnormalConditions::eBuffOnMountSeat, true);
    const int64_t handle = thisCreature.handle();
    if (src_handle == handle) return;
    RunAction(&thisCreature, buff.buffJsonData->hookDstActionID);
    AddHookBuffQueue(src_handle, handle, buff.id);
}

void EntityHookSubSystem::OnHookBuffAdd(int64_t src_handle, int src_actionID, int64_t dst_handle, int dst_actionID,
                                        int buffID) {
    RunAction(owner->FindEntity(dst_handle), dst_actionID);
    RunAction(owner->FindEntity(src_handle), src_actionID);
    if (src_handle != dst_handle) AddHookBuffQueue(src_handle, dst_handle, buffID);
}

// Requests the attachments of a creature that enters the world. Some buffs make their caster carry the creature that
// has the buff: the new creature may be carried, or carry others itself.
void EntityHookSubSystem::OnEnterEntityWorld(Creature& creature) {
    const auto hang = [](const Creature& who, int64_t carrier) {
        if (CreatureBuffs* buffs = who.FindModule<CreatureBuffs>()) buffs->HangByBuffs(carrier);
    };
    hang(creature, 0);
    for (auto& [handle, each] : owner->entities())
        if (each && each.get() != &creature) hang(*each, creature.handle());
}

bool EntityHookSubSystem::TryHook(const EntityHookBuff& waiting) const {
    Creature *src = owner->FindEntity(waiting.srcHandle), *dst = owner->FindEntity(waiting.dstHandle);
    const buffconfig* config = src && dst && dst->sceneObject().activeInHierarchy() ? HookOf(waiting.buffID) : nullptr;
    return config && config->Hook(*src, *dst);
}

// Attaches the first waiting creature whose carrier is ready. Works on a copy of the waiting list, because scripts run
// when a creature is attached and may change the list. A request that throws is dropped.
void EntityHookSubSystem::OnUpdate() {
    for (const EntityHookBuff& each : std::vector(m_EntityHookBuffWaitList)) {
        bool isDone = false;
        if (Attempt("a hook", [&] { isDone = TryHook(each); }) && !isDone) continue;
        std::erase(m_EntityHookBuffWaitList, each);
        return;
    }
}

// ---- detaching

void EntityHookSubSystem::OnHookBuffRemove(Creature& thisCreature, int64_t src_handle, const buffconfig& buff) {
    thisCreature.SetAbnormalCondition(eAbnormalConditions::eBuffOnMountSeat, false);
    if (src_handle != thisCreature.handle()) UnHook(src_handle, buff, &thisCreature);
    thisCreature.buffs().HangByBuffs(0);  // another buff may still require that the creature is carried
}

bool EntityHookSubSystem::OnUnHook(int64_t srchandle, int buffID) {
    if (const buffconfig* config = HookOf(buffID)) UnHook(srchandle, *config, nullptr);
    return false;
}

void EntityHookSubSystem::UnHook(int64_t srchandle, const buffconfig& buff, const Creature* who) {
    std::erase_if(m_EntityHookBuffWaitList, [&](const EntityHookBuff& each) {
        return each.srcHandle == srchandle && each.buffID == buff.id && (!who || each.dstHandle == who->handle());
    });
    const BuffJsonData& hook = *buff.buffJsonData;
    Creature* carrier = owner->FindEntity(srchandle);
    if (CreatureHookModule* carried = carrier ? carrier->FindModule<CreatureHookModule>() : nullptr)
        carried->UnHook(*hook.hookHP, hook.unHookSrcActionID, hook.unHookDstActionID, who);
}

void EntityHookSubSystem::UnHookAll(int64_t srchandle, int srcActionID, int dstActionID) {
    std::erase_if(m_EntityHookBuffWaitList, [=](const EntityHookBuff& each) { return each.srcHandle == srchandle; });
    Creature* carrier = owner->FindEntity(srchandle);
    if (CreatureHookModule* carried = carrier ? carrier->FindModule<CreatureHookModule>() : nullptr)
        carried->UnHookAll(srcActionID, dstActionID);
}

void EntityHookSubSystem::OnRemoveEntity(int64_t handle, float, bool) {
    std::erase_if(m_EntityHookBuffWaitList,
                  [=](const EntityHookBuff& each) { return each.srcHandle == handle || each.dstHandle == handle; });
}

}  // namespace client
