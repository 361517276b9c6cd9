// The skills a creature knows: which it can use now, how far they reach, and casting them.
#pragma once

#include "client/entity/creature/CreatureCommands.h"

namespace client {

class CastSkillCommand;
struct SkillUsage;
struct skillconfig;

// What each life begins with.
struct CreatureSkillsLife {
    float attackSpeedRatio = 1;
    float skillBehaviorTime = 0;  // seconds, of the last cast
    bool m_IsOnTrain = false, disableEffect = false;
};

class CreatureSkills : public CreatureCommands, public CreatureSkillsLife {
public:
    // Rows as scripts have them, see SkillControl::UpdateEntitySkill.
    void InitWithNetSkillList(const std::vector<std::vector<int>>& datalist, int refresh);
    void UpdateWithNetSkillList(const std::vector<std::vector<int>>& datalist);
    void InitializeSkillModule();  // after a change to one of them
    void CacheSkillAssets();
    std::shared_ptr<SkillUsage> SetupSkillUsage(int SkillID, int skillLevel, int cdtime, bool usable, int slotType);
    void RemoveSkillUsage(int skillId);
    void InitNormalAttack(const std::vector<int>& skills);
    void SetUseSkillInOrder(const std::vector<int>& order, int index);
    void SetUseSkillInOrderIndex(int index);

    virtual std::shared_ptr<SkillUsage> FindUsableSkill(int skillid);
    virtual std::shared_ptr<SkillUsage> FindUsableAttack();
    virtual std::shared_ptr<SkillUsage> GetUsableSkillByTags(const std::vector<int>& skillTypes, bool random,
                                                             bool inOrder);
    virtual bool IsSkillUsable(const SkillUsage& usage, bool logError);
    virtual void SetUsableSkill(std::shared_ptr<SkillUsage> usage);
    virtual void SetUsableAttack(std::shared_ptr<SkillUsage> usage);
    std::shared_ptr<SkillUsage> UsableSkill() const;
    virtual bool IsInCastRange(const Vec3& pos, float targetRadius, float& dist);
    virtual float UsableSkillCastRange() const;

    virtual bool UseDartSkill();  // chooses one, to get to its target
    std::shared_ptr<SkillUsage> UsableDartSkill() const;
    void SetUsableDartSkill(std::shared_ptr<SkillUsage> usage);
    virtual bool RunDartSkill(const SkillUsage& usage);
    virtual bool RunUsableSkill(float targetX, float targetZ);
    virtual bool CommandSkill(int skillID, int skillLevel, bool isChainSkill, int64_t targetHandle, float targetX,
                              float targetZ);
    virtual bool CommandClientSkill(int skillID, int skillLevel, bool isChainSkill, int64_t targetHandle, float targetX,
                                    float targetZ);
    virtual bool CommandServerSkill(int skillID, int skillLevel, int64_t targetHandle, float moveX, float moveZ,
                                    float chargeTime, int moveType);
    virtual bool CommandSkillCondition(int skillID);
    CastSkillCommand* RunningSkillCommand() const;
    virtual void ScheduleSkill(int skillID);                            // for its AI, as soon as it can
    virtual bool AwareTargetsInRange(const skillconfig& skill);         // the nearest becomes its target
    virtual void OnCastAt(Creature& target, const skillconfig& skill);  // the player remembers whom
    virtual void SetAttackTarget(Creature& target);
    void SetLastSkillUseOnMe(int64_t caster, int skillID, int actionID, float x, float z);
    float averageAttackRange() const;
    int AwakeEnterSkillId() const;
    int GetEffectID(int id) const;
    virtual bool IsInCommonCD() const;
    virtual bool IsInCommonCD(int skillID) const;  // some skills ignore it
    virtual bool CheckCommonCD(int skillID) const;
    virtual void OnRecvSkillUseSuccess(int skillID);
    virtual void OnRecvSkillUseError(int skillID);
    void OnSkillUseReset(int skillID, double time, bool withCommonCD);
    virtual void EnableTrain(bool enable);
    bool isOnTrain() const override { return m_IsOnTrain; }

    // Of players, pets and monsters; nobody else has any.
    virtual float AttackSpeed() const;
    virtual int64_t HP() const;
    virtual int64_t MAXHP() const;
    virtual int64_t MP() const;
    float HPRatio() const;

    void BeginLife() override {
        CreatureCommands::BeginLife();
        Renew<CreatureSkillsLife>(*this);
    }

    BOOST_DESCRIBE_CLASS(CreatureSkills, (CreatureCommands), (), (), ())
};

}  // namespace client
