// A creature's own mind: client AI machines, behaviour trees, followers, and what the server's AI states ask of it.
#pragma once

#include "client/entity/creature/CreatureSkills.h"

namespace client {

class AIModule;
class PetAIParams;
struct petaiconfig;

class CreatureAI : public CreatureSkills {
public:
    // ---- its mind (AIStateManagerGroup). Kinds that have one set it up with their properties; others have none.
    PetAIParams* GetAIConfig() const;  // how it fights; none without a mind
    void SetupAIConfig(const petaiconfig* row);
    virtual void InitAIState();
    int HasAIModuleRunning() const;      // the number of the machine that runs; -1: none
    std::string CurrentAIState() const;  // empty: none
    // An empty name is "idle"; a machine below 0 the current one.
    virtual bool StartAI(const std::string& name, int index);
    virtual bool StartAI_WithParam(const std::string& name, int index, const std::vector<Variant>& args);
    virtual bool StartAIWithTargetEntity(const std::string& name, int index, int64_t hande,
                                         const std::vector<Variant>& args);
    void StopAI();
    void LuaStopAI(int reason, int machineindex);  // its scripts hear of it
    void PauseAI();
    void ResumeAI();
    virtual void SetAIOption(int index, int key, int value);
    void SetAIStateEventCallback(int index, const std::string& stateName, std::function<void()> onEnter,
                                 std::function<void()> onLeave, std::function<bool()> onPreUpdate);
    void SetPreferedTargetID(const std::vector<int64_t>& idIntArray);
    void SetPreferedTargetType(int value);
    void SetTargetSortOrderFunc(int index, int version, std::function<int(Creature&)> func);

    // ---- what the server has it do
    void EnterServerAIState(uint32_t AIType, int64_t target, int extra0);
    void LeaveServerAIState(uint32_t AIType);

    void CreateFollower(int index, int modelID, float speed, float radiu, bool follow);
    void SetFollowerSpeed(int key, float speed);
    void EnableFollower(int key, bool follow);
    void DestroyFollower(int key);
    void EnableAllFollower(bool follow);
    void FollowerMount(int key, int mountID);
    void FollowerUnMount(int key);

    BOOST_DESCRIBE_CLASS(CreatureAI, (CreatureSkills), (SetPreferedTargetID, SetPreferedTargetType), (), ())

private:
    std::shared_ptr<AIModule> m_AIModule;
};

}  // namespace client
