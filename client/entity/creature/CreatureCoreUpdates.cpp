// Who is far away or out of sight isn't updated in every frame; each is told the time that has really passed.
#include "client/entity/creature/Creature.h"
#include "client/entity/world/EntityMoveExtend.h"
#include "engine/core/Time.h"

namespace client {

// Whom this client leads the server follows step by step.
float CreatureCore::updateInterval() const {
    const EntityLODSettingData* level = lodSetting();
    if (!level || EntityMoveExtend::IsLedHere(self())) return 0;
    return IsVisible() ? level->updateInterval : level->culledUpdateInterval;
}

bool CreatureCore::CanUpdate() {
    m_UpdateTimePassed += Time::delta();
    m_CanLateUpdate = m_UpdateTimePassed >= updateInterval();
    if (m_CanLateUpdate) m_LocalDeltaTime = std::exchange(m_UpdateTimePassed, 0);
    return m_CanLateUpdate;
}

void CreatureCore::Update() {
    if (CanUpdate()) RunUpdateEvents();
}

void CreatureCore::LateUpdate() {
    if (m_CanLateUpdate && RunLateUpdateEvents()) TurnAndStand();
    OnRuntimeDebugUpdate();
}

}  // namespace client
