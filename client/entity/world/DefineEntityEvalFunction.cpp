#include "client/entity/world/DefineEntityEvalFunction.h"

#include "client/entity/world/EntityDefines.h"
#include "client/entity/world/EntityManager.h"
#include "client/frame/contracts/LocalPlayer.h"
#include "client/frame/log/WarnOnce.h"
#include "client/net/EntityOwner.h"
#include "client/net/eEntityType.h"
#include "client/tables/EntityTables.h"

namespace client {

void DefineEntityEvalFunction::Intialize() {
    auto& arrays = EvalFunctionGlobalVariable::Instance();
    arrays.InitGlobalVariableCount(8);
    arrays.DefineGlobalVariable(VAR_SHOW_CULL_MONSTER_TYPES, std::vector<int>{1});
    arrays.DefineGlobalVariable(VAR_SHOW_CULL_ROBOT_TYPES, std::vector<int>{19});
    arrays.DefineGlobalVariable(VAR_SHOW_CULL_DOPPELGANGER_TYPES, std::vector<int>{27});

    EntityEvalFunction& rules = EntityEvalFunction::Instance();
    const std::pair<const char*, bool (*)(ICreature&)> standard[] = {
        {"eval_block_doppelganger", eval_block_doppelganger},
        {"eval_block_doppelganger_friendly", eval_block_doppelganger_friendly},
        {"eval_block_friendly", eval_block_friendly},
        {"eval_block_friendly_1", eval_block_friendly_1},
        {"eval_hide_human_monster", eval_hide_human_monster},
        {"eval_hide_normal_monster", eval_hide_normal_monster},
        {"eval_hide_hunshi", eval_hide_hunshi},
        {"eval_hide_pet", eval_hide_pet}};
    for (auto [name, rule] : standard) rules.DefineFunction<bool>(name, 0, rule);
    Register_API_60001(rules);
}

void DefineEntityEvalFunction::Register_API_60001(EntityEvalFunction& evalFunc) {
    evalFunc.DefineFunction<int>("evalFunc_HUDStyle", c_API_LEVEL_60001, eval_hudstyle_60001);
    std::shared_ptr<EntityEvalFunction::EvalFunctionObject<int>> style;
    evalFunc.GetEvalFunctionObject("evalFunc_HUDStyle", style);
    // Looks up the rule at each call, so that a rule defined later by the scripts takes effect. It is copied before the
    // call, because a rule may replace itself while it runs.
    if (style)
        EntityManager::onHUDStyleRefresh = [style](ICreature& creature) {
            const auto rule = style->callback;
            return rule(creature);
        };

    auto& variables = EvalFunctionGenericVariableInt::Instance();
    variables.Define("evalVar_DefaultHUDStyleIndex", c_API_LEVEL_60001, -1);
    variables.Define("evalVar_FriendHUDStyleIndex", c_API_LEVEL_60001, 10001);
    variables.GetEvalVariableValue("evalVar_DefaultHUDStyleIndex", c_DefaultHUDStyleIndex);
    variables.GetEvalVariableValue("evalVar_FriendHUDStyleIndex", c_FriendHUDStyleIndex);
}

bool DefineEntityEvalFunction::IsMonsterTypeOf(const ICreature& creature, EntityEvalVarID id) {
    const monsterconfig* config = creature.monsterConfig();
    if (!config) return false;
    try {
        return EvalFunctionGlobalVariable::Instance().IsGlobalArrayContains(id, config->monsterType);
    } catch (const KeyNotFound& e) {
        // The scripts have replaced all arrays and don't use this one. An error would end other work, such as showing a
        // monster that has just appeared.
        WarnOnce("{}", e.what());
        return false;
    }
}

bool DefineEntityEvalFunction::eval_block_doppelganger(ICreature& creature) {
    return IsMonsterTypeOf(creature, VAR_SHOW_CULL_DOPPELGANGER_TYPES) && !EntityOwner::IsPlayer(creature.EntityAttr());
}
bool DefineEntityEvalFunction::eval_block_doppelganger_friendly(ICreature& creature) {
    const ICreature* player = LocalPlayer::creature();
    return player && eval_block_doppelganger(creature) && !player->IsEnemy(creature);
}
bool DefineEntityEvalFunction::eval_block_friendly(ICreature& creature) {
    const ICreature* player = LocalPlayer::creature();
    return player && player->IsFriendly(creature);
}

bool DefineEntityEvalFunction::eval_block_friendly_1(ICreature& creature) {
    if (creature.entityType() != TYPE_OTHER_PLAYER) {
        const Type& types = TypeOf<eEntityType>();
        LogWarning("eval_block_friendly_1 expected {} got {}", types.EnumName(TYPE_OTHER_PLAYER),
                   types.EnumName(creature.entityType()));
        return false;
    }
    const ICreature* player = LocalPlayer::creature();
    auto* mine = player ? dynamic_cast<const actor_attr*>(player->EntityAttr()) : nullptr;
    auto* theirs = dynamic_cast<const actor_attr*>(creature.EntityAttr());
    if (!mine || !theirs) return false;
    auto share = [&](auto attribute) {
        return (theirs->*attribute)() != 0 && (theirs->*attribute)() == (mine->*attribute)();
    };
    return share(&actor_attr::standPoint) || share(&actor_attr::teamId) || share(&actor_attr::guildId);
}

bool DefineEntityEvalFunction::eval_hide_human_monster(ICreature& creature) {
    return IsMonsterTypeOf(creature, VAR_SHOW_CULL_ROBOT_TYPES);
}
bool DefineEntityEvalFunction::eval_hide_normal_monster(ICreature& creature) {
    return IsMonsterTypeOf(creature, VAR_SHOW_CULL_MONSTER_TYPES);
}
bool DefineEntityEvalFunction::eval_hide_hunshi(ICreature& creature) {
    return creature.petKind() == PET_KIND::eHunShi;
}
bool DefineEntityEvalFunction::eval_hide_pet(ICreature& creature) {
    return creature.petKind() == PET_KIND::ePET;
}

int DefineEntityEvalFunction::eval_hudstyle_60001(ICreature& creature) {
    const ICreature* player = LocalPlayer::creature();
    const bool friendly = creature.entityType() == TYPE_MONSTER && player &&
                          !EntityDefines::IsEnemy(player->campValue(), creature.campValue());
    return (friendly ? c_FriendHUDStyleIndex : c_DefaultHUDStyleIndex)->dataValue;
}

}  // namespace client
