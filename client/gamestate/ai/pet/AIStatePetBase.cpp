#include "client/gamestate/ai/pet/AIStatePetBase.h"

#include "client/entity/ai/AITeam.h"
#include "client/entity/commands/MoveCommands.h"
#include "client/entity/models/PetModel.h"
#include "client/entity/models/SkillModel.h"
#include "client/entity/modules/NavModule.h"
#include "client/entity/skills/CreatureSkills.h"
#include "client/entity/world/IEntityWorld.h"
#include "client/gamestate/ai/pet/AIPetFollowStateManager.h"
#include "client/gamestate/ai/pet/PetCombatStates.h"
#include "client/scene/MapHelper.h"
#include "engine/core/Time.h"
#include "engine/navigation/Navigation.h"

namespace client {

PlayerAvatar* AIStatePetBase::Owner() {
    return PlayerAvatar::Instance();
}
const pet_common_config* AIStatePetBase::Common() {
    return PetModel::Instance().petCommonConfig();
}

void AIStatePetBase::Enter(AIState* oldstate, const AIArgs& args) {
    AIState::Enter(oldstate, args);
    m_UseTeleport = false;
}

// Returns the pet's place beside its owner or, if that can't be reached, another point near the owner.
std::optional<Vec3> AIStatePetBase::StandPoint() const {
    PlayerAvatar* owner = Owner();
    if (!owner) return std::nullopt;
    const Vec3 point = owner->GetPetStandTransform(m_Creature->petKind())->position();
    if (MapHelper::CanMove(point.x, point.y, point.z)) return point;
    const Vec3 here = owner->GetPosition3D();
    Vec3 tile;
    return NavModule::FindNearbyTile(here.x, here.z, tile) ? tile : here;
}

bool AIStatePetBase::NeedFollowPlayer(float range) const {
    const std::optional<Vec3> point = StandPoint();
    return point && m_Creature->Distance2DSqr(*point) > range * range;
}

// Returns the direction in which the owner walks. He may look elsewhere, for example at his target.
static Vec3 WayOf(PlayerAvatar& owner) {
    const NavMeshPathEx& path = owner.navModule()->navMeshPathEx();
    Vec3 corner;
    if (!dynamic_cast<WalkNavMeshCommand*>(owner.RunningMoveCommand()) ||
        !path.GetNode(std::max(1, path.CurIndex()), corner))
        return owner.transform().forward();
    const Vec3 way = corner - owner.GetPosition3D();
    return Vec3{way.x, 0, way.z}.normalized();
}

// Lets the pet walk to its place. While the owner walks, it aims at a point ahead of this place and keeps his pace, or
// walks faster if it has fallen behind. Otherwise it would arrive several times a second, and stand until the place has
// moved on. Each new path is reported to the server, so there are at most five a second, however often the owner turns.
void AIStatePetBase::FollowPlayer() {
    const std::optional<Vec3> point = StandPoint();
    if (!point) return;
    if (!Owner()->IsMoving()) return void(m_Creature->CommandWalk(*point, 1));
    const Vec3 way = WayOf(*Owner());
    const float speed = Owner()->MoveSpeed(), behind = Dot(*point - m_Creature->GetPosition3D(), way);
    if (speed + behind <= 0) {  // the player comes to the pet, which stands and waits
        if (m_Creature->IsWalking()) m_Creature->StopMove(true, true);
        return;
    }
    Vec3 ahead = *point + way * (1 + speed / 2);
    NavHit end;
    if (Navigation::Raycast(*point, ahead, end)) ahead = end.position;
    if (!m_Creature->IsWalking() || Time::exactTime() >= nextPath_) {
        nextPath_ = Time::exactTime() + 0.2;
        m_Creature->CommandWalk(ahead, 1);
    }
    SteppingCommand::SetPace(*m_Creature, speed + behind);
}

bool AIStatePetBase::GoAlong() {
    const bool leads = Owner() && Owner()->IsMoving();
    if (leads || (m_Creature->IsWalking() && NeedFollowPlayer(nearRadius)))
        FollowPlayer();
    else if (m_Creature->IsWalking())
        m_Creature->StopMove(true, true);
    return leads;
}

void AIStatePetBase::CheckTeleportToPlayer() {
    const PlayerAvatar* owner = Owner();
    const pet_common_config* common = Common();
    m_UseTeleport = false;
    if (!owner || !common) return;
    const float distance = m_Creature->Distance2DSqr(*owner);
    if (distance <= common->MinTeleportRange || distance >= common->MaxTeleportRange) return;
    const auto leap = m_Creature->skills().GetUsableSkillByTags(SkillModel::s_AITeleportTags, false, true);
    m_Creature->skills().SetUsableSkill(leap);
    m_UseTeleport = leap != nullptr;
}

// ---- calls for help

bool AIStatePetBase::OnAIMessage(AIMessage& message) {
    if (message.type == eAIMessageType::eRequestLowHP)
        AskForHelp(SkillModel::s_AILiveSavingTags, AIDefines::state_heal_follow);
    else if (message.type == eAIMessageType::eRequestPurge)
        AskForHelp(SkillModel::s_AIPurgeTags, AIDefines::state_purge_follow);
    else
        return false;
    return true;
}

// Finds the nearest team member that can use a skill with one of `tags`, makes this skill the member's next one, and
// changes the pet's state to `state`.
void AIStatePetBase::AskForHelp(const std::vector<int>& tags, const char* state) {
    const AITeam* team = AITeam::GetTeam(m_Creature->m_AIGroupID);
    const AITeam::Helper helper = team ? team->FindSkillOfTeamMember(*m_Creature, tags) : AITeam::Helper{};
    if (!helper.member) return;
    helper.member->skills().SetUsableSkill(helper.skill);
    ChangeState(state);
}

bool AIStatePetBase::ChangeTargetToPlayer() {
    changeTargetToPlayerPass += Time::delta();
    if (changeTargetToPlayerPass <= Params().Get_ch2ptDelay()) return false;
    changeTargetToPlayerPass = 0;
    const PlayerAvatar* owner = Owner();
    const Creature* selected = owner ? owner->CurrentTarget() : nullptr;
    if (!Params().Is_ch2ptChance() || !selected || selected == m_Creature->CurrentTarget()) return false;
    m_Creature->SetCurrentTargetPtr(selected->creaturePtr(), true);
    return true;
}

}  // namespace client
