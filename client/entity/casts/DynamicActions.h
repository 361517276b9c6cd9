// The steps of a cast as others see it: put together in code for this once, not read from a file.
//
//     root->Append(DynamicWaitAction::Create(0.3f));
//     root->Append(DynamicSkillHitAction::Create(caster, wolf, *cast));
#pragma once

#include "client/action/ActionPool.h"
#include "client/action/WaitingAction.h"
#include "client/entity/casts/SkillEffectActionPlayer.h"

namespace client {

// What can't be shown, or shown to nobody, is done: the rest of the cast goes on.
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
    Vec3 hitCenter;  // where it was when the blow was struck
    SkillControllProtocolData* data = nullptr;
};

class DynamicSkillEffectAction final : public DynamicAction {
public:
    // Fills in what the cast says.
    static ActionPtr Create(SkillShot shot, SkillControllProtocolData& data);
    void OnReset() override;
    BOOST_DESCRIBE_CLASS(DynamicSkillEffectAction, (DynamicAction), (), (), ())

private:
    friend DynamicAction;
    ActionStatus OnUpdate() override;
    SkillShot shot_;
    SkillControllProtocolData* data = nullptr;
};

// All that the cast shows, in one step.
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
