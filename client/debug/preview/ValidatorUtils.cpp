#include "client/debug/preview/ValidatorUtils.h"

#include "engine/animation/Animator.h"
#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"
#include "engine/render/effects/ParticleSystem.h"

namespace client {

bool ValidatorUtils::HasUpdateMethod(const Component& behaviour) {
    return behaviour.type().hooks != 0;
}

void ValidatorUtils::CheckIfBriskBehaviorsDisabled(const Component& component) {
    constexpr const char* intro = "[战斗场景遇到这个Bug请反馈到技术] ";
    const SceneObject& object = component.sceneObject();
    for (const Component* each : object.GetComponentsInChildren<Component>(true))
        if (each->enabled() && HasUpdateMethod(*each))
            LogError("{}All BriskBehaviour In objName:{} : typeName:{} ,ScriptName:{} should be disabled", intro,
                     object.name(), each->type().shortName, each->name());
    for (const ParticleSystem* each : object.GetComponentsInChildren<ParticleSystem>(true))
        if (each->isPlaying() || each->isPaused())
            LogError("{}All ParticleSystem In objName:{} typeName:{} should be disabled", intro, object.name(),
                     each->type().shortName);
    for (const Animator* each : object.GetComponentsInChildren<Animator>(true))
        if (each->enabled())
            LogError("{}All Animator In objName:{} typeName:{} should be disabled", intro, object.name(),
                     each->type().shortName);
}

}  // namespace client
