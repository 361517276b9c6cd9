// The entity world with its script interface, which scripts call E here.
//
//     EntityScripts world;
//     EXPECT_EQ(world.Eval<int>("E.Creature_GetAttrInt(id, 8)"), 12);
//     EXPECT_THAT(world.Refusal("E.Creature_IsIdle(0)"), HasSubstr("already despawn 0"));
#pragma once

#include "client/action/BehaviorActionConfig.h"
#include "client/net/NetTypes.h"
#include "client/script_api/entity/EntityInterface.h"
#include "client/tables/BuffEffectTables.h"
#include "client/tables/SkillTables.h"
#include "tests/entity/ManagedWorld.h"

namespace client {

struct EntityScripts : ManagedWorld {
    EntityScripts() {
        BehaviorActionConfig::Instance().commonBehaviorConfig->CreateData(0);
        BehaviorActionConfig::Instance().skillBehaviorConfig->CreateData(0);
        TableOf<buffconfig>().CreateData(0);
        TableOf<skillconfig>().CreateData(0);
        RegisterNetTypes();
        BindNetTypes();
        EntityInterface::OfferToScripts();
        EntityInterface::Bind();
        scripts.Run("E = Lua.EntityInterface");
    }

    template <class T = std::string>
    T Eval(const std::string& expression) {
        scripts.Run("function Eval() return " + expression + " end");
        return scripts.Function("Eval").Call<T>();
    }
    // Runs a statement and returns its error message; empty if it succeeds.
    std::string Refusal(const std::string& statement) {
        scripts.Run("function Try() " + statement + " end");
        return Eval("select(2, pcall(Try))");
    }
    int64_t Handle(int id) const {
        Creature* creature = nullptr;
        return Creature::GetObject(id, creature) ? creature->handle() : 0;
    }
};

}  // namespace client
