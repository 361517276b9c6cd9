/*
 * Sets up the states of auto-play, which pass control to each other by these names. Fighting,
 * healing and collecting are separate states of one machine, so only one of them runs at a time.
 */
#include "client/gamestate/ai/player/AIPlayerStateHook.h"

#include "client/gamestate/ai/player/AutoPlayStates.h"

namespace client {

void AIPlayerStateHook::InitStates() {
    AddState<AIStateHookIdle>(AIDefines::state_idle, 0);
    AddState<AIStateHookSeekAndChase>(AIDefines::state_seek_and_chase, 0);
    AddState<AIStateHookHarm>(AIDefines::state_harm, 0);
    AddState<AIStateHookHeal>(AIDefines::state_heal, 0);
    AddState<AIStateEnd>(AIDefines::state_end, 0);
    AddState<AIStateHookSeekAndCollect>(AIDefines::state_pickup, 0.2f);
    AddState<AIStateError>(AIDefines::state_error, 0);
    AddState<AIStatePlayerDart>(AIDefines::state_dart, 0);
    // Errors have a state of their own here, apart from the regular end.
    m_ErrorLeaveStateName = AIDefines::state_error;
}

}  // namespace client
