#include "client/entity/ai/AIStateManagerGroup.h"

#include "client/entity/creature/Creature.h"
#include "client/net/eEntityType.h"
#include "engine/core/Lists.h"

namespace client {

static std::map<int, AIStateManagerGroup::Machines>& ProvidedMachines() {
    static auto& provided = *new std::map<int, AIStateManagerGroup::Machines>;
    return provided;
}

void AIStateManagerGroup::ProvideMachines(int entityType, Machines machines) {
    ProvidedMachines()[entityType] = std::move(machines);
}

AIStateManagerGroup* AIStateManagerGroup::InitAIState(Creature& creature) {
    auto found = ProvidedMachines().find(creature.entityType());
    if (found == ProvidedMachines().end()) return nullptr;
    AIStateManagerGroup* group = creature.Module<AIStateManagerGroup>();
    if (group) found->second(*group, creature, group->AIStateManagerList.empty());
    return group;
}

// ---- state machines

AIStateManager& AIStateManagerGroup::AddManager(std::unique_ptr<AIStateManager> manager) {
    manager->SetOwner(*this);
    return *AIStateManagerList.emplace_back(std::move(manager));
}

void AIStateManagerGroup::SetOwner(Creature& creature) {
    enabled = false;
    for (const auto& manager : AIStateManagerList) manager->InitAI(creature);
    auto prefer = [](auto isPreferred) {
        return SortOrder{
            [=](Creature& hit) { return isPreferred(hit) ? preferedTargetSortOrder : defaultTargetSortOrder; }};
    };
    m_GetTargetSortOrderFunc = {
        prefer([](const Creature& hit) { return hit.IsEntityOf(TYPE_OTHER_PLAYER); }),
        prefer([](const Creature& hit) { return hit.IsEntityOf(TYPE_MONSTER); }),
        prefer([this](const Creature& hit) { return Contains(m_PreferedTargetID, hit.entityID()); })};
}

AIStateManager* AIStateManagerGroup::GetManager(int index) const {
    return index >= 0 && size_t(index) < AIStateManagerList.size() ? AIStateManagerList[size_t(index)].get() : nullptr;
}

int AIStateManagerGroup::ForgetCurrent() {
    m_Current = nullptr;
    return std::exchange(m_CurrentIndex, AIStateManager::invalid_index);
}

// While a machine is being stopped, its hooks can't change to another one.
bool AIStateManagerGroup::ChangeManager(int index, bool force) {
    AIStateManager* next = GetManager(index);
    if (m_IsStopping || (!force && next == m_Current)) return false;
    if (m_Current) {
        m_IsStopping = true;
        m_Current->StopAI(true);
        m_IsStopping = false;
    }
    m_Current = next;
    m_CurrentIndex = next ? index : AIStateManager::invalid_index;
    return true;
}

void AIStateManagerGroup::SetManagerExecutionCount(int index, int count) {
    if (m_Current && index == m_CurrentIndex) m_Current->m_ExecutionCount = count;
}

// ---- starting and stopping

bool AIStateManagerGroup::StartAI(std::string_view name, const AIArgs& args) {
    if (!m_Current) return false;
    const bool isStarted = m_Current->ChangeState(name, args);
    if (!m_Current) return false;  // the state stopped the machine at once
    Register();
    return isStarted;
}
bool AIStateManagerGroup::StartAI(std::string_view name, int index, const AIArgs& args) {
    if (index >= 0) ChangeManager(index, true);
    return StartAI(name.empty() ? AIDefines::state_idle : name, args);
}
bool AIStateManagerGroup::ChangeState(std::string_view name, const AIArgs& args) {
    return m_Current && m_Current->ChangeState(name, args);
}

void AIStateManagerGroup::StopAI() {
    UnRegister();
    ChangeManager(AIStateManager::invalid_index, true);
    enabled = false;
}

void AIStateManagerGroup::LuaStopAI(int reason, int machineindex) {
    if (!enabled) return;
    StopAI();
    m_Creature.OnEntityEvent(eEntityEvent::eAIStopEvent, reason, machineindex);
}

void AIStateManagerGroup::OnUpdate() {
    if (enabled) ForceUpdate();
}
void AIStateManagerGroup::ForceUpdate() {
    if (m_Current) m_Current->Update();
}
bool AIStateManagerGroup::OnRecvAIMessage(const CountedPtr<AIMessage>& message) {
    return m_Current && m_Current->OnRecvAIMessage(message);
}

void AIStateManagerGroup::OnRecycle() {
    ForgetCurrent();
    enabled = false;
    for (const auto& manager : AIStateManagerList) manager->FiniAI();
    UnRegister();
    SetPreferedTargetType(TargetSortFunctionIndex::None);
    m_PreferedTargetID.clear();
}

void AIStateManagerGroup::Register() {
    if (m_RegisteredTeam == m_Creature.m_AIGroupID) return;
    UnRegister();
    m_RegisteredTeam = m_Creature.m_AIGroupID;
    AIMessageManager::Instance().Register(*m_RegisteredTeam, *this);
}
void AIStateManagerGroup::UnRegister() {
    if (m_RegisteredTeam) AIMessageManager::Instance().UnRegister(*m_RegisteredTeam, *this);
    m_RegisteredTeam.reset();
}

// ---- settings

void AIStateManagerGroup::SetAIOption(int index, int key, int value) {
    if (AIStateManager* manager = GetManager(index)) manager->SetAIOption(key, value);
}
void AIStateManagerGroup::SetAIStateEventCallback(int index, std::string_view stateName, AIStateEvent callbacks) {
    if (AIStateManager* manager = GetManager(index)) manager->SetAIStateEventCallback(stateName, std::move(callbacks));
}

}  // namespace client
