// A point on a creature that pulls another node to itself and then carries it.
//
//     hook.onHookCallback = [](Transform& hook, Transform& target) { ... };       // once, when it has arrived
//     hook.onLostCallback = [](int id, TransformHook::LostTargetFlag why) { ... };  // once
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

    float translateSpeed = 16;                                  // units a second; both speeds below 0: there at once
    float rotationSpeed = 8;                                    // degrees a second
    float rotationSpeedUpRatio = 0, translateSpeedUpRatio = 0;  // how much faster a second
    Vec3 translateOffset;  // in the hook's axes. From 0.1 on the target never counts as arrived.
    float delay = 0;
    int targetNodeID = 0;  // the hooked creature, for the hook's owner
    // False once the target's object serves somebody else: those from pools come again, even in the same frame.
    std::function<bool()> isStillIt;

    Transform* targetNode() const { return m_TargetNode.get(); }
    // None lets go, without a callback.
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
    bool m_HasHook = false;  // arrived
};

}  // namespace client
