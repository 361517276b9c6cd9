#include "engine/Engine.h"

#include "engine/animation/AnimationTypes.h"
#include "engine/animation/Animator.h"
#include "engine/audio/AudioTypes.h"
#include "engine/behaviour/BehaviourTree.h"
#include "engine/content/AssetKinds.h"
#include "engine/input/Input.h"
#include "engine/navigation/NavMesh.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Physics.h"
#include "engine/physics/PhysicsTypes.h"
#include "engine/render/Render.h"
#include "engine/render/RenderKinds.h"
#include "engine/render/RenderTypes.h"
#include "engine/sequencer/Director.h"
#include "engine/sequencer/SequencerTypes.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Interface.h"
#include "engine/ui/InterfaceKinds.h"
#include "engine/ui/InterfaceTypes.h"
#include "engine/video/VideoPlayer.h"

namespace engine {

void RegisterEngineTypes() {
    RegisterCoreTypes();
    AddContentKinds();
    AddBehaviourKinds();
    AddNavigationKinds();
    RegisterAnimationTypes();
    RegisterAudioTypes();
    RegisterPhysicsTypes();
    RegisterSequencerTypes();
    RegisterVideoTypes();
    RegisterRenderTypes();
    AddRenderKinds();
    RegisterInterfaceTypes();
    AddInterfaceKinds();
}

void InstallEngine(World& world, Device& device, AudioMixer::Output sound) {
    RegisterEngineTypes();
    InstallRender(world, device);
    Input::Install(world);
    InstallInterface(world);
    Animator::Install(world);
    Director::Install(world);
    Tweens::Install(world);
    Physics::Install(world);
    Navigation::Install(world);
    AudioMixer::Install(world, sound);
}

}  // namespace engine
