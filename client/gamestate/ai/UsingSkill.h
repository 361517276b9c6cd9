// State that casts the chosen skill and then returns to the previous state. Its arguments are the name of that state
// and, for skills that are aimed at the ground, a position (x, z):
//
//     ChangeState(AIDefines::state_harm, {GetName()});
//
// Pets and players differ in how they move during a skill that allows walking.
#pragma once

#include "client/entity/ai/AIStateManagerGroup.h"
#include "client/entity/commands/Command.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/models/SkillModel.h"
#include "client/entity/skills/CreatureSkills.h"
#include "client/entity/skills/SkillUsage.h"

namespace client {

template <class Base>  // `Base` is AIStatePetBase or AIStatePlayerBase
class UsingSkill : public Base {
public:
    static constexpr float MOVE_TICK_INTERVAL = 0.2f;
    using Base::Base;

    void Enter(AIState* oldstate, const AIArgs& args) override {
        Base::Enter(oldstate, args);
        mUseSkillStep = eStart;
        this->m_MasterStateName = !args.empty() && args[0].isText() ? args[0].As<std::string>() : "";
        m_Place = args.size() > 2 ? Vec2{args[1].As<float>(), args[2].As<float>()} : Vec2{-1, -1};
    }
    bool OnAIMessage(AIMessage&) override { return false; }  // messages stay queued until the cast is over

protected:
    // Keeps the target in range while a skill that allows walking is being cast. Called at each update.
    virtual void WalkWhileCasting() = 0;

    void SelfUpdate() override {
        if (mUseSkillStep == eStart) return StartSkill();
        const Command* running = this->m_Creature->RunningMainCommand();
        if (mUseSkillStep == eError || !running)
            GoBack();
        else if (m_IsWalkable)
            WalkWhileCasting();
    }

    // Starts the cast as soon as the common cooldown of all skills is over.
    void StartSkill() {
        Creature& caster = *this->m_Creature;
        const std::shared_ptr<SkillUsage> usage = caster.skills().UsableSkill();
        if (usage) {
            m_UsingSkillID = usage->ID;
            m_AffectRange = usage->AICastAndAffectDistance;
            if (caster.skills().IsInCommonCD(usage->ID)) return;
            // The client warns the user about a skill that can't be cast, so automatic play doesn't try.
            if (this->m_FSM->group()->currentAIManagerIndex() == AIManagerType::eAuto && !MayCast(caster, *usage))
                caster.skills().SetUsableSkill(nullptr);
        }
        mUseSkillStep = usage && caster.skills().RunUsableSkill(m_Place.x, m_Place.y) ? eRunning : eError;
        const Command* cast = caster.CurrentMainCommand();
        m_IsWalkable = cast && cast->isSkill() && cast->CanWalk();
        if (mUseSkillStep == eError) GoBack();
    }

    static bool MayCast(Creature& caster, const SkillUsage& usage) {
        const bool mayAct = usage.slotType == SkillSlotType::eAttack ? caster.CanAttack() : caster.CanUseSkill();
        return mayAct && caster.skills().IsSkillUsable(usage, false);
    }

    void GoBack() {
        const std::string& master = this->m_MasterStateName;
        const bool hasIdle = this->m_FSM->FindState(AIDefines::state_idle);
        if (!master.empty() && (this->ChangeState(master) || (hasIdle && this->ChangeState(AIDefines::state_idle))))
            return;
        this->ErrorLeaveState();
    }

    // Returns true if the chosen skill is of the given type. A skill of another type is dropped, and `complaint` is
    // logged, formatted with the skill's id and type.
    bool IsMeantFor(SkillType type, fmt::string_view complaint) {
        const std::shared_ptr<SkillUsage> usage = this->m_Creature->skills().UsableSkill();
        if (!usage || usage->type == type) return usage != nullptr;
        if (complaint.size() > 0) LogError("{}", fmt::format(fmt::runtime(complaint), usage->ID, int(usage->type)));
        this->m_Creature->skills().SetUsableSkill(nullptr);
        return false;
    }

    int m_UsingSkillID = 0;
    float m_AffectRange = 0;  // metres from the target within which the skill can hit it

private:
    enum UseSkillStep { eStart, eRunning, eError } mUseSkillStep = eStart;
    bool m_IsWalkable = false;
    Vec2 m_Place;
};

}  // namespace client
