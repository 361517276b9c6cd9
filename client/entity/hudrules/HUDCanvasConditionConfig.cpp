#include "client/entity/hudrules/HUDCanvasConditionConfig.h"

#include "client/entity/world/EntityManager.h"
#include "client/hud/overhead/HUDComponent.h"
#include "engine/core/Attempt.h"
#include "engine/core/Lists.h"

namespace client {

void HUDCanvasConditionConfig::Awake() {
    s_Instance = this;
    HUDComponent::hp_display_delay = HPDisplayTime;
    HUDComponent::name_display_delay = NameDisplayTime;
    HUDComponent::fadout_delay = FadeOutTime;
    if (useHUDConditionGroupConfig_3D) HUDConditionGroupConfig = HUDConditionGroupConfig_3D;
    HUDConditionSwitches::EnableHUDNameCondition = [](int entityType, const auto& switchs) {
        if (s_Instance) s_Instance->EnableHUDNameCondition(entityType, switchs);
    };
    HUDConditionSwitches::EnableHUDHpbarCondition = [](int entityType, const auto& switchs) {
        if (s_Instance) s_Instance->EnableHUDHpbarCondition(entityType, switchs);
    };
    HUDConditionSwitches::ResetHUDCondition = [] {
        if (s_Instance) s_Instance->ResetHUDCondition();
    };
}

// ---- marking entities

void HUDCanvasConditionConfig::RefreshHUDCondition() {
    m_AllEntityDirty = true;
    m_DirtyEntityHandles.clear();
}
void HUDCanvasConditionConfig::RefreshHUDCondition(const Creature& so) {
    if (!m_AllEntityDirty && !Contains(m_DirtyEntityHandles, so.handle())) m_DirtyEntityHandles.push_back(so.handle());
}

// Rules call scripts, which may mark entities again. Those are processed in the next frame.
void HUDCanvasConditionConfig::LateUpdate() {
    const EntityManager* world = EntityManager::Instance();
    if (!world) return;
    if (std::exchange(m_AllEntityDirty, false)) {
        for (auto& [handle, creature] : world->entities())
            if (creature) Apply(*creature);
        return;
    }
    if (m_DirtyEntityHandles.empty()) return;
    for (int64_t handle : std::exchange(m_DirtyEntityHandles, {}))
        if (Creature* creature = world->FindEntity(handle)) Apply(*creature);
}

// ---- rules

HUDConditionAsset* HUDCanvasConditionConfig::Find(int entityType) const {
    for (const Strong<HUDConditionAsset>& each : HUDConditionGroupConfig)
        if (each && int(each->entityType) == entityType) return each.get();
    return nullptr;
}
void HUDCanvasConditionConfig::Apply(Creature& so) {
    HUDConditionAsset* rules = Find(so.entityType());
    if (rules) Attempt("the rules for an overhead display", [&] { rules->Apply(so); });
}

void HUDCanvasConditionConfig::EnableHUDNameCondition(int entityType, const HUDConditionSwitches::Switches& switchs) {
    if (HUDConditionAsset* rules = Find(entityType))
        for (const HUDCondtionSwitch& each : switchs) rules->EnableHUDNameCondition(each);
}
void HUDCanvasConditionConfig::EnableHUDHpbarCondition(int entityType, const HUDConditionSwitches::Switches& switchs) {
    if (HUDConditionAsset* rules = Find(entityType))
        for (const HUDCondtionSwitch& each : switchs) rules->EnableHUDHpbarCondition(each);
}
void HUDCanvasConditionConfig::ResetHUDCondition() {
    for (const Strong<HUDConditionAsset>& each : HUDConditionGroupConfig)
        if (each) each->ResetHUDCondition();
}

}  // namespace client
