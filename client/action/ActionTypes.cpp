#include "client/action/ActionTypes.h"

#include "client/action/ActionEvalManagerGroup.h"
#include "client/action/ActionManager.h"
#include "client/action/Composites.h"

namespace client {

void RegisterActionTypes() {
    RegisterComposites();
    Register<ActionEvalManager>("ActionSystem.ActionEvalManager");
    Register<ActionEvalManagerGroup>("ActionSystem.ActionEvalManagerGroup");
    Register<ActionManager>("ActionSystem.ActionManager");
}

}  // namespace client
