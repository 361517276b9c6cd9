// The behaviour trees of a stage, which Lua scripts control by index. An invalid index throws.
//
//     stage:InitBehaviors(2)
//     stage:SetupBehavior(0, 104)
//     stage:SetBehaviorValueInt(0, "#ACTIONID", 12)
//     stage:EnableBehavior(0)
#pragma once

#include "client/common/Scheduler.h"
#include "client/entity/settings/BehaviorTreeProxy.h"

namespace client {

class BehaviorTreeProxyArray : public Scheduler {
public:
    std::vector<Ref<BehaviorTreeProxy>> Behaviors;

    void InitBehaviors(int count);  // replaces the list with new trees
    void DisableBehavior(int index, bool pause);
    // Stops the tree and configures it from the row `behaviorID` of the common behaviours' table. If there is no such
    // row, the tree is only stopped.
    void SetupBehavior(int index, int behaviorID);
    void EnableBehavior(int index) { Tree(index).EnableBehaviour(); }
    int GetBehaviorState(int index) const { return Tree(index).GetBehaviorState(); }

    void SetBehaviorValue(int index, const std::string& name, const Variant& value) {
        Tree(index).SetBehaviorValue(name, value);
    }
    void SetBehaviorValueInt(int index, const std::string& name, int v) { SetBehaviorValue(index, name, v); }
    void SetBehaviorValueBool(int index, const std::string& name, bool v) { SetBehaviorValue(index, name, v); }
    void SetBehaviorValueFloat(int index, const std::string& name, float v) { SetBehaviorValue(index, name, v); }
    void SetBehaviorValueString(int index, const std::string& name, const std::string& v) {
        SetBehaviorValue(index, name, v);
    }
    void SetBehaviorValueTransform(int index, const std::string& name, Transform* v) {
        SetBehaviorValue(index, name, v);
    }
    void SetBehaviorValueVector3(int index, const std::string& name, const Vec3& v) {
        SetBehaviorValue(index, name, v);
    }
    void SetBehaviorValueStringArray(int index, const std::string& name, const std::vector<std::string>& v) {
        SetBehaviorValue(index, name, v);
    }
    void SetBehaviorValueGameObject(int index, const std::string& name, SceneObject* v) {
        SetBehaviorValue(index, name, v);
    }
    void SetBehaviorValueXZ(int index, const std::string& name, float x, float z) {
        SetBehaviorValue(index, name, Vec3{x, 0, z});
    }

    void SendBehaviorEvent(int index, const std::string& event) { Tree(index).SendEvent(event); }
    void SendBehaviorEventString(int index, const std::string& event, const std::string& v) {
        Tree(index).SendEvent(event, v);
    }
    void SendBehaviorEventVector3(int index, const std::string& event, const Vec3& v) {
        Tree(index).SendEvent(event, v);
    }
    void SendBehaviorEventStringString(int index, const std::string& event, const std::string& a,
                                       const std::string& b) {
        Tree(index).SendEvent(event, a, b);
    }
    void SendBehaviorEventStringVector3(int index, const std::string& event, const std::string& a, const Vec3& b) {
        Tree(index).SendEvent(event, a, b);
    }
    void SendBehaviorEventVector3Vector3(int index, const std::string& event, const Vec3& a, const Vec3& b) {
        Tree(index).SendEvent(event, a, b);
    }
    void SendBehaviorEventStringArray(int index, const std::string& event, const std::vector<std::string>& v) {
        Tree(index).SendEvent(event, v);
    }

    BOOST_DESCRIBE_CLASS(BehaviorTreeProxyArray, (Scheduler),
                         (Behaviors, InitBehaviors, DisableBehavior, SetupBehavior, EnableBehavior, GetBehaviorState,
                          SetBehaviorValue, SetBehaviorValueInt, SetBehaviorValueBool, SetBehaviorValueFloat,
                          SetBehaviorValueString, SetBehaviorValueTransform, SetBehaviorValueVector3,
                          SetBehaviorValueStringArray, SetBehaviorValueGameObject, SetBehaviorValueXZ,
                          SendBehaviorEvent, SendBehaviorEventString, SendBehaviorEventVector3,
                          SendBehaviorEventStringString, SendBehaviorEventStringVector3,
                          SendBehaviorEventVector3Vector3, SendBehaviorEventStringArray),
                         (), ())

protected:
    BehaviorTreeProxy& Tree(int index) const;
};

}  // namespace client
