// Creatures that are far away or out of sight aren't updated in every frame; localDeltaTime() is the time since the
// last update.
#include "client/entity/commands/Command.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/culling/CullModule.h"
#include "client/entity/world/EntityMoveExtend.h"
#include "engine/core/Time.h"

namespace client {

// Creatures that this client controls are updated in every frame, since the server follows their position. So are those
// that cast a skill: even if the caster is out of sight, its warning and its charge must come before the damage.
float CreatureCore::updateInterval() const {
    const EntityLODSettingData* level = lodSetting();
    const Command* main = self().CurrentMainCommand();
    if (!level || EntityMoveExtend::IsLedHere(self()) || (main && main->isSkill())) return 0;
    // IsVisible() only changes with the creature's next update, so a creature that has just come into view would appear
    // late.
    const CullModule* culling = FindModule<CullModule>();
    const bool isSeen = IsVisible() || (culling && !culling->isCulled());
    return isSeen ? level->updateInterval : level->culledUpdateInterval;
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
