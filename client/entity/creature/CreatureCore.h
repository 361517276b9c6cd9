// A creature's lives, its world, and its own pace: one that is far away or out of sight updates less often, and its
// modules are told the time that has really passed.
//
// Between two lives it waits in its pool. Each life has a number of its own (`objectLookupID`) and a weak pointer that
// others hold; both end with it.
#pragma once

#include "client/entity/creature/CreatureModules.h"
#include "client/entity/creature/CreaturePtr.h"

namespace client {

class IEntityWorld;

// What each life begins with.
struct CreatureLife {
    LifeCycleState m_LifeCycleState = LifeCycleState::Despawned;
    float m_UpdateTimePassed = 0, m_LocalDeltaTime = 0;
    bool m_CanLateUpdate = true;
    bool skipFrustumCull = false;                 // the culling leaves it alone
    bool resetAnimationIDWhenChangeBody = false;  // back to its animation with a new skeleton
    std::shared_ptr<CreaturePtr> m_CurrentTarget = CreaturePtr::emptyptr();
};

class CreatureCore : public CreatureModules, public CreatureLife {
public:
    // From the entities' configuration: where a rider's sign hangs.
    static inline float mountBilBoardDefaultHeight = 1;

    // Right after the pool gave it out. `type` chooses the sign over its head, too.
    void OnCreate(int64_t handle, int type, bool resetAnimationIDWhenChangeBody);

    // By the number that scripts hold; false for one that has ended.
    static bool GetObject(int id, Creature*& creature);
    int GetLookupID() const { return objectLookupID; }
    const std::shared_ptr<CreaturePtr>& creaturePtr() const { return m_WeakCreaturePtr; }
    const std::shared_ptr<WeakPtr<Transform>>& weakTransformPtr() const { return m_WeakTransformPtr; }
    bool IsVaild() const { return WeakPtrUtils::IsValid(m_WeakCreaturePtr); }
    bool IsEntityOf(int et) const { return entityType() == et; }
    bool isRobot() const { return EntityAttr() && EntityAttr()->isRobot(); }

    IEntityWorld* entityWorld() const { return m_EntityWorld; }
    void SetEntityWorld(IEntityWorld* world) { m_EntityWorld = world; }

    void SetEntityAttr(CountedPtr<entity_attr> record) override;

    LifeCycleState lifeCycleState() const { return m_LifeCycleState; }
    void SetLifeCycleState(LifeCycleState state) { m_LifeCycleState = state; }
    bool isInitializing() const { return m_LifeCycleState == LifeCycleState::Initializing; }
    bool waitingForFirstFrustumCulling() const { return m_LifeCycleState < LifeCycleState::Active; }
    void OnBeginFrustumCulling() {
        if (m_LifeCycleState == LifeCycleState::WaitingForFirstFrustumCulling)
            m_LifeCycleState = LifeCycleState::Active;
    }
    bool IsVisible() const override;  // active, not culled, and nobody hides its model
    // For previews and stages: no ground, no turning, everything visible at its best.
    void InitEntityPropertyForDisplayLogic();

    // Seconds between two updates.
    float updateInterval() const;
    float localDeltaTime() const override { return m_LocalDeltaTime; }
    void ResetUpdateIntervals() { m_UpdateTimePassed = m_LocalDeltaTime = 0; }

    void DespawnSelf_Impl(float delay) override;
    // It goes, perhaps after a while: its followers, its place in a team.
    void OnBeforeDespawn(float delay);

    void BeginLife() override;
    void OnRespawn() override;
    void OnDespawn() override;
    void OnRecycle(bool onDestroy) override;
    void Awake() override;
    void Update() override;
    void LateUpdate() override;

    BOOST_DESCRIBE_CLASS(CreatureCore, (CreatureModules), (), (), ())

protected:
    // Gives it a visible model, which takes its turn among the late modules.
    virtual void InitActor() = 0;
    virtual void OnRuntimeDebugUpdate() {}

private:
    bool CanUpdate();
    void EnterLookup();
    void LeaveLookup();

    IEntityWorld* m_EntityWorld = nullptr;
    std::shared_ptr<CreaturePtr> m_WeakCreaturePtr = CreaturePtr::emptyptr();
    std::shared_ptr<WeakPtr<Transform>> m_WeakTransformPtr;
};

}  // namespace client
