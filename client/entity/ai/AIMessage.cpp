/*
 * Creates pooled messages and delivers them to the AI groups of a team. A factory function takes a
 * message from the pool, stamps it and fills its arguments; BroadCast then hands that same object
 * to each receiver. When the last reference goes, DeleteSelf empties the message and returns it to
 * the pool.
 */
#include "client/entity/ai/AIMessage.h"

#include "client/entity/ai/AIStateManagerGroup.h"
#include "client/entity/creature/CreaturePtr.h"
#include "engine/core/Lists.h"
#include "engine/core/Time.h"

namespace client {

ObjectPool<AIMessage>& AIMessage::pool() {
    // Never destroyed, so a message released during shutdown still finds its pool.
    static auto& pool = *new ObjectPool<AIMessage>("AIMessage");
    return pool;
}

CountedPtr<AIMessage> AIMessage::Create(eAIMessageType type) {
    CountedPtr<AIMessage> message(pool().Get().release());
    message->type = type;
    message->timeStamp = Time::exactTime();
    return message;
}

void AIMessage::DeleteSelf() {
    // Clearing the arguments drops their references, so a pooled message doesn't hold on to a
    // creature pointer. Type and time stamp can stay, since Create overwrites them.
    args.clear();
    delay = 0;
    pool().Recycle(std::unique_ptr<AIMessage>(this));
}

CountedPtr<AIMessage> AIMessageManager::AwareEnemy(const std::shared_ptr<CreaturePtr>& who) {
    return CallForHelp(eAIMessageType::eAwareEnemy, who);
}
CountedPtr<AIMessage> AIMessageManager::CallForHelp(eAIMessageType type, const std::shared_ptr<CreaturePtr>& who) {
    CountedPtr<AIMessage> message = AIMessage::Create(type);
    message->args = {who};
    return message;
}
CountedPtr<AIMessage> AIMessageManager::AlarmArea(uint32_t id, float delay) {
    CountedPtr<AIMessage> message = AIMessage::Create(eAIMessageType::eAlarmArea);
    // The order is fixed for receivers: id first, then delay. The message's own delay field isn't
    // set here.
    message->args = {id, delay};
    return message;
}

void AIMessageManager::UnRegister(int team, AIStateManagerGroup& group) {
    auto found = Teams.find(team);
    if (found != Teams.end()) RemoveFirst(found->second, &group);
}

// Works on a copy of the teams, because a receiver may start or stop other AIs and despawn creatures.
void AIMessageManager::BroadCast(int team, const CountedPtr<AIMessage>& message, const AIStateManagerGroup* except) {
    // Membership is checked again in the live list before each delivery, so a group that
    // unregistered meanwhile is skipped. One that registered meanwhile isn't in the copy and gets
    // nothing.
    const auto teams = team < 0 ? Teams : decltype(Teams){{team, Team(team)}};
    for (const auto& [number, groups] : teams)
        for (AIStateManagerGroup* group : groups)
            if (group != except && Contains(Teams[number], group)) group->OnRecvAIMessage(message);
}

}  // namespace client
