// A world in which creatures of every kind are created as in the game: from a record, with the options of their kind
// and their row from the scripts. The player stands at (32, 32) and is a PlayerAvatar with a player's record:
//
//     KindsWorld world;
//     world.MonsterRow(7, "{monsterType = 2, volume = 3}");
//     Monster& wolf = world.Make<Monster>(TYPE_MONSTER, {32, 0, 36}, [](auto& record) { record.set_id(7); });
#pragma once

#include "client/action/BehaviorActionConfig.h"
#include "client/entity/kinds/MonsterKinds.h"
#include "client/entity/kinds/PlayerAvatar.h"
#include "client/entity/models/PlayerAvatarModel.h"
#include "client/tables/SkillTables.h"
#include "tests/action/GraphWorld.h"
#include "tests/effects/EffectWorld.h"
#include "tests/entity/ManagedWorld.h"
#include "tests/entity/kinds/MonsterRows.h"

namespace client {

class KindsWorld : public WithGraphs<WithManagedEntities<EffectWorld>> {
    int64_t lastHandle_ = 5000;
    MonsterRows rows_{scripts};

public:
    PlayerAvatar& player;

    KindsWorld() : player(MakePlayer()) { Frames(2, 0.05f); }
    ~KindsWorld() {
        PlayerAvatarModel::Instance().LeaveState();
        BehaviorActionConfig::Release();
        TableOf<monstertype>().CreateData(0);
    }

    // Adds a row to the monster table. `fields` are given by name; the others are 0.
    void MonsterRow(int id, const std::string& fields) { rows_.Set(id, fields); }
    monstertype& MonsterType(int id) {
        monstertype row;
        row.id = id;
        row.selectable = true;
        return *TableOf<monstertype>().Add(std::move(row));
    }
    // Adds a behaviour that runs until it is stopped.
    void Behaviour(int id, std::string_view ends = "#CAST") {
        AddBehaviour(id, fmt::format(R"({{"UntilTrue": {{"BoolValue": "{}"}}}})", ends));
    }
    void AddBehaviour(int id, std::string_view graph) {
        common_behavior_config row;
        row.id = id;
        row.behavior = fmt::format("behaviour {}", id);
        Add(row.behavior, graph);
        BehaviorActionConfig::Instance().commonBehaviorConfig->Add(std::move(row));
    }

    template <class Kind = Creature, class Record = monster_attr>
    Kind& Make(int kind, const Vec3& place, const std::type_identity_t<std::function<void(Record&)>>& fill = {}) {
        Options(kind).spawnSteps = std::vector<bool>(6, true);
        auto record = EntityAttribute::Get<Record>();
        record->set_handle(++lastHandle_);
        record->set_type(kind);
        record->set_x(int(place.x * 100));
        record->set_y(int(place.z * 100));
        record->set_hp(100);
        record->set_maxHP(100);
        if (fill) fill(*record);
        Creature* made = EntityManager::CreateEntity(record);
        if (!made) throw BadArgument("it could not be made");
        made->SetLuaTable(scripts.Table("listener"));
        // Creatures disable the events that their scripts lack; this enables them again.
        Options(kind).events = std::vector<bool>(24, true);
        return dynamic_cast<Kind&>(*made);
    }
    template <class Kind = Creature>
    Kind& MakePerson(int kind, const Vec3& place, const std::function<void(actor_attr&)>& fill = {}) {
        return Make<Kind, actor_attr>(kind, place, [&](actor_attr& record) {
            record.set_job(1);
            record.set_moveSpeed(500);
            // Sets these values first, because only existing attributes can change.
            record.set_standPoint(0);
            record.set_pkMode(0);
            record.set_teamId(0);
            record.set_guildId(0);
            if (fill) fill(record);
        });
    }

private:
    PlayerAvatar& MakePlayer() {
        scripts.Run("listener = {}");
        MonsterRow(0, "{}");
        TableOf<monstertype>().CreateData(0);
        TableOf<monstersoundconfig>().CreateData(0);
        TableOf<teleportconfig>().CreateData(0);
        TableOf<skillconfig>().CreateData(0);
        TableOf<actorinitconfig>().CreateData(0);
        actorinitconfig people;
        people.id = 1;
        people.moveSpeed = 500;
        TableOf<actorinitconfig>().Add(std::move(people));
        BehaviorActionConfig::Instance().commonBehaviorConfig->CreateData(0);
        Remove(*hero);
        PlayerAvatar& made = MakePerson<PlayerAvatar>(TYPE_MAIN_PLAYER, {32, 0, 32});
        hero = &made;
        PlayerAvatarControl::SetPlayerAvatar(&made);
        return made;
    }
};

}  // namespace client
