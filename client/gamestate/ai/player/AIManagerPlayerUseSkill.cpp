/*
 * Takes the player to the target of a skill and casts it there. The end state doesn't simply stop:
 * it takes over a skill pressed meanwhile and starts again with the approach.
 */
#include "client/gamestate/ai/player/AIManagerPlayerUseSkill.h"

#include "client/gamestate/ai/player/PlayerCombatStates.h"

namespace client {
namespace {

class AIStatePlayerUseSkillEnd : public AIStatePlayerBase {
public:
    using AIStatePlayerBase::AIStatePlayerBase;

protected:
    void SelfUpdate() override {
        // Without a waiting skill, or if the approach refuses, the machine is left with no state.
        if (!OverrideUsableSkill() || !ChangeState(AIDefines::state_seek_and_chase)) m_FSM->DoChangeState(nullptr, {});
    }
};

}  // namespace

void AIManagerPlayerUseSkill::InitStates() {
    AddState<AIStatePlayerSeekAndChaseEnemy>(AIDefines::state_seek_and_chase, 0.2f);
    AddState<AIStatePlayerHarm>(AIDefines::state_harm, 0);
    AddState<AIStatePlayerUseSkillEnd>(AIDefines::state_end, 0);
    AddState<AIStatePlayerDart>(AIDefines::state_dart, 0);
    // Failed casts also pass through the end state, so a waiting skill still gets its turn.
    m_ErrorLeaveStateName = AIDefines::state_end;
}

}  // namespace client
