// The creatures that fight on the local player's side: who of them needs help, who can give it, and whom they fight.
//
//     if (AITeam* team = AITeam::GetTeam(pet.m_AIGroupID)) team->FindEnemyOfTeamMember(pet, owner);
#pragma once

#include "client/entity/creature/Creature.h"

namespace client {

struct SkillUsage;

class AITeam {
public:
    // Only the player's team (EntityDefines::AIGroupPlayer) keeps members, each once.
    static void Register(int teamID, Creature& creature);
    static void UnRegister(int teamID, Creature& creature);
    static AITeam* GetTeam(int teamID);  // none, with a line in the log, while it has never had a member
    std::vector<Creature*> Members() const;

    // The nearest that has less than this share of its health. The searcher itself counts, at a distance that the
    // common settings of pets tell.
    Creature* FindTeammateByHPRate(const Creature& searcher, float rate) const;
    // Takes over the nearest enemy that one of them fights.
    bool FindEnemyOfTeamMember(Creature& self, const Creature* except) const;
    // The nearest to `target` with a skill for such a purpose; none when nobody has.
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

    // A creature in its next life is somebody else.
    std::vector<std::shared_ptr<CreaturePtr>> TeamMembers;
};

}  // namespace client
