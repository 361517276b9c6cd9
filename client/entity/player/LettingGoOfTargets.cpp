// When the player lets go of his target: it is too far away, is hidden, has died or can't be selected any more, or he
// taps on another place.
#include "client/entity/ai/AIStateManagerGroup.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/kinds/PlayerAvatar.h"
#include "client/entity/models/MonsterModel.h"
#include "client/entity/modules/CurrentSelectTargetModule.h"
#include "client/entity/player/PlayerAvatarControl.h"

namespace client {

// ---- the one he chose

Creature* PlayerAvatar::GetPreferredTarget() {
    auto* target = _mPreferredTarget->IsVaild() ? dynamic_cast<Creature*>(_mPreferredTarget->rawObject()) : nullptr;
    const bool isKept = target && !target->IsDead() && target->IsSelectable() &&
                        Distance(GetPosition3D(), target->GetPosition3D()) <= AutoDeselectEnemyRange;
    if (isKept) return target;
    SetPreferredTarget(nullptr);
    return nullptr;
}

// ---- whoever he has, by the kind of monster

// None for those that scripts gave no distance.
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

// ---- a tap on another place turns away from whom he fights; the stick doesn't

void PlayerAvatarControl::LetGoByTap() {
    if (!IsJoyMove()) OnSelectTarget(nullptr);
}

// ---- who is gone

void PlayerAvatarControl::OnEntityDead(const Creature& creature) {
    auto* player = dynamic_cast<Creature*>(playerAvatar());
    if (player && player->CurrentTarget() == &creature) player->SetCurrentTarget(nullptr, true);
}

void PlayerAvatar::OnEntityUnselectable(const MsgDispatcher::Parms& parms) {
    const Creature* target = CurrentTarget();
    const auto* lost = parms.empty() ? nullptr : dynamic_cast<const Creature*>(parms[0].As<Component*>());
    if (target && lost && lost->handle() == target->handle()) SetCurrentTarget(nullptr, true);
}

void CreatureVisibility::DeselectFromPlayerTarget() {
    auto* player = dynamic_cast<Creature*>(PlayerAvatarControl::playerAvatar());
    if (player && player->CurrentTarget() == this) player->SetCurrentTarget(nullptr, true);
    auto* avatar = dynamic_cast<PlayerAvatar*>(player);
    if (avatar && avatar->GetPreferredTarget() == this) avatar->SetPreferredTarget(nullptr);
}

}  // namespace client
