// Records which kinds of creatures the client had on the map during a game, and which script events the hero received.
//
//     ValleyGame game;
//     Census census(game);                  // once the scripts run, before anybody enters
//     game.Play(sample::Evening::Login());
//     census.DisturbTheHero(game);
//     ...
//     census.Check();
#pragma once

#include <lua.hpp>

#include "client/entity/subsystems/EntityTeleportSubSystem.h"
#include "client/entity/world/EntityManager.h"
#include "client/tables/EntityTables.h"
#include "client/tables/SharedTable.h"
#include "engine/lua/ScriptState.h"
#include "tests/sample/play/ValleyGame.h"

namespace client {

struct Census {
    // Kinds of creatures that appeared, moved and disappeared. Deaths aren't counted: on a busy machine a creature may
    // be gone in the frame that reports its death.
    std::set<int> met, walked, left;

    // Counts the frames in which more creatures exist than the culling may draw. In `full` of these frames
    // exactly the allowed number was drawn, in `over` of them more: it takes a moment to hide new creatures.
    struct Crowd {
        int frames = 0, full = 0, over = 0;
    } players, monsters;

    explicit Census(ValleyGame& game) {
        // so low that the village's players and the meadow's monsters exceed the limits
        ScriptState::current().Run(R"(
            Lua.EntityInterface.EntityCullManager_SetOtherPlayerCullRule("cull_player", true, 0, 2, false)
            Lua.EntityInterface.EntityCullManager_SetMonsterCullRule("cull_monster", true, 0, 5, ""))");
        ListenToScripts();
        game.world.OnPhase(Phase::EndOfFrame, "census", [this] { Count(); });
    }
    // Triggers the script events of a hero that don't occur during an ordinary evening.
    static void DisturbTheHero(ValleyGame& game) {
        for (const char* what :
             {"E.Creature_SetAbnormalCondition(theHero, 8, true, true)", "E.Creature_CommandAny(theHero, 10, 0, {})",
              "E.Creature_CommandAny(theHero, 10, 0, {}) E.Creature_StopAllCommands(theHero)"}) {
            ScriptState::current().Run(fmt::format("local E = Lua.EntityInterface {}", what));
            game.Pass(2);
        }
        const Creature& hero = *EntityManager::MainPlayer();
        const Vec3 here = hero.GetPosition3D();
        EntityManager::Instance()->SubSystem<EntityTeleportSubSystem>()->HandleEntityTeleport(
            hero.handle(),
            {.x = int(here.x * 100), .z = int(here.z * 100), .type = EntityTeleportSubSystem::byPointAndResetCamera});
        game.Pass(1);
    }
    void Check() const {
        using testing::IsSupersetOf;
        EXPECT_THAT(met, IsSupersetOf({TYPE_MAIN_PLAYER, TYPE_OTHER_PLAYER, TYPE_MONSTER, TYPE_NPC, TYPE_PLAYER_PET,
                                       TYPE_COLLECTABLE, TYPE_DROPBAG, TYPE_TELEPORT}));
        EXPECT_THAT(walked,
                    IsSupersetOf({TYPE_MAIN_PLAYER, TYPE_OTHER_PLAYER, TYPE_MONSTER, TYPE_NPC, TYPE_PLAYER_PET}));
        EXPECT_THAT(left, IsSupersetOf({TYPE_MONSTER, TYPE_DROPBAG}));
        for (const Crowd& crowd : {players, monsters}) {
            EXPECT_GT(crowd.full, 0);
            EXPECT_LT(crowd.over, crowd.frames / 10);
        }
        EXPECT_EQ(heard_.size(), 22u) << fmt::format("{}", fmt::join(heard_, " "));
    }

private:
    static inline std::set<std::string> heard_;

    // Adds all possible event functions to each hero's table; its own functions are still called.
    static void ListenToScripts() {
        heard_.clear();
        // Enables all events again. An event is disabled for all heroes as soon as the table of one hero lacks its
        // function, maybe in an earlier game of this process.
        TableOf<entityscriptoptions>().Reload();
        ScriptState::current().SetFunction("Hear", [](lua_State* state) {
            heard_.insert(lua_tostring(state, 1));
            return 0;
        });
        ScriptState::current().Run(R"(
            local lifeEvents = {"OnRemove", "OnAttrChange", "OnBuffEvent", "OnAbnormalChange", "OnCommandEnd", "OnCommandStop",
                "OnCommandMoveStart", "OnCommandMoveEnd", "OnCommandMoveStop", "OnCommandSkillEnd", "OnCommandSkillStop",
                "OnEntityEvent", "OnTeleportEvent", "OnSkillUseSuccess", "OnAIManagerEvent", "OnReachUpMountDistance",
                "OnBodyPartsDirty", "OnMountActorLoadMount", "OnBodyLoadDone", "OnAnimatorStateTrigger",
                "OnCheckIsNotCollidable", "StateMachineBehaviourEvent"}
            local Entity = Lua.EntityInterface
            local create = Entity.CreateEntity
            function Entity.CreateEntity(record, hero, team)
                if type(hero) ~= "table" then return create(record, hero) end
                for _, event in ipairs(lifeEvents) do
                    local own = hero[event]
                    hero[event] = function(...)
                        Hear(event)
                        if own then return own(...) end
                    end
                end
                local id = create(record, hero, team)
                local health = 9
                Entity.Creature_SetAttrShouldSendToLua(id, health)
                local kind, own = -3, 20
                if record:GetInt(kind) == own then theHero = id end
                return id
            end)");
    }

    struct Known {
        int kind;
        Vec2 place;
    };
    std::map<int64_t, Known> known_;

    void Count() {
        const EntityManager* world = EntityManager::Instance();
        if (!world) return;
        for (auto& [handle, creature] : world->entities()) {
            if (!creature) continue;
            const int kind = creature->entityType();
            met.insert(kind);
            auto [entry, isNew] = known_.try_emplace(handle, Known{kind, creature->GetPosition2D()});
            if (!isNew && entry->second.place != creature->GetPosition2D()) walked.insert(kind);
        }
        std::erase_if(known_, [&](const auto& each) {
            const bool isHere = world->FindEntity(each.first);
            if (!isHere) left.insert(each.second.kind);
            return !isHere;
        });
        Look(players, "cull_player", [](const Creature& each) { return each.IsEntityOf(TYPE_OTHER_PLAYER); });
        Look(monsters, "cull_monster", [](const Creature& each) {
            return each.IsEntityOf(TYPE_MONSTER) && EntityDefines::IsCommonMonsterUnsafe(each);
        });
    }
    // Counts a frame in which more creatures exist than the limit of this rule allows to draw. A selected creature
    // doesn't count towards the limit.
    static void Look(Crowd& crowd, const char* rule, bool (*isMeant)(const Creature&)) {
        const EntityManager& world = *EntityManager::Instance();
        int all = 0, seen = 0;
        for (auto& [handle, creature] : world.entities()) {
            if (!creature || !isMeant(*creature) || !creature->enableDistanceEntityCountCull()) continue;
            ++all;
            seen += creature->IsVisible();
        }
        const int most = world.cullManager().GetEntityMax(rule);
        crowd.frames += all > most;
        crowd.full += all > most && seen == most;
        crowd.over += all > most && seen > most;
    }
};

}  // namespace client
