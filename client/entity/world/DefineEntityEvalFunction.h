// The built-in rules about creatures, registered by the names under which data and scripts use them: which creatures
// block the way, which are hidden when the player wants to see fewer, and which style of overhead display a creature
// gets. Scripts may replace each of them.
#pragma once

#include "client/entity/world/EntityEvalFunction.h"

namespace client {

class DefineEntityEvalFunction {
public:
    static constexpr int c_API_LEVEL_60001 = 60001;
    // Ids of the arrays of monster types that IsMonsterTypeOf searches. Scripts may change these arrays.
    enum EntityEvalVarID {
        VAR_SHOW_CULL_MONSTER_TYPES = 1,
        VAR_SHOW_CULL_ROBOT_TYPES = 2,
        VAR_SHOW_CULL_DOPPELGANGER_TYPES = 3
    };
    using IntVariable = std::shared_ptr<EvalFunctionGenericVariableInt::Value>;
    static inline IntVariable c_DefaultHUDStyleIndex, c_FriendHUDStyleIndex;

    static void Intialize();
    static void Register_API_60001(EntityEvalFunction& evalFunc);

    // Returns whether the monster's type is in the given array. Returns false for creatures other than monsters,
    // and if the scripts have removed the array.
    static bool IsMonsterTypeOf(const ICreature& creature, EntityEvalVarID id);

    static bool eval_block_doppelganger(ICreature& creature);  // true for another player's doppelganger
    static bool eval_block_doppelganger_friendly(ICreature& creature);
    static bool eval_block_friendly(ICreature& creature);
    // true for another player with the same standpoint, team or guild as the local player
    static bool eval_block_friendly_1(ICreature& creature);
    static bool eval_hide_human_monster(ICreature& creature);
    static bool eval_hide_normal_monster(ICreature& creature);
    static bool eval_hide_hunshi(ICreature& creature);
    static bool eval_hide_pet(ICreature& creature);
    static int eval_hudstyle_60001(ICreature& creature);
};

}  // namespace client
