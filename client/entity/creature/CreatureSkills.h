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
    LATER void InitWithNetSkillList(const std::vector<std::vector<int>>& datalist, int refresh) {}
    LATER void UpdateWithNetSkillList(const std::vector<std::vector<int>>& datalist) {}
    LATER void InitializeSkillModule() {}  // after a change to one of them
    LATER void CacheSkillAssets() {}
    LATER std::shared_ptr<SkillUsage> SetupSkillUsage(int SkillID, int skillLevel, int cdtime, bool usable,
                                                      int slotType) {
        return nullptr;
    }
    LATER void RemoveSkillUsage(int skillId) {}
    LATER void InitNormalAttack(const std::vector<int>& skills) {}
    LATER void SetUseSkillInOrder(const std::vector<int>& order, int index) {}
    LATER void SetUseSkillInOrderIndex(int index) {}

    LATER virtual std::shared_ptr<SkillUsage> FindUsableSkill(int skillid) { return nullptr; }
    LATER virtual std::shared_ptr<SkillUsage> FindUsableAttack() { return nullptr; }
    LATER virtual std::shared_ptr<SkillUsage> GetUsableSkillByTags(const std::vector<int>& skillTypes, bool random,
                                                                   bool inOrder) {
        return nullptr;
    }
    LATER virtual bool IsSkillUsable(const SkillUsage& usage, bool logError) { return false; }
    LATER virtual void SetUsableSkill(std::shared_ptr<SkillUsage> usage) {}
    LATER virtual void SetUsableAttack(std::shared_ptr<SkillUsage> usage) {}
    LATER std::shared_ptr<SkillUsage> UsableSkill() const { return nullptr; }
    LATER virtual bool IsInCastRange(const Vec3& pos, float targetRadius, float& dist) { return false; }
    LATER virtual float UsableSkillCastRange() const { return 0; }

    LATER virtual bool UseDartSkill() { return false; }
    LATER virtual bool RunDartSkill(const SkillUsage& usage) { return false; }
    LATER virtual bool RunUsableSkill(float targetX, float targetZ) { return false; }
    LATER virtual bool CommandSkill(int skillID, int skillLevel, bool isChainSkill, int64_t targetHandle, float targetX,
                                    float targetZ) {
        return false;
    }
    virtual bool CommandClientSkill(int skillID, int skillLevel, bool isChainSkill, int64_t targetHandle, float targetX,
                                    float targetZ);
    virtual bool CommandServerSkill(int skillID, int skillLevel, int64_t targetHandle, float moveX, float moveZ,
                                    float chargeTime, int moveType);
    LATER virtual bool CommandSkillCondition(int skillID) { return true; }
    CastSkillCommand* RunningSkillCommand() const;
    LATER virtual void ScheduleSkill(int skillID) {}  // for its AI, as soon as it can
    LATER virtual bool AwareTargetsInRange(const skillconfig& skill) {
        return false;
    }                                                                           // the nearest becomes its target
    LATER virtual void OnCastAt(Creature& target, const skillconfig& skill) {}  // the player remembers whom
    LATER virtual void SetAttackTarget(Creature& target) {}
    LATER void SetLastSkillUseOnMe(int64_t caster, int skillID, int actionID, float x, float z) {}
    LATER float averageAttackRange() const { return 1; }
    LATER int AwakeEnterSkillId() const { return 0; }
    LATER int GetEffectID(int id) const { return id; }
    LATER virtual bool IsInCommonCD() const { return false; }
    LATER virtual bool CheckCommonCD(int skillID) const { return IsInCommonCD(); }
    LATER virtual void OnRecvSkillUseSuccess(int skillID) {}
    LATER virtual void OnRecvSkillUseError(int skillID) {}
    LATER void OnSkillUseReset(int skillID, double time, bool withCommonCD) {}
    LATER virtual void EnableTrain(bool enable) {}
    bool isOnTrain() const override { return m_IsOnTrain; }

    // Of players, pets and monsters; nobody else has any.
    LATER virtual float AttackSpeed() const { return 0; }
    LATER virtual int64_t HP() const { return 0; }
    LATER virtual int64_t MAXHP() const { return 0; }
    LATER virtual int64_t MP() const { return 0; }
    LATER float HPRatio() const { return 0; }

    void BeginLife() override {
        CreatureCommands::BeginLife();
        Renew<CreatureSkillsLife>(*this);
    }

    BOOST_DESCRIBE_CLASS(CreatureSkills, (CreatureCommands), (), (), ())
};

}  // namespace client
