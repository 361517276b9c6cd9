// Operations for a creature's position, behaviour trees, selection and single properties: Creature_MoveSpeed(id) reads
// a property, Creature_MoveSpeed_set(id, 5) writes it and returns the 5.
#include "client/actor/model/Actor.h"
#include "client/entity/buffs/CreatureBuffs.h"
#include "client/script_api/entity/CreatureOperations.h"
#include "client/script_api/entity/operations/Operations.h"

namespace client {
namespace {

struct PlaceOperations : Creature {
    using Creature::DetectGround;
    // Sets `y` to the height of the ground or, where that is unknown, to the creature's own height.
    static bool DetectGround(Creature& creature, float x, float z, float& y) {
        y = creature.GetPosition3D().y;
        return creature.DetectGround(x, z, y);
    }

    BOOST_DESCRIBE_CLASS(PlaceOperations, (),
                         (GetPosition2D, GetPosition3D, GetForward, GetRight, TransformPoint, GetPositionXZ,
                          (bool())DetectGround, (bool(Creature&, float, float, float&))DetectGround, MoveTowardGround,
                          GetBoundBottom, SetCollider2DFlag, SetOnGround, HideHUDDisplay,
                          (void(eHUD_DisplayFlag, eHUD_DisplayFlag))RefreshHUDDisplay, StartBehaviorTree,
                          DisableBehaviorTree, RestartBehaviorTree, InitAttrShouldSendToLua, SetAttrShouldSendToLua),
                         (), ())
};

struct SelectionOperations : Creature {
    BOOST_DESCRIBE_CLASS(SelectionOperations, (),
                         ((void(uint32_t, bool, bool))SetSelectable, GetSelectable, GetSelectableWithLogic,
                          SetSelectableWithLogic, TemporaryDisableSelection, IsSelectable, OnSelected, OnDeselected),
                         (), ())
};

struct Properties : Creature {
    static std::optional<std::string> CurrentAIState(Creature& creature) {
        const std::string state = creature.CurrentAIState();
        return state.empty() ? std::nullopt : std::optional(state);
    }
    // Returns the id of the current animation, or -1 while the model is still loading, since no animation is played
    // then.
    static int CurrentAnimationID(Creature& creature) {
        return creature.hasActor() && creature.actor()->mainAsset() ? creature.CurrentAnimationID() : -1;
    }
    static float radiusForSkillCollision(Creature& creature) { return creature.m_RadiusForSkillCollision; }
    static int CampValue(Creature& creature) { return creature.campValue(); }
    static bool disableBuff(Creature& creature) { return creature.AskModule(&CreatureBuffs::disableBuff); }
    static bool disableBuff_set(Creature& creature, bool value) {
        creature.buffs().SetDisableBuff(value);
        return value;
    }
    // Unlike SetCampValue, this notifies nobody.
    static int CampValue_set(Creature& creature, int value) { return creature.m_CampValue = value; }

    BOOST_DESCRIBE_CLASS(Properties, (),
                         (isClientControl, IsWalking, CurrentAnimationID, IsAnimationIdle, disableBuff, disableBuff_set,
                          attackSpeedRatio, skipFrustumCull, disableEffect, CurrentAIState, IsRunningMainCommand,
                          IsRunningMoveCommand, RunningMainCommandType, logicState, CanWalk, MoveSpeed, IsMoving,
                          TurnSpeed, IsDead, IsNetworkStateBattle, radiusForSkillCollision, Dir, TargetDir, CampValue,
                          CampValue_set, collisionRadius),
                         (), ())
};

}  // namespace

void AddPlaceOperations(script::ClassBinding& binding) {
    AddCreatureOperations<PlaceOperations>(binding);
    AddCreatureOperations<SelectionOperations>(binding);
    AddCreatureOperations<Properties>(binding);
    AddCreatureSetter<&Creature::SetLogicState>(binding, "logicState");
    AddCreatureSetter<&Creature::SetMoveSpeed>(binding, "MoveSpeed");
    AddCreatureSetter<&Creature::SetIsMoving>(binding, "IsMoving");
    AddCreatureSetter<&Creature::SetTurnSpeed>(binding, "TurnSpeed");
    AddCreatureSetter<&Creature::SetDir>(binding, "Dir");
    AddCreatureSetter<&Creature::SetTargetDir>(binding, "TargetDir");
}

}  // namespace client
