#include "client/cutscene/CutsceneTypes.h"

#include "client/action/leaves/Leaves.h"
#include "client/cutscene/TimelineBehaviour.h"
#include "client/cutscene/TimelineManager.h"
#include "client/cutscene/TimelineVariables.h"
#include "client/cutscene/tracks/ComponentCallClips.h"
#include "client/cutscene/tracks/InvokeLuaClips.h"
#include "client/cutscene/tracks/TimeMachine.h"
#include "engine/lua/ScriptOffers.h"

namespace client {

void RegisterCutsceneTypes() {
    Register<TimelineBehaviour>("TimelineBehaviour");
    Register<TimelineManager>("TimelineManager");
    Register<TimelineVariables>("TimelineVariables");
    OfferToScripts<TimelineManager>();
    ActionCallbacks::invokeLuaMethod = TimelineManager::InvokeLuaMethod;
    RegisterInvokeLuaClips();
    RegisterComponentCallClips();
    RegisterFlowClips();
}

}  // namespace client
