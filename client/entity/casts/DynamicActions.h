// Actions that show a cast decided by the server. The action graph is built in code for each cast instead of being
// loaded.
//
//     root->Append(DynamicWaitAction::Create(0.3f));
//     root->Append(DynamicSkillHitAction::Create(caster, wolf, *cast));
#pragma once

#include "client/action/ActionPool.h"
#include "client/action/WaitingAction.h"
#include "client/entity/casts/SkillEffectActionPlayer.h"

namespace client {

// Base class of the actions that show effects and hits of a cast. They succeed even if the effect can't be shown or its
// target is gone, so that the rest of the cast continues.
class DynamicAction : public Action {
public:
    BOOST_DESCRIBE_CLASS(DynamicAction, (Action), (), (), ())

protected:
    template <class T>
    static std::unique_ptr<T, ReturnAction> Make(ActionType type, SkillControllProtocolData& data) {
        auto node = ActionPool::Alloc<T>(type);
        node->data = &data;
        ++data.totalEffectCount;
        return node;
    }
};

class DynamicWaitAction final : public WaitingAction {
public:
    static ActionPtr Create(float seconds);
    BOOST_DESCRIBE_CLASS(DynamicWaitAction, (WaitingAction), (), (), ())

private:
    void OnStart() override { WaitFor(waitTime); }
    float waitTime = 0;
};

class DynamicSkillHitAction final : public DynamicAction {
public:
    static ActionPtr Create(std::shared_ptr<CreaturePtr> attacker, Creature& defender, SkillControllProtocolData& data);
    void OnReset() override;
    BOOST_DESCRIBE_CLASS(DynamicSkillHitAction, (DynamicAction), (), (), ())

private:
    friend DynamicAction;
    ActionStatus OnUpdate() override;
    std::shared_ptr<CreaturePtr> atkPtr, defPtr;
    Vec3 hitCenter;  // where the target was when the server reported the hit
    SkillControllProtocolData* data = nullptr;
};

class DynamicSkillEffectAction final : public DynamicAction {
public:
    // Creates an action that plays `shot`. The caster, the skill and the world are taken from the cast's data.
    static ActionPtr Create(SkillShot shot, SkillControllProtocolData& data);
    void OnReset() override;
    BOOST_DESCRIBE_CLASS(DynamicSkillEffectAction, (DynamicAction), (), (), ())

private:
    friend DynamicAction;
    ActionStatus OnUpdate() override;
    SkillShot shot_;
    SkillControllProtocolData* data = nullptr;
};

// Shows all effects of the cast at once.
class DynamicSkillActionEffectAction final : public DynamicAction {
public:
    static ActionPtr Create(SkillControllProtocolData& data);
    void OnReset() override;
    BOOST_DESCRIBE_CLASS(DynamicSkillActionEffectAction, (DynamicAction), (), (), ())

private:
    friend DynamicAction;
    ActionStatus OnUpdate() override;
    SkillControllProtocolData* data = nullptr;
};

void RegisterDynamicActions();

}  // namespace client
