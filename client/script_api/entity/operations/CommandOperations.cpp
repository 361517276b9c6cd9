// Operations for a creature's buffs, commands and skills.
#include "client/entity/buffs/CreatureBuffs.h"
#include "client/entity/skills/CreatureSkills.h"
#include "client/script_api/entity/CreatureOperations.h"
#include "client/script_api/entity/operations/Operations.h"

namespace client {

namespace {

struct BuffOperations : CreatureBuffs {
    static std::optional<std::vector<otherPlayerbufferStruct_Effect>> GetBuffEffect(Creature& creature,
                                                                                    int64_t handle) {
        const Buff buff = GetBuff(creature, handle);
        return buff ? std::optional(buff->effects) : std::nullopt;
    }

    BOOST_DESCRIBE_CLASS(BuffOperations, (),
                         (GetBufferIdByGroupId, GetAllBuffInfo, GetBuffInfo, GetBuffRemainTime, GetBuffStatus,
                          GetFirstBuffOfGroup, GetBuff, GetBuffEffect, ReBuildHookBuff, ReBuildBuff),
                         (), ())
};

struct CommandOperations : Creature {
    using Creature::DoBehavior;
    static void DoBehavior(Creature& creature, int behaviorid) { creature.DoBehavior(behaviorid); }
    static bool CommandAny(Creature& creature, int id, int p, const Variant& variables) {
        creature.CommandAny(id, p);
        return true;
    }

    BOOST_DESCRIBE_CLASS(CommandOperations, (),
                         ((bool(int, int))DoBehavior, (void(Creature&, int))DoBehavior, CommandTeleport,
                          CommandBeCapture, CommandWalkXZ, IsMovingTo, IsWalkingTo, Walk,
                          (eWalkCommandResult(const Vec3&, int))CommandWalk, CommandServerWalk, CommandServerShiftMove,
                          StopMove, StopMainCommand, StopAllCommands, CommandCollection, CommandAny, CommandHitReact,
                          SendCommandMessage),
                         (), ())
};

struct SkillOperations : CreatureSkills {
    BOOST_DESCRIBE_CLASS(SkillOperations, (), (RemoveSkillUsage, CommandSkill, CommandServerSkill), (), ())
};

}  // namespace

void AddCommandOperations(script::ClassBinding& binding) {
    AddCreatureOperations<BuffOperations, CreatureBuffs>(binding);
    AddCreatureOperations<CommandOperations>(binding);
    AddCreatureOperations<SkillOperations, CreatureSkills>(binding);
}

}  // namespace client
