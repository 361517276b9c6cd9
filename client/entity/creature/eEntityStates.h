// States of an entity: its lifecycle, the state bits of the server and the conditions of the client; and the events
// sent to its script.
#pragma once

#include "client/Common.h"

namespace client {

enum class LifeCycleState : int32_t {
    Despawned = 0,                      // in its pool
    Initializing = 1,                   // initialization steps are running
    WaitingForFirstFrustumCulling = 2,  // in the world, but not processed by the culling yet
    Active = 3
};
BOOST_DESCRIBE_ENUM(LifeCycleState, Despawned, Initializing, WaitingForFirstFrustumCulling, Active)

// Bits of the attribute P_STATE.
struct eEntityState {
    enum Bit : uint32_t {
        esStateYellowName = 1 << 0,
        esStateMove = 1 << 1,
        esStateRide = 1 << 2,
        esGather = 1 << 3,
        esStateSing = 1 << 4,
        esStateBattle = 1 << 5,
        esStateDeath = 1 << 6,
        esStateAutoBattle = 1 << 7,
        esStateReturnHome = 1 << 8,
        esNoTitle = 1 << 9,
        esJump = 1 << 10,
        esProtection = 1 << 11,
        esPkState = 1 << 12,
        esDenyRefreshModel = 1 << 13,
        esStateHide = 1 << 14,
        esReLive = 1 << 15,
        esBeKickOut = 1 << 16,
        esStateGoRide = 1 << 17,
        esRapidMove = 1 << 18,
        esBeYingzhi = 1 << 19,
        esCanCollect = 1 << 20,
        esPetShapeChange = 1 << 23,
        esByGather = 1 << 24,
        esBigEntity = 1 << 25
    };
    BOOST_DESCRIBE_NESTED_ENUM(Bit, esStateYellowName, esStateMove, esStateRide, esGather, esStateSing, esStateBattle,
                               esStateDeath, esStateAutoBattle, esStateReturnHome, esNoTitle, esJump, esProtection,
                               esPkState, esDenyRefreshModel, esStateHide, esReLive, esBeKickOut, esStateGoRide,
                               esRapidMove, esBeYingzhi, esCanCollect, esPetShapeChange, esByGather, esBigEntity)
};

// Conditions of a creature as known to the client; stored in `StateModule`.
struct eAbnormalConditions {
    enum Bit : uint32_t {
        eNone = 0,
        eRestats = 1 << 0,
        eTeleported = 1 << 1,
        eKickable = 1 << 2,
        eIsInteractable = 1 << 3,
        eIsInteracting = 1 << 4,
        eIsOnEntityMount = 1 << 5,
        eOnTrain = 1 << 6,
        eStealth = 1 << 7,
        eStory = 1 << 8,
        eChanging = 1 << 9,
        eShapeShift = 1 << 10,
        eUnused0 = 1 << 11,
        eUnused1 = 1 << 12,
        eUnused2 = 1 << 13,
        eUnused3 = 1 << 14,
        eUnused4 = 1 << 15,
        eUnused5 = 1 << 16,
        eBuffRestats = 1 << 17,
        eBuffForbidMove = 1 << 18,
        eBuffFear = 1 << 19,
        eBuffSlient = 1 << 20,
        eBuffDizzy = 1 << 21,
        eBuffForbidJump = 1 << 22,
        eBuffUnableSkill = 1 << 23,
        eBuffSkillNoCD = 1 << 24,
        eBuffForbidTurnDir = 1 << 25,
        eBuffForbidAwake = 1 << 26,
        eBuffOnMountSeat = 1 << 27,
        eBuffOnMultiMount = 1 << 28,
        eBuffUnused1 = 1 << 29,
        eBuffUnused2 = 1 << 30,

        eCanNotMove = eRestats | eTeleported | eIsOnEntityMount | eOnTrain | eStory | eBuffForbidMove | eBuffFear |
                      eBuffDizzy | eBuffOnMountSeat,
        eCanNotCast = eRestats | eTeleported | eIsOnEntityMount | eBuffRestats | eBuffUnableSkill | eBuffOnMountSeat,
        eCanNotAttack = eCanNotCast,
        eCanNotChangeOutfit = eBuffOnMountSeat | eBuffOnMultiMount
    };
    BOOST_DESCRIBE_NESTED_ENUM(Bit, eNone, eRestats, eTeleported, eKickable, eIsInteractable, eIsInteracting,
                               eIsOnEntityMount, eOnTrain, eStealth, eStory, eChanging, eShapeShift, eUnused0, eUnused1,
                               eUnused2, eUnused3, eUnused4, eUnused5, eBuffRestats, eBuffForbidMove, eBuffFear,
                               eBuffSlient, eBuffDizzy, eBuffForbidJump, eBuffUnableSkill, eBuffSkillNoCD,
                               eBuffForbidTurnDir, eBuffForbidAwake, eBuffOnMountSeat, eBuffOnMultiMount, eBuffUnused1,
                               eBuffUnused2, eCanNotMove, eCanNotCast, eCanNotAttack, eCanNotChangeOutfit)
    // Returns the names of all set bits, such as "eRestats, eKickable"; "eNone" for 0.
    static std::string Names(uint32_t conditions);
};

// First argument of the script function "OnEntityEvent"; the comments list the further arguments.
struct eEntityEvent {
    enum Id : int32_t {
        eAIStopEvent = 0,     // arguments: reason, index of the state machine
        eResetPosition = 1,   // arguments: x, z
        eObstacleChange = 2,  // sent when a walk is stopped because the map's obstacles changed
        eRegionChange = 3,    // arguments: old and new region
        eStopCollection = 4,
        eTeleportDisable = 5,  // argument: teleport point
        eTouchMove = 6,
        eJoystickMove = 7,
        eChooseCantAtkTarget = 8,
        eNoEnemyInAIHook = 9,
        eOnLostTransformHook = 10  // arguments: lookup id of the carried creature, TransformHook::LostTargetFlag
    };
    BOOST_DESCRIBE_NESTED_ENUM(Id, eAIStopEvent, eResetPosition, eObstacleChange, eRegionChange, eStopCollection,
                               eTeleportDisable, eTouchMove, eJoystickMove, eChooseCantAtkTarget, eNoEnemyInAIHook,
                               eOnLostTransformHook)
};

}  // namespace client
