// Rules that data and scripts refer to by name: about creatures (which to hide, which overhead display to use) and
// about lists of integers. The C++ client defines a default set at start-up; scripts may replace them.
//
//     auto hide = EntityEvalFunction::Instance().GetEvalFunction<bool>("eval_hide_pet");
//     if (hide(creature)) ...
#pragma once

#include "client/common/EvalFunction.h"
#include "client/entity/creature/ICreature.h"
#include "client/net/eEntityType.h"

namespace client {

class EntityEvalFunction : public EvalFunctionGeneric<ICreature&>, public Singleton<EntityEvalFunction> {};
class GenericIntEvalFunction : public EvalFunctionGeneric<const std::vector<int>&>,
                               public Singleton<GenericIntEvalFunction> {};

// A condition on creatures: their kind and, optionally, a named rule. The rule is looked up once, in the constructor.
class EntityAttrConditionEval {
public:
    // `name` is that of the rule. Without it, only the creature's kind is checked.
    explicit EntityAttrConditionEval(int entityType = TYPE_OTHER_PLAYER, const std::optional<std::string>& name = {});
    void SetEntityType(int type) { entityType_ = type; }
    int entityType() const { return entityType_; }
    bool Eval(ICreature& creature) const {
        return creature.entityType() == entityType_ && (!m_Condition || m_Condition(creature));
    }

private:
    int entityType_;
    EntityEvalFunction::Function<bool> m_Condition;
};

}  // namespace client
