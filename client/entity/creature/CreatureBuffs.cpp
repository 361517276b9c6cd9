/*
 * Gives a creature's buff calls bodies that do nothing or answer with a fixed value. None of them
 * reads or changes the buff list, the attached effect texts or the disable flag. They therefore
 * share no state and can be called in any order, and the answers don't depend on earlier calls or
 * on the arguments.
 */
#include "client/entity/creature/CreatureBuffs.h"

#include "client/entity/creature/Creature.h"
#include "client/entity/creature/Later.h"

namespace client {

LATER int CreatureBuffs::AddBuffer(const Buff& buff) {
    return 0;
}
LATER void CreatureBuffs::RemoveBuffer(int64_t handle, bool recycleBuff) {}
LATER void CreatureBuffs::RemoveOneTypeBuffer(int bufferType) {}
LATER void CreatureBuffs::RemoveAllBuffer(bool flag) {}
LATER void CreatureBuffs::RevisitBuffer() {}
LATER void CreatureBuffs::ReBuildBuff() {}
LATER void CreatureBuffs::OnBuffRecycle() {}
LATER void CreatureBuffs::ReBuildHookBuff() {}
LATER int64_t CreatureBuffs::AddClientBuff(int BuffID) {
    return 0;
}
// With 0 the caller holds no handle yet that it could pass to RemoveBuffOnStateExit.
LATER int64_t CreatureBuffs::AddBuffOnStateEnter(int buffID, bool waitMainBodyReady) {
    return 0;
}
LATER void CreatureBuffs::RemoveBuffOnStateExit(int64_t handle) {}
LATER bool CreatureBuffs::disableBuff() const {
    return false;
}
LATER void CreatureBuffs::SetDisableBuff(bool value) {}
LATER void CreatureBuffs::StopAllBufferEffect() {}
LATER void CreatureBuffs::StopBufferEffectByStealth() {}
LATER void CreatureBuffs::RemoveEffect(const std::vector<int>& stateEffectSlots) {}
// The pointer is empty, so a caller has to test it before reading the buff.
LATER CreatureBuffs::Buff CreatureBuffs::GetBuff(int64_t handle) const {
    return {};
}
LATER int64_t CreatureBuffs::GetBuffInfo(int id, int& layer) const {
    // Written before returning, so the caller's variable is defined even when no buff is reported.
    layer = 0;
    return -1;
}
LATER std::vector<int64_t> CreatureBuffs::GetAllBuffInfo(int64_t id) const {
    return {};
}
LATER float CreatureBuffs::GetBuffRemainTime(int id) const {
    return 0;
}
LATER int CreatureBuffs::GetBuffStatus(int id) const {
    return 0;
}
LATER int CreatureBuffs::GetFirstBuffOfGroup(int groupID) const {
    return -1;
}
// An empty list can be looped over without a test.
LATER std::vector<int> CreatureBuffs::GetBufferIdByGroupId(int inputGroupId) const {
    return {};
}
LATER void CreatureBuffs::EnableHitFlashEffect() {}
LATER void CreatureBuffs::ClearAttachment() {}
LATER void CreatureBuffs::AddAttachmentGuid(const std::string& guid) {}
LATER std::string CreatureBuffs::GetAttachmentGuid(const std::string& effectguiid) const {
    return "";
}
LATER int CreatureBuffs::GetAttachmentCount() const {
    return 0;
}
LATER void CreatureBuffs::OnFlyHit(int64_t srcHandle, uint32_t SkillID, std::vector<int64_t>& hitbuffs) {}

}  // namespace client
