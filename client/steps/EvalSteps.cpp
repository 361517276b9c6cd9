// Steps that check a condition of the creature and return success or failure, so that graphs can branch.

#include "client/action/ActionKind.h"
#include "client/entity/buffs/CreatureBuffs.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/world/EntityManager.h"
#include "client/net/eEntityType.h"
#include "client/steps/ActionEvalVariable.h"
#include "client/steps/Steps.h"
#include "engine/core/Leads.h"

namespace client {
namespace {

class EvalAction : public Action {
public:
    BOOST_DESCRIBE_CLASS(EvalAction, (Action), (), (), ())

protected:
    virtual bool Eval() const = 0;

    // Returns the creature's attributes. Throws if it has none, such as a character preview.
    const NetAttributeBase& Attributes() const {
        if (!m_Creature->EntityAttr()) throw MissingObject("the creature has no attributes to compare");
        return *m_Creature->EntityAttr();
    }
    static bool Holds(eCompareType comparison, int order) {
        switch (comparison) {
            case eCompareType::equal:
                return order == 0;
            case eCompareType::not_equal:
                return order != 0;
            case eCompareType::greater:
                return order > 0;
            case eCompareType::greater_equal:
                return order >= 0;
            case eCompareType::less:
                return order < 0;
            case eCompareType::less_equal:
                return order <= 0;
            default:
                return false;
        }
    }

private:
    ActionStatus OnUpdate() override { return Eval() ? ActionStatus::Success : ActionStatus::Failure; }
};

class EvalIsMonsterTypeAction : public EvalAction {
public:
    bool flag = true;
    int globalVarID = 0;  // id of a global list of monster types
    BOOST_DESCRIBE_CLASS(EvalIsMonsterTypeAction, (EvalAction), (flag, globalVarID), (), ())

private:
    bool Eval() const override { return ActionEvalVariable::IsMonsterType(*m_Creature, globalVarID) == flag; }
};

class EvalIsFriendlyAction : public EvalAction {
public:
    bool flag = true;
    BOOST_DESCRIBE_CLASS(EvalIsFriendlyAction, (EvalAction), (flag), (), ())

private:
    bool Eval() const override { return ActionEvalVariable::IsFriendly(*m_Creature) == flag; }
};

class EvalIsEnemyAction : public EvalAction {
public:
    bool flag = true;
    BOOST_DESCRIBE_CLASS(EvalIsEnemyAction, (EvalAction), (flag), (), ())

private:
    bool Eval() const override { return ActionEvalVariable::IsEnemy(*m_Creature) == flag; }
};

// Compares an attribute with a value. The value is the first operand: `greater` means that it is the greater one.
class EvalCompareAttrToValueAction : public EvalAction {
public:
    eCompareType flag = eCompareType::equal;
    eDataType dataType = eDataType::Int;
    int src_key = 0;
    int globalVarID = 0;  // 0: uses `localVar` instead
    int64_t localVar = 0;
    BOOST_DESCRIBE_CLASS(EvalCompareAttrToValueAction, (EvalAction), (flag, dataType, src_key, globalVarID, localVar),
                         (), ())

protected:
    bool Compare(const NetAttributeBase& record) const {
        if (flag == eCompareType::band) return ActionEvalVariable::EvalAttrBand(dataType, record, src_key, localVar);
        return Holds(flag, globalVarID != 0 ? ActionEvalVariable::EvalAttr2Value(dataType, record, src_key, globalVarID)
                                            : ActionEvalVariable::EvalAttr2Number(dataType, record, src_key, localVar));
    }
};

class EvalCompareEntityAttrToValueAction : public EvalCompareAttrToValueAction {
public:
    BOOST_DESCRIBE_CLASS(EvalCompareEntityAttrToValueAction, (EvalCompareAttrToValueAction), (), (), ())

private:
    bool Eval() const override { return Compare(Attributes()); }
};

class EvalComparePlayerAttrToValueAction : public EvalCompareAttrToValueAction {
public:
    BOOST_DESCRIBE_CLASS(EvalComparePlayerAttrToValueAction, (EvalCompareAttrToValueAction), (), (), ())

private:
    bool Eval() const override {
        const Creature* player = EntityManager::MainPlayer();
        return player && player->EntityAttr() ? Compare(*player->EntityAttr()) : Holds(flag, -1);
    }
};

class EvalCompareEntityAttrToListAction : public EvalAction {
public:
    bool flag = true;
    eDataType dataType = eDataType::Int;
    int src_key = 0, globalVarID = 0;
    BOOST_DESCRIBE_CLASS(EvalCompareEntityAttrToListAction, (EvalAction), (flag, dataType, src_key, globalVarID), (),
                         ())

private:
    bool Eval() const override {
        return ActionEvalVariable::EvalAttr2List(dataType, Attributes(), src_key, globalVarID) == flag;
    }
};

// Compares an attribute of the creature, which is the first operand, with an attribute of the local player.
class EvalCompareEntityAttrToPlayerAction : public EvalAction {
public:
    eCompareType flag = eCompareType::equal;
    eDataType dataType = eDataType::Int;
    int src_key = 0, dst_key = 0;
    BOOST_DESCRIBE_CLASS(EvalCompareEntityAttrToPlayerAction, (EvalAction), (flag, dataType, src_key, dst_key), (), ())

private:
    bool Eval() const override {
        return Holds(flag, ActionEvalVariable::EvalAttr2Player(dataType, Attributes(), src_key, dst_key));
    }
};

class EvalIsEntityTypeAction : public EvalAction {
public:
    bool flag = true;
    int entity_type = 0;
    BOOST_DESCRIBE_CLASS(EvalIsEntityTypeAction, (EvalAction), (flag, entity_type), (), ())

private:
    bool Eval() const override { return m_Creature->IsEntityOf(entity_type) == flag; }
};

class EvalHasBuffAction : public EvalAction {
public:
    int BuffID = 0;
    int BuffGroupID = -1;  // if 0 or above, any buff of this group also fulfils the condition
    BOOST_DESCRIBE_CLASS(EvalHasBuffAction, (EvalAction), (BuffID, BuffGroupID), (), ())

private:
    bool Eval() const override {
        int layer = 0;
        return (BuffGroupID >= 0 && CreatureBuffs::GetFirstBuffOfGroup(*m_Creature, BuffGroupID) > 0) ||
               CreatureBuffs::GetBuffInfo(*m_Creature, BuffID, layer) != -1;
    }
};

class EvalIsPetKindAction : public EvalAction {
public:
    int petKind = 0;
    BOOST_DESCRIBE_CLASS(EvalIsPetKindAction, (EvalAction), (petKind), (), ())

private:
    bool Eval() const override {
        const PET_KIND kind = m_Creature ? m_Creature->petKind() : PET_KIND::None;
        return kind != PET_KIND::None && int(kind) == petKind;
    }
};

}  // namespace

void RegisterEvalSteps() {
    RegisterAction<EvalIsMonsterTypeAction>(ActionType::EvalIsMonsterType);
    RegisterAction<EvalIsFriendlyAction>(ActionType::EvalIsFriendly);
    RegisterAction<EvalIsEnemyAction>(ActionType::EvalIsEnemy);
    RegisterAction<EvalCompareEntityAttrToValueAction>(ActionType::EvalCompareEntityAttrToValue);
    RegisterAction<EvalCompareEntityAttrToListAction>(ActionType::EvalCompareEntityAttrToList);
    RegisterAction<EvalCompareEntityAttrToPlayerAction>(ActionType::EvalCompareEntityAttrToPlayer);
    RegisterAction<EvalIsEntityTypeAction>(ActionType::EvalIsEntityType);
    RegisterAction<EvalComparePlayerAttrToValueAction>(ActionType::EvalComparePlayerAttrToValue);
    RegisterAction<EvalHasBuffAction>(ActionType::EvalHasBuff);
    Leads<EvalHasBuffAction>("buff", {"BuffID"});
    RegisterAction<EvalIsPetKindAction>(ActionType::EvalIsPetKind);
}

}  // namespace client
