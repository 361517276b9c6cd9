#include "client/action/ActionTypes.h"

#include "client/action/graph/ActionGroupPool.h"
#include "client/action/graph/ActionManager.h"
#include "client/action/graph/Composites.h"
#include "client/action/leaves/Leaves.h"
#include "client/action/skill/SkillControlActionRunner.h"
#include "client/assets/loaders/ActionDataSourceLoader.h"

namespace client {

void RegisterActionNodes() {
    RegisterComposites();
    RegisterFlowLeaves();
    RegisterTreeLeaves();
}

void RegisterActionTypes() {
    RegisterActionNodes();
    Register<ActionManager>("ActionSystem.ActionManager");
    Register<SkillControlActionRunnerBriskBehaviour>("ActionSystem.SkillControlActionRunnerBriskBehaviour");
    ActionDataSourceLoader::createActionDataSources = [](const std::vector<TextAsset*>& graphs) {
        ActionGroupPool::Instance().CreateActionDataSources(graphs);
    };
}

}  // namespace client
