#include "engine/Engine.h"

#include "engine/animation/Animator.h"
#include "engine/behaviour/BehaviourTree.h"
#include "engine/content/AssetKinds.h"
#include "engine/input/Input.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Physics.h"
#include "engine/render/Render.h"
#include "engine/sequencer/Director.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Interface.h"
#include "engine/video/VideoPlayer.h"

namespace engine {

void InstallEngine(World& world, Device& device, AudioMixer::Output sound) {
    AddContentKinds();
    AddBehaviourKinds();
    InstallRender(world, device);
    Input::Install(world);
    InstallInterface(world);
    Animator::Install(world);
    Director::Install(world);
    Tweens::Install(world);
    Physics::Install(world);
    Navigation::Install(world);
    AudioMixer::Install(world, sound);
    RegisterVideoTypes();
}

}  // namespace engine
