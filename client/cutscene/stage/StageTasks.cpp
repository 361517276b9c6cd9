/*
 * Lets behaviour trees drive stage components and makes the stage types known by name to the
 * engine and to scripts. Both tasks look up their component on each tick, forward their values to
 * it and finish in that same tick. They report success even if the component is missing, so a tree
 * can't branch on whether anything happened.
 */
#include "client/cutscene/stage/StageTasks.h"

#include "client/cutscene/stage/ActorFakeSkillStage.h"
#include "client/cutscene/stage/ArenaCameraRoot.h"
#include "client/cutscene/stage/MovieStageScene.h"
#include "client/entity/player/StorySystem.h"
#include "engine/core/Leads.h"
#include "engine/lua/ScriptOffers.h"

namespace client {

// Looks for the stage on the object that the task itself belongs to, whereas MovieActorUseSkill
// can be pointed at another object through InputGameObject.
TaskStatus ProcessMovieActorSkillQueue::Tick() {
    if (auto* stage = sceneObject().GetComponent<ActorFakeSkillStage>()) stage->ProcessQueue(QueueID.As<int>());
    return TaskStatus::Success;
}

TaskStatus MovieActorUseSkill::Tick() {
    if (auto* actor = DefaultObject(InputGameObject).GetComponent<MovieActor>())
        actor->UseSkill(AnimatorID, SkillID.As<int>(), IsMoving.As<bool>(), MoveTo.As<Vec3>(),
                        TargetGameObject.As<SceneObject*>(), std::nullopt);
    return TaskStatus::Success;
}

void RegisterStageTypes() {
    Register<StorySystem>("StorySystem");
    Register<BehaviorTreeProxyArray>("BehaviorTreeProxyArray");
    Register<MovieActor>("MovieActor").Ignored("mActor");
    Register<MovieStage>("MovieStage");
    Register<MovieAnimationStage>("MovieAnimationStage").Ignored("delay", "rate");
    Register<MovieStageScene>("MovieStageScene").Ignored("event_param2");
    Register<ActorFakeSkillStage>("ActorFakeSkillStage");
    Register<ArenaCameraRoot>("ArenaCameraRoot");
    Register<ProcessMovieActorSkillQueue>("ProcessMovieActorSkillQueue");
    Register<MovieActorUseSkill>("MovieActorUseSkill");
    Leads<MovieActorUseSkill>("skill", {"SkillID"});
    // Scripts reach the story system through the property `Instance`, which is bound to
    // StorySystem::TheOne. The enum is bound in the same step.
    OfferToScripts([] {
        BindEnum<eStoryState>("eStoryState");
        BindClass<StorySystem>(
            {}, [](script::ClassBinding& story) { script::AddProperty<&StorySystem::TheOne>(story, "Instance"); });
    });
    OfferToScripts<MovieAnimationStage>();
    OfferToScripts<MovieStageScene>();
}

}  // namespace client
