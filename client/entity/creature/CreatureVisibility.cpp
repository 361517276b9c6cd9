#include "client/entity/creature/CreatureVisibility.h"

#include "client/actor/model/Actor.h"
#include "client/actor/model/ActorModelBuilder.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/creature/CreatureMoments.h"
#include "client/entity/culling/CullModule.h"
#include "client/entity/culling/VisiblityModule.h"
#include "client/entity/kinds/PlayerAvatar.h"
#include "client/entity/player/PlayerAvatarControl.h"

namespace client {

bool CreatureVisibility::IsVisible() const {
    const CullModule* cull = FindModule<CullModule>();
    const VisiblityModule* shown = FindModule<VisiblityModule>();
    return m_LifeCycleState == LifeCycleState::Active && cull && !cull->isCulled() &&
           (!shown || shown->IsModelVisible());
}

// ---- reasons

bool CreatureVisibility::isHiddenByLogic() const {
    const VisiblityModule* shown = FindModule<VisiblityModule>();
    return shown && shown->isHiddenByLogic();
}
bool CreatureVisibility::IsModelHiddenBy(int reasons) const {
    const VisiblityModule* shown = FindModule<VisiblityModule>();
    return shown && shown->IsModleHiddenBy(reasons);
}
void CreatureVisibility::SetModelVisible(bool value, int reasons, bool deselect) {
    visiblityModule()->SetModelVisible(value, reasons, deselect);
}
void CreatureVisibility::SetVisible(bool value, int reasons, bool deselectWhenHide) {
    EntityDefines::SetCreatureModelVisible(self(), value, value, value, deselectWhenHide, reasons);
}
void CreatureVisibility::SetRendererLayerVisible(bool value, bool deselectWithDisable) {
    visiblityModule()->SetRendererLayerVisible(value, HideEntityReasonFlag::Lua, deselectWithDisable);
}
bool CreatureVisibility::IsRendererLayerVisible() const {
    const VisiblityModule* shown = FindModule<VisiblityModule>();
    return !shown || shown->IsRendererLayerVisible();
}
void CreatureVisibility::SetShadowEnable(bool isVisible, int reasons) {
    visiblityModule()->SetShadowEnable(isVisible, reasons);
}
bool CreatureVisibility::GetShadowEnable() const {
    const VisiblityModule* shown = FindModule<VisiblityModule>();
    return !shown || shown->GetShadowEnable();
}
void CreatureVisibility::SetHUDEnable(bool value, int reasons) {
    visiblityModule()->SetHUDEnable(value, reasons);
}
bool CreatureVisibility::GetHUDEnable() const {
    const VisiblityModule* shown = FindModule<VisiblityModule>();
    return !shown || shown->GetHUDEnable();
}
void CreatureVisibility::UpdateVisibleState() {
    visiblityModule()->MarkAllFlagsDirty();
}

// ---- from the culling

void CreatureVisibility::SetCullGroupState(bool isVisible) {
    cullModule()->SetCullingState(isVisible);
}
void CreatureVisibility::SetDistanceLOD(EntityLODSettingData* level) {
    cullModule()->SetDistanceLOD(level);
}
void CreatureVisibility::UpdateCullingState() {
    cullModule()->UpdateCullGroupState();
}
bool CreatureVisibility::enableDistanceEntityCountCull() const {
    const CullModule* cull = FindModule<CullModule>();
    return !cull || cull->enableDistanceEntityCountCull();
}
void CreatureVisibility::SetDontCullFlag(DontCullFlag reason, bool value) {
    cullModule()->SetDontCullFlag(reason, value);
}

void CreatureVisibility::SetHUDCull(bool value) {
    if (value || FindModule<HUDModule>()) self().SetHUDCulled(value);
}

void CreatureVisibility::SetAlwaysVisible(bool visibleYes, bool groupState, bool hudCull, bool bestLODYes) {
    skipFrustumCull = visibleYes;
    SetCullGroupState(groupState);
    SetHUDCull(hudCull);
    if (!visibleYes) return;
    m_LifeCycleState = LifeCycleState::Active;
    if (bestLODYes) SetDistanceLOD(EntityQualityConfigAsset::bestLOD.get());
    RefreshBodyParts();
}

void CreatureVisibility::OnBeginFrustumCulling() {
    if (m_LifeCycleState == LifeCycleState::WaitingForFirstFrustumCulling) m_LifeCycleState = LifeCycleState::Active;
}
void CreatureVisibility::OnFirstTimeBecomeVisible() {
    if (m_IsFirstTimeBecomeVisible && IsVisible()) {
        m_IsFirstTimeBecomeVisible = false;
        CreatureMoments::OnFirstSeen(self());
    }
}

// ---- from the visibility module

void CreatureVisibility::SetRendererLayer(int layer) {
    if (hasActor()) actor()->SetRendererLayer(layer);
}

// Without a model its own object stays on, else it would never take a turn again.
void CreatureVisibility::ShowModel(bool show) {
    if (hasActor()) {
        actor()->SetVisible(show);
        return self().ShowMount(show);
    }
    for (size_t i = 0; i < transform().children().size(); ++i) transform().children()[i]->sceneObject().SetActive(show);
}

void CreatureVisibility::OnAfterBecomeVisible() {
    CreatureMoments::OnSeenAgain(self());
}
void CreatureVisibility::OnBeforeBecomeInvisible(bool deselect) {
    CreatureMoments::OnHidden(self(), deselect);
}

// ---- outfit

void CreatureVisibility::SetOutfitInVisible(const std::vector<int>& parts) {
    m_InvisbleOutfit = parts;
    if (hasActor()) actor()->actorModelBuilder()->WearAllBut(parts);
    if (m_LifeCycleState == LifeCycleState::Active) RefreshVisible();
}
void CreatureVisibility::RefreshVisible() {
    RefreshBodyParts();
    RefreshFlowObjects();
}

void CreatureVisibility::DeselectFromPlayerTarget() {
    auto* player = dynamic_cast<Creature*>(PlayerAvatarControl::playerAvatar());
    if (player && player->CurrentTarget() == this) player->SetCurrentTarget(nullptr, true);
    auto* avatar = dynamic_cast<PlayerAvatar*>(player);
    if (avatar && avatar->GetPreferredTarget() == this) avatar->SetPreferredTarget(nullptr);
}

}  // namespace client
