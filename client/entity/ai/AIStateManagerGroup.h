// The AI of a creature: a list of state machines, of which at most one runs. It is updated together with the creature.
//
//     AIStateManagerGroup::InitAIState(pet);                   // creates the state machines; null if its type has none
//     pet.AIState()->ChangeManager(1, true);
//     pet.AIState()->StartAI(AIDefines::state_idle, {});
//
// The game modes register the state machines for each type of creature (ProvideMachines).
#pragma once

#include "client/entity/ai/AIStateManager.h"
#include "client/entity/modules/IEntityModule.h"
#include "engine/core/Claimed.h"

namespace client {

// Which enemies are preferred as targets.
struct TargetSortFunctionIndex {
    enum Index : int32_t {
        None = -1,
        PreferedTargetOtherPlayerFirst = 0,
        PreferedTargetMonsterFirst = 1,
        PreferedTargetInputID = 2,
        Unknown1 = 3,  // sort functions 3 to 5 are defined by scripts
        Unknown2 = 4,
        Unknown3 = 5
    };
};

class AIStateManagerGroup : public IEntityModule, public EntitySystem::EntityModule::IUpdateEvent {
public:
    // The distance of each target is multiplied by one of these factors, so that preferred targets count as nearer.
    static constexpr int preferedTargetSortOrder = 1, defaultTargetSortOrder = 10;

    // Creates the state machines (`isNew`) or resets them. Called whenever a creature is taken from the pool.
    using Machines = std::function<void(AIStateManagerGroup& group, Creature& creature, bool isNew)>;
    static void ProvideMachines(int entityType, Machines machines);
    static AIStateManagerGroup* InitAIState(Creature& creature);

    explicit AIStateManagerGroup(Creature& owner) : m_Creature(owner) {}
    ~AIStateManagerGroup() override { UnRegister(); }

    Claimed<bool> enabled = false;  // false: the creature's AI is paused

    // ---- state machines
    AIStateManager& AddManager(std::unique_ptr<AIStateManager> manager);
    template <class Manager>
    Manager& AddManager() {
        return static_cast<Manager&>(AddManager(std::make_unique<Manager>()));
    }
    void SetOwner(Creature& creature);  // prepares all state machines for a creature that was taken from the pool
    AIStateManager* GetManager(int index) const;
    AIStateManager* currentAIManager() const { return m_Current; }
    int currentAIManagerIndex() const { return m_CurrentIndex; }
    // Returns the index of the running state machine; -1 while the AI is paused and after it has ended.
    int runningAIManagerIndex() const {
        return enabled && m_Current && m_Current->CurrentState() ? m_CurrentIndex : AIStateManager::invalid_index;
    }
    bool HasAIRunning() const { return m_Current; }
    // Stops the current machine and selects another, which must be started separately. Returns false if it is already
    // current, unless `force` is set.
    bool ChangeManager(int index, bool force);
    // sets the machine's m_ExecutionCount; ignored unless `index` is the current machine
    void SetManagerExecutionCount(int index, int count);

    // ---- starting and stopping. The functions return false if no machine is current, or if its state refuses to be
    // entered.
    bool StartAI(std::string_view name, const AIArgs& args = {});
    // Selects the machine `index`, or keeps the current one if `index` is below 0, and starts it in the state `name`.
    // An empty `name` means "idle".
    bool StartAI(std::string_view name, int index, const AIArgs& args);
    bool ChangeState(std::string_view name, const AIArgs& args = {});
    void StopAI();
    void LuaStopAI(int reason, int machineindex);  // stops the AI and notifies the creature's script
    void PauseAI() { enabled = false; }
    void ResumeAI() { enabled = true; }
    void ForceUpdate();  // updates at once, even if paused
    bool OnRecvAIMessage(const CountedPtr<AIMessage>& message);

    // ---- settings of a single machine
    void SetAIOption(int index, int key, int value);
    void SetAIStateEventCallback(int index, std::string_view stateName, AIStateEvent callbacks);

    // ---- preferred targets
    // returns the factor by which the creature's distance is multiplied
    using TargetSortOrderFunc = std::function<int(Creature&)>;
    void SetPreferedTargetType(int type) { m_PreferedTargetType = m_CurrentPreferedTargetType = type; }
    // prefers these targets to all others; if empty, prefers by type again
    void SetPreferedTargetID(std::vector<int64_t> ids);
    // Sets the sort function with this index, or appends it if `index` is past the end. An existing function is only
    // replaced if `version` is newer.
    void SetTargetSortOrderFunc(int index, int version, TargetSortOrderFunc func);
    // sorts `hits` by distance, with preferred targets counted as nearer
    void GetPreferedTarget(std::vector<CollideInfo>& hits) const;

    EntityModuleType typeID() const override { return EntityModuleType::AIStateManagerGroup; }
    int executionOrder() const override { return UpdateEventExecutionOrder::AIStateManager; }
    void OnUpdate() override;
    void OnRecycle() override;

private:
    friend class AIStateManager;
    int ForgetCurrent();  // clears the current machine and returns its index, or -1
    void Register();
    void UnRegister();
    void Weigh(std::vector<CollideInfo>& hits) const;

    struct SortOrder {
        TargetSortOrderFunc func;
        int version = 0;
    };

    Creature& m_Creature;
    std::vector<std::unique_ptr<AIStateManager>> AIStateManagerList;
    AIStateManager* m_Current = nullptr;
    int m_CurrentIndex = AIStateManager::invalid_index;
    bool m_IsStopping = false;
    // team whose messages this AI receives; the creature's own team may change meanwhile
    std::optional<int> m_RegisteredTeam;
    std::vector<int64_t> m_PreferedTargetID;
    int m_PreferedTargetType = TargetSortFunctionIndex::None, m_CurrentPreferedTargetType = m_PreferedTargetType;
    std::vector<SortOrder> m_GetTargetSortOrderFunc;
};

}  // namespace client
