// The buffs on a creature: their list, what they forbid, and who hears of them.
#pragma once

#include "client/entity/creature/CreatureAnimation.h"

namespace client {

struct buffconfig;

class CreatureBuffs : public CreatureAnimation, public IBuffTriggerOnAnimator {
public:
    using Buff = CountedPtr<otherPlayerbufferStruct>;

    // 0 when the buff is new, 1 when it took the place of one with its handle.
    LATER virtual int AddBuffer(const Buff& buff) { return 0; }
    LATER virtual void RemoveBuffer(int64_t handle, bool recycleBuff) {}
    LATER void RemoveOneTypeBuffer(int bufferType) {}
    LATER void RemoveAllBuffer(bool flag) {}
    LATER void RevisitBuffer() {}
    LATER void ReBuildBuff() {}
    LATER void OnBuffRecycle() {}  // its life has ended
    LATER void ReBuildHookBuff() {}
    LATER int64_t AddClientBuff(int BuffID) { return 0; }
    LATER int64_t AddBuffOnStateEnter(int buffID, bool waitMainBodyReady) { return 0; }
    LATER void RemoveBuffOnStateExit(int64_t handle) {}
    LATER bool disableBuff() const { return false; }
    LATER void SetDisableBuff(bool value) {}
    LATER void StopAllBufferEffect() {}
    LATER void StopBufferEffectByStealth() {}
    LATER void RemoveEffect(const std::vector<int>& stateEffectSlots) {}

    LATER Buff GetBuff(int64_t handle) const { return {}; }
    LATER int64_t GetBuffInfo(int id, int& layer) const {
        layer = 0;
        return -1;
    }
    LATER std::vector<int64_t> GetAllBuffInfo(int64_t id) const { return {}; }
    LATER float GetBuffRemainTime(int id) const { return 0; }
    LATER int GetBuffStatus(int id) const { return 0; }
    LATER int GetFirstBuffOfGroup(int groupID) const { return -1; }
    LATER std::vector<int> GetBufferIdByGroupId(int inputGroupId) const { return {}; }

    LATER void EnableHitFlashEffect() {}
    LATER void ClearAttachment() {}
    LATER void AddAttachmentGuid(const std::string& guid) {}
    LATER std::string GetAttachmentGuid(const std::string& effectguiid) const { return ""; }
    LATER int GetAttachmentCount() const { return 0; }
    LATER void OnFlyHit(int64_t srcHandle, uint32_t SkillID, std::vector<int64_t>& hitbuffs) {}

    BOOST_DESCRIBE_CLASS(CreatureBuffs, (CreatureAnimation), (), (), ())
};

}  // namespace client
