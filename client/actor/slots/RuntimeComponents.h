// What works on a model and is told of its life by the model itself (AttachmentBehavior).
#pragma once

#include "client/Common.h"

namespace engine {
class Transform;
}

namespace client {

enum class AttachmentBehaviorRuntimeComponentType { None = 0, WingFader = 1, FadeAnimation = 2 };

// Faders: they change how the model looks as long as it is shown.
class IAttachmentBehaviorRuntimeComponent {
public:
    virtual AttachmentBehaviorRuntimeComponentType typeID() const = 0;
    virtual void Play(bool loop) = 0;
    virtual void SetEnable(bool value) = 0;
    virtual void OnTransformHierarchyChange(Transform& changed) = 0;  // something came below the model
    virtual void OnDespawn() = 0;

protected:
    ~IAttachmentBehaviorRuntimeComponent() = default;
};

// States of the model's animator that tell others of themselves.
class IStateMachineBehaviourEventDispatcher {
public:
    virtual void OnDespawn() = 0;

protected:
    ~IStateMachineBehaviourEventDispatcher() = default;
};

}  // namespace client
