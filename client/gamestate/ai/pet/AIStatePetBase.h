// What all states of the player's pets decide alike: whom to fight, when to run back to him, when to leap there, and
// whom to help.
#pragma once

#include "client/entity/ai/AIStateManager.h"
#include "client/entity/ai/PetAIParams.h"
#include "client/entity/kinds/PlayerAvatar.h"

namespace client {

struct pet_common_config;

// What the combat machine does beside its state.
enum eAIPetTag { eProcessMessage = 0, eHealThinking = 1, eAwayOfEnemyThinking = 5 };

class AIStatePetBase : public AIState {
public:
    static constexpr float maxFollowRadius = 1, nearRadius = 0.5f;  // metres from where it stands beside him

    using AIState::AIState;
    void Enter(AIState* oldstate, const AIArgs& args) override;
    bool OnAIMessage(AIMessage& message) override;

    static PlayerAvatar* Owner();
    static const pet_common_config* Common();  // none without the table

protected:
    const PetAIParams& Params() const { return PetAIParams::Of(*m_Creature); }

    // By the machine's option: 0 whom he fights, 1 whom he has selected, 2 whom he casts at; any other whom he has
    // selected or whoever is near.
    bool AwareEnemyInRange() override;
    bool ChangeTargetToPlayer();  // now and then it takes over his

    bool NeedFollowPlayer(float range) const;
    void FollowPlayer();
    void CheckTeleportToPlayer();  // chooses a skill for it

    bool CanCast() const { return m_Creature->CanUseSkill() && m_Creature->CanWalk(); }
    void ForgetTarget() { m_Creature->SetCurrentTarget(nullptr, true); }

    bool m_UseTeleport = false;

private:
    std::optional<Vec3> StandPoint() const;
    bool TakeAttacked(const PlayerAvatar& owner);
    bool TakeSelected(const Creature& target);
    bool TakeAnyInRange();
    void AskForHelp(const std::vector<int>& tags, const char* state);

    float changeTargetToPlayerPass = 0;
};

}  // namespace client
