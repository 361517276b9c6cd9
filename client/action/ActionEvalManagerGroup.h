// Graphs that decide something about a creature, by the names that scripts give them:
//
//     ActionEvalManagerGroup::Instance()->SetEvalManager("worth_a_fight", "eval_fight");
//     if (ActionEvalManagerGroup::Instance()->GetEvalManager("worth_a_fight").Eval(&wolf)) Attack(wolf);
//
// It stands on the object of the entities' world.
#pragma once

#include "client/action/ActionManager.h"
#include "client/frame/base/Singleton.h"

namespace client {

// Its graphs run at once, not frame by frame.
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
    // Throws KeyNotFound.
    ActionEvalManager& GetEvalManager(const std::string& mgrID) const;

    BOOST_DESCRIBE_CLASS(ActionEvalManagerGroup, (Component), (), (), ())

private:
    std::unordered_map<std::string, ActionEvalManager*> m_EvalManager;  // on the same object
};

}  // namespace client
