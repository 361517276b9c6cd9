// Messages between the AIs of a team, for example that an enemy is near or that somebody needs help.
//
//     auto help = AIMessageManager::CallForHelp(eAIMessageType::eRequestLowHP, pet.creaturePtr());
//     AIMessageManager::Instance().BroadCast(EntityDefines::AIGroupPlayer, help, pet.AIState());
//
// Messages are reference-counted and return to their pool when the last reference is released.
#pragma once

#include "client/assets/pools/ObjectPool.h"
#include "client/entity/ai/AIDefines.h"
#include "client/frame/base/RefObject.h"
#include "client/frame/base/Singleton.h"

namespace client {

class AIStateManagerGroup;
class CreaturePtr;

class AIMessage : public RefObject {
public:
    eAIMessageType type = eAIMessageType::eAwareEnemy;
    AIArgs args;
    double delay = 0;  // game time from which the message can be delivered; until then it waits
    double timeStamp = 0;

    static CountedPtr<AIMessage> Create(eAIMessageType type);
    static ObjectPool<AIMessage>& pool();

protected:
    void DeleteSelf() override;
};

class AIMessageManager : public Singleton<AIMessageManager> {
public:
    static CountedPtr<AIMessage> AwareEnemy(const std::shared_ptr<CreaturePtr>& who);
    static CountedPtr<AIMessage> CallForHelp(eAIMessageType type, const std::shared_ptr<CreaturePtr>& who);
    static CountedPtr<AIMessage> AlarmArea(uint32_t id, float delay);

    // Lets the group receive the messages of a team. Each group calls this when its AI starts.
    void Register(int team, AIStateManagerGroup& group) { Teams[team].push_back(&group); }
    void UnRegister(int team, AIStateManagerGroup& group);
    // Sends the message to all AIs of a team but `except`. A `team` below 0 stands for all teams.
    void BroadCast(int team, const CountedPtr<AIMessage>& message, const AIStateManagerGroup* except);

    const std::vector<AIStateManagerGroup*>& Team(int team) { return Teams[team]; }

private:
    std::map<int, std::vector<AIStateManagerGroup*>> Teams;
};

}  // namespace client
