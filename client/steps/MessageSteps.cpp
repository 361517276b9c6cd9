// Steps that notify others: listeners of client events, the server, the scripts, the running command.

#include "client/action/ActionKind.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/player/PlayerInput.h"
#include "client/entity/world/EntityManager.h"
#include "client/net/NetworkManager.h"
#include "client/steps/MessageAction.h"
#include "client/steps/Steps.h"
#include "engine/core/Leads.h"

namespace client {
namespace {

class SendGameMessageAction : public MessageAction {
public:
    int Message = 0, nParam = 0;
    bool OnCompleteOnly = false, MustSend = false;
    BOOST_DESCRIBE_CLASS(SendGameMessageAction, (MessageAction), (Message, nParam, OnCompleteOnly, MustSend), (), ())

private:
    bool onlyAtTheEnd() const override { return OnCompleteOnly; }
    bool mustBeSent() const override { return MustSend; }
    bool Send() override {
        MsgDispatcher::SendMessage(Message, {nParam});
        return true;
    }
};

class SendEntityEventAction : public MessageAction {
public:
    int eventType = 0, behaviorData = 0;
    bool checkResult = false, onCompleteOnly = false, mustSend = false;
    BOOST_DESCRIBE_CLASS(SendEntityEventAction, (MessageAction),
                         (eventType, behaviorData, checkResult, onCompleteOnly, mustSend), (), ())

private:
    bool onlyAtTheEnd() const override { return onCompleteOnly; }
    bool mustBeSent() const override { return mustSend; }
    bool mayFail() const override { return checkResult; }
    bool Send() override {
        if (!ActionCallbacks::entityBehaviorEvent) throw MissingObject("no script listens to the behaviour's events");
        return ActionCallbacks::entityBehaviorEvent(eventType, behaviorData, m_Creature->objectLookupID,
                                                    m_Creature->handle());
    }
};

// Sends a message without content.
class SendServerMessageAction : public Action {
public:
    int Pid = 0, Sid = 0;
    bool LogSend = false;  // not used
    BOOST_DESCRIBE_CLASS(SendServerMessageAction, (Action), (Pid, Sid, LogSend), (), ())

private:
    void OnStart() override {
        NetworkManager& network = NetworkManager::Instance();
        network.SendPacket(network.CreatePacket(uint8_t(Pid), uint8_t(Sid)));
    }
    ActionStatus OnUpdate() override { return ActionStatus::Success; }
};

class InvokeLuaMethodAction : public Action {
public:
    ActionVariable<std::string> tableName, functionName, param1, param2, param3;
    bool isMustExecute = false;  // also calls the function at the end of the run if the step wasn't reached
    bool isSendSelf = false;     // also passes the script table `tableName` itself to the function
    BOOST_DESCRIBE_CLASS(InvokeLuaMethodAction, (Action),
                         (tableName, functionName, param1, param2, param3, isMustExecute, isSendSelf), (), ())

private:
    void Invoke() {
        if (!ActionCallbacks::invokeLuaMethod) return;
        std::vector<std::string> arguments{tableName, functionName};
        for (const auto* parameter : {&param1, &param2, &param3})
            if (std::string text = *parameter; !text.empty()) arguments.push_back(std::move(text));
        ActionCallbacks::invokeLuaMethod(isSendSelf, arguments);
    }
    void OnStart() override { Invoke(); }
    ActionStatus OnUpdate() override { return ActionStatus::Success; }
    void OnActionRunnerComplete() override {
        if (isMustExecute && !m_HasActionStarted) Invoke();
    }
};

class OnCommandHitAction : public Action {
public:
    bool HitEvent = true, KickEvent = false;
    BOOST_DESCRIBE_CLASS(OnCommandHitAction, (Action), (HitEvent, KickEvent), (), ())

private:
    ActionStatus OnUpdate() override {
        if (HitEvent) m_Creature->OnCommandEvent(eCommandEvent::eHitEvent, 0);
        if (KickEvent) m_Creature->OnCommandEvent(eCommandEvent::eKickEvent, 0);
        return ActionStatus::Success;
    }
};

class OnAIManagerEventAction : public Action {
public:
    bool flag = true;
    BOOST_DESCRIBE_CLASS(OnAIManagerEventAction, (Action), (flag), (), ())

private:
    void OnStart() override {
        if (Creature* player = EntityManager::MainPlayer()) player->OnAIManagerEvent(flag);
    }
    ActionStatus OnUpdate() override { return ActionStatus::Success; }
};

// Enables or disables the player's input. Also executed at the end of the run if the step wasn't reached, so that the
// input is never left disabled.
class EnablePlayerInputAction : public Action {
public:
    bool enableInput = true;
    BOOST_DESCRIBE_CLASS(EnablePlayerInputAction, (Action), (enableInput), (), ())

private:
    void Enable() { enableInput ? PlayerInput::Subscribe() : PlayerInput::UnSubcribe(); }
    void OnStart() override { Enable(); }
    ActionStatus OnUpdate() override { return ActionStatus::Success; }
    void OnActionRunnerComplete() override {
        if (!m_HasActionStarted) Enable();
    }
};

// ---- markers for the authors of graphs, without any effect

class StoryStartAction : public Action {
public:
    float duration = 0;
    bool isJump = false, isShowBlack = false;
    BOOST_DESCRIBE_CLASS(StoryStartAction, (Action), (duration, isJump, isShowBlack), (), ())

private:
    ActionStatus OnUpdate() override { return ActionStatus::Success; }
};

class StoryEndAction : public Action {
public:
    float duration = 0;
    bool isShowNormalGUI = false;
    BOOST_DESCRIBE_CLASS(StoryEndAction, (Action), (duration, isShowNormalGUI), (), ())

private:
    ActionStatus OnUpdate() override { return ActionStatus::Success; }
};

}  // namespace

void RegisterMessageSteps() {
    RegisterAction<SendGameMessageAction>(ActionType::SendGameMessage);
    RegisterAction<SendEntityEventAction>(ActionType::SendEntityEvent);
    RegisterAction<SendServerMessageAction>(ActionType::SendServerMessage);
    RegisterAction<InvokeLuaMethodAction>(ActionType::InvokeLuaMethod);
    Leads<InvokeLuaMethodAction>("name in the scripts", {"tableName", "functionName"});
    RegisterAction<OnCommandHitAction>(ActionType::OnCommandHit);
    RegisterAction<OnAIManagerEventAction>(ActionType::OnAIManagerEvent);
    RegisterAction<EnablePlayerInputAction>(ActionType::EnablePlayerInput);
    RegisterAction<StoryStartAction>(ActionType::StoryStart);
    RegisterAction<StoryEndAction>(ActionType::StoryEnd);
}

}  // namespace client
