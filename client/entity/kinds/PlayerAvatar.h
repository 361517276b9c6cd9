// The local player's creature. It is never culled, and the camps of all other creatures are relative to it. Most
// sections of the class have a source file of their own: PlayerAvatarCommands.cpp, PlayerAvatarTargets.cpp and so on.
//
//     player.SetPreferredTarget(&wolf);
//     player.StartNormalAttack();
#pragma once

#include "client/entity/hits/ActorEasyCollider2D.h"
#include "client/entity/hits/ActorFormation.h"
#include "client/entity/kinds/Avatar.h"
#include "client/entity/player/TailCommand.h"
#include "client/frame/MsgDispatcher.h"

namespace client {

struct skillconfig;

// An avatar whose casts are decided by this client: they begin at once, while those of other players begin when the
// server reports them.
class PlayerAvatarBase : public Avatar {
public:
    BOOST_DESCRIBE_CLASS(PlayerAvatarBase, (Avatar), (), (), ())

protected:
    std::unique_ptr<IEntityModule> NewModule(EntityModuleType kind) override;
};

class PlayerAvatar : public PlayerAvatarBase {
public:
    static PlayerAvatar* Instance();  // EntityManager::MainPlayer(), or null if it is of another class

    bool IsNetworkStateKickable() const override { return HasServerState(eEntityState::esBeKickOut); }
    bool IsNetworkStateHitReact() const override { return HasServerState(eEntityState::esBeYingzhi); }
    float AttackSpeed() const override { return RecordAttackSpeed(); }
    int64_t MP() const override { return GetAttrInt(creature_def::P_MP); }

    // ---- surroundings
    // Returns where the player's pets of that kind stand; the player's own transform for kinds without such a place.
    Transform* GetPetStandTransform(PET_KIND kind) const;
    // returns positions around `target` where others can stand
    const std::vector<FormationUnit>& CapturePosition(const Vec3& target);
    void ShowDirectionArrow(bool flag);  // arrow on the ground for the joystick's direction; hidden in cut-scenes

    // ---- camp: friends and enemies. In safe zones other players are friends.
    bool IsEnemy(const ICreature& other) const override;
    bool IsFriendly(const ICreature& other) const override;
    bool IsAttackable(const EntitySystem::SceneObject& target) const override;
    void SetCampValue(int val) override;
    void InitMonsterCamp();  // updates the camps of all monsters

    // ---- commands given by the player
    bool ShowGotoMarker = true;      // whether the next walk shows a marker at its target
    int teleportCommandAHeadID = 0;  // id of a teleport that is already playing, before the server reports it
    // Sets a walk that starts as soon as the player's current command has ended.
    void SetTailCommand(const TailCommand& command) { m_TailCommand = command; }
    void UpdateTailCommand();
    bool IsCastMovingSkill() const;

    void RunCommand(CommandPtr command) override;
    bool RunWalkCommand(const Vec3& target, bool isJoyStickMove, int animatorID) override;
    void StopMoveCommand(bool restoreIdle) override;
    void StartMoveTween(const Vec3& target, Ease ease, float moveSpeed, bool isOnGround) override;
    void OnMoveCommandStart(int type, const Vec3& target, float distance) override;
    void OnMoveCommandStop(int type, int nextType) override;
    void OnMoveCommandEnd(int type, int endMode) override;
    void OnWalkCommandComplete() override;
    void ChangeDir(int dir, bool now) override;
    void SetLocationXZCMeter(int nx, int nz) override;
    void ResetLocationFromServer(float x, float z) override;
    bool CheckIfArrivedTeleport() override;
    bool CommandTeleport(float x, float y, int extraid, int bid, float dir, float camYaw,
                         bool isTeleportPoint) override;
    void OnCommandTeleportComplete() override;
    void HandleTeleportFinish(uint32_t type, int actionid) override;
    bool CommandSwitchWeapon() override { return true; }
    bool CommandDead(bool kick, int dispear, int64_t killer) override;
    bool CommandIdle() override;
    void EnableTrain(bool train) override;
    bool StartAI(const std::string& name, int index) override;

    // ---- riding
    // Metres walked without fighting, riding or standing still. After OptionInterface::playerUpMountDistance metres the
    // script may mount the player.
    float walkDistanceWithoutBattleState = 0;
    void CheckUpMount();
    static void GetOffToCast(Creature& caster);  // dismounts if `caster` is the local player
    void SetPosHeightOffset(const PoseHeightOffset& heightOffset) override;
    void OnAreaRegionChanged();  // makes FootStepModule measure the next step from the player's current position

    // ---- targets. Masks combine camps and entity types; 0 means enemies.
    using EntityFilter = std::function<bool(const Creature& creature)>;
    static bool MonsterBossFilter(const Creature& creature);
    int mAILockMode = 0;  // not 0: the user selected the target by hand
    float AverageAwareRange = 0, AutoSelectEnemyRange = 0, AutoDeselectEnemyRange = 0;
    int CheckEntityInRangeTypo;

    // Stores the target that the user has chosen. GetPreferredTarget returns null once this target is dead, not
    // selectable or too far away.
    void SetPreferredTarget(Creature* creature);
    Creature* GetPreferredTarget();
    void SetCurrentTargetPtr(std::shared_ptr<CreaturePtr> value, bool postMessage) override;
    void ClearTargetAll();
    void SetTargetAll(int64_t handle, bool postMessage);
    // targets any attacker, also monsters, if the player has no target
    static void OnHurtBy(Creature& attacker, Creature& player);
    // Return the nearest creature that matches the mask, or any of them if `random` is set. Creatures that `filter`
    // accepts are preferred. If no creature matches, the current target is cleared.
    Creature* DetectSceneObjectInRect(int mask, float width, float height, bool random, bool settarget);
    Creature* DetectSceneObjectInRange(int mask, bool random, bool settarget, const EntityFilter& filter);
    int64_t DetectEntityInRange(int mask, bool random, bool settarget, const EntityFilter& filter);
    // Targets a nearby creature and returns its handle. Does nothing and returns 0 if the player is busy, in battle or
    // has a preferred target.
    int64_t SelectRandomTarget(bool random, int mask);
    int64_t ChangeTargetRandomly(bool random, float width, float height, int mask);
    bool TargetNextEnemy(int targetMaxCount, int sortType);
    bool AwareTargetsInRange(const skillconfig& skill);  // targets the nearest creature that the skill can affect
    // Return the configuration id of the first creature found, or 0. A `radius` of 0 or less stands for
    // AverageAwareRange; HasEnemyInRange also adds the negative `radius` to that range.
    int64_t HasEnemyInRange(int collider2DFlag, float radius, bool checkSelectable) const;
    int64_t HasSpecifiedEntityInRange(int collider2DFlag, const std::vector<int64_t>& ids, float radius,
                                      bool checkSelectable) const;

    // ---- AI. State machine 0 walks into a skill's range, 1 repeats the normal attack, 2 is automatic play.
    // true while the attack button is held: the AI then uses only the normal attack, and skills that the player
    // requests
    bool mAIUseAttackOnly = false;
    bool isInAttackingAIState = false;  // true while an AI state attacks a target or dashes to it
    int AIConfigID = -1;                // row of the pets' AI table
    void SetupAIParams();
    enum { eStarted = 0, eNoSuchMachine = 1, eRefused = 2 };
    int StartAIModule(int machineID, const std::string& stateName, bool forceUpdate, const std::string& errorState);
    void StopAIModule();
    int StartNormalAttack();  // starts to repeat the normal attack; returns the index of the running state machine
    void StopNormalAttack();
    // Sets the distance within which an AI state notices enemies, in centimetres; -1 restores the configured distance.
    void ChangeAverageAwareRange(int machineID, const std::string& stateName, int range);

    // ---- skills; see PlayerSkills
    bool SwitchingWeapon = false;
    // The player's pets also attack `lastAttackedTargetHandle`.
    int64_t lastAttackedTargetHandle = 0, lastHealedTargetHandle = 0;

    // ---- lifecycle
    LoadModule* loadModule() override;  // loads changes of appearance without delay
    bool isProjectShadowEnabled() const override;
    void FlushStealthState() override;
    void SetEntityAttr(CountedPtr<entity_attr> record) override;
    void InitProperty() override;
    void InitAIProperty() override;
    void InitializeShadowType(int shadowType) override;
    void OnInitVisible() override;
    void OnStateChange(int new_value, int old_value) override;
    bool IntAttrChangeHandler(int key, int old_value) override;
    bool UIntAttrChangeHandler(int key, uint32_t old_value) override;
    void OnUlongChange(int key, uint64_t new_value, uint64_t old_value) override;
    void Awake() override;
    void Update() override;
    void OnRecycle(bool onDestroy) override;

    PlayerAvatar();

    BOOST_DESCRIBE_CLASS(PlayerAvatar, (PlayerAvatarBase),
                         (mAILockMode, walkDistanceWithoutBattleState, ChangeAverageAwareRange, ClearTargetAll,
                          HasEnemyInRange, HasSpecifiedEntityInRange, StartAIModule, StopAIModule, StartNormalAttack,
                          StopNormalAttack),
                         (), ())

protected:
    std::unique_ptr<IEntityModule> NewModule(EntityModuleType kind) override;

private:
    void AddFormation();
    void AddPetStands();
    void AddDirectionArrow();
    void TakeCamp();
    bool RefreshCamp();
    void PlayRunAudio();
    void StopRunAudio();
    void OnEntityUnselectable(const MsgDispatcher::Parms& parms);
    Creature* Search(ColliderType shape, int mask, CollideSort sort, int most);
    Creature* Pick(ColliderType shape, int mask, bool random);
    int64_t FirstInRange(float radius, bool checkSelectable, const std::function<bool(const Creature&)>& counts) const;

    bool isDeparture_ = false;  // the last teleport used a teleport point, which has a cut-scene of its own
    std::map<int, Ref<Transform>> m_PetStandLookup;
    Ref<engine::SceneObject> DirectionArrow;
    int footStepAudio = 0;
    bool isMountBef = false;  // whether the current footstep sound is that of a mount
    std::optional<TailCommand> m_TailCommand;
    std::shared_ptr<CreaturePtr> _mPreferredTarget = CreaturePtr::emptyptr();
    std::vector<CollideInfo> mTargets;
};

}  // namespace client
