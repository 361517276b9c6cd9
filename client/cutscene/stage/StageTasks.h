// Tasks of behaviour trees that play on stages.
#pragma once

#include "client/Common.h"
#include "engine/behaviour/BehaviourTree.h"

namespace client {

// The tree's stage puts the next record of that queue into the tree's variables.
class ProcessMovieActorSkillQueue : public Task {
public:
    TreeValue QueueID;
    TaskStatus Tick() override;
    BOOST_DESCRIBE_CLASS(ProcessMovieActorSkillQueue, (Task), (QueueID), (), ())
};

// A figure of the stage casts a skill.
class MovieActorUseSkill : public Task {
public:
    TreeValue SkillID, IsMoving, MoveTo, InputGameObject, TargetGameObject;
    int AnimatorID = 0;
    TaskStatus Tick() override;
    BOOST_DESCRIBE_CLASS(MovieActorUseSkill, (Task),
                         (SkillID, IsMoving, MoveTo, InputGameObject, TargetGameObject, AnimatorID), (), ())
};

void RegisterStageTypes();

}  // namespace client
