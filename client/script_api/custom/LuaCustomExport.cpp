// Creates entities from records that the scripts hold, and binds script tables to existing objects.
#include "client/script_api/custom/LuaCustomExport.h"

#include <lua.hpp>

#include "client/entity/world/EntityFactory.h"
#include "client/entity/world/EntityWorld.h"
#include "client/gui/kit/CSGUIWidgetBase.h"
#include "client/gui/windows/IUIManager.h"
#include "client/script/LuaFunctionTable.h"
#include "client/script_api/custom/Export.h"

namespace client {

using script::Get;

void CheckArgumentCount(lua_State* state, int wanted) {
    // On entry the Lua stack holds just the arguments, so its height is their number. An explicit
    // nil counts: for a function of one argument, f(nil) passes and f() fails with 0 given.
    if (const int given = lua_gettop(state); given != wanted)
        throw BadArgument(fmt::format("the function takes {} arguments, {} were given", wanted, given));
}

void LuaCustomExport::Bind() {
    BindEntities();
    BindTables();
    BindSearches();
}

static ScriptTable GetTable(lua_State* state, int index) {
    // Checked before the conversion, so that nil and other values end in an error that is given
    // the argument's index.
    if (!lua_istable(state, index)) throw script::WrongValue(state, index, "a table");
    return Get<ScriptTable>(state, index);
}

static Creature* FindOrComplain(lua_State* state, const char* operation) {
    const int id = Get<int>(state, 1);
    Creature* creature = nullptr;
    // An unknown ID is only logged, so callers must handle the null.
    if (!Creature::GetObject(id, creature)) LogError("{} creature is Null {}", operation, id);
    return creature;
}

// Creates an entity for a script. Callers read all arguments from `state` first, so that a wrong argument doesn't leave
// an entity behind.
static int Create(lua_State* state, const CountedPtr<entity_attr>& record, int kind, int option, int team, int pet,
                  const ScriptTable& table) {
    if (!record) throw BadArgument("an entity can't be made without a record");
    EntityManager& world = TheEntityWorld();
    record->set_type(kind);
    // A pet of -1 leaves the record as it is. With 3, a record of kind TYPE_PET gets P_PET_KIND 3,
    // while for TYPE_MONSTER the 3 is ignored.
    if (pet != -1 && (kind == TYPE_PET || kind == TYPE_PLAYER_PET)) record->SetInt(monster_def::P_PET_KIND, pet);
    Creature& made = EntityFactory::Spawn(record, table, team, option);
    // Scripts get the object lookup ID, while the world is given the entity under its handle.
    const int id = made.objectLookupID;
    world.AddEntity(made.handle(), made);
    script::Push(state, id);
    return 1;
}

static int CreatePlayer(lua_State* state, int kind) {
    const auto record = Get<CountedPtr<actor_attr>>(state, 1);
    // The second argument isn't used further; reading it only makes sure that it is a number.
    Get<double>(state, 2);
    const int option = Get<int>(state, 3), team = Get<int>(state, 4);
    // GetTable runs before the body of Create, so a wrong table raises its error while no entity
    // exists yet.
    return Create(state, record, kind, option, team, -1, GetTable(state, 5));
}

// The kinds TYPE_MAIN_PLAYER and TYPE_OTHER_PLAYER aren't in the list, so CreateNPC refuses them;
// CreatePlayer and CreateOtherPlayer supply them themselves.
static void CheckKind(int kind) {
    for (int known : {TYPE_MONSTER, TYPE_NPC, TYPE_PET, TYPE_PLAYER_PET, TYPE_OBJ, TYPE_DROPBAG, TYPE_TELEPORT,
                      TYPE_COLLECTABLE, TYPE_HUMAN_MONSTER})
        if (kind == known) return;
    // The name is null for a number that the enum doesn't describe, and the message then shows the
    // number.
    const char* name = boost::describe::enum_to_string(eEntityType(kind), nullptr);
    throw BadArgument("Unknow EntityType " + (name ? std::string(name) : std::to_string(kind)));
}

void LuaCustomExport::BindEntities() {
    // Export constructs the lambda anew for each call from its type alone, so a lambda given to it
    // can't capture anything.
    Export<6>("CreateNPC", [](lua_State* state) {
        const auto record = Get<CountedPtr<monster_attr>>(state, 1);
        const int kind = Get<int>(state, 2), option = Get<int>(state, 3), team = Get<int>(state, 4),
                  pet = Get<int>(state, 5);
        const ScriptTable table = GetTable(state, 6);
        CheckKind(kind);
        return Create(state, record, kind, option, team, pet, table);
    });
    Export<5>("CreateOtherPlayer", [](lua_State* state) { return CreatePlayer(state, TYPE_OTHER_PLAYER); });
    Export<5>("CreatePlayer", [](lua_State* state) { return CreatePlayer(state, TYPE_MAIN_PLAYER); });

    Export<4>("SpawnCreature", [](lua_State* state) {
        Creature* creature = FindOrComplain(state, "SpawnCreature");
        if (!creature) return 0;
        // Everything is read before the creature is changed, so a wrong argument leaves it
        // untouched.
        const int option = Get<int>(state, 2), team = Get<int>(state, 3);
        creature->SetLuaTable(GetTable(state, 4));
        EntityFactory::InitializeWithEntityOption(*creature, option, team);
        TheEntityWorld().AddEntity(creature->handle(), *creature);
        return 0;
    });
    Export<2>("CreatureSetTable", [](lua_State* state) {
        if (Creature* creature = FindOrComplain(state, "CreatureSetTable")) creature->SetLuaTable(GetTable(state, 2));
        return 0;
    });
    Export<2>("BindUIWidge", [](lua_State* state) {
        auto* widget = Get<CSGUIWidgetBase*>(state, 1);
        // Unlike an unknown creature, which is logged, a null widget raises an error.
        if (!widget) throw MissingObject("there is no widget to bind");
        widget->SetScriptObject(std::make_shared<LuaStringMethodTable>(GetTable(state, 2)));
        return 0;
    });
    Export<2>("BindWindow", [](lua_State* state) {
        IUIWindow* window = Get<IUIWindow*>(state, 1);
        if (!window) throw MissingObject("there is no window to bind");
        window->SetScriptObject(std::make_shared<LuaStringMethodTable>(GetTable(state, 2)));
        return 0;
    });
}

}  // namespace client
