#include "client/entity/settings/BehaviorTreeProxy.h"

#include "client/assets/loaders/ActionDataSourceLoader.h"
#include "engine/core/Log.h"

namespace client {

bool BehaviorTreeProxy::SetCurrentBehavior(const std::string& treeName) {
    if (treeName == currentBehaviorName) return true;
    Strong<ExternalBehaviour> tree = ExternalBehaviorTreeManager::GetExternalBehaviorTree(treeName);
    if (!tree) return LogError("unable to find behavior tree {}", treeName), false;
    currentBehaviorName = treeName;
    SetExternalBehaviour(tree);
    return true;
}

}  // namespace client
