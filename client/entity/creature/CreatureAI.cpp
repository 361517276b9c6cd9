/*
 * Steers a creature's behaviour by passing calls on to its state machine group, its server-fed
 * entity record and the shared follower manager. Starting an AI creates the group when there is
 * none. Stopping, pausing, options, callbacks and preferred targets do nothing without one, so
 * values set before the group exists are dropped, not remembered. Server states are kept as bits
 * in the entity record, and a few of them also act at once. Followers are looked up by this
 * creature's handle and a key on each call, so no pointer to them is held here.
 */
#include "client/entity/creature/CreatureAI.h"

#include "client/entity/ai/AIStateManagerGroup.h"
#include "client/entity/ai/PetAIParams.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/followers/ClientFollowerManager.h"
#include "client/entity/world/IEntityWorld.h"

namespace client {

// ---- its mind

PetAIParams* CreatureAI::GetAIConfig() const {
    return m_AIModule ? &m_AIModule->m_AIConfig : nullptr;
}
void CreatureAI::SetupAIConfig(const petaiconfig* row) {
    // Replaces any earlier module. The params from GetAIConfig live inside the module, so fetch
    // them again after this call.
    m_AIModule = std::make_shared<AIModule>(row);
}
void CreatureAI::InitAIState() {
    AIStateManagerGroup::InitAIState(self());
}

// Gives an index, not a yes or no: machine 0 is a valid answer, so compare with 0 as
// CurrentAIState does. A disabled group counts as none.
int CreatureAI::HasAIModuleRunning() const {
    const AIStateManagerGroup* mind = AIState();
    return mind && mind->enabled ? mind->currentAIManagerIndex() : AIStateManager::invalid_index;
}
std::string CreatureAI::CurrentAIState() const {
    return HasAIModuleRunning() >= 0 ? AIState()->currentAIManager()->CurrentStateName() : "";
}

bool CreatureAI::StartAI(const std::string& name, int index) {
    return StartAI_WithParam(name, index, {});
}
bool CreatureAI::StartAI_WithParam(const std::string& name, int index, const std::vector<Variant>& args) {
    // InitAIState is virtual and may leave the creature without a group, hence the second look
    // before use.
    if (!AIState()) InitAIState();
    AIStateManagerGroup* mind = AIState();
    if (!mind) return false;
    // The group's StartAI takes no index, so the switch has to come first. Index 2 changes to
    // machine 2; -1 stays on the current one.
    if (index >= 0) mind->ChangeManager(index, true);
    return mind->StartAI(name.empty() ? AIDefines::state_idle : name, args);
}
bool CreatureAI::StartAIWithTargetEntity(const std::string& name, int index, int64_t hande,
                                         const std::vector<Variant>& args) {
    Creature* target = nullptr;
    // Without a world or the target nothing is started, and whatever ran before is left running.
    if (!entityWorld() || !entityWorld()->FindEntity(hande, target)) return false;
    // The target goes in front of the caller's arguments: {5, 7} arrives as {target, 5, 7}.
    std::vector<Variant> all{target};
    all.insert(all.end(), args.begin(), args.end());
    return StartAI_WithParam(name, index, all);
}

void CreatureAI::StopAI() {
    if (AIState()) AIState()->StopAI();
}
void CreatureAI::LuaStopAI(int reason, int machineindex) {
    // An AI that is already disabled raises no stop event. The machine index is only reported in
    // the event; StopAI isn't given it.
    if (!AIState() || !AIState()->enabled) return;
    AIState()->StopAI();
    OnEntityEvent(eEntityEvent::eAIStopEvent, reason, machineindex);
}
void CreatureAI::PauseAI() {
    if (AIState()) AIState()->PauseAI();
}
void CreatureAI::ResumeAI() {
    if (AIState()) AIState()->ResumeAI();
}

void CreatureAI::SetAIOption(int index, int key, int value) {
    if (AIState()) AIState()->SetAIOption(index, key, value);
}
void CreatureAI::SetAIStateEventCallback(int index, const std::string& stateName, std::function<void()> onEnter,
                                         std::function<void()> onLeave, std::function<bool()> onPreUpdate) {
    if (AIState())
        AIState()->SetAIStateEventCallback(index, stateName,
                                           {std::move(onEnter), std::move(onLeave), std::move(onPreUpdate)});
}
void CreatureAI::SetPreferedTargetID(const std::vector<int64_t>& idIntArray) {
    if (AIState()) AIState()->SetPreferedTargetID(idIntArray);
}
void CreatureAI::SetPreferedTargetType(int value) {
    if (AIState()) AIState()->SetPreferedTargetType(value);
}
void CreatureAI::SetTargetSortOrderFunc(int index, int version, std::function<int(Creature&)> func) {
    if (AIState()) AIState()->SetTargetSortOrderFunc(index, version, std::move(func));
}

// ---- what the server has it do

static void SetServerAIState(entity_attr& record, uint32_t AIType, bool flag) {
    // Each type owns one bit and the others are kept. With states 5, entering type 3 (bit 8) gives
    // 13, and leaving it gives 5 again. The mask keeps the shift within 0 to 31, so type 32 would
    // share bit 0.
    const uint32_t bit = 1u << (AIType & 31), states = uint32_t(record.entity_ai_state());
    record.set_entity_ai_state(int(flag ? states | bit : states & ~bit));
}

void CreatureAI::EnterServerAIState(uint32_t AIType, int64_t target, int extra0) {
    if (EntityAttr()) SetServerAIState(*EntityAttr(), AIType, true);
    // The extra value matters only for turning and the target only for chasing; other types just
    // set their bit.
    if (AIType == eServerAIStateType::asTurnRound) CommandTurn(float(extra0));
    if (AIType == eServerAIStateType::asChase) SetCurrentTarget(target, true);
}
void CreatureAI::LeaveServerAIState(uint32_t AIType) {
    if (EntityAttr()) SetServerAIState(*EntityAttr(), AIType, false);
    // The born command is stopped only while it is still the main one, so a command that has taken
    // its place isn't cut short.
    if (AIType == eServerAIStateType::asSpawn && RunningMainCommandType() == int(eCommandType::eBornCommand))
        StopMainCommand();
}

// ---- its followers

void CreatureAI::CreateFollower(int index, int modelID, float speed, float radiu, bool follow) {
    ClientFollowerManager::Instance().CreateFollower(self(), index, modelID, speed, radiu, follow);
}
void CreatureAI::SetFollowerSpeed(int key, float speed) {
    if (ClientCreature* each = ClientFollowerManager::Instance().GetFollower(handle(), key)) each->SetSpeed(speed);
}
void CreatureAI::EnableFollower(int key, bool follow) {
    if (ClientCreature* each = ClientFollowerManager::Instance().GetFollower(handle(), key)) each->EnableFollow(follow);
}
void CreatureAI::DestroyFollower(int key) {
    ClientFollowerManager::Instance().DestroyFollower(handle(), key);
}
void CreatureAI::EnableAllFollower(bool follow) {
    ClientFollowerManager::Instance().EnableAllFollower(handle(), follow);
}
void CreatureAI::FollowerMount(int key, int mountID) {
    if (ClientCreature* each = ClientFollowerManager::Instance().GetFollower(handle(), key)) each->Mount(mountID);
}
void CreatureAI::FollowerUnMount(int key) {
    // Mount id 0 stands for no mount.
    FollowerMount(key, 0);
}

}  // namespace client
