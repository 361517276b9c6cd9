// A creature's own mind: client AI machines, behaviour trees, followers, and what the server's AI states ask of it.
#pragma once

#include "client/entity/creature/CreatureSkills.h"

namespace client {

class PetAIParams;

class CreatureAI : public CreatureSkills {
public:
    LATER PetAIParams* GetAIConfig() const { return nullptr; }
    LATER int HasAIModuleRunning() const { return 0; }
    LATER std::string CurrentAIState() const { return ""; }
    LATER virtual bool StartAI(const std::string& name, int index) { return false; }
    LATER virtual bool StartAI_WithParam(const std::string& name, int index, const std::vector<Variant>& args) {
        return false;
    }
    LATER virtual bool StartAIWithTargetEntity(const std::string& name, int index, int64_t hande,
                                               const std::vector<Variant>& args) {
        return false;
    }
    LATER void StopAI() {}
    LATER void LuaStopAI(int reason, int machineindex) {}
    LATER void PauseAI() {}
    LATER void ResumeAI() {}
    LATER virtual void SetAIOption(int index, const std::string& key, const Variant& value) {}
    LATER void SetPreferedTargetID(const std::vector<int64_t>& idIntArray) {}
    LATER void SetPreferedTargetType(int value) {}
    LATER void EnterServerAIState(uint32_t AIType, int64_t target, int extra0) {}
    LATER void LeaveServerAIState(uint32_t AIType) {}

    LATER void CreateFollower(int index, int modelID, float speed, float radiu, bool follow) {}
    LATER void SetFollowerSpeed(int key, float speed) {}
    LATER void EnableFollower(int key, bool follow) {}
    LATER void DestroyFollower(int key) {}
    LATER void EnableAllFollower(bool follow) {}
    LATER void FollowerMount(int key, int mountID) {}
    LATER void FollowerUnMount(int key) {}

    BOOST_DESCRIBE_CLASS(CreatureAI, (CreatureSkills), (), (), ())
};

}  // namespace client
