#include "client/action/ActionTypes.h"

#include "client/action/graph/ActionEvalManagerGroup.h"
#include "client/action/graph/ActionGroupPool.h"
#include "client/action/graph/ActionManager.h"
#include "client/action/graph/Composites.h"
#include "client/action/leaves/Leaves.h"
#include "client/action/skill/SkillControlActionRunner.h"
#include "client/assets/loaders/ActionDataSourceLoader.h"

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
    Register<ActionEvalManager>("ActionSystem.ActionEvalManager");
    Register<ActionEvalManagerGroup>("ActionSystem.ActionEvalManagerGroup");
    Register<ActionManager>("ActionSystem.ActionManager");
    Register<SkillControlActionRunnerBriskBehaviour>("ActionSystem.SkillControlActionRunnerBriskBehaviour");
    ActionDataSourceLoader::createActionDataSources = [](const std::vector<TextAsset*>& graphs) {
        ActionGroupPool::Instance().CreateActionDataSources(graphs);
    };
}

}  // namespace client
