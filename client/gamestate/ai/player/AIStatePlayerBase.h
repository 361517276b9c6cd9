// Base of the local player's three state machines. A skill that the user presses takes precedence over the one that the
// machine has chosen.
#pragma once

#include "client/entity/ai/AIStateManager.h"
#include "client/entity/kinds/PlayerAvatar.h"

namespace client {

struct SkillUsage;

class AIPlayerStateManager : public AIStateManager {
public:
    void StopAI(bool external) override;
};

class AIStatePlayerBase : public AIState {
public:
    using AIState::AIState;
    void SetOwner(AIStateManager& manager, const std::string& name) override;

protected:
    // Replaces the chosen skill by the one that the user has pressed, or by the normal attack while the attack button
    // is held. Returns false if there is neither.
    bool OverrideUsableSkill();
    bool IsOverridden() const;
    // Returns whether the target can be attacked. If not, clears the target and leaves the state.
    bool HasAttackableTarget();
    void StopWalking(bool restoreIdle);

    PlayerAvatar* m_Player = nullptr;

private:
    std::shared_ptr<SkillUsage> Scheduled() const;
};

}  // namespace client
