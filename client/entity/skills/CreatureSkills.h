// The skills a creature has: which it can use now, how far they reach, and casting them. Its AI, or its player, chooses
// one; when it is near enough, it casts:
//
//     CreatureSkills& skills = wolf.skills();
//     skills.SetUsableSkill(skills.GetUsableSkillByTags({13, 1}, false, true));
//     if (float gap; skills.IsInCastRange(hero.GetPosition3D(), 0.5f, gap)) skills.RunUsableSkill(-1, -1);
//
// Whoever casts by itself has rules of its own: OwnSkills, and the player's PlayerSkills.
#pragma once

#include "client/entity/modules/IEntityModule.h"
#include "engine/math/Vec.h"

namespace client {

class AttackModule;
class SkillModule;
struct SkillUsage;
struct skillconfig;

enum class SkillInitFlag { eInital = 0, eRefresh = 1 };

// What each life begins with.
struct CreatureSkillsLife {
    float skillBehaviorTime = 0;  // seconds, of the last cast
    int LastUsedSkillID = -1;

    std::shared_ptr<SkillModule> m_SkillModule;  // none until it is told of skills
    std::shared_ptr<AttackModule> m_AttackModule;
    std::function<bool(int skillID, int level, uint32_t conditions)> m_IsSkillUsableLuaFunc;
    std::function<int(int effectID)> m_GetEffectIDFunc;
};

class CreatureSkills : public IEntityModule, public CreatureSkillsLife {
public:
    using Usage = std::shared_ptr<SkillUsage>;

    explicit CreatureSkills(Creature& owner) : m_Creature(owner) {}
    EntityModuleType typeID() const override { return EntityModuleType::CreatureSkills; }
    void BeginLife() override { static_cast<CreatureSkillsLife&>(*this) = {}; }

    // ---- what it has. Rows as scripts have them, see SkillControl::UpdateEntitySkill.
    void InitWithNetSkillList(const std::vector<std::vector<int>>& datalist, int refresh);  // see SkillInitFlag
    void UpdateWithNetSkillList(const std::vector<std::vector<int>>& datalist);
    void InitializeSkillModule();  // after a change to one of them
    void CacheSkillAssets();
    // Milliseconds. None for a skill that no table knows.
    Usage SetupSkillUsage(int SkillID, int skillLevel, int cdtime, bool usable, int slotType);
    void RemoveSkillUsage(int skillId);
    void InitNormalAttack(const std::vector<int>& skills);
    void SetUseSkillInOrder(const std::vector<int>& order, int index);
    void SetUseSkillInOrderIndex(int index);
    float averageAttackRange() const;
    int AwakeEnterSkillId() const;

    // ---- choosing one
    virtual Usage FindUsableSkill(int skillid);
    virtual Usage FindUsableAttack();  // whose turn it is among the normal ones
    // In a fixed order, if one is set and `inOrder`; else any that carries one of the tags, or the first by priority.
    Usage GetUsableSkillByTags(const std::vector<int>& skillTypes, bool random, bool inOrder);
    // `logError`: its player reads why it is not.
    virtual bool IsSkillUsable(const SkillUsage& usage, bool logError);
    void SetIsSkillUsable(std::function<bool(int skillID, int level, uint32_t conditions)> function) {
        m_IsSkillUsableLuaFunc = std::move(function);
    }
    void SetUsableSkill(Usage usage);
    void SetUsableAttack(Usage usage) { SetUsableSkill(std::move(usage)); }
    Usage UsableSkill() const;
    // As far as the shortest of its attacks reaches.
    bool IsInCastRange(const Vec3& pos, float targetRadius, float& dist);
    float UsableSkillCastRange() const;

    // ---- dashes bring it to where the chosen skill reaches its target
    virtual bool UseDartSkill();
    void SetUsableDartSkill(Usage usage);
    Usage UsableDartSkill() const;
    bool RunDartSkill(const SkillUsage& usage);

    // ---- casting
    virtual bool RunUsableSkill(float targetX, float targetZ);
    virtual bool CommandSkill(int skillID, int skillLevel, bool isChainSkill, int64_t targetHandle, float targetX,
                              float targetZ);  // the server casts for most
    bool CommandClientSkill(int skillID, int skillLevel, bool isChainSkill, int64_t targetHandle, float targetX,
                            float targetZ);
    bool CommandServerSkill(int skillID, int skillLevel, int64_t targetHandle, float moveX, float moveZ,
                            float chargeTime, int moveType);
    virtual bool CommandSkillCondition(int skillID) { return true; }
    // What effects its casts show instead of others.
    void SetGetEffectIDFunc(std::function<int(int effectID)> function) { m_GetEffectIDFunc = std::move(function); }
    int GetEffectID(int id) const { return m_GetEffectIDFunc ? m_GetEffectIDFunc(id) : id; }

    // ---- the player only
    virtual void ScheduleSkill(int skillID) {}          // for its AI, as soon as it can; 0: none
    virtual Usage ScheduledSkill() { return nullptr; }  // forgotten after a while
    virtual bool AwareTargetsInRange(const skillconfig& skill) { return false; }  // the nearest becomes its target
    virtual void OnCastAt(Creature& target, const skillconfig& skill) {}          // he remembers whom

    // ---- cool-downs, in seconds of unscaled time. All skills cool down together for a moment.
    float CommonCD() const;
    bool IsInCommonCD() const;  // always without skills
    bool IsInCommonCD(int skillID) const;
    virtual bool CheckCommonCD(int skillID) const { return IsInCommonCD(skillID); }
    void OnSkillUseCommandSuccess(int skillID, bool withCommonCD);  // a cast that was decided here has begun
    virtual void OnRecvSkillUseSuccess(int skillID);
    virtual void OnRecvSkillUseError(int skillID);
    void OnRecvSkillUseError(int skillID, int cd);  // it cools down so long yet
    void OnSkillUseReset(int skillID, double time, bool withCommonCD);
    void SetSkillUsageCD(int skillId, float cd);  // ready after this time
    void SetCommonCDOffset(float time);

    // ---- its normal attacks follow each other in a chain
    bool IsAttack(int skillID) const;
    bool IsNormalAttackComboComplete() const;
    bool LastSkillIsAttack() const;

protected:
    Creature& m_Creature;

private:
    Usage Own(int skillID) const;
    SkillModule& Skills();  // made when missing
    AttackModule& Attacks();
    void AddSkillRows(const std::vector<std::vector<int>>& datalist);
    void StartCoolDown(int skillID, double time);
    bool CanDash() const;
    bool ReachesByDash(const SkillUsage& usage);
};

// Casts by itself, where others wait for the server.
class OwnSkills : public CreatureSkills {
public:
    using CreatureSkills::CreatureSkills;
    bool CommandSkill(int skillID, int skillLevel, bool isChainSkill, int64_t targetHandle, float targetX,
                      float targetZ) override {
        return CommandClientSkill(skillID, skillLevel, isChainSkill, targetHandle, targetX, targetZ);
    }
};

}  // namespace client
