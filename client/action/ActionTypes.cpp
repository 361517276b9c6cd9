#include "client/action/ActionTypes.h"

#include "client/action/graph/ActionEvalManagerGroup.h"
#include "client/action/graph/ActionManager.h"
#include "client/action/graph/Composites.h"
#include "client/action/leaves/Leaves.h"
#include "client/action/skill/DynamicActions.h"
#include "client/action/skill/SkillControlActionRunner.h"
#include "client/action/skill/SkillDebug.h"
#include "client/action/skill/SkillModel.h"
#include "client/action/skill/SkillUsage.h"
#include "client/action/skill/skillJsonConfig.h"
#include "client/entity/settings/CommandDefaults.h"
#include "engine/lua/ScriptOffers.h"

namespace client {

void RegisterActionNodes() {
    RegisterComposites();
    RegisterAnimatorLeaves();
    RegisterCameraLeaves();
    RegisterCameraShake();
    RegisterEffectLeaves();
    RegisterEvalLeaves();
    RegisterFlowLeaves();
    RegisterLookLeaves();
    RegisterMessageLeaves();
    RegisterMoveLeaves();
    RegisterSoundLeaves();
    RegisterTreeLeaves();
    RegisterStageLeaves();
    RegisterTurnLeaves();
    RegisterVisibilityLeaves();
    RegisterWindowLeaves();
}

// Scripts get it for a skill that they have set up, and may change this much of it.
static void BindSkillUsage() {
    script::ClassBinding usage{TypeOf<SkillUsage>()};
    script::AddMember<SkillUsage>(usage, "group", &SkillUsage::group);
    script::AddMember<SkillUsage>(usage, "LastUseTime", &SkillUsage::LastUseTime);
    usage.Finish("SkillUsage");
}

void RegisterActionTypes() {
    RegisterActionNodes();
    RegisterDynamicActions();
    SkillModel::ProvideTables();
    Register<ActionEvalManager>("ActionSystem.ActionEvalManager");
    Register<ActionEvalManagerGroup>("ActionSystem.ActionEvalManagerGroup");
    Register<ActionManager>("ActionSystem.ActionManager");
    Register<SkillDebug>("SkillDebug");
    Register<SkillDefine>("SkillDefine");
    Register<skillJsonConfig>("skillJsonConfig");
    OfferToScripts<SkillDefine>();
    Register<SkillUsage>("SkillUsage");
    OfferToScripts(BindSkillUsage);
    Register<SkillControlActionRunnerBriskBehaviour>("ActionSystem.SkillControlActionRunnerBriskBehaviour");
    Register<CommandPriorityAsset>("CommandPriorityAsset");
}

}  // namespace client
