// Behaviour tree tasks for the stages of cut-scenes, for example to let a creature cast a skill.
#pragma once

#include "client/Common.h"
#include "engine/behaviour/BehaviourTree.h"

namespace client {

// Stores the next record of a queue in the variables of the behaviour tree.
class ProcessMovieActorSkillQueue : public Task {
public:
    TreeValue QueueID;
    TaskStatus Tick() override;
    BOOST_DESCRIBE_CLASS(ProcessMovieActorSkillQueue, (Task), (QueueID), (), ())
};

// Lets a creature of the stage cast a skill.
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
