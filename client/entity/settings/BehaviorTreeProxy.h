// A behaviour tree that the behaviour tables set up:
//
//     BehaviorActionConfig::Instance().SetupBehavior(wolf.AddComponent<BehaviorTreeProxy>(), 104);
#pragma once

#include "client/entity/settings/BehaviorActionConfig.h"
#include "engine/behaviour/BehaviourTree.h"

namespace client {

class BehaviorTreeProxy : public BehaviourTree, public IBehaviorTreeProxy {
public:
    std::string currentBehaviorName;

    bool SetCurrentBehavior(const std::string& treeName) override;
    void SetBehaviorValue(const std::string& variable, const Variant& value) override { SetVariable(variable, value); }

    BOOST_DESCRIBE_CLASS(BehaviorTreeProxy, (BehaviourTree),
                         (currentBehaviorName, SetCurrentBehavior, SetBehaviorValue), (), ())
};

}  // namespace client
