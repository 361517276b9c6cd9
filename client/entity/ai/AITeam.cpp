#include "client/entity/ai/AITeam.h"

#include "client/entity/models/PetModel.h"
#include "client/entity/skills/CreatureSkills.h"
#include "engine/core/Lists.h"
#include "engine/core/Log.h"

namespace client {

static std::optional<AITeam>& PlayersTeam() {
    static auto& team = *new std::optional<AITeam>;
    return team;
}

void AITeam::Register(int teamID, Creature& creature) {
    if (teamID != EntityDefines::AIGroupPlayer) return;
    std::optional<AITeam>& team = PlayersTeam();
    if (!team) team.emplace();
    std::erase_if(team->TeamMembers, [](const auto& member) { return !member->IsVaild(); });
    if (!Contains(team->TeamMembers, creature.creaturePtr())) team->TeamMembers.push_back(creature.creaturePtr());
}

void AITeam::UnRegister(int teamID, Creature& creature) {
    if (teamID == EntityDefines::AIGroupPlayer && PlayersTeam())
        RemoveFirst(PlayersTeam()->TeamMembers, creature.creaturePtr());
}

AITeam* AITeam::GetTeam(int teamID) {
    if (teamID == EntityDefines::AIGroupPlayer && PlayersTeam()) return &*PlayersTeam();
    LogError("AITeam:GetTeam Error{}", teamID);
    return nullptr;
}

static Creature* Living(const std::shared_ptr<CreaturePtr>& member) {
    return member->IsVaild() ? static_cast<Creature*>(member->rawObject()) : nullptr;
}

std::vector<Creature*> AITeam::Members() const {
    std::vector<Creature*> members;
    for (const auto& member : TeamMembers)
        if (Creature* living = Living(member)) members.push_back(living);
    return members;
}

// Returns the living member with the smallest distance, or null. `distance` returns an empty value for members that
// must be ignored.
template <class Measure>
Creature* AITeam::Nearest(Measure distance) const {
    Creature* nearest = nullptr;
    float best = std::numeric_limits<float>::max();
    for (const auto& member : TeamMembers) {
        Creature* living = Living(member);
        const std::optional<float> measured = living ? distance(*living) : std::nullopt;
        if (!measured || *measured >= best) continue;
        best = *measured;
        nearest = living;
    }
    return nearest;
}

Creature* AITeam::FindTeammateByHPRate(const Creature& searcher, float rate) const {
    const pet_common_config* common = PetModel::Instance().petCommonConfig();
    const float own = common ? float(common->heal_hp_self_dst_base) * EntityDefines::CMETER_TO_METER : 0;
    return Nearest([&](const Creature& member) -> std::optional<float> {
        // IsDead is false for fallen pets
        if (member.IsDead() || member.m_IsDeadCommandRunning || member.HPRatio() >= rate) return std::nullopt;
        return &member == &searcher ? own : searcher.Distance2D(member);
    });
}

bool AITeam::FindEnemyOfTeamMember(Creature& self, const Creature* except) const {
    const Creature* fighting = Nearest([&](const Creature& member) -> std::optional<float> {
        const Creature* enemy = &member == &self || &member == except ? nullptr : member.CurrentTarget();
        return enemy && self.IsAttackable(*enemy) ? std::optional(self.Distance2D(*enemy)) : std::nullopt;
    });
    if (fighting) self.SetCurrentTarget(fighting->CurrentTarget(), true);
    return fighting;
}

AITeam::Helper AITeam::FindSkillOfTeamMember(const Creature& target, const std::vector<int>& tags) const {
    Creature* helper = Nearest([&](Creature& member) -> std::optional<float> {
        return member.skills().GetUsableSkillByTags(tags, false, true) ? std::optional(target.Distance2D(member))
                                                                       : std::nullopt;
    });
    return helper ? Helper{helper, helper->skills().GetUsableSkillByTags(tags, false, true)} : Helper{};
}

void AITeam::StopMove() {
    for (Creature* member : Members()) member->StopMove(true, true);
}
void AITeam::StartAI(const std::string& name) {
    for (Creature* member : Members()) member->StartAI(name, -1);
}
void AITeam::SetAbnormalCondition(uint32_t condition, bool value) {
    for (Creature* member : Members()) member->SetAbnormalCondition(condition, value, false);
}

}  // namespace client
