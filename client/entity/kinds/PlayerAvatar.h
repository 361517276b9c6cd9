// The local player's creature.
#pragma once

#include "client/action/command/TailCommand.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/creature/Later.h"

namespace client {

class PlayerAvatar : public Creature {
public:
    int64_t lastAttackedTargetHandle = 0;  // his pets go for it, too

    // Where his pets of a kind stand; his own place for kinds without one.
    LATER Transform* GetPetStandTransform(PET_KIND kind) { return &transform(); }

    // ---- led by hand (PlayerAvatarByHand.cpp)
    bool ShowGotoMarker = false;     // his next walk shows where to
    int teleportCommandAHeadID = 0;  // a departure that he plays before the server tells of it
    // A walk that waits until he is free.
    void SetTailCommand(const TailCommand& command) { m_TailCommand = command; }
    void UpdateTailCommand();
    LATER void ShowDirectionArrow(bool flag) {}  // on the ground, where he is led
    bool IsCastMovingSkill() const;
    // Whom he chose and wants to keep; none once that one is gone, dead or far away.
    void SetPreferredTarget(Creature* creature);
    Creature* GetPreferredTarget();
    float AutoDeselectEnemyRange = 0;
    void SetCurrentTargetPtr(std::shared_ptr<CreaturePtr> value, bool postMessage) override;

    bool RunWalkCommand(const Vec3& target, bool isJoyStickMove, int animatorID) override;
    void StopMoveCommand(bool restoreIdle) override;
    void StartMoveTween(const Vec3& target, Ease ease, float moveSpeed, bool isOnGround) override;
    void OnMoveCommandStop(int type, int nextType) override;
    void OnMoveCommandEnd(int type, int endMode) override;
    void ResetLocationFromServer(float x, float z) override;
    bool CheckIfArrivedTeleport() override;
    bool CommandDead(bool kick, int dispear, int64_t killer) override;
    void SetPosHeightOffset(const PoseHeightOffset& heightOffset) override;
    bool StartAI(const std::string& name, int index) override;
    void SetEntityAttr(CountedPtr<entity_attr> record) override;
    void Update() override;

    // ---- fighting by itself (PlayerAvatarAI.cpp): machine 0 brings him to where a skill reaches, 1 repeats the normal
    // attack, 2 plays alone
    bool mAIUseAttackOnly = false;      // the attack button is held
    bool isInAttackingAIState = false;  // written by those machines
    int mAILockMode = 0;                // not 0: he picked his target by hand
    float AverageAwareRange = 0;

    // The skill that he asked for while a machine ran. Forgotten after a while.
    std::shared_ptr<SkillUsage> ScheduledSkill();
    void ScheduleSkill(int skillID) override;  // 0: none

    enum { eStarted = 0, eNoSuchMachine = 1, eRefused = 2 };
    int StartAIModule(int machineID, const std::string& stateName, bool forceUpdate, const std::string& errorState);
    void StopAIModule();
    int StartNormalAttack();  // answers which machine runs
    void StopNormalAttack();
    // Centimetres; -1: as its configuration says.
    void ChangeAverageAwareRange(int machineID, const std::string& stateName, int range);

    BOOST_DESCRIBE_CLASS(PlayerAvatar, (Creature),
                         (mAILockMode, StartAIModule, StopAIModule, StartNormalAttack, StopNormalAttack,
                          ChangeAverageAwareRange),
                         (), ())

private:
    std::optional<TailCommand> m_TailCommand;
    std::shared_ptr<CreaturePtr> _mPreferredTarget = CreaturePtr::emptyptr();
    int m_ScheduledSkill = -1;
    double m_ScheduledSkillSetTime = 0;  // game time
};

}  // namespace client
