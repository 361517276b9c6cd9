// The buffs on a creature: their list, which lies in its record, what they forbid, what they show, and who hears of
// them. The server puts them on and takes them off, also when their time is over (`BufferControl`); whoever puts on one
// of the client's own ends it, too.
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

// What each life begins with.
struct CreatureBuffsLife {
    std::vector<std::string> m_AttachedBuffGUID;  // of effects that a buff shows until a skill takes them
    bool m_DisableBuff = false;
    Claim<bool> keepsDirection_;
};

class CreatureBuffs : public IEntityModule, private CreatureBuffsLife {
public:
    using Buff = CountedPtr<otherPlayerbufferStruct>;
    using BuffList = std::vector<Buff>;
    // The first argument of its scripts' "OnBuffEvent".
    enum : int { BUFF_EVT_LUA_CLEAR = -255, BUFF_EVT_LUA_REMOVE = -1, BUFF_EVT_LUA_UPDATE = 0, BUFF_EVT_LUA_ADD = 1 };

    explicit CreatureBuffs(Creature& owner) : m_Creature(owner) {}
    EntityModuleType typeID() const override { return EntityModuleType::CreatureBuffs; }
    void BeginLife() override { static_cast<CreatureBuffsLife&>(*this) = {}; }

    // 0 when the buff is new, 1 when it took the place of one with its handle.
    virtual int AddBuffer(const Buff& buff);
    virtual void RemoveBuffer(int64_t handle, bool recycleBuff);
    void RemoveOneTypeBuffer(int bufferType);
    void RemoveAllBuffer(bool flag);  // `flag`: its entity goes, too
    void RevisitBuffer();             // after some were taken off
    // Off and on again.
    void ReBuildBuff();
    void ReBuildHookBuff();
    // Those that hang it on whoever cast them ask for that, or only for this one; 0: all.
    void HangByBuffs(int64_t carrier);
    void TakeUpBuffs();  // those that its record has brought
    int64_t AddClientBuff(int BuffID);

    // ---- what they forbid, in a record that came with buffs, too
    void UpdateBuffLogic();

    // ---- what they show
    bool disableBuff() const { return m_DisableBuff; }
    void SetDisableBuff(bool value);
    void StopAllBufferEffect();
    void StopBufferEffectByStealth();
    void ClearAttachment() { m_AttachedBuffGUID.clear(); }
    void AddAttachmentGuid(const std::string& guid);
    // The first that contains the text, which it forgets then; empty: none.
    std::string GetAttachmentGuid(const std::string& effectguiid);

    // ---- questions. The record answers them, so nobody needs the part for one. By id the first counts.
    static Buff GetBuff(const Creature& who, int64_t handle);
    static int64_t GetBuffInfo(const Creature& who, int id, int& layer);  // milliseconds it had left; -1: none
    static std::vector<int64_t> GetAllBuffInfo(const Creature& who, int64_t id);
    static float GetBuffRemainTime(const Creature& who, int id);  // seconds; -1: none
    static int GetBuffStatus(const Creature& who, int id);        // -1: none
    static int GetFirstBuffOfGroup(const Creature& who, int groupID);
    // The newest first; none without any buff.
    static std::optional<std::vector<int>> GetBufferIdByGroupId(const Creature& who, int inputGroupId);

private:
    BuffList* Buffs() const;  // none without a record
    bool RemoveBuff_Impl(const otherPlayerbufferStruct& buff, bool clear);
    void ShowFinish(const buffconfig& config);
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
