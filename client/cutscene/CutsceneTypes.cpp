/*
 * Makes the cut-scene classes known to the type registry, so that they can be found by name, and
 * has each group of clips and tracks register its own types. Of the classes here, only
 * TimelineManager is offered to scripts, which reach cut-scenes through it.
 */
#include "client/cutscene/CutsceneTypes.h"

#include "client/cutscene/TimelineBehaviour.h"
#include "client/cutscene/TimelineManager.h"
#include "client/cutscene/TimelineVariables.h"
#include "client/cutscene/stage/StageTasks.h"
#include "client/cutscene/tracks/calls/ComponentCallClips.h"
#include "client/cutscene/tracks/calls/InvokeLuaClips.h"
#include "client/cutscene/tracks/calls/TimeMachine.h"
#include "client/cutscene/tracks/cameras/CameraClips.h"
#include "client/cutscene/tracks/clamps/MixerClamp.h"
#include "client/cutscene/tracks/creatures/CreatureCommonClip.h"
#include "client/cutscene/tracks/objects/FindClips.h"
#include "client/cutscene/tracks/screens/VideoClips.h"
#include "client/entity/player/PlayerAvatarControl.h"
#include "client/entity/player/StorySystem.h"
#include "engine/lua/ScriptOffers.h"

namespace client {

void RegisterCutsceneTypes() {
    Register<TimelineBehaviour>("TimelineBehaviour");
    Register<TimelineManager>("TimelineManager");
    Register<TimelineVariables>("TimelineVariables");
    OfferToScripts<TimelineManager>();
    // Applies a running cut-scene's restrictions to a local player who is created during it.
    PlayerAvatarControl::onPlayerCreated.AddUnique({[](int64_t) {
                                                        // Setting the state to the value it already has is
                                                        // deliberate: it runs SetStoryState again now that
                                                        // there is a player to restrict. The state is read
                                                        // when the player is created, not when this handler
                                                        // is added, so the player's id isn't needed.
                                                        StorySystem& story = StorySystem::Instance();
                                                        story.SetStoryState(story.currentStoryState());
                                                    },
                                                    Delegate<void(int64_t)>::Token{1}});
    RegisterStageTypes();
    RegisterInvokeLuaClips();
    RegisterComponentCallClips();
    RegisterCreatureClips();
    RegisterObjectClips();
    RegisterScreenClips();
    RegisterCameraClips();
    RegisterClamps();
    RegisterFlowClips();
}

}  // namespace client
