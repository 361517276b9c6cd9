// The creatures on the local player's side. Finds members who need help or can give it, and the enemies that they
// fight.
//
//     if (AITeam* team = AITeam::GetTeam(pet.m_AIGroupID)) team->FindEnemyOfTeamMember(pet, owner);
#pragma once

#include "client/entity/creature/Creature.h"

namespace client {

struct SkillUsage;

class AITeam {
public:
    // Adds the creature to a team; does nothing if it is a member already. Only the player's team
    // (EntityDefines::AIGroupPlayer) can have members.
    static void Register(int teamID, Creature& creature);
    static void UnRegister(int teamID, Creature& creature);
    static AITeam* GetTeam(int teamID);  // null, with a log entry, if the team never had a member
    std::vector<Creature*> Members() const;

    // Returns the nearest member whose share of health is below `rate`, or null. The searcher itself is considered,
    // too, as if it were `heal_hp_self_dst_base` centimetres away.
    Creature* FindTeammateByHPRate(const Creature& searcher, float rate) const;
    // Targets the nearest enemy that another member is fighting. Returns false if there is none.
    bool FindEnemyOfTeamMember(Creature& self, const Creature* except) const;
    // Finds the member nearest to `target` that has a usable skill with one of the tags; `member` is null if there is
    // none.
    struct Helper {
        Creature* member = nullptr;
        std::shared_ptr<SkillUsage> skill;
    };
    Helper FindSkillOfTeamMember(const Creature& target, const std::vector<int>& tags) const;

    void StopMove();
    void StartAI(const std::string& name);
    void SetAbnormalCondition(uint32_t condition, bool value);

private:
    template <class Measure>
    Creature* Nearest(Measure distance) const;

    // Weak pointers, because a creature that was reused from the pool is no longer a member.
    std::vector<std::shared_ptr<CreaturePtr>> TeamMembers;
};

}  // namespace client
