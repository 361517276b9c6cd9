// The buffs on a creature: their list, which lies in its record, what they forbid, what they show, and who hears of
// them. The server puts them on and takes them off; the client has some of its own.
//
//     const int64_t glow = wolf.AddClientBuff(1203);
//     wolf.RemoveBuffer(glow, true);
#pragma once

#include "client/entity/creature/CreatureAnimation.h"

namespace client {

struct buffconfig;

// What each life begins with.
struct CreatureBuffsLife {
    std::vector<std::string> m_AttachedBuffGUID;  // of effects that a buff shows until a skill takes them
    bool m_DisableBuff = false;
    Claim<bool> keepsDirection_;
};

class CreatureBuffs : public CreatureAnimation, public IBuffTriggerOnAnimator, public CreatureBuffsLife {
public:
    using Buff = CountedPtr<otherPlayerbufferStruct>;
    using BuffList = std::vector<Buff>;
    // The first argument of its scripts' "OnBuffEvent".
    enum : int { BUFF_EVT_LUA_CLEAR = -255, BUFF_EVT_LUA_REMOVE = -1, BUFF_EVT_LUA_UPDATE = 0, BUFF_EVT_LUA_ADD = 1 };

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
    void TakeUpBuffs();    // those that its record has brought
    void OnBuffRecycle();  // its life has ended
    int64_t AddClientBuff(int BuffID);
    // While an animation runs; 0: not yet.
    int64_t AddBuffOnStateEnter(int buffID, bool waitMainBodyReady) override;
    void RemoveBuffOnStateExit(int64_t handle) override;

    // ---- what they forbid, in a record that came with buffs, too
    void UpdateBuffLogic();

    // ---- what they show
    bool disableBuff() const { return m_DisableBuff; }
    void SetDisableBuff(bool value);
    void StopAllBufferEffect();
    void StopBufferEffectByStealth();
    void RemoveEffect(const std::vector<int>& stateEffectSlots);
    void EnableHitFlashEffect();
    void ClearAttachment() { m_AttachedBuffGUID.clear(); }
    void AddAttachmentGuid(const std::string& guid);
    // The first that contains the text, which it forgets then; empty: none.
    std::string GetAttachmentGuid(const std::string& effectguiid);

    // ---- questions. By id the first counts.
    const BuffList* NetBufferInfo() const;  // none without a record
    Buff GetBuff(int64_t handle) const;
    int64_t GetBuffInfo(int id, int& layer) const;  // milliseconds it had left; -1: none
    std::vector<int64_t> GetAllBuffInfo(int64_t id) const;
    float GetBuffRemainTime(int id) const;  // seconds; -1: none
    int GetBuffStatus(int id) const;        // -1: none
    int GetFirstBuffOfGroup(int groupID) const;
    // The newest first; none without any buff.
    std::optional<std::vector<int>> GetBufferIdByGroupId(int inputGroupId) const;

    void BeginLife() override {
        CreatureAnimation::BeginLife();
        Renew<CreatureBuffsLife>(*this);
    }

    BOOST_DESCRIBE_CLASS(CreatureBuffs, (CreatureAnimation), (RemoveEffect, AddBuffOnStateEnter, RemoveBuffOnStateExit),
                         (), ())

private:
    BuffList* Buffs() const;
    Buff FindByID(int64_t id) const;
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
};

}  // namespace client
