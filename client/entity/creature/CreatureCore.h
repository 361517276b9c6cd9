// The first layer of a creature: its modules, its lifecycle and its state.
//
//     creature.sign().SetTaskIcon(1);                                          // a part: call its operations directly
//     creature.cullModule()->SetCullingState(true);
//     if (const CullModule* cull = creature.FindModule<CullModule>()) ...      // null if it was never used
//
// Parts and modules are created on first use; Module() returns null if no factory is registered for that type. Scripts,
// content and other C++ modules call many operations on the creature itself. Those operations are declared here and
// forward to the modules that implement them, in the folders culling/, ai/ and followers/.
//
// Despawned creatures wait in a pool. Each use from the pool has its own id (`objectLookupID`) and its own weak pointer
// for others to hold; both become invalid when the creature is despawned. Creatures that are far away or out of sight
// are updated less often; localDeltaTime() gives their modules the time since the last update.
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

// The last hit that a creature received.
struct SkillRecord {
    int64_t srcHandle = 0;
    int skillID = 0, actionID = 0;
    float x = 0, z = 0;
    double timestamp = 0;  // game time
};

// State that is reset whenever the creature is taken from the pool.
struct CreatureLife {
    LifeCycleState m_LifeCycleState = LifeCycleState::Despawned;
    float m_UpdateTimePassed = 0, m_LocalDeltaTime = 0;
    bool m_CanLateUpdate = true;
    bool skipFrustumCull = false;                 // excluded from culling
    bool resetAnimationIDWhenChangeBody = false;  // whether ResetAnimationID runs after a change of skeleton
    std::shared_ptr<CreaturePtr> m_CurrentTarget = CreaturePtr::emptyptr();
    bool isClientControl = false;  // this client moves the creature and reports its position to the server
    bool m_SupportCameraAction = false, supportPunchCameraAction = true;
    float BodySpeedWeight = 100;            // the heavier, the less a hit pushes the creature
    bool enableRuntimeDebugUpdate = false;  // draws lines to its target, along its path and around it
    float attackSpeedRatio = 1;
    bool disableEffect = false;
    double m_LastCollideEffectTime = std::numeric_limits<double>::lowest();  // game time
    SkillRecord m_LastSkillUseOnMe;
};

class CreatureCore : public MovableSceneObject, public CreatureLife {
public:
    // ---- the most important modules
    HUDModule& sign() { return *Module<HUDModule>(); }              // overhead display: name, bars, chat bubbles
    CreatureSkills& skills() { return *Module<CreatureSkills>(); }  // list of skills; choosing and casting them
    CreatureBuffs& buffs() { return *Module<CreatureBuffs>(); }     // adding and removing buffs, and what they forbid
    MountModule& mount() { return *Module<MountModule>(); }         // the creature's mount and its seats

    // ---- modules
    ActionModule* actionModule() { return Module<ActionModule>(); }
    // null until InitAIState creates it
    AIStateManagerGroup* AIState() const { return FindModule<AIStateManagerGroup>(); }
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

    // Modules that only some kinds of creatures have, created on request.
    void IntiailzedRegionAttributeModule() { Module<RegionAttributeModule>(); }
    void IntiailzedCurrentSelectTargetModule() { Module<CurrentSelectTargetModule>(); }
    void IntiailzedFootStepModule() { Module<FootStepModule>(); }
    RegionAttributeModule* regionAttributeModule() const { return FindModule<RegionAttributeModule>(); }

    // ---- visibility (VisiblityModule). Each caller sets and clears its own bits of HideEntityReasonFlag, so that no
    // caller undoes another's request. Changes take effect late in the creature's update.
    bool isHiddenByLogic() const;  // hidden for a reason other than culling
    bool IsModelHiddenBy(int reasons) const;
    void SetModelVisible(bool value, int reasons, bool deselect);
    // shows or hides the model, the shadow and the overhead display
    void SetVisible(bool value, int reasons, bool deselectWhenHide);
    void SetRendererLayerVisible(bool value, bool deselectWithDisable) override;
    bool IsRendererLayerVisible() const;
    void SetShadowEnable(bool isVisible, int reasons);
    bool GetShadowEnable() const;
    void SetHUDEnable(bool value, int reasons);
    bool GetHUDEnable() const;
    void UpdateVisibleState();  // applies all hide reasons again
    void OnAfterBecomeVisible();
    void OnBeforeBecomeInvisible(bool deselect);

    // ---- culling and level of detail (CullModule)
    void SetCullGroupState(bool isVisible);
    void SetDistanceLOD(EntityLODSettingData* level);
    void UpdateCullingState();  // applies pending changes of visibility and skinning quality at once
    bool enableDistanceEntityCountCull() const;
    void SetDontCullFlag(DontCullFlag reason, bool value) override;
    // Excludes the creature from culling, or includes it again if `visibleYes` is false. `groupState` sets whether it
    // is visible now, `hudCull` whether its overhead display is culled. `bestLODYes` selects the best level of detail.
    void SetAlwaysVisible(bool visibleYes, bool groupState, bool hudCull, bool bestLODYes);
    void OnFirstTimeBecomeVisible();

    // ---- AI (AIStateManagerGroup). The kinds of creatures that have an AI set it up in InitAIState.
    PetAIParams* GetAIConfig() const;  // how the creature fights; null before SetupAIConfig
    void SetupAIConfig(const petaiconfig* row);
    virtual void InitAIState();
    int HasAIModuleRunning() const;      // index of the running state machine; -1 if none is running
    std::string CurrentAIState() const;  // name of the current AI state; empty if no state machine is running
    // Starts the AI in the state `name` (empty: "idle") of the state machine `index` (below 0: the current one).
    virtual bool StartAI(const std::string& name, int index) { return StartAI_WithParam(name, index, {}); }
    bool StartAI_WithParam(const std::string& name, int index, const std::vector<Variant>& args);
    bool StartAIWithTargetEntity(const std::string& name, int index, int64_t hande, const std::vector<Variant>& args);
    void StopAI();
    void LuaStopAI(int reason, int machineindex);  // stops the AI and notifies the creature's script
    void PauseAI();
    void ResumeAI();
    void SetAIOption(int index, int key, int value);
    void SetAIStateEventCallback(int index, const std::string& stateName, std::function<void()> onEnter,
                                 std::function<void()> onLeave, std::function<bool()> onPreUpdate);
    void SetPreferedTargetID(const std::vector<int64_t>& idIntArray);
    void SetPreferedTargetType(int value);
    void SetTargetSortOrderFunc(int index, int version, std::function<int(Creature&)> func);

    // ---- followers (ClientFollowerManager)
    void CreateFollower(int index, int modelID, float speed, float radiu, bool follow);
    void SetFollowerSpeed(int key, float speed);
    void EnableFollower(int key, bool follow);
    void DestroyFollower(int key);
    void EnableAllFollower(bool follow);
    void FollowerMount(int key, int mountID);
    void FollowerUnMount(int key) { FollowerMount(key, 0); }

    // ---- identity and lifecycle
    // Height of a rider's overhead display, from the entity configuration.
    static inline float mountBilBoardDefaultHeight = 1;

    // Sets the handle of a creature that was just taken from the pool. `type` selects the prefab of the overhead
    // display.
    void OnCreate(int64_t handle, int type, bool resetAnimationIDWhenChangeBody);

    // Finds a creature by the id that scripts hold (`objectLookupID`); returns false if it was despawned.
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
    bool IsVisible() const override;  // active, not culled, and the model isn't hidden
    // Sets the creature up for character previews and cut-scenes: no ground detection, no turning, always visible in
    // the best quality.
    void InitEntityPropertyForDisplayLogic();

    // Returns the seconds between two updates; 0 means every frame.
    float updateInterval() const;
    float localDeltaTime() const override { return m_LocalDeltaTime; }
    void ResetUpdateIntervals() { m_UpdateTimePassed = m_LocalDeltaTime = 0; }

    void DespawnSelf_Impl(float delay) override;
    // Called when the creature is about to despawn, possibly after a delay. Removes its followers and takes it out of
    // its AI team.
    void OnBeforeDespawn(float delay);

    void BeginLife() override;
    void OnRespawn() override;
    void OnDespawn() override;
    void OnRecycle(bool onDestroy) override;
    void Awake() override;
    void Update() override;
    void LateUpdate() override;

    // ---- target and owner. CreaturePtr::emptyptr() stands for no target.
    std::shared_ptr<CreaturePtr> CurrentTargetPtr() const { return m_CurrentTarget; }
    Creature* CurrentTarget() const;
    int64_t currentTargetHandle() const { return CurrentTargetPtr()->handle(); }
    // Handle 0, or a handle that the creature's world doesn't know, clears the target.
    void SetCurrentTarget(int64_t handle, bool postMessage);
    void SetCurrentTarget(Creature* creature, bool postMessage);
    virtual void SetCurrentTargetPtr(std::shared_ptr<CreaturePtr> value, bool postMessage);
    // finds the creature's owner, even before the creature itself is in the world
    bool FindOwner(Creature*& ownerCreature) const;
    virtual int GetSwitchPriority() const { return 0; }  // when the player switches targets, higher values come first

    void SetCampValue(int val) override;
    void RefreshHUDCondition();

    // ---- conditions, as bits of eAbnormalConditions. GetAbnormalCondition and CheckAbnormalCondition don't create a
    // missing StateModule.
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

    // ---- health and attacks. Only players, pets and monsters have health.
    virtual float AttackSpeed() const { return 0; }  // seconds between two attacks
    virtual int64_t HP() const { return 0; }
    virtual int64_t MAXHP() const { return 0; }
    virtual int64_t MP() const { return 0; }
    float HPRatio() const { return MAXHP() > 0 ? float(HP()) / float(MAXHP()) : 0; }
    // records that this player attacked `target`; does nothing for other kinds of creatures
    virtual void SetAttackTarget(Creature& target) {}
    void SetLastSkillUseOnMe(int64_t caster, int skillID, int actionID, float x, float z);
    const SkillRecord* LastSkillUseOnMe() const;  // the last hit; null if it was more than a second ago
    bool IsEnableCollideEffect() override;

    // ---- running commands. These queries create no CommandModule.
    Command* RunningMoveCommand() const;
    bool IsWalking() const { return RunningMoveCommand(); }
    bool IsRunningMoveCommand() const { return RunningMoveCommand(); }
    // null if no main command runs, or if the running one already lets the next command start
    Command* RunningMainCommand() const;
    bool IsRunningMainCommand() const { return RunningMainCommand(); }
    CastSkillCommand* RunningSkillCommand() const;
    bool IsIdle() const { return !IsWalking() && !IsRunningMainCommand(); }
    bool isRunningMainCommand() const override { return IsRunningMainCommand(); }

    // ---- riding. P_STATE tells whether the creature rides; for the mount itself see creature.mount().
    bool IsRiding() const { return IsMounting() || IsBoating(); }
    bool IsMounting() const { return GetAttrInt(creature_def::P_STATE) & eEntityState::esStateRide; }
    virtual bool IsBoating() const { return false; }
    bool CanLogicallyMount() const { return !IsMounting() && !IsRunningMainCommand(); }
    // Mounted creatures tilt with the slope of the ground, others stand upright.
    bool supportDetectGroundXZRotation() const override {
        return MovableSceneObject::supportDetectGroundXZRotation() && IsMounting();
    }
    virtual void EnableTrain(bool train);
    bool isOnTrain() const override { return GetAbnormalCondition(eAbnormalConditions::eOnTrain); }

    // ---- position, in metres
    void SetLocationXZ(float fx, float fz) { SetPositionInternal(fx, fz); }
    virtual void SetLocationXZCMeter(int nx, int nz);
    virtual void ResetLocationFromServer(float x, float z);
    void SetPositionAndRotation(const Vec3& pos, const Vec3& rot);
    void InitLocationAndSpeed(const entity_attr& attr);
    void InitFinish() override;  // continues the walk that is under way on the server
    virtual void SendMoveToServer(const Vec3& src, const Vec3& target, bool stopMove);
    void SendStopMoveToServer() { SendMoveToServer(GetPosition3D(), GetPosition3D(), true); }
    virtual bool CheckIfArrivedTeleport() { return false; }
    // Finds a path to `target` and stores it in the creature's NavModule. Returns false if there is none.
    bool FindPath(const Vec3& target, bool dontSmooth = false);

    // ---- capsule
    void InitPhysic(int collider3D) override;
    void InitCharacterController(int flag);  // -1 disables the capsule, other values enable it
    void EnableCharacterController(bool flag);
    bool hasEntityCollider3D() const override { return FindModule<ColliderModule>(); }
    virtual Collider* entityCollider3D() const;

    // Asks the creature's script whether it can pass through `entity`.
    bool OnCheckIsNotCollidable(const Creature& entity);

    void AddToCinemachineTargetGroup(float weight, float radius);
    void RemoveFromCinemachineTargetGroup();

    // ---- debugging
    // draws lines to the creature's target, along its path and around it, and the areas that its skills hit
    void EnableRuntimeDebugUpdate();
    void OpenAttrBufferView();
    std::string GetOpenAttrBufferViewContent() const;  // the creature's state, attributes and buffs as text

    BOOST_DESCRIBE_CLASS(CreatureCore, (MovableSceneObject), (SetPreferedTargetID, SetPreferedTargetType), (), ())

protected:
    // Creates the visible model and registers it for late updates.
    virtual void InitActor() = 0;
    virtual void OnRuntimeDebugUpdate();

private:
    bool CanUpdate();
    void EnterLookup();
    void LeaveLookup();
    void ChooseRing(const ICreature& player);  // sets the ring that is shown when the creature is selected

    IEntityWorld* m_EntityWorld = nullptr;
    std::shared_ptr<CreaturePtr> m_WeakCreaturePtr = CreaturePtr::emptyptr();
    std::shared_ptr<WeakPtr<Transform>> m_WeakTransformPtr;
};

}  // namespace client
