// The creature's first layer: its modules, its lives in the world, and what it is up to.
//
//     creature.sign().SetTaskIcon(1);                                          // a part does its work itself
//     creature.cullModule()->SetCullingState(true);
//     if (const CullModule* cull = creature.FindModule<CullModule>()) ...      // only if there is one already
//
// Parts and modules are made on first use; none where nobody provides their kind. Much of what modules do is asked of the
// creature itself, by scripts, content and other rooms. Those operations stand here, each handed on to the module that
// knows the rules: culling/ whether it is seen, ai/ its mind, followers/ who follows it.
//
// Between two lives it waits in its pool. Each life has a number of its own (`objectLookupID`) and a weak pointer that
// others hold; both end with it. One that is far away or out of sight updates less often, and its modules are told the
// time that has really passed.
#pragma once

#include "client/entity/creature/CreaturePtr.h"
#include "client/entity/creature/HideEntityReasonFlag.h"
#include "client/entity/creature/MovableSceneObject.h"
#include "engine/core/Variant.h"

namespace engine {
class Collider;
}

namespace client {

class CastSkillCommand;
class Command;
class IEntityWorld;
class PetAIParams;
struct petaiconfig;

// What hit a creature last.
struct SkillRecord {
    int64_t srcHandle = 0;
    int skillID = 0, actionID = 0;
    float x = 0, z = 0;
    double timestamp = 0;  // game time
};

// What each life begins with.
struct CreatureLife {
    LifeCycleState m_LifeCycleState = LifeCycleState::Despawned;
    float m_UpdateTimePassed = 0, m_LocalDeltaTime = 0;
    bool m_CanLateUpdate = true;
    bool skipFrustumCull = false;                 // the culling leaves it alone
    bool resetAnimationIDWhenChangeBody = false;  // back to its animation with a new skeleton
    std::shared_ptr<CreaturePtr> m_CurrentTarget = CreaturePtr::emptyptr();
    bool isClientControl = false;  // this client walks it and reports where
    bool m_SupportCameraAction = false, supportPunchCameraAction = true;
    float BodySpeedWeight = 100;            // the heavier, the less a blow moves it
    bool enableRuntimeDebugUpdate = false;  // shows lines to its target, along its way and around it
    float attackSpeedRatio = 1;
    bool disableEffect = false;
    double m_LastCollideEffectTime = std::numeric_limits<double>::lowest();  // game time
    SkillRecord m_LastSkillUseOnMe;
};

class CreatureCore : public MovableSceneObject, public CreatureLife {
public:
    // ---- its parts
    HUDModule& sign() { return *Module<HUDModule>(); }              // over its head: name, bars, bubbles
    CreatureSkills& skills() { return *Module<CreatureSkills>(); }  // which it has, choosing and casting them
    CreatureBuffs& buffs() { return *Module<CreatureBuffs>(); }     // on and off, and what they forbid
    MountModule& mount() { return *Module<MountModule>(); }         // what it rides, and its seats

    // ---- its modules
    ActionModule* actionModule() { return Module<ActionModule>(); }
    AIStateManagerGroup* AIState() const { return FindModule<AIStateManagerGroup>(); }  // set up by its kind
    AppearModule* appearModule() { return Module<AppearModule>(); }
    AssetCacheModule* assetCacheModule() { return Module<AssetCacheModule>(); }
    AttachNodeModule* attachNode() { return Module<AttachNodeModule>(); }
    ColliderModule* colliderModule() { return Module<ColliderModule>(); }
    CommandModule* commandModule() { return Module<CommandModule>(); }
    CreatureHookModule* creatureHookerModule() { return Module<CreatureHookModule>(); }
    CullModule* cullModule() { return Module<CullModule>(); }
    FlowObjectModule* flowObjectModule() { return Module<FlowObjectModule>(); }
    HaloModule* haloModule() { return Module<HaloModule>(); }
    virtual LoadModule* loadModule() { return Module<LoadModule>(); }
    NavModule* navModule() { return Module<NavModule>(); }
    RefreshAllBodyPartsModule* refreshAllBodyPartsModule() { return Module<RefreshAllBodyPartsModule>(); }
    RuneModule* runeModule() { return Module<RuneModule>(); }
    ShadowModule* shadowModule() { return Module<ShadowModule>(); }
    SkillAssetCacheModule* skillAssetCacheModule() { return Module<SkillAssetCacheModule>(); }
    StateEffectManager* stateEffect() { return Module<StateEffectManager>(); }
    StateModule* stateModule() { return Module<StateModule>(); }
    ThroneModule* throneModule() { return Module<ThroneModule>(); }
    TweenModule* tweenModule() { return Module<TweenModule>(); }
    VisiblityModule* visiblityModule() { return Module<VisiblityModule>(); }

    // Three that only some kinds have, and only when told.
    void IntiailzedRegionAttributeModule() { Module<RegionAttributeModule>(); }
    void IntiailzedCurrentSelectTargetModule() { Module<CurrentSelectTargetModule>(); }
    void IntiailzedFootStepModule() { Module<FootStepModule>(); }
    RegionAttributeModule* regionAttributeModule() const { return FindModule<RegionAttributeModule>(); }

    // ---- whether it is seen (VisiblityModule). Each owner of a reason sets its own bits (HideEntityReasonFlag), so
    // that nobody undoes another; changes show late in the creature's update.
    bool isHiddenByLogic() const;  // hidden by more than the culling
    bool IsModelHiddenBy(int reasons) const;
    void SetModelVisible(bool value, int reasons, bool deselect);
    void SetVisible(bool value, int reasons, bool deselectWhenHide);  // with its shadow and sign
    void SetRendererLayerVisible(bool value, bool deselectWithDisable) override;
    bool IsRendererLayerVisible() const;
    void SetShadowEnable(bool isVisible, int reasons);
    bool GetShadowEnable() const;
    void SetHUDEnable(bool value, int reasons);
    bool GetHUDEnable() const;
    void UpdateVisibleState();  // applies it all anew
    void OnAfterBecomeVisible();
    void OnBeforeBecomeInvisible(bool deselect);

    // ---- how far away it is drawn, and how well (CullModule)
    void SetCullGroupState(bool isVisible);
    void SetDistanceLOD(EntityLODSettingData* level);
    void UpdateCullingState();  // shows at once what was decided
    bool enableDistanceEntityCountCull() const;
    void SetDontCullFlag(DontCullFlag reason, bool value) override;
    // Takes it out of the culling; `visibleYes` false gives it back.
    void SetAlwaysVisible(bool visibleYes, bool groupState, bool hudCull, bool bestLODYes);
    void OnFirstTimeBecomeVisible();

    // ---- its mind (AIStateManagerGroup). Kinds that have one set it up with their properties; others have none.
    PetAIParams* GetAIConfig() const;  // how it fights; none without a mind
    void SetupAIConfig(const petaiconfig* row);
    virtual void InitAIState();
    int HasAIModuleRunning() const;      // the number of the machine that runs; -1: none
    std::string CurrentAIState() const;  // empty: none
    // An empty name is "idle"; a machine below 0 the current one.
    virtual bool StartAI(const std::string& name, int index) { return StartAI_WithParam(name, index, {}); }
    bool StartAI_WithParam(const std::string& name, int index, const std::vector<Variant>& args);
    bool StartAIWithTargetEntity(const std::string& name, int index, int64_t hande, const std::vector<Variant>& args);
    void StopAI();
    void LuaStopAI(int reason, int machineindex);  // its scripts hear of it
    void PauseAI();
    void ResumeAI();
    void SetAIOption(int index, int key, int value);
    void SetAIStateEventCallback(int index, const std::string& stateName, std::function<void()> onEnter,
                                 std::function<void()> onLeave, std::function<bool()> onPreUpdate);
    void SetPreferedTargetID(const std::vector<int64_t>& idIntArray);
    void SetPreferedTargetType(int value);
    void SetTargetSortOrderFunc(int index, int version, std::function<int(Creature&)> func);

    // ---- who follows it (ClientFollowerManager)
    void CreateFollower(int index, int modelID, float speed, float radiu, bool follow);
    void SetFollowerSpeed(int key, float speed);
    void EnableFollower(int key, bool follow);
    void DestroyFollower(int key);
    void EnableAllFollower(bool follow);
    void FollowerMount(int key, int mountID);
    void FollowerUnMount(int key) { FollowerMount(key, 0); }

    // ---- who it is, and its lives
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

    // ---- target and owner; the empty pointer stands for nobody
    std::shared_ptr<CreaturePtr> CurrentTargetPtr() const { return m_CurrentTarget; }
    Creature* CurrentTarget() const;
    int64_t currentTargetHandle() const { return CurrentTargetPtr()->handle(); }
    // 0, or who isn't in its world, clears it.
    void SetCurrentTarget(int64_t handle, bool postMessage);
    void SetCurrentTarget(Creature* creature, bool postMessage);
    virtual void SetCurrentTargetPtr(std::shared_ptr<CreaturePtr> value, bool postMessage);
    bool FindOwner(Creature*& ownerCreature) const;      // also before it is in the world itself
    virtual int GetSwitchPriority() const { return 0; }  // who is selected first

    void SetCampValue(int val) override;
    void RefreshHUDCondition();

    // ---- conditions: members of eAbnormalConditions. Asking makes no module.
    void SetAbnormalCondition(uint32_t condition, bool v, bool shootEvent = true);
    bool GetAbnormalCondition(uint32_t condition) const;
    uint32_t CheckAbnormalCondition(uint32_t flag) const;
    bool hasStateModule() const { return FindModule<StateModule>(); }
    int logicState();
    void SetLogicState(int state);
    bool IsRestats() const override { return GetAbnormalCondition(eAbnormalConditions::eRestats); }
    void SetIsRestats(bool value) override { SetAbnormalCondition(eAbnormalConditions::eRestats, value); }
    bool IsKickable() const override { return GetAbnormalCondition(eAbnormalConditions::eKickable); }
    void SetIsKickable(bool value) override { SetAbnormalCondition(eAbnormalConditions::eKickable, value); }
    bool IsTeleporting() const { return GetAbnormalCondition(eAbnormalConditions::eTeleported); }

    void OnStateChange(int new_value, int old_value) override;
    void OnRecvDamage(int damage) override;

    // ---- health and blows. Of players, pets and monsters; nobody else has any.
    virtual float AttackSpeed() const { return 0; }  // seconds between two attacks
    virtual int64_t HP() const { return 0; }
    virtual int64_t MAXHP() const { return 0; }
    virtual int64_t MP() const { return 0; }
    float HPRatio() const { return MAXHP() > 0 ? float(HP()) / float(MAXHP()) : 0; }
    virtual void SetAttackTarget(Creature& target) {}  // of people
    void SetLastSkillUseOnMe(int64_t caster, int skillID, int actionID, float x, float z);
    const SkillRecord* LastSkillUseOnMe() const;  // forgotten after a second
    bool IsEnableCollideEffect() override;

    // ---- what runs. None of these makes a command module.
    Command* RunningMoveCommand() const;
    bool IsWalking() const { return RunningMoveCommand(); }
    bool IsRunningMoveCommand() const { return RunningMoveCommand(); }
    Command* RunningMainCommand() const;  // none when it is ready for the next
    bool IsRunningMainCommand() const { return RunningMainCommand(); }
    CastSkillCommand* RunningSkillCommand() const;
    bool IsIdle() const { return !IsWalking() && !IsRunningMainCommand(); }
    bool isRunningMainCommand() const override { return IsRunningMainCommand(); }

    // ---- whether it rides: a bit of its state says so. What, and how it gets on and off: creature.mount().
    bool IsRiding() const { return IsMounting() || IsBoating(); }
    bool IsMounting() const { return GetAttrInt(creature_def::P_STATE) & eEntityState::esStateRide; }
    virtual bool IsBoating() const { return false; }
    bool CanLogicallyMount() const { return !IsMounting() && !IsRunningMainCommand(); }
    // With its mount it lies on the slope; people stand upright.
    bool supportDetectGroundXZRotation() const override {
        return MovableSceneObject::supportDetectGroundXZRotation() && IsMounting();
    }
    virtual void EnableTrain(bool train);
    bool isOnTrain() const override { return GetAbnormalCondition(eAbnormalConditions::eOnTrain); }

    // ---- place, in metres
    void SetLocationXZ(float fx, float fz) { SetPositionInternal(fx, fz); }
    virtual void SetLocationXZCMeter(int nx, int nz);
    virtual void ResetLocationFromServer(float x, float z);
    void SetPositionAndRotation(const Vec3& pos, const Vec3& rot);
    void InitLocationAndSpeed(const entity_attr& attr);
    void InitFinish() override;  // walks on where the server has it walking
    virtual void SendMoveToServer(const Vec3& src, const Vec3& target, bool stopMove);
    void SendStopMoveToServer() { SendMoveToServer(GetPosition3D(), GetPosition3D(), true); }
    virtual bool CheckIfArrivedTeleport() { return false; }
    // The way is in its navigation module then.
    bool FindPath(const Vec3& target, bool dontSmooth = false);

    // ---- capsule
    void InitPhysic(int collider3D) override;
    void InitCharacterController(int flag);  // -1: switched off
    void EnableCharacterController(bool flag);
    bool hasEntityCollider3D() const override { return FindModule<ColliderModule>(); }
    virtual Collider* entityCollider3D() const;

    // Asks its scripts whether it may pass through another.
    bool OnCheckIsNotCollidable(const Creature& entity);

    void AddToCinemachineTargetGroup(float weight, float radius);
    void RemoveFromCinemachineTargetGroup();

    // ---- for developers
    void EnableRuntimeDebugUpdate();  // its casts show what they reach, too
    void OpenAttrBufferView();
    std::string GetOpenAttrBufferViewContent() const;  // all that is known of it

    BOOST_DESCRIBE_CLASS(CreatureCore, (MovableSceneObject), (SetPreferedTargetID, SetPreferedTargetType), (), ())

protected:
    // Gives it a visible model, which takes its turn among the late modules.
    virtual void InitActor() = 0;
    virtual void OnRuntimeDebugUpdate();

private:
    bool CanUpdate();
    void EnterLookup();
    void LeaveLookup();
    void ChooseRing(const ICreature& player);  // for when it is selected

    IEntityWorld* m_EntityWorld = nullptr;
    std::shared_ptr<CreaturePtr> m_WeakCreaturePtr = CreaturePtr::emptyptr();
    std::shared_ptr<WeakPtr<Transform>> m_WeakTransformPtr;
};

}  // namespace client
