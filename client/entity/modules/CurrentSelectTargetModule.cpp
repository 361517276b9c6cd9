#include "client/entity/modules/CurrentSelectTargetModule.h"

#include "client/entity/ai/AIStateManagerGroup.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/models/MonsterModel.h"
#include "client/entity/player/PlayerAvatarControl.h"

namespace client {

// Returns the distance at which a monster of this type is deselected, or nothing if the scripts haven't set one.
static std::optional<float> FarthestOf(const Creature& monster) {
    const auto& distances = PlayerAvatarControl::CancelSelectDistance;
    const monsterconfig* row = MonsterModel::Instance().GetMonster(monster.entityID32());
    auto found = distances.find(row ? row->monsterType : 0);
    if (found == distances.end()) found = distances.find(0);
    return found == distances.end() ? std::nullopt : std::optional(found->second);
}

void CurrentSelectTargetModule::OnLateUpdate() {
    const Creature* target = m_Creature.CurrentTarget();
    if (!target || !target->IsEntityOf(TYPE_MONSTER) || target->entityID() == 0) return;
    if (m_Creature.AIState() && m_Creature.AIState()->enabled) return;
    const std::optional<float> farthest = FarthestOf(*target);
    if (farthest && Distance(m_Creature.GetPosition3D(), target->GetPosition3D()) > *farthest)
        PlayerAvatarControl::OnSelectTarget(nullptr);
}

}  // namespace client
