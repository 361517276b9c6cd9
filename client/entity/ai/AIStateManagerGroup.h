// A creature's mind: machines by number, of which one at most runs, in each update of the creature.
//
//     AIStateManagerGroup::InitAIState(pet);                   // the machines of its kind; none for who needs no mind
//     pet.AIState()->ChangeManager(1, true);
//     pet.AIState()->StartAI(AIDefines::state_idle, {});
//
// The game modes provide the machines of each kind of creature (ProvideMachines).
#pragma once

#include "client/entity/ai/AIStateManager.h"
#include "client/entity/modules/IEntityModule.h"
#include "engine/core/Claimed.h"

namespace client {

// Who is preferred among several enemies.
struct TargetSortFunctionIndex {
    enum Index : int32_t {
        None = -1,
        PreferedTargetOtherPlayerFirst = 0,
        PreferedTargetMonsterFirst = 1,
        PreferedTargetInputID = 2,
        Unknown1 = 3,  // these three are the scripts'
        Unknown2 = 4,
        Unknown3 = 5
    };
};

class AIStateManagerGroup : public IEntityModule, public EntitySystem::EntityModule::IUpdateEvent {
public:
    // Distances count so many times.
    static constexpr int preferedTargetSortOrder = 1, defaultTargetSortOrder = 10;

    // Its machines, and what they are set to, at the beginning of each life.
    using Machines = std::function<void(AIStateManagerGroup& group, Creature& creature, bool isNew)>;
    static void ProvideMachines(int entityType, Machines machines);
    static AIStateManagerGroup* InitAIState(Creature& creature);

    explicit AIStateManagerGroup(Creature& owner) : m_Creature(owner) {}
    ~AIStateManagerGroup() override { UnRegister(); }

    Claimed<bool> enabled = false;  // paused otherwise

    // ---- machines
    AIStateManager& AddManager(std::unique_ptr<AIStateManager> manager);
    template <class Manager>
    Manager& AddManager() {
        return static_cast<Manager&>(AddManager(std::make_unique<Manager>()));
    }
    void SetOwner(Creature& creature);  // all machines begin anew
    AIStateManager* GetManager(int index) const;
    AIStateManager* currentAIManager() const { return m_Current; }
    int currentAIManagerIndex() const { return m_CurrentIndex; }
    // None while it is paused, and when it has come to its end.
    int runningAIManagerIndex() const {
        return enabled && m_Current && m_Current->CurrentState() ? m_CurrentIndex : AIStateManager::invalid_index;
    }
    bool HasAIRunning() const { return m_Current; }
    // Stops the current one; the new one waits for its start. False when it is current already, unless forced.
    bool ChangeManager(int index, bool force);
    void SetManagerExecutionCount(int index, int count);  // of the current one only

    // ---- running. False without a current machine, or when its state refuses.
    bool StartAI(std::string_view name, const AIArgs& args = {});
    // An empty name is "idle"; a machine below 0 the current one.
    bool StartAI(std::string_view name, int index, const AIArgs& args);
    bool ChangeState(std::string_view name, const AIArgs& args = {});
    void StopAI();
    void LuaStopAI(int reason, int machineindex);  // the creature's scripts hear of it
    void PauseAI() { enabled = false; }
    void ResumeAI() { enabled = true; }
    void ForceUpdate();  // now, paused or not
    bool OnRecvAIMessage(const CountedPtr<AIMessage>& message);

    // ---- settings of one machine
    void SetAIOption(int index, int key, int value);
    void SetAIStateEventCallback(int index, std::string_view stateName, AIStateEvent callbacks);

    // ---- whom it fights first
    using TargetSortOrderFunc = std::function<int(Creature&)>;  // what its distance counts
    void SetPreferedTargetType(int type) { m_PreferedTargetType = m_CurrentPreferedTargetType = type; }
    void SetPreferedTargetID(std::vector<int64_t> ids);  // before all; none: by type again
    // An old one is only replaced by a newer version. Past the end it becomes the last.
    void SetTargetSortOrderFunc(int index, int version, TargetSortOrderFunc func);
    void GetPreferedTarget(std::vector<CollideInfo>& hits) const;  // puts them in order

    EntityModuleType typeID() const override { return EntityModuleType::AIStateManagerGroup; }
    int executionOrder() const override { return UpdateEventExecutionOrder::AIStateManager; }
    void OnUpdate() override;
    void OnRecycle() override;

private:
    friend class AIStateManager;
    int ForgetCurrent();  // answers its number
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
    std::optional<int> m_RegisteredTeam;  // the creature's may change meanwhile
    std::vector<int64_t> m_PreferedTargetID;
    int m_PreferedTargetType = TargetSortFunctionIndex::None, m_CurrentPreferedTargetType = m_PreferedTargetType;
    std::vector<SortOrder> m_GetTargetSortOrderFunc;
};

}  // namespace client
