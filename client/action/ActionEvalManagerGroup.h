// Action graphs that decide something about a creature, by the names that scripts choose:
//
//     ActionEvalManagerGroup::Instance()->SetEvalManager("worth_a_fight", "eval_fight");
//     if (ActionEvalManagerGroup::Instance()->GetEvalManager("worth_a_fight").Eval(&wolf)) Attack(wolf);
//
// The component is on the object of the entity world.
#pragma once

#include "client/action/ActionManager.h"
#include "client/frame/base/Singleton.h"

namespace client {

// Runs its graphs immediately instead of frame by frame.
class ActionEvalManager : public ActionManager {
public:
    bool Eval(Ref<Creature> input) { return CurrentActionRunner().Eval(input); }
    void Update() override {}
    BOOST_DESCRIBE_CLASS(ActionEvalManager, (ActionManager), (), (), ())

protected:
    Ref<Creature> owner() const override { return nullptr; }
};

class ActionEvalManagerGroup : public SharedSingletonBehaviour<ActionEvalManagerGroup> {
public:
    void SetEvalManager(const std::string& mgrID, const std::string& action);
    // Returns the manager that `SetEvalManager` created for `mgrID`. Throws KeyNotFound if there is none.
    ActionEvalManager& GetEvalManager(const std::string& mgrID) const;

    BOOST_DESCRIBE_CLASS(ActionEvalManagerGroup, (Component), (), (), ())

private:
    // by `mgrID`; the managers are components on the same object
    std::unordered_map<std::string, ActionEvalManager*> m_EvalManager;
};

}  // namespace client
