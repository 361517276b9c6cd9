// The rules that others name: about creatures (which to hide, which sign hangs over a head) and about lists of
// integers. The host defines a standard set at start-up, scripts replace them.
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

// Creatures of a kind, or those of them for whom a named rule holds. It keeps the rule that it found when it was set.
class EntityAttrConditionEval {
public:
    // Without a name the kind alone decides.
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
