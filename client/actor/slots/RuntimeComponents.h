// Interfaces of components that affect a model. AttachmentBehavior notifies them of events such as the model's return
// to its pool.
#pragma once

#include "client/Common.h"

namespace engine {
class Transform;
}

namespace client {

enum class AttachmentBehaviorRuntimeComponentType { None = 0, WingFader = 1, FadeAnimation = 2 };

// Implemented by faders, which change the appearance of the model while it is shown.
class IAttachmentBehaviorRuntimeComponent {
public:
    virtual AttachmentBehaviorRuntimeComponentType typeID() const = 0;
    virtual void Play(bool loop) = 0;
    virtual void SetEnable(bool value) = 0;
    virtual void OnTransformHierarchyChange(Transform& changed) = 0;  // called when an object was added below the model
    virtual void OnDespawn() = 0;

protected:
    ~IAttachmentBehaviorRuntimeComponent() = default;
};

// Implemented by behaviours of animation states that send events to other components.
class IStateMachineBehaviourEventDispatcher {
public:
    virtual void OnDespawn() = 0;

protected:
    ~IStateMachineBehaviourEventDispatcher() = default;
};

}  // namespace client
