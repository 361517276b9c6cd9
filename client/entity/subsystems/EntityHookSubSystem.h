// Some buffs make their caster carry the creature that has the buff. This subsystem attaches that creature to the
// caster, as soon as both exist and the caster's model has the node for it. It attaches one creature per frame.
#pragma once

#include "client/entity/subsystems/ISubSystem.h"
#include "client/net/AttributeStructs.h"

namespace client {

struct buffconfig;

class EntityHookSubSystem : public SubSystemBase, public EntitySystem::SubSystem::IUpdateEvent {
public:
    // ---- called by the buffs
    void OnHookBuffAdd(Creature& thisCreature, int64_t src_handle, const buffconfig& buff);
    void OnHookBuffRemove(Creature& thisCreature, int64_t src_handle, const buffconfig& buff);

    // ---- called by scripts. The actions of both creatures start immediately; attaching them may have to wait.
    void OnHookBuffAdd(int64_t src_handle, int src_actionID, int64_t dst_handle, int dst_actionID, int buffID);
    // detaches the creatures that `srchandle` carries because of the buff; always returns false
    bool OnUnHook(int64_t srchandle, int buffID);
    void UnHookAll(int64_t srchandle, int srcActionID, int dstActionID);
    void AddHookBuffQueue(int64_t srcHandle, int64_t dstHandle, int buffID);

    void OnUpdate() override;
    void OnRemoveEntity(int64_t handle, float delay, bool isClearing) override;
    void OnEnterEntityWorld(Creature& creature) override;
    void OnKillAllEntities() override { m_EntityHookBuffWaitList.clear(); }

private:
    struct EntityHookBuff {
        int64_t srcHandle, dstHandle;
        int buffID;
        bool operator==(const EntityHookBuff&) const = default;
    };
    bool TryHook(const EntityHookBuff& waiting) const;
    // Detaches `who` from the creature that carries it because of the buff. If `who` is null, detaches any creature
    // that is carried because of this buff.
    void UnHook(int64_t srchandle, const buffconfig& buff, const Creature* who);

    std::vector<EntityHookBuff> m_EntityHookBuffWaitList;
};

}  // namespace client
