#include "client/entity/clips/ClipTypes.h"

#include "client/entity/clips/ActorAnimCameraEvents.h"
#include "client/entity/clips/ActorAnimEventHandler.h"
#include "client/entity/clips/ActorAnimEventPreview.h"
#include "client/entity/clips/SyncEntityBonePositionWhenClipPlaying.h"

namespace client {

void RegisterClipTypes() {
    Register<ActorAnimEventHandler>("ActorAnimEventHandler");
    Register<ActorAnimEventHandlerManager>("ActorAnimEventHandlerManager");
    Register<TestActorAnimEventHandler>("TestActorAnimEventHandler");
    Register<ActorAnimEventScriptableObjectBase>("ActorAnimEventScriptableObjectBase");
    Register<ActorAnimEventCreatureVisibleScriptableObject>("ActorAnimEventCreatureVisibleScriptableObject");
    Register<ActorAnimEventGroupScriptableObject>("ActorAnimEventGroupScriptableObject");
    Register<ActorAnimEventCinemachineImpulseSource>("ActorAnimEventCinemachineImpulseSource");
    Register<ActorAnimEventCinemachineImpulseSourceScriptableObject>(
        "ActorAnimEventCinemachineImpulseSourceScriptableObject");
    Register<ActorAnimEventSetCameraFollowSourceScriptableObject>(
        "ActorAnimEventSetCameraFollowSourceScriptableObject");
    Register<SyncEntityBonePositionWhenClipPlaying>("SyncEntityBonePositionWhenClipPlaying");
    Register<SyncEntityBonePositionOnClipPlaying>("SyncEntityBonePositionOnClipPlaying");
}

}  // namespace client
