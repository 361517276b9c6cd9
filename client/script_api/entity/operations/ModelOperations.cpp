// Operations for a creature's model, animations, attributes and size.
#include "client/entity/world/EntityPhysicsExtend.h"
#include "client/script_api/entity/CreatureOperations.h"
#include "client/script_api/entity/operations/Operations.h"

namespace client {
namespace {

struct AnimatorOperations : Creature {
    BOOST_DESCRIBE_CLASS(AnimatorOperations, (),
                         (SetAnimatorSpeed, SwitchToBornAnimator, SwitchToNormalAnimator,
                          (void(int, int))SwitchToAnimator, (void(const std::string&, int))SwitchToAnimator,
                          RunAnimator, RunAnimatorIdle, StopAnimator, SetRuntimeAnimatorController,
                          SetAnimatorOverrideController, ResetAnimation, SetAnimatorPose,
                          (void(int, int, const std::string&, bool))PushAnimatorPose, PopAnimatorPose,
                          SetAnimatorHighestPriorityPose, SetAnimatorFlag, SetAnimatorIdleID, SetAnimator,
                          ReplaceAnimationID, RemoveAnimationID, PlayAppearAnimation),
                         (), ())
};

struct ModelOperations : Creature {
    static Creature* RayCastPosition(Creature& creature, const Vec3& target) {
        return EntityPhysicsExtend::RayCastPosition(creature, target);
    }
    static void UpdateHair(Creature&, uint32_t hairID) {}  // no model has hair that could be updated

    BOOST_DESCRIBE_CLASS(ModelOperations, (),
                         (RayCastPosition, SetCampValue, CanLogicallyMount, SetModelSize, SetModelSize_Lerp,
                          EnableCharacterController, AddToCinemachineTargetGroup, RemoveFromCinemachineTargetGroup,
                          HideAlarm, GetAttrInt, GetAttrUInt, GetAttrFloat, GetAttrLong, GetAttrULong, GetAttrString,
                          HideBodyPart, HideWeapon, UpdateHair, GetHitMassCenter, GetBoundWidth, GetBoundHeight,
                          GetBoundTop),
                         (), ())
};

}  // namespace

void AddModelOperations(script::ClassBinding& binding) {
    AddCreatureOperations<AnimatorOperations>(binding);
    AddCreatureOperations<ModelOperations>(binding);
}

}  // namespace client
