#include "client/entity/settings/CommandDefaults.h"

namespace client {

void CommandConfig::SkillCommandPushPlayerBack::Initialize() const {
    CommandDefines::enablePushBackWhenCloseToTarget = enablePushBackWhenCloseToTarget;
    CommandDefines::pushBackAverageAttackRangeScale = pushBackAverageAttackRangeScale;
    CommandDefines::pushBackTargetEntitytTypes = pushBackTargetEntitytTypes;
}

void CommandConfig::BehaviorTreeID::Initialize() const {
    using Defaults = eDefaultActionBehaviors;
    Defaults::deadID = deadID;
    Defaults::reliveID = reliveID;
    Defaults::getHitID = getHitID;
    Defaults::disappearID = disappearID;
    Defaults::walkID = walkID;
    Defaults::walkTrapID = walkTrapID;
    Defaults::walkPlayerID = walkPlayerID;
    Defaults::serverNPCIdleID = serverNPCIdleID;
    Defaults::serverNPCTurnaroundID = serverNPCTurnaroundID;
    Defaults::playerIdleID = playerIdleID;
}

void CommandConfig::MoveCommandConfig::Initialize() const {
    CommandDefines::walkCommandDistanceNetworkSyncInterval = m_WalkCommandDistanceNetworkSyncInterval;
}

void CommandConfig::Initialize() const {
    m_SkillCommandPushPlayerBack.Initialize();
    m_BehaviorTreeID.Initialize();
    m_MoveCommandConfig.Initialize();
}

void AnimatorActionConfig::Apply() const {
    CommandDefines::cMinAnimtorSpeed = minAnimtorSpeed;
    CommandDefines::cMaxAnimtorSpeed = maxAnimtorSpeed;
    CommandDefines::cIdleAnimationID = ActorAnimationID::stand = idleAnimationID;
    CommandDefines::cWalkAnimationID = ActorAnimationID::walk = walkAnimationID;
    ActorAnimationID::jump = jumpAnimationID;
    ActorAnimationID::getHit = getHitAnimationID;
    ActorAnimationID::fadeEnter = wingEnterAnimationID;
    ActorAnimationID::fadeIdle = wingIdleAnimationID;
}

}  // namespace client
