// A small world for entities: ground, scripts, and options for each kind of entity:
//
//     EntityTestWorld world;
//     world.LayGround([](float x, float) { return x > 5 ? std::optional(2.0f) : std::nullopt; });
//     Creature& wolf = world.Create(TYPE_MONSTER);
//     wolf.SetLuaTable(world.Script("return {OnRemove = function(self) gone = true end}"));
#pragma once

#include "client/actor/ActorTypes.h"
#include "client/app/Connections.h"
#include "client/common/CommonTypes.h"
#include "client/entity/EntityTypes.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/models/CommonConfigModel.h"
#include "client/entity/settings/SettingsTypes.h"
#include "client/entity/world/EntityLookup.h"
#include "client/frame/config/SceneDefault.h"
#include "client/scene/ground/GridMap.h"
#include "engine/lua/ScriptState.h"
#include "engine/physics/Physics.h"
#include "tests/engine/core/TestWorld.h"

namespace client {

template <class World>
struct WithEntities : World {
    ScriptState scripts;

    WithEntities() {
        Physics::Install(*this);
        ConnectModules();
        RegisterCommonTypes();
        RegisterEntitySettingsTypes();
        RegisterEntityTypes();
        RegisterActorTypes();
        TableOf<entityscriptoptions>().CreateData(0);
        TableOf<entity_hud_option>().CreateData(0);
        TableOf<commonconfig>().CreateData(0);
        TableOf<petaiconfig>().CreateData(0);
        Options(TYPE_MONSTER);
        GridMap::Instance().SetNavLayerMask(1 << SceneDefault::LAYER_NAV);
        LayGround([](float, float) { return 0.0f; });
        this->Frame(0.04f);
    }
    ~WithEntities() {
        GridMap::Release();
        TableOf<entityscriptoptions>().CreateData(0);
        TableOf<entity_hud_option>().CreateData(0);
    }

    // Creates the map's ground, 64 by 64 metres, with the given heights. Where `height` returns nullopt, no creature
    // can stand.
    void LayGround(const std::function<std::optional<float>(float x, float z)>& height) {
        ASNodeInfoList list;
        list.numCol = list.numRow = 64;
        for (int x = 0; x < 64; ++x)
            for (int z = 0; z < 64; ++z)
                if (std::optional<float> y = height(float(x), float(z))) list.nodeArray.push_back({x, *y, z, 1});
        GridMap::Instance().initASNodeInfoList(list);
    }

    // Returns the options of a kind. By default all events are enabled and there are no spawn steps.
    entityscriptoptions& Options(int kind) {
        if (entityscriptoptions* known = TableOf<entityscriptoptions>().Get(kind)) return *known;
        entityscriptoptions row;
        row.id = kind;
        row.events = std::vector<bool>(24, true);
        row.spawnSteps = std::vector<bool>(6, false);
        return *TableOf<entityscriptoptions>().Add(std::move(row));
    }

    template <class Kind = Creature>
    Kind& Create(int kind = TYPE_MONSTER, int64_t handle = 0) {
        auto record = EntityAttribute::Get<monster_attr>();
        record->set_type(kind);
        record->set_handle(handle ? handle : ++lastHandle);
        Kind& made = SceneObject::Create("entity").AddComponent<Kind>();
        made.OnCreate(record->handle(), kind, true);
        made.InitWithAttr(record);
        return made;
    }
    ScriptTable Script(const std::string& text) {
        scripts.Run("made = (function() " + text + " end)()");
        return scripts.Table("made");
    }

private:
    int64_t lastHandle = 100;
};

using EntityTestWorld = WithEntities<TestWorld>;

}  // namespace client
