// Operations of a creature that forward to its modules. Queries create no module.
#include "client/entity/creature/CreatureCore.h"

#include "client/entity/ai/AIStateManagerGroup.h"
#include "client/entity/ai/PetAIParams.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/creature/CreatureMoments.h"
#include "client/entity/culling/CullModule.h"
#include "client/entity/culling/VisiblityModule.h"
#include "client/entity/followers/ClientFollowerManager.h"
#include "client/entity/world/IEntityWorld.h"

namespace client {

// ---- visibility

bool CreatureCore::isHiddenByLogic() const {
    const VisiblityModule* shown = FindModule<VisiblityModule>();
    // No module means that nothing has hidden the creature, so the answer is false. The queries
    // for the renderer layer, the shadow and the overhead display return true in that case, for
    // the same reason.
    return shown && shown->isHiddenByLogic();
}
bool CreatureCore::IsModelHiddenBy(int reasons) const {
    const VisiblityModule* shown = FindModule<VisiblityModule>();
    return shown && shown->IsModleHiddenBy(reasons);
}
void CreatureCore::SetModelVisible(bool value, int reasons, bool deselect) {
    visiblityModule()->SetModelVisible(value, reasons, deselect);
}
void CreatureCore::SetVisible(bool value, int reasons, bool deselectWhenHide) {
    // One value fills all three switches, so they go on and off together. Here the deselect flag
    // comes before the reasons, the reverse of SetModelVisible; since bool and int convert into
    // each other, the compiler wouldn't notice a swap.
    EntityDefines::SetCreatureModelVisible(self(), value, value, value, deselectWhenHide, reasons);
}
void CreatureCore::SetRendererLayerVisible(bool value, bool deselectWithDisable) {
    // The reason is fixed, so callers of this method share one and can't tell their own hiding
    // from another caller's.
    visiblityModule()->SetRendererLayerVisible(value, HideEntityReasonFlag::Lua, deselectWithDisable);
}
bool CreatureCore::IsRendererLayerVisible() const {
    const VisiblityModule* shown = FindModule<VisiblityModule>();
    return !shown || shown->IsRendererLayerVisible();
}
void CreatureCore::SetShadowEnable(bool isVisible, int reasons) {
    visiblityModule()->SetShadowEnable(isVisible, reasons);
}
bool CreatureCore::GetShadowEnable() const {
    const VisiblityModule* shown = FindModule<VisiblityModule>();
    return !shown || shown->GetShadowEnable();
}
void CreatureCore::SetHUDEnable(bool value, int reasons) {
    visiblityModule()->SetHUDEnable(value, reasons);
}
bool CreatureCore::GetHUDEnable() const {
    const VisiblityModule* shown = FindModule<VisiblityModule>();
    return !shown || shown->GetHUDEnable();
}
void CreatureCore::UpdateVisibleState() {
    visiblityModule()->MarkAllFlagsDirty();
}
void CreatureCore::OnAfterBecomeVisible() {
    CreatureMoments::OnSeenAgain(self());
}
void CreatureCore::OnBeforeBecomeInvisible(bool deselect) {
    CreatureMoments::OnHidden(self(), deselect);
}

// ---- culling and level of detail

void CreatureCore::SetCullGroupState(bool isVisible) {
    cullModule()->SetCullingState(isVisible);
}
void CreatureCore::SetDistanceLOD(EntityLODSettingData* level) {
    cullModule()->SetDistanceLOD(level);
}
void CreatureCore::UpdateCullingState() {
    cullModule()->UpdateCullGroupState();
}
bool CreatureCore::enableDistanceEntityCountCull() const {
    const CullModule* cull = FindModule<CullModule>();
    // A creature without a CullModule counts as open to culling by number; only an existing module
    // can say no.
    return !cull || cull->enableDistanceEntityCountCull();
}
void CreatureCore::SetDontCullFlag(DontCullFlag reason, bool value) {
    cullModule()->SetDontCullFlag(reason, value);
}
void CreatureCore::SetAlwaysVisible(bool visibleYes, bool groupState, bool hudCull, bool bestLODYes) {
    cullModule()->SetAlwaysVisible(visibleYes, groupState, hudCull, bestLODYes);
}

void CreatureCore::OnFirstTimeBecomeVisible() {
    // The module is told only if it exists. Coming into view is no reason to create one.
    if (CullModule* cull = FindModule<CullModule>()) cull->OnFirstTimeBecomeVisible();
}

// ---- AI

PetAIParams* CreatureCore::GetAIConfig() const {
    // The result points into the module and isn't a copy. It is null until a module has been
    // added, for example by SetupAIConfig.
    AIModule* own = FindModule<AIModule>();
    return own ? &own->m_AIConfig : nullptr;
}
void CreatureCore::SetupAIConfig(const petaiconfig* row) {
    // An existing module is overwritten in place instead of being joined by a second one. Pointers
    // handed out by GetAIConfig therefore stay valid, and show the values of the new row from then
    // on.
    if (AIModule* own = FindModule<AIModule>())
        *own = AIModule(row);
    else
        AddEntityModule(std::make_unique<AIModule>(row));
}
void CreatureCore::InitAIState() {
    AIStateManagerGroup::InitAIState(self());
}

// Despite its name this returns an index, not a yes or no: 0 is a running manager, and a creature
// without AI gives invalid_index. Compare the result with 0 instead of using it as a truth value.
int CreatureCore::HasAIModuleRunning() const {
    const AIStateManagerGroup* mind = AIState();
    return mind ? mind->runningAIManagerIndex() : AIStateManager::invalid_index;
}
std::string CreatureCore::CurrentAIState() const {
    // An index of at least 0 also proves that AIState() isn't null, which is why it can be
    // followed here unchecked. This relies on invalid_index being negative.
    return HasAIModuleRunning() >= 0 ? AIState()->currentAIManager()->CurrentStateName() : "";
}

bool CreatureCore::StartAI_WithParam(const std::string& name, int index, const std::vector<Variant>& args) {
    // The AI is created at its first start. AIState() is asked again afterwards, because
    // InitAIState returns nothing that would tell whether it succeeded; if there is still no AI,
    // the result is false.
    if (!AIState()) InitAIState();
    return AIState() && AIState()->StartAI(name, index, args);
}
bool CreatureCore::StartAIWithTargetEntity(const std::string& name, int index, int64_t hande,
                                           const std::vector<Variant>& args) {
    Creature* target = nullptr;
    // The target is looked up before anything is started, so an unknown handle or a creature
    // without a world returns false and creates no AI.
    if (!self().entityWorld() || !self().entityWorld()->FindEntity(hande, target)) return false;
    // The target is put in front of the caller's arguments: {5, 7} reaches the AI as {target, 5,
    // 7}. An AI started this way must read its own arguments from position 1 on.
    std::vector<Variant> all{target};
    all.insert(all.end(), args.begin(), args.end());
    return StartAI_WithParam(name, index, all);
}

void CreatureCore::StopAI() {
    // Stopping, pausing and resuming do nothing without an AI, and don't create one.
    if (AIState()) AIState()->StopAI();
}
void CreatureCore::LuaStopAI(int reason, int machineindex) {
    if (AIState()) AIState()->LuaStopAI(reason, machineindex);
}
void CreatureCore::PauseAI() {
    if (AIState()) AIState()->PauseAI();
}
void CreatureCore::ResumeAI() {
    if (AIState()) AIState()->ResumeAI();
}

// Without an AI the option is dropped, not kept for later. The AI must exist first, through
// InitAIState or an earlier start; the same goes for the callbacks, preferred targets and sort
// order below.
void CreatureCore::SetAIOption(int index, int key, int value) {
    if (AIState()) AIState()->SetAIOption(index, key, value);
}
void CreatureCore::SetAIStateEventCallback(int index, const std::string& stateName, std::function<void()> onEnter,
                                           std::function<void()> onLeave, std::function<bool()> onPreUpdate) {
    if (AIState())
        AIState()->SetAIStateEventCallback(index, stateName,
                                           {std::move(onEnter), std::move(onLeave), std::move(onPreUpdate)});
}
void CreatureCore::SetPreferedTargetID(const std::vector<int64_t>& idIntArray) {
    if (AIState()) AIState()->SetPreferedTargetID(idIntArray);
}
void CreatureCore::SetPreferedTargetType(int value) {
    if (AIState()) AIState()->SetPreferedTargetType(value);
}
void CreatureCore::SetTargetSortOrderFunc(int index, int version, std::function<int(Creature&)> func) {
    if (AIState()) AIState()->SetTargetSortOrderFunc(index, version, std::move(func));
}

// ---- followers

void CreatureCore::CreateFollower(int index, int modelID, float speed, float radiu, bool follow) {
    // The manager owns the bookkeeping of followers. Creation hands over the creature itself,
    // while the later calls find a follower by the creature's handle and a key.
    ClientFollowerManager::Instance().CreateFollower(self(), index, modelID, speed, radiu, follow);
}
void CreatureCore::SetFollowerSpeed(int key, float speed) {
    // A key for which the manager has no follower is ignored. EnableFollower and FollowerMount do
    // the same.
    if (ClientCreature* each = ClientFollowerManager::Instance().GetFollower(handle(), key)) each->SetSpeed(speed);
}
void CreatureCore::EnableFollower(int key, bool follow) {
    if (ClientCreature* each = ClientFollowerManager::Instance().GetFollower(handle(), key)) each->EnableFollow(follow);
}
void CreatureCore::DestroyFollower(int key) {
    ClientFollowerManager::Instance().DestroyFollower(handle(), key);
}
void CreatureCore::EnableAllFollower(bool follow) {
    ClientFollowerManager::Instance().EnableAllFollower(handle(), follow);
}
void CreatureCore::FollowerMount(int key, int mountID) {
    if (ClientCreature* each = ClientFollowerManager::Instance().GetFollower(handle(), key)) each->Mount(mountID);
}

}  // namespace client
