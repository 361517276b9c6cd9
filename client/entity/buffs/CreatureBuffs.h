// The buffs of a creature: their list (stored in its attribute record), the actions they forbid, their effects, and
// notifications. The server adds and removes buffs and also ends them when their time is over (`BufferControl`). Buffs
// that the client adds itself must be removed by the code that added them.
//
//     const int64_t glow = wolf.buffs().AddClientBuff(1203);
//     wolf.buffs().RemoveBuffer(glow, true);
//     if (CreatureBuffs::GetBuffRemainTime(wolf, 1203) > 5) ...
#pragma once

#include "client/entity/modules/IEntityModule.h"
#include "client/net/AttributeStructs.h"
#include "engine/core/Claimed.h"

namespace client {

struct buffconfig;

// State that is reset whenever the creature is taken from the pool.
struct CreatureBuffsLife {
    bool m_DisableBuff = false;
    Claim<bool> keepsDirection_;
};

class CreatureBuffs : public IEntityModule, private CreatureBuffsLife {
public:
    using Buff = CountedPtr<otherPlayerbufferStruct>;
    using BuffList = std::vector<Buff>;
    // First argument of "OnBuffEvent" in the creature's scripts.
    enum : int { BUFF_EVT_LUA_CLEAR = -255, BUFF_EVT_LUA_REMOVE = -1, BUFF_EVT_LUA_UPDATE = 0, BUFF_EVT_LUA_ADD = 1 };

    explicit CreatureBuffs(Creature& owner) : m_Creature(owner) {}
    EntityModuleType typeID() const override { return EntityModuleType::CreatureBuffs; }
    void BeginLife() override { static_cast<CreatureBuffsLife&>(*this) = {}; }

    // Adds a buff. Returns 0 if it is new, 1 if it replaced one with the same handle.
    virtual int AddBuffer(const Buff& buff);
    virtual void RemoveBuffer(int64_t handle, bool recycleBuff);
    void RemoveOneTypeBuffer(int bufferType);
    void RemoveAllBuffer(bool flag);  // `flag`: whether the creature itself is being removed
    // Updates the creature's conditions, and shows the effects of all its buffs, even those that a script has removed.
    void RevisitBuffer();
    // Remove buffs and add them again: all of them, or only those that let their caster carry the creature.
    void ReBuildBuff();
    void ReBuildHookBuff();
    // Some buffs let their caster carry the creature. Asks the world to attach the creature to those casters again:
    // only to `carrier`, or to all of them if `carrier` is 0.
    void HangByBuffs(int64_t carrier);
    void TakeUpBuffs();  // starts the effects of the buffs that a new creature's record already contains
    int64_t AddClientBuff(int BuffID);

    // ---- forbidden actions
    void UpdateBuffLogic();

    // ---- visible effects
    bool disableBuff() const { return m_DisableBuff; }
    void SetDisableBuff(bool value);
    void StopAllBufferEffect();
    void StopBufferEffectByStealth();

    // ---- queries. They only read the creature's list of buffs, so they don't create this module. If several buffs
    // have the same id, the first one counts.
    static Buff GetBuff(const Creature& who, int64_t handle);
    // Returns how many milliseconds the buff had left at its last update; -1 if there is no such buff. Sets `layer` to
    // the buff's number of layers.
    static int64_t GetBuffInfo(const Creature& who, int id, int& layer);
    static std::vector<int64_t> GetAllBuffInfo(const Creature& who, int64_t id);
    static float GetBuffRemainTime(const Creature& who, int id);  // in seconds; -1: no such buff
    static int GetBuffStatus(const Creature& who, int id);        // 0: its time runs, 1: paused, -1: no such buff
    static int GetFirstBuffOfGroup(const Creature& who, int groupID);
    // Returns the ids of the creature's buffs in that group, newest first. The optional is empty if the creature has no
    // buffs at all.
    static std::optional<std::vector<int>> GetBufferIdByGroupId(const Creature& who, int inputGroupId);

private:
    BuffList* Buffs() const;  // null if the creature has no attribute record
    bool RemoveBuff_Impl(const otherPlayerbufferStruct& buff, bool clear);
    void ShowFinish(const buffconfig& config);
    void TurnUnseen(const buffconfig& config);
    bool IsTurningForbidden() const;
    void ReBuild(const std::function<bool(const otherPlayerbufferStruct& buff)>& counts);
    void OnAbnormalConditionChanged();
    bool WantsScript(const otherPlayerbufferStruct& buff) const;
    void OnAddBuff(const Buff& buff);
    void OnUpdateBuff(const Buff& buff);
    void OnRemoveBuff(const Buff& buff);
    void OnClearBuff(bool flag);

    Creature& m_Creature;
};

}  // namespace client
