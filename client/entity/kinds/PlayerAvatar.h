// The local player's creature. He is never culled, and everybody's camp is seen from his. Each section here has a file
// of its own: PlayerAvatarCommands.cpp, PlayerAvatarTargets.cpp and so on.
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

// Casts by himself, where others wait for the server.
class PlayerAvatarBase : public Avatar {
public:
    BOOST_DESCRIBE_CLASS(PlayerAvatarBase, (Avatar), (), (), ())

protected:
    std::unique_ptr<IEntityModule> NewModule(EntityModuleType kind) override;
};

class PlayerAvatar : public PlayerAvatarBase {
public:
    static PlayerAvatar* Instance();  // EntityManager::MainPlayer(), unless that is a creature of another kind

    bool IsNetworkStateKickable() const override { return HasServerState(eEntityState::esBeKickOut); }
    bool IsNetworkStateHitReact() const override { return HasServerState(eEntityState::esBeYingzhi); }
    float AttackSpeed() const override { return RecordAttackSpeed(); }
    int64_t MP() const override { return GetAttrInt(creature_def::P_MP); }

    // ---- surroundings
    // Where his pets of a kind stand; his own place for kinds without one.
    Transform* GetPetStandTransform(PET_KIND kind) const;
    const std::vector<FormationUnit>& CapturePosition(const Vec3& target);  // for those who attack him
    void ShowDirectionArrow(bool flag);  // on the ground, where he is led; never while a story plays

    // ---- his camp: friend and foe. In safe areas other players are friends.
    bool IsEnemy(const ICreature& other) const override;
    bool IsFriendly(const ICreature& other) const override;
    bool IsAttackable(const EntitySystem::SceneObject& target) const override;
    void SetCampValue(int val) override;
    void InitMonsterCamp();  // all monsters see him anew

    // ---- commands: led by hand
    bool ShowGotoMarker = true;      // his next walk shows where to
    int teleportCommandAHeadID = 0;  // a departure that he plays before the server tells of it
    // A walk that waits until he is free.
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
    // Metres since he last fought, sat up or stood. After some of them his scripts may mount him.
    float walkDistanceWithoutBattleState = 0;
    void CheckUpMount();
    static void GetOffToCast(Creature& player);
    void SetPosHeightOffset(const PoseHeightOffset& heightOffset) override;
    void OnAreaRegionChanged();  // other ground, other steps

    // ---- targets. Masks are of camps and kinds; 0: enemies.
    using EntityFilter = std::function<bool(const Creature& creature)>;
    static bool MonsterBossFilter(const Creature& creature);
    int mAILockMode = 0;  // not 0: he picked his target by hand
    float AverageAwareRange = 0, AutoSelectEnemyRange = 0, AutoDeselectEnemyRange = 0;
    int CheckEntityInRangeTypo;

    // Whom he chose and wants to keep; none once that one is gone, dead or far away.
    void SetPreferredTarget(Creature* creature);
    Creature* GetPreferredTarget();
    void SetCurrentTargetPtr(std::shared_ptr<CreaturePtr> value, bool postMessage) override;
    void ClearTargetAll();
    void SetTargetAll(int64_t handle, bool postMessage);
    static void OnHurtBy(Creature& attacker, Creature& player);  // whoever it is
    // The nearest, or any; with nobody there he lets his target go. One that the filter accepts goes before.
    Creature* DetectSceneObjectInRect(int mask, float width, float height, bool random, bool settarget);
    Creature* DetectSceneObjectInRange(int mask, bool random, bool settarget, const EntityFilter& filter);
    int64_t DetectEntityInRange(int mask, bool random, bool settarget, const EntityFilter& filter);
    int64_t SelectRandomTarget(bool random, int mask);  // only while he has nothing else to do
    int64_t ChangeTargetRandomly(bool random, float width, float height, int mask);
    bool TargetNextEnemy(int targetMaxCount, int sortType);
    bool AwareTargetsInRange(const skillconfig& skill);  // the nearest becomes his target
    // The configuration id of the first; 0: nobody. A radius below 0 shortens his own range.
    int64_t HasEnemyInRange(int collider2DFlag, float radius, bool checkSelectable) const;
    int64_t HasSpecifiedEntityInRange(int collider2DFlag, const std::vector<int64_t>& ids, float radius,
                                      bool checkSelectable) const;

    // ---- his AI: machine 0 brings him to where a skill reaches, 1 repeats the normal attack, 2 plays alone
    bool mAIUseAttackOnly = false;      // the attack button is held
    bool isInAttackingAIState = false;  // written by those machines
    int AIConfigID = -1;                // his row of the pets' table
    void SetupAIParams();
    enum { eStarted = 0, eNoSuchMachine = 1, eRefused = 2 };
    int StartAIModule(int machineID, const std::string& stateName, bool forceUpdate, const std::string& errorState);
    void StopAIModule();
    int StartNormalAttack();  // answers which machine runs
    void StopNormalAttack();
    // Centimetres; -1: as its configuration says.
    void ChangeAverageAwareRange(int machineID, const std::string& stateName, int range);

    // ---- skills: PlayerSkills
    bool SwitchingWeapon = false;
    int64_t lastAttackedTargetHandle = 0, lastHealedTargetHandle = 0;  // his pets go for the first, too

    // ---- his life
    LoadModule* loadModule() override;  // his looks wait for nobody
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

    bool isDeparture_ = false;  // what he plays last is the way through a teleport point, with a story of its own
    std::map<int, Ref<Transform>> m_PetStandLookup;
    Ref<engine::SceneObject> DirectionArrow;
    int footStepAudio = 0;
    bool isMountBef = false;  // it sounds like riding
    std::optional<TailCommand> m_TailCommand;
    std::shared_ptr<CreaturePtr> _mPreferredTarget = CreaturePtr::emptyptr();
    std::vector<CollideInfo> mTargets;
};

}  // namespace client
