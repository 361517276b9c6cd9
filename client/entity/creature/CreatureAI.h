// A creature's own mind: client AI machines, behaviour trees, followers, and what the server's AI states ask of it.
#pragma once

#include "client/entity/creature/CreatureSkills.h"

namespace client {

class PetAIParams;

class CreatureAI : public CreatureSkills {
public:
    PetAIParams* GetAIConfig() const;
    int HasAIModuleRunning() const;
    std::string CurrentAIState() const;
    virtual bool StartAI(const std::string& name, int index);
    virtual bool StartAI_WithParam(const std::string& name, int index, const std::vector<Variant>& args);
    virtual bool StartAIWithTargetEntity(const std::string& name, int index, int64_t hande,
                                         const std::vector<Variant>& args);
    void StopAI();
    void LuaStopAI(int reason, int machineindex);
    void PauseAI();
    void ResumeAI();
    virtual void SetAIOption(int index, const std::string& key, const Variant& value);
    void SetPreferedTargetID(const std::vector<int64_t>& idIntArray);
    void SetPreferedTargetType(int value);
    void EnterServerAIState(uint32_t AIType, int64_t target, int extra0);
    void LeaveServerAIState(uint32_t AIType);

    void CreateFollower(int index, int modelID, float speed, float radiu, bool follow);
    void SetFollowerSpeed(int key, float speed);
    void EnableFollower(int key, bool follow);
    void DestroyFollower(int key);
    void EnableAllFollower(bool follow);
    void FollowerMount(int key, int mountID);
    void FollowerUnMount(int key);

    BOOST_DESCRIBE_CLASS(CreatureAI, (CreatureSkills), (), (), ())
};

}  // namespace client
