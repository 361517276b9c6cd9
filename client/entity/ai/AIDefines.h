// Names of AI states, and the types of messages between AIs.
#pragma once

#include "client/Common.h"
#include "engine/core/Variant.h"

namespace client {

struct AIDefines {
    static constexpr const char *state_idle = "idle", *state_chase = "chase", *state_follow = "follow",
                                *state_escape_follow = "escape_follow", *state_useskill = "useskill",
                                *state_harm = "harm", *state_away = "away", *state_heal_follow = "heal_follow",
                                *state_heal = "heal", *state_evade = "evade", *state_panic = "panic",
                                *state_purge = "purge", *state_reposition = "reposition",
                                *state_seek_and_chase = "seek_and_chase", *state_approach_capture = "approach_capture",
                                *state_start = "start", *state_end = "end", *state_restart = "restart",
                                *state_pickup = "pickup", *state_error = "error", *state_dart = "dart",
                                *state_lost_target = "lost_target", *state_purge_follow = "purge_follow";
    static constexpr int option_aggressive = 0;  // key for SetAIOption: how a pet chooses its target (AIStatePetBase)
};

enum class eAIMode : int32_t { eIdle = 0, eBattle = 1 };
enum class eAIMessageType : int32_t {
    eAwareEnemy = 0,
    eRequestPurge = 1,
    eRequestLowHP = 2,
    eAlarmArea = 3,
    eAlarmDodgeOK = 4,
    eAlarmDodgeFailed = 5
};
// Indices of the local player's state machines.
struct AIManagerType {
    enum Index : int32_t { eNone = -1, eUseSkill = 0, eAttack = 1, eAuto = 2 };
};
// Why an AI stopped, as reported to the entity's script.
enum class eAIStopReason : int32_t { eInternal = 4 };

// AI states on the server; an entity's attribute record holds one bit for each.
struct eServerAIStateType {
    enum State : int32_t {
        asIdle = 0,
        asPratol = 1,
        asAttacked = 2,
        asChase = 3,
        asReturnHome = 4,
        asEntityAppear = 5,
        asInit = 6,
        asFlee = 7,
        asSpawn = 8,
        asTurnRound = 9
    };
};

// Arguments for entering a state, such as the state to return to or where to cast.
using AIArgs = std::vector<Variant>;

}  // namespace client
