#include "client/entity/culling/CullModule.h"

#include "client/entity/creature/Creature.h"
#include "engine/core/Time.h"

namespace client {

void CullModule::SetCullingState(bool isVisible) {
    constexpr double shortest = 0.1;
    if (m_IsCulled == !isVisible || Time::exactTime() - m_VisitTime < shortest) return;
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
    if (m_Creature.hasActor()) SetFaceModelVisible(*level);
    m_SkinQualityDirty = true;
}
void CullModule::SetFaceModelVisible(const EntityLODSettingData& level) {
    m_Creature.SetIsFaceModelVisible(level.isFaceModelVisible);
    m_Creature.SetSupportFaceModel(level.supportFaceModel);
}

void CullModule::SetDontCullFlag(DontCullFlag reason, bool value) {
    m_DontDistanceEntityCountCullFlag.SetFlag(int(reason), value);
    m_VisibleDirty = true;
}

void CullModule::UpdateCullGroupState() {
    if (!std::exchange(m_VisibleDirty, false)) return;
    if (m_IsCulled)
        m_Creature.SetModelVisible(false, HideEntityReasonFlag::Culled, false);
    else
        EntityDefines::RestoreVisible(m_Creature, HideEntityReasonFlag::Culled);
}

void CullModule::OnRecycle() {
    m_IsCulled = true;
    m_VisibleDirty = m_SkinQualityDirty = false;
    m_DontDistanceEntityCountCullFlag.Clear();
    m_VisitTime = 0;
}

}  // namespace client
