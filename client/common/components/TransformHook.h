// A hook on a creature that pulls another node towards itself and then carries it.
//
//     hook.onHookCallback = [](Transform& hook, Transform& target) { ... };  // called once, when the target arrives
//     hook.onLostCallback = [](int id, TransformHook::LostTargetFlag why) { ... };  // called once
//     hook.SetTargetNode(&prey.transform());
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"

namespace client {

class TransformHook : public Component {
public:
    enum class LostTargetFlag { Disable = 0, Change = 1, Lost = 2 };
    BOOST_DESCRIBE_NESTED_ENUM(LostTargetFlag, Disable, Change, Lost)

    std::function<void(Transform& src, Transform& dst)> onHookCallback;
    std::function<void(int id, LostTargetFlag flag)> onLostCallback;

    // units per second; if both speeds are negative, the target arrives immediately
    float translateSpeed = 16;
    float rotationSpeed = 8;  // degrees per second
    // growth of the speeds per second, relative to the values above
    float rotationSpeedUpRatio = 0, translateSpeedUpRatio = 0;
    // The target is pulled to this offset from the hook, in the hook's local axes. If its length is 0.1 or more, the
    // target never counts as arrived.
    Vec3 translateOffset;
    float delay = 0;
    int targetNodeID = 0;  // the id of the hooked creature; used only by the hook's owner
    // Returns whether the target's object still belongs to the same creature. Pooled objects can be reused for another
    // creature within the same frame.
    std::function<bool()> isStillIt;

    Transform* targetNode() const { return m_TargetNode.get(); }
    // Sets the node that the hook pulls. Null releases it without a callback.
    void SetTargetNode(Transform* node);
    virtual void OnSetTarget();
    virtual void OnUpdate();

    void LateUpdate() override { OnUpdate(); }
    void OnDisable() override { OnLostTarget(LostTargetFlag::Disable); }

    BOOST_DESCRIBE_CLASS(TransformHook, (Component),
                         (translateSpeed, rotationSpeed, rotationSpeedUpRatio, translateSpeedUpRatio, translateOffset,
                          delay),
                         (), ())

private:
    void OnFinishHookLerpStep();
    void OnLostTarget(LostTargetFlag flag);
    void Carry();

    Ref<Transform> m_TargetNode;
    float m_TranslateSpeedRatio = 1, m_RotationSpeedRatio = 1, m_DelayTimePass = 0;
    bool m_HasHook = false;  // whether the target has arrived at the hook, which then carries it
};

}  // namespace client
