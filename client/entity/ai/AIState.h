// A state of an AI, such as waiting, chasing or casting. Its state machine enters it by name. The current state acts at
// its own interval and decides which state comes next.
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

// Script hooks of a state. An exception in one is logged, and the state continues.
struct AIStateEvent {
    std::function<void()> onEnter, onLeave;
    std::function<bool()> onPreUpdate;  // true: skip the state's update this time
};

class AIState {
public:
    explicit AIState(float tickInterval) : m_NextTickInterval(tickInterval) {}
    virtual ~AIState() = default;
    AIState(const AIState&) = delete;

    const std::string& GetName() const { return m_Name; }
    virtual void SetOwner(AIStateManager& manager, const std::string& name);

    // Returns whether the state can be entered; called before the old state is left. `oldstate` is null if the machine
    // wasn't running.
    virtual bool PreCondition(AIState* oldstate, const AIArgs& args) { return true; }
    virtual void Enter(AIState* oldstate, const AIArgs& args);
    virtual void Leave(AIState* newstate);  // `newstate` is the state that follows; null if the machine stops
    void Update();
    // Handles a message. If it returns false, it gets the message again later, until the message expires.
    virtual bool OnAIMessage(AIMessage& message) { return true; }

    // Flags that tell the state machine what it may do during this state. Each state machine defines its own.
    bool IsTag(int which) const { return m_AITags >> which & 1; }
    void SetTags(std::initializer_list<int> tags);

    AIStateEvent eventObject;

protected:
    virtual void SelfUpdate() {}
    bool IsNextTick();
    void ResetTick();  // lets the next update act at once

    // Changes the machine's state. Does nothing and returns false if this is no longer its current state.
    bool ChangeState(std::string_view name, const AIArgs& args = {});
    void ErrorLeaveState();

    // ---- enemies. An enemy that is found becomes the creature's target.
    virtual bool AwareEnemyInRange();
    // Targets the attackable enemy nearest to `who`, within `radius` of it, or `who` itself if there is no such enemy.
    // Returns false and keeps the target if `who` is gone or the creature's camp has no enemies.
    bool AwareEnemyAroundRadius(const CreaturePtr& who, float radius);
    // Stores the living enemies within the circle in m_Targets. Returns false if the creature's camp has no enemies.
    bool CollectEnemies(const Vec3& center, float radius, CollideSort sort);

    // Chooses a skill by the creature's attack habits, or else a normal attack. Returns false if none is usable now.
    bool ChooseAttackSkill();
    bool IsInCastRange(const Creature& target) const;

    // ---- approaching the target
    // Returns in `pos` where to walk to reach the target; false if it can't be reached.
    bool LockTargetForAttackPortPosition(const Creature& target, Vec3& pos) const;
    bool IsInAffectRange(const Vec3& pos, float affectRange, float radius) const;
    void ApproachEnemy(float affectRange, float MOVE_TICK_INTERVAL);
    void WalkToTarget(const Creature& target);

    std::string m_Name;
    Creature* m_Creature = nullptr;
    AIStateManager* m_FSM = nullptr;
    std::string m_MasterStateName;  // state to return to when this one is done
    std::vector<CollideInfo> m_Targets;

private:
    // real time of the last update, and of the last walk toward the enemy
    double m_LastUpdateTimeStamp = 0, m_ApproachEnemyTime = 0;
    float m_NextTickInterval;
    uint32_t m_AITags = 0;
};

// Waits until the creature can accept a new command, then returns to the idle state.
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
