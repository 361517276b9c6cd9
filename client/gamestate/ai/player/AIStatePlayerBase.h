// What the three machines of the local player share: a skill that he presses meanwhile comes first.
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
    // The skill he asked for, or the plain attack while he holds its button, takes the place of what was chosen.
    bool OverrideUsableSkill();
    bool IsOverridden() const;
    bool HasAttackableTarget();  // else it leaves, and forgets who can't be attacked
    void StopWalking(bool restoreIdle);

    PlayerAvatar* m_Player = nullptr;

private:
    std::shared_ptr<SkillUsage> Scheduled() const;
};

}  // namespace client
