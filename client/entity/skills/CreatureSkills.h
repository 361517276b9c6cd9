// The skills of a creature: which ones it can use now, their range, and casting them. The AI or the player chooses a
// skill, which is cast as soon as the creature is near enough:
//
//     CreatureSkills& skills = wolf.skills();
//     skills.SetUsableSkill(skills.GetUsableSkillByTags({13, 1}, false, true));
//     if (float gap; skills.IsInCastRange(hero.GetPosition3D(), 0.5f, gap)) skills.RunUsableSkill(-1, -1);
//
// Creatures whose casts are decided by this client use the derived class OwnSkills, the local player PlayerSkills.
#pragma once

#include "client/entity/modules/IEntityModule.h"
#include "engine/math/Vec.h"

namespace client {

class AttackModule;
class SkillModule;
struct SkillUsage;
struct skillconfig;

enum class SkillInitFlag { eInital = 0, eRefresh = 1 };

// State that is reset whenever the creature is taken from the pool.
struct CreatureSkillsLife {
    float skillBehaviorTime = 0;  // duration of the last cast in seconds
    int LastUsedSkillID = -1;

    std::shared_ptr<SkillModule> m_SkillModule;  // null until the creature receives skills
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

    // ---- list of skills. Rows as provided by scripts, see SkillControl::UpdateEntitySkill.
    // replaces all skills; if `refresh` is 1, their cooldowns continue
    void InitWithNetSkillList(const std::vector<std::vector<int>>& datalist, int refresh);
    void UpdateWithNetSkillList(const std::vector<std::vector<int>>& datalist);
    // Updates values that depend on all skills, such as the attack range. Must be called after a skill was changed.
    void InitializeSkillModule();
    void CacheSkillAssets();
    // Adds a skill, or updates it if the creature already has it. Returns null if the tables don't contain the skill.
    // `cdtime` is in milliseconds.
    Usage SetupSkillUsage(int SkillID, int skillLevel, int cdtime, bool usable, int slotType);
    void RemoveSkillUsage(int skillId);
    void InitNormalAttack(const std::vector<int>& skills);
    void SetUseSkillInOrder(const std::vector<int>& order, int index);
    void SetUseSkillInOrderIndex(int index);
    float averageAttackRange() const;
    int AwakeEnterSkillId() const;

    // ---- choosing a skill
    virtual Usage FindUsableSkill(int skillid);
    virtual Usage FindUsableAttack();  // the next normal attack
    // Returns the next skill of the configured order, if there is one and `inOrder` is set. Otherwise returns a skill
    // with one of the tags: a random one, or the first by priority.
    Usage GetUsableSkillByTags(const std::vector<int>& skillTypes, bool random, bool inOrder);
    // `logError`: tells the player why the skill can't be used.
    virtual bool IsSkillUsable(const SkillUsage& usage, bool logError);
    void SetIsSkillUsable(std::function<bool(int skillID, int level, uint32_t conditions)> function) {
        m_IsSkillUsableLuaFunc = std::move(function);
    }
    void SetUsableSkill(Usage usage);
    void SetUsableAttack(Usage usage) { SetUsableSkill(std::move(usage)); }
    Usage UsableSkill() const;
    // Returns whether `pos` is within the range of the creature's attacks; the attack with the shortest range counts.
    // Sets `dist` to the distance. Returns false if no skill has been chosen.
    bool IsInCastRange(const Vec3& pos, float targetRadius, float& dist);
    float UsableSkillCastRange() const;

    // ---- dashes that bring the creature into the range of the chosen skill
    virtual bool UseDartSkill();
    void SetUsableDartSkill(Usage usage);
    Usage UsableDartSkill() const;
    bool RunDartSkill(const SkillUsage& usage);

    // ---- casting
    // Casts the chosen skill and clears the choice. Returns false if no skill was chosen or the cast was refused.
    virtual bool RunUsableSkill(float targetX, float targetZ);
    // Starts a cast decided by this client. Does nothing and returns true in this class, because the server decides
    // about the creature's casts.
    virtual bool CommandSkill(int skillID, int skillLevel, bool isChainSkill, int64_t targetHandle, float targetX,
                              float targetZ);
    bool CommandClientSkill(int skillID, int skillLevel, bool isChainSkill, int64_t targetHandle, float targetX,
                            float targetZ);
    bool CommandServerSkill(int skillID, int skillLevel, int64_t targetHandle, float moveX, float moveZ,
                            float chargeTime, int moveType);
    virtual bool CommandSkillCondition(int skillID) { return true; }
    // Sets a function that replaces the effects of this creature's casts: it gets an effect's id and returns another
    // one.
    void SetGetEffectIDFunc(std::function<int(int effectID)> function) { m_GetEffectIDFunc = std::move(function); }
    int GetEffectID(int id) const { return m_GetEffectIDFunc ? m_GetEffectIDFunc(id) : id; }

    // ---- only implemented for the local player
    virtual void ScheduleSkill(int skillID) {}          // cast by the AI as soon as possible; 0 clears it
    virtual Usage ScheduledSkill() { return nullptr; }  // returns the requested skill until the request expires
    // Targets the nearest creature that the skill can affect.
    virtual bool AwareTargetsInRange(const skillconfig& skill) { return false; }
    // Remembers whom the player attacked or healed last.
    virtual void OnCastAt(Creature& target, const skillconfig& skill) {}

    // ---- cooldowns, in seconds of unscaled time. After each cast, all skills share a short cooldown.
    float CommonCD() const;
    bool IsInCommonCD() const;  // always true if the creature has no skills
    bool IsInCommonCD(int skillID) const;
    virtual bool CheckCommonCD(int skillID) const { return IsInCommonCD(skillID); }
    // Starts the cooldowns when a cast decided by this client has begun.
    void OnSkillUseCommandSuccess(int skillID, bool withCommonCD);
    virtual void OnRecvSkillUseSuccess(int skillID);
    virtual void OnRecvSkillUseError(int skillID);
    // the server has refused a cast; `cd`: remaining cooldown in seconds
    void OnRecvSkillUseError(int skillID, int cd);
    void OnSkillUseReset(int skillID, double time, bool withCommonCD);
    void SetSkillUsageCD(int skillId, float cd);  // `cd`: remaining cooldown in seconds
    void SetCommonCDOffset(float time);

    // ---- the chain of normal attacks
    bool IsAttack(int skillID) const;
    bool IsNormalAttackComboComplete() const;
    bool LastSkillIsAttack() const;

protected:
    Creature& m_Creature;

private:
    Usage Own(int skillID) const;
    SkillModule& Skills();  // created on first use
    AttackModule& Attacks();
    void AddSkillRows(const std::vector<std::vector<int>>& datalist);
    void StartCoolDown(int skillID, double time);
    bool CanDash() const;
    bool ReachesByDash(const SkillUsage& usage);
};

// Skills of creatures whose casts are decided by this client instead of the server.
class OwnSkills : public CreatureSkills {
public:
    using CreatureSkills::CreatureSkills;
    bool CommandSkill(int skillID, int skillLevel, bool isChainSkill, int64_t targetHandle, float targetX,
                      float targetZ) override {
        return CommandClientSkill(skillID, skillLevel, isChainSkill, targetHandle, targetX, targetZ);
    }
};

}  // namespace client
