// Base of all states of the player's pets. It decides which enemy to fight, when to walk or teleport back to the owner,
// and which teammate to help.
#pragma once

#include "client/entity/ai/AIStateManager.h"
#include "client/entity/ai/PetAIParams.h"
#include "client/entity/kinds/PlayerAvatar.h"

namespace client {

struct pet_common_config;

// Tags of states. Each lets the combat machine do something more while the pet is in such a state: handle its messages,
// look for wounded teammates, or step back from enemies that are too close.
enum eAIPetTag { eProcessMessage = 0, eHealThinking = 1, eAwayOfEnemyThinking = 5 };

class AIStatePetBase : public AIState {
public:
    // Metres from the pet's place beside its owner. While he stands, a peaceful pet starts to follow when it is farther
    // away than maxFollowRadius; every pet stops within nearRadius.
    static constexpr float maxFollowRadius = 1, nearRadius = 0.5f;

    using AIState::AIState;
    void Enter(AIState* oldstate, const AIArgs& args) override;
    bool OnAIMessage(AIMessage& message) override;

    static PlayerAvatar* Owner();
    static const pet_common_config* Common();  // the settings that all pets share; null if the table is missing

protected:
    const PetAIParams& Params() const { return PetAIParams::Of(*m_Creature); }

    // Chooses a target according to the machine's option `option_aggressive`: 0 the creature that the owner fights, 1
    // the owner's selected target, 2 the creature that the owner fights, but only while the owner casts a skill. With
    // any other value it takes the owner's selected target or, without one, any enemy in range.
    bool AwareEnemyInRange() override;
    // At intervals, and only by chance, makes the owner's selected target the pet's target. Returns true if it did.
    bool ChangeTargetToPlayer();

    bool NeedFollowPlayer(float range) const;
    void FollowPlayer();
    // Lets a pet near its place walk and stop together with its owner. Returns whether he walks.
    bool GoAlong();
    // chooses a teleport skill if the owner is far away; m_UseTeleport tells whether there is one
    void CheckTeleportToPlayer();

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
    double nextPath_ = 0;  // when the pet may take another way while it walks beside its owner
};

}  // namespace client
