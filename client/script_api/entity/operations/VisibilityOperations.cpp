// Operations for a creature's visibility and AI, for creatures that it carries, for followers and for floating objects.
#include "client/entity/looks/FlowObjectModule.h"
#include "client/entity/modules/CreatureHookModule.h"
#include "client/script_api/entity/CreatureOperations.h"
#include "client/script_api/entity/operations/Operations.h"

namespace client {
namespace {

struct VisibilityOperations : Creature {
    BOOST_DESCRIBE_CLASS(VisibilityOperations, (),
                         (SetHUDEnable, SetRendererLayerVisible, IsRendererLayerVisible, SetModelVisible, SetVisible,
                          (void(bool))SetSelectable, SetShadowEnable, RefreshHUDCondition,
                          (void(int, bool))SetActionModuleSharedVariable, (void(int, int))SetActionModuleSharedVariable,
                          (void(int, std::string))SetActionModuleSharedVariable,
                          (void(int, Vec3))SetActionModuleSharedVariable),
                         (), ())
};

struct MindOperations : Creature {
    static void ChangeFlagObject(Creature& creature, int id, FlowMode flowMode) {
        creature.flowObjectModule()->ChangeFlagObject(id, flowMode);
    }

    BOOST_DESCRIBE_CLASS(MindOperations, (),
                         (PauseAI, StopAI, LuaStopAI, ResumeAI, StartAI, StartAI_WithParam, StartAIWithTargetEntity,
                          SetAIOption, IsIdle, ChangeFlagObject, SetFlowEnabled, SetFlowEnabledWithType,
                          SetFlowObjectChat, SetFlowObjectChatDialogue),
                         (), ())
};

struct HookOperations : CreatureHookModule {
    BOOST_DESCRIBE_CLASS(HookOperations, (), ((bool(int, int, int, const std::string&))Hook, UnHookAll), (), ())
};

struct FollowerOperations : Creature {
    BOOST_DESCRIBE_CLASS(FollowerOperations, (),
                         (CreateFollower, DestroyFollower, SetFollowerSpeed, EnableFollower, EnableAllFollower,
                          FollowerMount, FollowerUnMount),
                         (), ())
};

}  // namespace

void AddVisibilityOperations(script::ClassBinding& binding) {
    AddCreatureOperations<VisibilityOperations>(binding);
    AddCreatureOperations<MindOperations>(binding);
    AddCreatureOperations<HookOperations, CreatureHookModule>(binding);
    AddCreatureOperations<FollowerOperations>(binding);
}

}  // namespace client
