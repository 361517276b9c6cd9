// What is asked of a creature by its own name, and done by one of its modules. A question makes no module.
#include "client/entity/creature/CreatureModules.h"

#include "client/entity/ai/AIStateManagerGroup.h"
#include "client/entity/ai/PetAIParams.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/creature/CreatureMoments.h"
#include "client/entity/culling/CullModule.h"
#include "client/entity/culling/VisiblityModule.h"
#include "client/entity/followers/ClientFollowerManager.h"
#include "client/entity/world/IEntityWorld.h"

namespace client {

// ---- whether it is seen

bool CreatureModules::isHiddenByLogic() const {
    // FindModule only looks, so asking does not create the module. Without one, no reason to hide
    // was ever recorded, and the answer is false.
    const VisiblityModule* shown = FindModule<VisiblityModule>();
    return shown && shown->isHiddenByLogic();
}
bool CreatureModules::IsModelHiddenBy(int reasons) const {
    const VisiblityModule* shown = FindModule<VisiblityModule>();
    return shown && shown->IsModleHiddenBy(reasons);
}
void CreatureModules::SetModelVisible(bool value, int reasons, bool deselect) {
    visiblityModule()->SetModelVisible(value, reasons, deselect);
}
void CreatureModules::SetVisible(bool value, int reasons, bool deselectWhenHide) {
    // The one value is passed three times, for the model, the shadow and the sign. The last two
    // arguments stand in the opposite order to this method's own parameters.
    EntityDefines::SetCreatureModelVisible(self(), value, value, value, deselectWhenHide, reasons);
}
void CreatureModules::SetRendererLayerVisible(bool value, bool deselectWithDisable) {
    // The reason is fixed to Lua, so callers of this method share it: showing through one call
    // lifts what another hid through it.
    visiblityModule()->SetRendererLayerVisible(value, HideEntityReasonFlag::Lua, deselectWithDisable);
}
bool CreatureModules::IsRendererLayerVisible() const {
    const VisiblityModule* shown = FindModule<VisiblityModule>();
    // A missing module counts as visible, hence the negated test. GetShadowEnable and GetHUDEnable
    // answer in the same way.
    return !shown || shown->IsRendererLayerVisible();
}
void CreatureModules::SetShadowEnable(bool isVisible, int reasons) {
    visiblityModule()->SetShadowEnable(isVisible, reasons);
}
bool CreatureModules::GetShadowEnable() const {
    const VisiblityModule* shown = FindModule<VisiblityModule>();
    return !shown || shown->GetShadowEnable();
}
void CreatureModules::SetHUDEnable(bool value, int reasons) {
    visiblityModule()->SetHUDEnable(value, reasons);
}
bool CreatureModules::GetHUDEnable() const {
    const VisiblityModule* shown = FindModule<VisiblityModule>();
    return !shown || shown->GetHUDEnable();
}
void CreatureModules::UpdateVisibleState() {
    // Only marks the flags; the visible change follows later, in the creature's update.
    visiblityModule()->MarkAllFlagsDirty();
}
void CreatureModules::OnAfterBecomeVisible() {
    // Restarts the animation that suits the creature's condition and wakes its state effects.
    CreatureMoments::OnSeenAgain(self());
}
void CreatureModules::OnBeforeBecomeInvisible(bool deselect) {
    CreatureMoments::OnHidden(self(), deselect);
}

// ---- how far away it is drawn, and how well

void CreatureModules::SetCullGroupState(bool isVisible) {
    cullModule()->SetCullingState(isVisible);
}
void CreatureModules::SetDistanceLOD(EntityLODSettingData* level) {
    cullModule()->SetDistanceLOD(level);
}
void CreatureModules::UpdateCullingState() {
    cullModule()->UpdateCullGroupState();
}
bool CreatureModules::enableDistanceEntityCountCull() const {
    const CullModule* cull = FindModule<CullModule>();
    // With no CullModule the answer is true, so a creature counts towards this culling until a
    // module says otherwise.
    return !cull || cull->enableDistanceEntityCountCull();
}
void CreatureModules::SetDontCullFlag(DontCullFlag reason, bool value) {
    cullModule()->SetDontCullFlag(reason, value);
}
void CreatureModules::SetAlwaysVisible(bool visibleYes, bool groupState, bool hudCull, bool bestLODYes) {
    cullModule()->SetAlwaysVisible(visibleYes, groupState, hudCull, bestLODYes);
}

void CreatureModules::OnFirstTimeBecomeVisible() {
    // Uses FindModule rather than cullModule(), so that the notice does not create a module just
    // to receive it.
    if (CullModule* cull = FindModule<CullModule>()) cull->OnFirstTimeBecomeVisible();
}

// ---- its mind

PetAIParams* CreatureModules::GetAIConfig() const {
    AIModule* own = FindModule<AIModule>();
    // The pointer leads into the module itself, so it must not outlive it. Writing through it
    // changes the creature's own configuration.
    return own ? &own->m_AIConfig : nullptr;
}
void CreatureModules::SetupAIConfig(const petaiconfig* row) {
    // An existing module is overwritten in place, not replaced by a second one, so a pointer from
    // GetAIConfig stays valid and then shows the new row's values.
    if (AIModule* own = FindModule<AIModule>())
        *own = AIModule(row);
    else
        AddEntityModule(std::make_unique<AIModule>(row));
}
void CreatureModules::InitAIState() {
    AIStateManagerGroup::InitAIState(self());
}

int CreatureModules::HasAIModuleRunning() const {
    const AIStateManagerGroup* mind = AIState();
    // Without a mind the result is invalid_index, which is below 0; CurrentAIState relies on that.
    return mind ? mind->runningAIManagerIndex() : AIStateManager::invalid_index;
}
std::string CreatureModules::CurrentAIState() const {
    // An index of 0 or more proves that AIState() is not null, so the manager can be reached
    // without another check.
    return HasAIModuleRunning() >= 0 ? AIState()->currentAIManager()->CurrentStateName() : "";
}

bool CreatureModules::StartAI_WithParam(const std::string& name, int index, const std::vector<Variant>& args) {
    // The mind is made on the first start. It is tested again afterwards because InitAIState is
    // virtual and may leave the creature without one; the result is then false.
    if (!AIState()) InitAIState();
    return AIState() && AIState()->StartAI(name, index, args);
}
bool CreatureModules::StartAIWithTargetEntity(const std::string& name, int index, int64_t hande,
                                              const std::vector<Variant>& args) {
    Creature* target = nullptr;
    // Without a world, or with a handle that finds no creature, this returns before a mind is made
    // or a running state is disturbed.
    if (!self().entityWorld() || !self().entityWorld()->FindEntity(hande, target)) return false;
    // The target goes in front of the caller's arguments: {5, 7} arrives as {target, 5, 7}, so the
    // state must read its target first.
    std::vector<Variant> all{target};
    all.insert(all.end(), args.begin(), args.end());
    return StartAI_WithParam(name, index, all);
}

void CreatureModules::StopAI() {
    // Without a mind there is nothing to stop, and none is made. The calls below down to
    // SetTargetSortOrderFunc follow the same rule.
    if (AIState()) AIState()->StopAI();
}
void CreatureModules::LuaStopAI(int reason, int machineindex) {
    if (AIState()) AIState()->LuaStopAI(reason, machineindex);
}
void CreatureModules::PauseAI() {
    if (AIState()) AIState()->PauseAI();
}
void CreatureModules::ResumeAI() {
    if (AIState()) AIState()->ResumeAI();
}

void CreatureModules::SetAIOption(int index, int key, int value) {
    // An option set before the mind exists is dropped, not kept for later, so call InitAIState or
    // start the AI first.
    if (AIState()) AIState()->SetAIOption(index, key, value);
}
void CreatureModules::SetAIStateEventCallback(int index, const std::string& stateName, std::function<void()> onEnter,
                                              std::function<void()> onLeave, std::function<bool()> onPreUpdate) {
    // The braces fill one callback structure by position: enter, leave, then the check before an
    // update. Keep that order, since the first two have the same type and a swap would still
    // compile.
    if (AIState())
        AIState()->SetAIStateEventCallback(index, stateName,
                                           {std::move(onEnter), std::move(onLeave), std::move(onPreUpdate)});
}
void CreatureModules::SetPreferedTargetID(const std::vector<int64_t>& idIntArray) {
    if (AIState()) AIState()->SetPreferedTargetID(idIntArray);
}
void CreatureModules::SetPreferedTargetType(int value) {
    if (AIState()) AIState()->SetPreferedTargetType(value);
}
void CreatureModules::SetTargetSortOrderFunc(int index, int version, std::function<int(Creature&)> func) {
    if (AIState()) AIState()->SetTargetSortOrderFunc(index, version, std::move(func));
}

// ---- who follows it

void CreatureModules::CreateFollower(int index, int modelID, float speed, float radiu, bool follow) {
    ClientFollowerManager::Instance().CreateFollower(self(), index, modelID, speed, radiu, follow);
}
void CreatureModules::SetFollowerSpeed(int key, float speed) {
    // A follower is found by this creature's handle together with the key, so two creatures can
    // use the same key. An unknown key changes nothing.
    if (ClientCreature* each = ClientFollowerManager::Instance().GetFollower(handle(), key)) each->SetSpeed(speed);
}
void CreatureModules::EnableFollower(int key, bool follow) {
    if (ClientCreature* each = ClientFollowerManager::Instance().GetFollower(handle(), key)) each->EnableFollow(follow);
}
void CreatureModules::DestroyFollower(int key) {
    ClientFollowerManager::Instance().DestroyFollower(handle(), key);
}
void CreatureModules::EnableAllFollower(bool follow) {
    ClientFollowerManager::Instance().EnableAllFollower(handle(), follow);
}
void CreatureModules::FollowerMount(int key, int mountID) {
    // FollowerUnMount comes through here with a mountID of 0, so 0 must be passed on and not
    // filtered out.
    if (ClientCreature* each = ClientFollowerManager::Instance().GetFollower(handle(), key)) each->Mount(mountID);
}

}  // namespace client
