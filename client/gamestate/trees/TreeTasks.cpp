#include "client/gamestate/trees/TreeTasks.h"

#include "client/gamestate/trees/BodyTasks.h"
#include "client/gamestate/trees/DissolveTasks.h"
#include "client/gamestate/trees/JumpToTarget.h"
#include "client/gamestate/trees/PlayEffectTasks.h"
#include "client/gamestate/trees/SetRadialBlurValue.h"
#include "client/gamestate/trees/ShowBossName.h"
#include "client/gamestate/trees/StartBehaviorTreeInChildren.h"
#include "client/gamestate/trees/Weather.h"
#include "client/gamestate/trees/WorldTasks.h"
#include "engine/core/Leads.h"

namespace client {

void RegisterTreeTasks() {
    Register<Dissolve_Real>("Dissolve_Real");
    Register<GetEntities>("GetEntities");
    Register<GetTouchPosition>("GetTouchPosition");
    Register<JumpToTarget>("JumpToTarget");
    Register<LockToTargetDir>("LockToTargetDir");
    Register<PlayEffectBase>("PlayEffectBase");
    Leads<PlayEffectBase>("effect", {"EffectID"});
    Leads<PlayEffectBase>("attachment point", {"EffectHPName"});
    Register<PlayEffectOnGameObject>("PlayEffectOnGameObject");
    Register<PlayEffectOnHPNode>("PlayEffectOnHPNode");
    Register<PlayEffectOnSelfActor>("PlayEffectOnSelfActor");
    Register<ReappearShader>("ReappearShader");
    Register<RunAnimator>("RunAnimator").Ignored("forceUpdateAnimatorInterval");
    Leads<RunAnimator>("animation", {"AnimationID"});
    Register<RunStoryAnimator>("RunStoryAnimator");
    Register<SetRadialBlurValue>("SetRadialBlurValue");
    Register<ShowBossName>("ShowBossName");
    Leads<ShowBossName>("name in the scripts", {"mBossType"});
    Register<StartBehaviorTreeInChildren>("StartBehaviorTreeInChildren");
    Register<Weather>("Weather");
}

}  // namespace client
