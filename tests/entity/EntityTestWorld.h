// A small world for entities: ground under their feet, scripts, and options for their kinds.
//
//     EntityTestWorld world;
//     world.map.height = [](float x, float) { return x > 5 ? std::optional(2.0f) : std::nullopt; };
//     Creature& wolf = world.Create(TYPE_MONSTER);
//     wolf.SetLuaTable(world.Script("return {OnRemove = function(self) gone = true end}"));
#pragma once

#include "client/common/CommonTypes.h"
#include "client/entity/EntityTypes.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/settings/CommonConfigModel.h"
#include "client/entity/settings/SettingsTypes.h"
#include "client/entity/world/EntityLookup.h"
#include "client/frame/contracts/IMapServices.h"
#include "engine/lua/ScriptState.h"
#include "engine/physics/Physics.h"
#include "tests/engine/core/TestWorld.h"

namespace client {

// Flat and endless unless the test says otherwise.
struct TestMap : IMapServices {
    std::function<std::optional<float>(float x, float z)> height = [](float, float) { return 0.0f; };
    Vec3 normal = Vec3::up;

    TestMap() { Provide(this); }
    ~TestMap() override { Provide(nullptr); }

    bool DetectGroundHeight(float x, float z, float& y) override {
        const std::optional<float> found = height(x, z);
        if (found) y = *found;
        return found.has_value();
    }
    bool DetectGroundRaycastHit(float x, float z, RaycastHit& hit) override {
        hit.normal = normal;
        return DetectGroundHeight(x, z, hit.point.y);
    }
};

struct EntityTestWorld : TestWorld {
    ScriptState scripts;
    TestMap map;

    EntityTestWorld() {
        Physics::Install(*this);
        RegisterCommonTypes();
        RegisterEntitySettingsTypes();
        RegisterEntityTypes();
        TableOf<entityscriptoptions>().CreateData(0);
        TableOf<entity_hud_option>().CreateData(0);
        Options(TYPE_MONSTER);
        Frame(0.04f);
    }
    ~EntityTestWorld() {
        TableOf<entityscriptoptions>().CreateData(0);
        TableOf<entity_hud_option>().CreateData(0);
    }

    // A kind's row: all events, no spawn steps, unless the test changes it.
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

}  // namespace client
