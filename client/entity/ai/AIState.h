// One thing that a mind can be doing: waiting, chasing, casting. Its machine enters it by its name; while it is current
// it acts at its own pace and moves the machine on.
//
//     class AIStateGuard : public AIState {
//         using AIState::AIState;
//         void SelfUpdate() override {
//             if (AwareEnemyInRange()) ChangeState(AIDefines::state_chase);
//         }
//     };
//     machine.AddState<AIStateGuard>(AIDefines::state_idle, 0.2f);     // acts every 0.2 s
#pragma once

#include "client/entity/ai/AIMessage.h"
#include "client/entity/hits/ActorEasyCollider2D.h"
#include "engine/math/Vec.h"

namespace client {

class AIStateManager;
class CreaturePtr;

// Script hooks of a state. An error in one is logged and the state goes on.
struct AIStateEvent {
    std::function<void()> onEnter, onLeave;
    std::function<bool()> onPreUpdate;  // true: the state doesn't act this time
};

class AIState {
public:
    explicit AIState(float tickInterval) : m_NextTickInterval(tickInterval) {}
    virtual ~AIState() = default;
    AIState(const AIState&) = delete;

    const std::string& GetName() const { return m_Name; }
    virtual void SetOwner(AIStateManager& manager, const std::string& name);

    // May refuse; asked before the old state is left. The old one is none when the machine stood still.
    virtual bool PreCondition(AIState* oldstate, const AIArgs& args) { return true; }
    virtual void Enter(AIState* oldstate, const AIArgs& args);
    virtual void Leave(AIState* newstate);  // none: the machine stops
    void Update();
    // True when the message has done its work; the others come again until they are too old.
    virtual bool OnAIMessage(AIMessage& message) { return true; }

    // What a machine may do while this state is current. Machines number these themselves.
    bool IsTag(int which) const { return m_AITags >> which & 1; }
    void SetTags(std::initializer_list<int> tags);

    AIStateEvent eventObject;

protected:
    virtual void SelfUpdate() {}
    bool IsNextTick();
    void ResetTick();  // the next update acts at once

    // The machine's; false, and nothing happens, when this is no longer the machine's state.
    bool ChangeState(std::string_view name, const AIArgs& args = {});
    void ErrorLeaveState();

    // ---- enemies. Found ones become the creature's target.
    virtual bool AwareEnemyInRange();
    // Whom `who` fights beside or around itself; `who` when there is nobody else.
    bool AwareEnemyAroundRadius(const CreaturePtr& who, float radius);
    // Living enemies in the circle, in m_Targets. False for who has none.
    bool CollectEnemies(const Vec3& center, float radius, CollideSort sort);

    // A skill as the creature is used to, or a plain attack. False when it can use none now.
    bool ChooseAttackSkill();
    bool IsInCastRange(const Creature& target) const;

    // ---- getting near
    // Where to walk to reach it; false when there is no way.
    bool LockTargetForAttackPortPosition(const Creature& target, Vec3& pos) const;
    bool IsInAffectRange(const Vec3& pos, float affectRange, float radius) const;
    void ApproachEnemy(float affectRange, float MOVE_TICK_INTERVAL);
    void WalkToTarget(const Creature& target);

    std::string m_Name;
    Creature* m_Creature = nullptr;
    AIStateManager* m_FSM = nullptr;
    std::string m_MasterStateName;  // where to go when this one's work is done
    std::vector<CollideInfo> m_Targets;

private:
    double m_LastUpdateTimeStamp = 0, m_ApproachEnemyTime = 0;  // real time
    float m_NextTickInterval;
    uint32_t m_AITags = 0;
};

// Waits until its creature can do something new, and begins anew.
class AIStateEnd : public AIState {
public:
    using AIState::AIState;
    void Enter(AIState* oldstate, const AIArgs& args) override;

protected:
    void SelfUpdate() override;
};
class AIStateError : public AIStateEnd {
public:
    using AIStateEnd::AIStateEnd;
};

}  // namespace client
