// The buffs on a creature: their list, what they forbid, and who hears of them.
#pragma once

#include "client/entity/creature/CreatureAnimation.h"

namespace client {

struct buffconfig;

class CreatureBuffs : public CreatureAnimation, public IBuffTriggerOnAnimator {
public:
    using Buff = CountedPtr<otherPlayerbufferStruct>;

    // 0 when the buff is new, 1 when it took the place of one with its handle.
    virtual int AddBuffer(const Buff& buff);
    virtual void RemoveBuffer(int64_t handle, bool recycleBuff);
    void RemoveOneTypeBuffer(int bufferType);
    void RemoveAllBuffer(bool flag);
    void RevisitBuffer();
    void ReBuildBuff();
    void OnBuffRecycle();  // its life has ended
    void ReBuildHookBuff();
    int64_t AddClientBuff(int BuffID);
    int64_t AddBuffOnStateEnter(int buffID, bool waitMainBodyReady);
    void RemoveBuffOnStateExit(int64_t handle);
    bool disableBuff() const;
    void SetDisableBuff(bool value);
    void StopAllBufferEffect();
    void StopBufferEffectByStealth();
    void RemoveEffect(const std::vector<int>& stateEffectSlots);

    Buff GetBuff(int64_t handle) const;
    int64_t GetBuffInfo(int id, int& layer) const;
    std::vector<int64_t> GetAllBuffInfo(int64_t id) const;
    float GetBuffRemainTime(int id) const;
    int GetBuffStatus(int id) const;
    int GetFirstBuffOfGroup(int groupID) const;
    std::vector<int> GetBufferIdByGroupId(int inputGroupId) const;

    void EnableHitFlashEffect();
    void ClearAttachment();
    void AddAttachmentGuid(const std::string& guid);
    std::string GetAttachmentGuid(const std::string& effectguiid) const;
    int GetAttachmentCount() const;
    void OnFlyHit(int64_t srcHandle, uint32_t SkillID, std::vector<int64_t>& hitbuffs);

    BOOST_DESCRIBE_CLASS(CreatureBuffs, (CreatureAnimation), (), (), ())
};

}  // namespace client
