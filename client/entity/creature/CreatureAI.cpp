#include "client/entity/creature/CreatureAI.h"

#include "client/entity/creature/Creature.h"
#include "client/entity/creature/Later.h"

namespace client {

LATER PetAIParams* CreatureAI::GetAIConfig() const {
    return nullptr;
}
LATER int CreatureAI::HasAIModuleRunning() const {
    return 0;
}
LATER std::string CreatureAI::CurrentAIState() const {
    return "";
}
LATER bool CreatureAI::StartAI(const std::string& name, int index) {
    return false;
}
LATER bool CreatureAI::StartAI_WithParam(const std::string& name, int index, const std::vector<Variant>& args) {
    return false;
}
LATER bool CreatureAI::StartAIWithTargetEntity(const std::string& name, int index, int64_t hande,
                                               const std::vector<Variant>& args) {
    return false;
}
LATER void CreatureAI::StopAI() {}
LATER void CreatureAI::LuaStopAI(int reason, int machineindex) {}
LATER void CreatureAI::PauseAI() {}
LATER void CreatureAI::ResumeAI() {}
LATER void CreatureAI::SetAIOption(int index, const std::string& key, const Variant& value) {}
LATER void CreatureAI::SetPreferedTargetID(const std::vector<int64_t>& idIntArray) {}
LATER void CreatureAI::SetPreferedTargetType(int value) {}
LATER void CreatureAI::EnterServerAIState(uint32_t AIType, int64_t target, int extra0) {}
LATER void CreatureAI::LeaveServerAIState(uint32_t AIType) {}
LATER void CreatureAI::CreateFollower(int index, int modelID, float speed, float radiu, bool follow) {}
LATER void CreatureAI::SetFollowerSpeed(int key, float speed) {}
LATER void CreatureAI::EnableFollower(int key, bool follow) {}
LATER void CreatureAI::DestroyFollower(int key) {}
LATER void CreatureAI::EnableAllFollower(bool follow) {}
LATER void CreatureAI::FollowerMount(int key, int mountID) {}
LATER void CreatureAI::FollowerUnMount(int key) {}

}  // namespace client
