#include "client/entity/culling/CullModule.h"

#include "client/actor/model/Actor.h"
#include "client/actor/model/ActorModelBuilder.h"
#include "client/actor/slots/AttachmentSlot.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/creature/CreatureMoments.h"
#include "client/entity/looks/HUDModule.h"
#include "client/entity/stateeffects/StateEffectManager.h"
#include "engine/core/Time.h"
#include "engine/render/SkinnedMeshRenderer.h"

namespace client {

void CullModule::SetCullingState(bool isVisible) {
    constexpr double shortest = 0.1;
    // A new creature counts as culled, but its model isn't hidden yet, so the first decision is always applied.
    const bool isFirst = m_VisitTime == longAgo;
    if (!isFirst && (m_IsCulled == !isVisible || Time::exactTime() - m_VisitTime < shortest)) return;
    m_VisitTime = Time::exactTime();
    InitCullingState(isVisible);
}
void CullModule::InitCullingState(bool isVisible) {
    m_IsCulled = !isVisible;
    m_VisibleDirty = true;
}

void CullModule::SetDistanceLOD(EntityLODSettingData* level) {
    if (!level || level == m_Creature.lodSetting()) return;
    m_Creature.SetLODSetting(level);
    if (m_Creature.hasActor()) {
        SetFaceModelVisible(*level);
        for (auto* model : m_Creature.sceneObject().GetComponentsInChildren<AttachmentBehavior>(true))
            model->ApplyLODSettings(level);
    }
    m_SkinQualityDirty = true;
}
void CullModule::SetFaceModelVisible(const EntityLODSettingData& level) {
    m_Creature.SetIsFaceModelVisible(level.isFaceModelVisible);
    m_Creature.SetSupportFaceModel(level.supportFaceModel);
    AttachmentSlot* body = m_Creature.actor()->actorModelBuilder()->mainSlot();
    if (body && body->isRenderBodyReady()) body->SetFaceModelVisible(level.isFaceModelVisible);
}

void CullModule::OnFirstTimeBecomeVisible() {
    if (!m_IsFirstTimeBecomeVisible || !m_Creature.IsVisible()) return;
    m_IsFirstTimeBecomeVisible = false;
    CreatureMoments::OnFirstSeen(m_Creature);
}

void CullModule::SetAlwaysVisible(bool visibleYes, bool groupState, bool hudCull, bool bestLODYes) {
    m_Creature.skipFrustumCull = visibleYes;
    // must be set here: while `visibleYes` is set, the culling skips the creature
    InitCullingState(groupState);
    m_Creature.sign().SetHUDCull(hudCull);
    if (!visibleYes) return;
    m_Creature.SetLifeCycleState(LifeCycleState::Active);
    if (bestLODYes) SetDistanceLOD(EntityQualityConfigAsset::bestLOD.get());
    m_Creature.RefreshBodyParts();
}
void CullModule::SetDontCullFlag(DontCullFlag reason, bool value) {
    m_DontDistanceEntityCountCullFlag.SetFlag(int(reason), value);
    m_VisibleDirty = true;
}

void CullModule::UpdateCullGroupState() {
    if (std::exchange(m_VisibleDirty, false)) {
        if (m_IsCulled)
            m_Creature.SetModelVisible(false, HideEntityReasonFlag::Culled, false);
        else
            EntityDefines::RestoreVisible(m_Creature, HideEntityReasonFlag::Culled);
        // After a brief absence, OnSeenAgain isn't called, because the model was never hidden. But buffs that have begun in the
        // meantime aren't shown yet.
        StateEffectManager* effects = m_Creature.FindModule<StateEffectManager>();
        if (effects && m_Creature.IsVisible()) effects->OnVisible();
    }
    if (!m_SkinQualityDirty || m_IsCulled || !m_Creature.hasActor() || !m_Creature.actor()->IsBodyReady()) return;
    m_SkinQualityDirty = false;
    m_Creature.actor()->FilterRenderer([this](auto& renderers) { SetRendererQuality(renderers); });
}

void CullModule::SetRendererQuality(const std::vector<Ref<Renderer>>& renderers) const {
    for (const Ref<Renderer>& each : renderers)
        if (auto* skin = dynamic_cast<SkinnedMeshRenderer*>(each.get()))
            skin->quality = SkinQuality(m_Creature.skinQuality());
}

void CullModule::OnRecycle() {
    m_IsCulled = true;
    m_VisibleDirty = m_SkinQualityDirty = false;
    m_IsFirstTimeBecomeVisible = true;
    m_DontDistanceEntityCountCullFlag.Clear();
    m_VisitTime = longAgo;
    HUDOccludeCheckTime = 0;
}

}  // namespace client
