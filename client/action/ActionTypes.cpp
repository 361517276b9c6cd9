#include "client/action/ActionTypes.h"

#include "client/action/graph/ActionEvalManagerGroup.h"
#include "client/action/graph/ActionGroupPool.h"
#include "client/action/graph/ActionManager.h"
#include "client/action/graph/Composites.h"
#include "client/action/leaves/Leaves.h"
#include "client/action/skill/DynamicActions.h"
#include "client/action/skill/SkillControlActionRunner.h"
#include "client/action/skill/SkillDebug.h"
#include "client/action/skill/SkillModel.h"
#include "client/action/skill/skillJsonConfig.h"
#include "client/assets/loaders/ActionDataSourceLoader.h"
#include "engine/lua/ScriptOffers.h"

namespace client {

void RegisterActionNodes() {
    RegisterComposites();
    RegisterAnimatorLeaves();
    RegisterCameraLeaves();
    RegisterEffectLeaves();
    RegisterEvalLeaves();
    RegisterFlowLeaves();
    RegisterMessageLeaves();
    RegisterMoveLeaves();
    RegisterSoundLeaves();
    RegisterTreeLeaves();
    RegisterTurnLeaves();
    RegisterVisibilityLeaves();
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
    Register<SkillControlActionRunnerBriskBehaviour>("ActionSystem.SkillControlActionRunnerBriskBehaviour");
    ActionDataSourceLoader::createActionDataSources = [](const std::vector<TextAsset*>& graphs) {
        ActionGroupPool::Instance().CreateActionDataSources(graphs);
    };
}

}  // namespace client
