// Settings of commands and common animations: the assets that designers edit, and the values currently in use.
#pragma once

#include "client/actor/animation/ActorAnimationID.h"
#include "client/entity/commands/CommandPrioritySetting.h"
#include "client/files/ConfigHolders.h"
#include "client/net/eEntityType.h"

namespace client {

// Settings of commands and animations: the values currently in use.
struct CommandDefines {
    static inline int cIdleAnimationID = 0, cWalkAnimationID = 1;
    static inline float cMinAnimtorSpeed = 0.01f, cMaxAnimtorSpeed = 2;
    static inline bool enablePushBackWhenCloseToTarget = true;
    static inline float pushBackAverageAttackRangeScale = 0.6f;
    static inline std::vector<eEntityType> pushBackTargetEntitytTypes = {TYPE_MONSTER};
    static inline CommandPrioritySetting commandPrioritySetting;
    static inline float walkCommandDistanceNetworkSyncInterval = 5;
};

class CommandConfig : public Asset {
public:
    struct SkillCommandPushPlayerBack {
        bool enablePushBackWhenCloseToTarget = true;
        float pushBackAverageAttackRangeScale = 0.5f;
        std::vector<eEntityType> pushBackTargetEntitytTypes = {TYPE_MONSTER};
        void Initialize() const;
        BOOST_DESCRIBE_CLASS(SkillCommandPushPlayerBack, (),
                             (enablePushBackWhenCloseToTarget, pushBackAverageAttackRangeScale,
                              pushBackTargetEntitytTypes),
                             (), ())
    };
    struct BehaviorTreeID {
        int deadID = 1, reliveID = 2, getHitID = 10, disappearID = 20, walkID = 100, walkTrapID = 104,
            walkPlayerID = 105, serverNPCIdleID = 2001, serverNPCTurnaroundID = 2101, playerIdleID = 3001;
        void Initialize() const;
        BOOST_DESCRIBE_CLASS(BehaviorTreeID, (),
                             (deadID, reliveID, getHitID, disappearID, walkID, walkTrapID, walkPlayerID,
                              serverNPCIdleID, serverNPCTurnaroundID, playerIdleID),
                             (), ())
    };
    struct MoveCommandConfig {
        float m_WalkCommandDistanceNetworkSyncInterval = 5;
        void Initialize() const;
        BOOST_DESCRIBE_CLASS(MoveCommandConfig, (), (m_WalkCommandDistanceNetworkSyncInterval), (), ())
    };

    SkillCommandPushPlayerBack m_SkillCommandPushPlayerBack;
    BehaviorTreeID m_BehaviorTreeID;
    MoveCommandConfig m_MoveCommandConfig;

    // Copies the settings to CommandDefines and the other places where they are used.
    void Initialize() const;

    BOOST_DESCRIBE_CLASS(CommandConfig, (Asset), (m_SkillCommandPushPlayerBack, m_BehaviorTreeID, m_MoveCommandConfig),
                         (), ())
};

class AnimatorActionConfig : public Asset {
public:
    float minAnimtorSpeed = 0.01f, maxAnimtorSpeed = 2;
    int idleAnimationID = 0, walkAnimationID = 1, jumpAnimationID = 1020, getHitAnimationID = 1040,
        wingEnterAnimationID = 10000, wingIdleAnimationID = 10001;

    // Makes these settings the ones in use.
    void Apply() const;

    BOOST_DESCRIBE_CLASS(AnimatorActionConfig, (Asset),
                         (minAnimtorSpeed, maxAnimtorSpeed, idleAnimationID, walkAnimationID, jumpAnimationID,
                          getHitAnimationID, wingEnterAnimationID, wingIdleAnimationID),
                         (), ())
};

}  // namespace client
