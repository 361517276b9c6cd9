// One of the machines of a creature's mind: named states of which one at most is current. It stands still while none
// is.
//
//     class Guarding : public AIStateManager {
//         void InitStates() override {
//             AddState<AIStateGuard>(AIDefines::state_idle, 0.2f);
//             AddState<AIStateChase>(AIDefines::state_chase, 0);
//         }
//     };
//
// Hooks and answers to messages may change its state or stop it from inside its own work. A change asked for while
// another is under way waits for that one's end.
#pragma once

#include "client/entity/ai/AIState.h"

namespace client {

class AIStateManagerGroup;

class AIStateManager {
public:
    static constexpr int invalid_index = -1;
    static constexpr float MESSAGE_TICK = 0.1f, MESSAGE_TIMELIFE = 5;  // seconds

    int m_ExecutionCount = std::numeric_limits<int>::max();  // how many more runs it may make
    eAIMode AIMode = eAIMode::eIdle;
    float AverageAwareRange = 0;  // metres in which its states look for enemies
    bool Breakable = false;

    virtual ~AIStateManager() = default;
    bool NeedBreak() const { return Breakable && m_ExecutionCount < 1; }

    void SetOwner(AIStateManagerGroup& group) { m_Owner = &group; }
    // Begins a life of the creature.
    virtual void InitAI(Creature& creature);
    // Ends it without a word to anybody.
    void FiniAI();
    // `external`: others stopped it. Else the creature's scripts hear of it.
    virtual void StopAI(bool external);
    void Update();

    template <class State>
    State& AddState(const std::string& name, float tickInterval) {
        return static_cast<State&>(AddState(name, std::make_unique<State>(tickInterval)));
    }
    AIState& AddState(const std::string& name, std::unique_ptr<AIState> state);  // throws when the name is taken
    AIState* FindState(std::string_view name) const;
    AIState* CurrentState() const { return m_CurrentState; }
    std::string CurrentStateName() const { return m_CurrentState ? m_CurrentState->GetName() : ""; }

    // False when it is in that state already, doesn't know it, or the state refuses.
    bool ChangeState(std::string_view name, const AIArgs& args = {});
    bool DoChangeState(AIState* newstate, const AIArgs& args);  // none: it stands still
    void ErrorLeaveState();

    virtual bool OnRecvAIMessage(const CountedPtr<AIMessage>& message) { return true; }
    size_t waitingMessages() const { return m_AIMessages.size(); }

    void GetPreferedTarget(std::vector<CollideInfo>& hits);
    void ChangeAverageAwareRange(std::string_view stateName, float range);
    void SetAIOption(int key, int value) { m_AIOption[key] = value; }
    int GetAIOption(int key) const;
    // All three are replaced, also by none.
    void SetAIStateEventCallback(std::string_view stateName, AIStateEvent callbacks);

    Creature* creature() const { return m_Creature; }
    AIStateManagerGroup* group() const { return m_Owner; }

protected:
    virtual void InitStates() {}  // once
    virtual void OnStart() {}
    virtual void OnStop() {}
    // Before the state acts; false: it doesn't, this time.
    virtual bool Think();
    void ProcessAIMessage();

    Creature* m_Creature = nullptr;
    AIStateManagerGroup* m_Owner = nullptr;
    std::vector<CountedPtr<AIMessage>> m_AIMessages;  // the oldest first
    bool m_bPreConditionError = false;                // the state asked for last refused
    std::string m_ErrorLeaveStateName;                // empty: it stops

private:
    bool Enter(AIState& newstate, const AIArgs& args);
    void Leave(AIState& oldstate, AIState* newstate);
    void Halt();
    void RunWaitingChanges();

    std::vector<std::unique_ptr<AIState>> m_States;
    AIState *m_CurrentState = nullptr, *m_Leaving = nullptr;
    bool m_IsEntering = false;
    int m_Run = 0;  // counts the stops
    struct {
        AIState* state = nullptr;
        AIArgs args;
    } m_Waiting;
    float m_NextMessageTick = 0;
    std::map<int, int> m_AIOption;
};

}  // namespace client
