// A behaviour tree that is configured by the behaviour tables:
//
//     BehaviorActionConfig::Instance().SetupBehavior(wolf.AddComponent<BehaviorTreeProxy>(), 104);
#pragma once

#include "client/action/BehaviorActionConfig.h"
#include "engine/behaviour/BehaviourTree.h"

namespace client {

class BehaviorTreeProxy : public BehaviourTree, public IBehaviorTreeProxy {
public:
    std::string currentBehaviorName;

    bool SetCurrentBehavior(const std::string& treeName) override;
    void SetBehaviorValue(const std::string& variable, const Variant& value) override { SetVariable(variable, value); }
    void SetBehaviorValueXZ(const std::string& key, float x, float z) { SetVariable(key, Vec3(x, 0, z)); }
    Vec3 GetBehaviorValueVector3(const std::string& name) { return GetVariable(name).As<Vec3>(); }
    int GetBehaviorState() const { return int(executionStatus()); }
    void SendBehaviorEvent(const std::string& eventname, const Variant& first = {}, const Variant& second = {}) {
        SendEvent(eventname, first, second);
    }

    BOOST_DESCRIBE_CLASS(BehaviorTreeProxy, (BehaviourTree),
                         (currentBehaviorName, SetCurrentBehavior, SetBehaviorValue, SetBehaviorValueXZ,
                          GetBehaviorValueVector3, GetBehaviorState, SendBehaviorEvent),
                         (), ())
};

}  // namespace client
