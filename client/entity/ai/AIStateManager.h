// A state machine of a creature's AI. It has named states, of which at most one is current; without a current state it
// is stopped.
//
//     class Guarding : public AIStateManager {
//         void InitStates() override {
//             AddState<AIStateGuard>(AIDefines::state_idle, 0.2f);
//             AddState<AIStateChase>(AIDefines::state_chase, 0);
//         }
//     };
//
// Hooks and message handlers may change the state or stop the machine while it is working. A change requested during
// another one is carried out afterwards.
#pragma once

#include "client/entity/ai/AIState.h"

namespace client {

class AIStateManagerGroup;

class AIStateManager {
public:
    static constexpr int invalid_index = -1;
    static constexpr float MESSAGE_TICK = 0.1f, MESSAGE_TIMELIFE = 5;  // seconds

    // used by the normal attack only: while it is above 0, each attack is followed by another one
    int m_ExecutionCount = std::numeric_limits<int>::max();
    eAIMode AIMode = eAIMode::eIdle;
    float AverageAwareRange = 0;  // metres within which its states look for enemies
    bool Breakable = false;

    virtual ~AIStateManager() = default;
    bool NeedBreak() const { return Breakable && m_ExecutionCount < 1; }

    void SetOwner(AIStateManagerGroup& group) { m_Owner = &group; }
    // Prepares the machine for a creature that was taken from the pool.
    virtual void InitAI(Creature& creature);
    // Resets the machine without calling hooks or scripts.
    void FiniAI();
    // Stops the machine. Also notifies the creature's script, unless `external` says that the stop was requested from
    // outside the machine.
    virtual void StopAI(bool external);
    void Update();

    template <class State>
    State& AddState(const std::string& name, float tickInterval) {
        return static_cast<State&>(AddState(name, std::make_unique<State>(tickInterval)));
    }
    AIState& AddState(const std::string& name, std::unique_ptr<AIState> state);  // throws if the name is taken
    AIState* FindState(std::string_view name) const;
    AIState* CurrentState() const { return m_CurrentState; }
    std::string CurrentStateName() const { return m_CurrentState ? m_CurrentState->GetName() : ""; }

    // Replaces the current state. Returns false if the new state is already current, doesn't exist or refuses to be
    // entered.
    bool ChangeState(std::string_view name, const AIArgs& args = {});
    // makes `newstate` the current state; null stops the machine
    bool DoChangeState(AIState* newstate, const AIArgs& args);
    void ErrorLeaveState();

    virtual bool OnRecvAIMessage(const CountedPtr<AIMessage>& message) { return true; }
    size_t waitingMessages() const { return m_AIMessages.size(); }

    void GetPreferedTarget(std::vector<CollideInfo>& hits);
    void ChangeAverageAwareRange(std::string_view stateName, float range);
    void SetAIOption(int key, int value) { m_AIOption[key] = value; }
    int GetAIOption(int key) const;
    // Replaces all three hooks of the state. An empty member of `callbacks` removes the hook.
    void SetAIStateEventCallback(std::string_view stateName, AIStateEvent callbacks);

    Creature* creature() const { return m_Creature; }
    AIStateManagerGroup* group() const { return m_Owner; }

protected:
    virtual void InitStates() {}  // adds the machine's states; called once
    virtual void OnStart() {}
    virtual void OnStop() {}
    // Called before the state's update; returning false skips that update.
    virtual bool Think();
    void ProcessAIMessage();

    Creature* m_Creature = nullptr;
    AIStateManagerGroup* m_Owner = nullptr;
    std::vector<CountedPtr<AIMessage>> m_AIMessages;  // oldest first
    bool m_bPreConditionError = false;                // whether the last requested state refused to be entered
    // the state to which ErrorLeaveState changes; if empty, it stops the machine
    std::string m_ErrorLeaveStateName;

private:
    bool Enter(AIState& newstate, const AIArgs& args);
    void Leave(AIState& oldstate, AIState* newstate);
    void Halt();
    void RunWaitingChanges();

    std::vector<std::unique_ptr<AIState>> m_States;
    AIState *m_CurrentState = nullptr, *m_Leaving = nullptr;
    bool m_IsEntering = false;
    // number of stops so far; a changed number tells an interrupted function that the machine was stopped
    int m_Run = 0;
    struct {
        AIState* state = nullptr;
        AIArgs args;
    } m_Waiting;
    float m_NextMessageTick = 0;
    std::map<int, int> m_AIOption;
};

}  // namespace client
