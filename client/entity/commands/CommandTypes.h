// Smart pointers to commands, and the enumerations of their types, states and events, for code that doesn't need the
// command classes. The values of the enumerations are also passed to scripts with the creature's events.
#pragma once

#include "client/Common.h"

namespace client {

class Command;
struct ReturnCommand {
    void operator()(Command* command) const;
};
template <class T>
using CommandHolder = std::unique_ptr<T, ReturnCommand>;
using CommandPtr = CommandHolder<Command>;

// Not every type has a class. `eWalkCommand` denotes a walk that waits for a cast to end.
enum class eCommandType : int32_t {
    eInvalid = -1,
    eAnyCommand = 0,
    eAnyCommandEXT = 1,
    eAnyCommandMove = 2,
    eTeleportCommand = 3,
    eMoveCommand = 4,
    eWalkCommand = 5,
    eWalkNetSyncCommand = 6,
    eAStarCommand = 7,
    eCastSkillCommand = 8,
    eCastSkillWithTimeCommand = 9,
    ePlayerSkillCommand = 10,
    ePlayerSkillWithTimeCommand = 11,
    ePlayerSkillChannel = 12,
    eBornCommand = 13,
    ePlayerSkillCharged = 14,
    eDeadCommand = 15,
    eJumpCommand = 16,
    eWalkNavMeshCommand = 17,
    eCastTriggeredSkill = 18,
    eHitReactCommand = 19,
    eAwakeCommand = 20,
    eFlowReactCommand = 21,
    eCollectCommand = 22,
    eReliveCommand = 23
};

// `eFail` and `eSuccess` end a command; with the other states it continues.
enum class eCommandState : int32_t { eNone = 0, eFail = 1, eRunning = 2, eSuccess = 3, eInterrupt = 4 };

// Purpose of a command, for callers that need to recognize it.
enum class eCommandTag : int32_t {
    eNone = 0,
    eChargeSkill = 1,
    eChannelSkill = 2,
    eTurn = 3,
    eHitFlow = 4,
    eHitReact = 5
};

// Events from animations and hits, sent to the main command.
enum class eCommandEvent : int32_t {
    eNone = 0,
    eHitEvent = 1,
    eKickEvent = 2,
    eSkillMainEffect = 3,
    eFire = 4,
    eHitRecat = 5,
    eAnyEvent = 6
};

// Messages sent to all commands of a creature.
enum class eCommandMessage : int32_t { eInterrupt = 0, eStopCast = 1, eChargeCast = 2 };

enum class eMoveCommandEndMode : int32_t { MoveCommandEnd = 0, WalkCommandEnd = 1, WalkCommandTeleportEnd = 2 };

}  // namespace client
