// When a pet goes after its owner, and when it leaps to him.
#include "client/action/skill/SkillModel.h"
#include "client/gamestate/ai/pet/AIPetFollowStateManager.h"
#include "client/gamestate/ai/pet/AIStatePetBase.h"
#include "client/gamestate/ai/pet/AIStatePetUseSkill.h"
#include "client/scene/MapHelper.h"

namespace client {

// Prefers the place beside the owner that belongs to this kind of pet. If nobody can stand there,
// a point is searched from the owner's own position. Empty without an owner.
std::optional<Vec3> AIStatePetBase::StandPoint() const {
    PlayerAvatar* owner = Owner();
    if (!owner) return std::nullopt;
    Vec3 point = owner->GetPetStandTransform(m_Creature->petKind())->position();
    if (MapHelper::CanMove(point.x, point.y, point.z)) return point;
    point = owner->GetPosition3D();
    // Moves x and z in place, while y stays at the owner's height.
    m_Creature->CaculateCanMovePositionInRange(point.x, point.z);
    return point;
}

// Measures to the stand point, not to the owner, and compares squares to avoid a root: at a range
// of 3, a pet 4 away gives 16 > 9 and must follow. Exactly at the range it needn't. Without an
// owner the result is false, which callers take as being near.
bool AIStatePetBase::NeedFollowPlayer(float range) const {
    const std::optional<Vec3> point = StandPoint();
    return point && m_Creature->Distance2DSqr(*point) > range * range;
}
void AIStatePetBase::FollowPlayer() {
    if (const std::optional<Vec3> point = StandPoint()) m_Creature->CommandWalk(*point, 1);
}

void AIStatePetBase::CheckTeleportToPlayer() {
    const PlayerAvatar* owner = Owner();
    const pet_common_config* common = Common();
    // Cleared before the early returns, so that a leap planned at an earlier entry can't survive.
    m_UseTeleport = false;
    if (!owner || !common) return;
    const float distance = m_Creature->Distance2DSqr(*owner);
    if (distance <= common->MinTeleportRange || distance >= common->MaxTeleportRange) return;
    const auto leap = m_Creature->GetUsableSkillByTags(SkillModel::s_AITeleportTags, false, true);
    m_Creature->SetUsableSkill(leap);
    // A leap is planned only if a skill with the teleport tags was found; otherwise the pet walks.
    m_UseTeleport = leap != nullptr;
}

// ---- on its way to him

void AIStatePetIFollow::Enter(AIState* oldstate, const AIArgs& args) {
    AIStatePetBase::Enter(oldstate, args);
    ForgetTarget();
    CheckTeleportToPlayer();
}

void AIStatePetIFollow::SelfUpdate() {
    const bool isNear = !NeedFollowPlayer(nearRadius);
    if (isNear) m_Creature->StopMove(true, true);
    // The exchange uses up the plan, so one entry gives at most one leap. If the owner is gone by
    // now, the leap is dropped and the next update goes on without it.
    if (std::exchange(m_UseTeleport, false)) {
        if (const PlayerAvatar* owner = Owner())
            ChangeState(AIDefines::state_useskill, {AfterLeap(), owner->GetPosition3D().x, owner->GetPosition3D().z});
        return;
    }
    if (!isNear) FollowPlayer();
    // The derived state decides through IsDone when following ends, and is told whether the pet is
    // near.
    if (IsDone(isNear)) ChangeState(AIDefines::state_idle);
}

namespace {

class AIStatePetFollowIdle : public AIStatePetBase {
public:
    using AIStatePetBase::AIStatePetBase;
    void Enter(AIState* oldstate, const AIArgs& args) override {
        ForgetTarget();
        AIStatePetBase::Enter(oldstate, args);
    }
    void SelfUpdate() override {
        // Following starts beyond maxFollowRadius, whereas AIStatePetIFollow judges nearness by
        // nearRadius, so the two limits can be tuned separately.
        if (NeedFollowPlayer(maxFollowRadius)) ChangeState(AIDefines::state_follow);
    }
};

// Walks on while it idles, and looks again.
class AIStatePetFollowFollow : public AIStatePetIFollow {
public:
    using AIStatePetIFollow::AIStatePetIFollow;
    // Each update that doesn't leap gives one walk command at most and returns to idle, which
    // measures the distance again.
    bool IsDone(bool) const override { return true; }
    const std::string& AfterLeap() const override {
        static const std::string idle = AIDefines::state_idle;
        return idle;
    }
};

}  // namespace

void AIPetFollowStateManager::InitStates() {
    AddState<AIStatePetFollowIdle>(AIDefines::state_idle, 0.2f);
    AddState<AIStatePetFollowFollow>(AIDefines::state_follow, 0.2f);
    AddState<AIStatePetUseSkill>(AIDefines::state_useskill, 0);
}

}  // namespace client
