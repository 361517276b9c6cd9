// C++ objects in scripts: one userdata for each object, found again by its instance id or address.
#include "engine/core/Asset.h"
#include "engine/core/SceneObject.h"
#include "engine/lua/Machine.h"

namespace engine::script {
namespace {

// For a live object this gives text such as Door "left". Without one, only the class name remains,
// with "destroyed" before it if an object was once watched; shared values, which PushShared pushes
// with nothing to watch, show the bare name.
int DescribeObject(lua_State* state) {
    auto* held = As<HeldObject>(state, 1);
    if (!held) return lua_pushstring(state, "?"), 1;
    Object* object = held->watched.get();
    if (object)
        PushText(state, fmt::format("{} \"{}\"", held->type->shortName, object->name()));
    else
        PushText(state, fmt::format("{}{}", held->watched.everSet() ? "destroyed " : "", held->type->shortName));
    return 1;
}

// Builds the HeldObject inside memory that Lua owns. Lua frees that memory without running a
// destructor, so cleanup depends on the metatable's __gc. The metatable is set last, so that the
// collector can't finalize a half-built value.
void PushHeld(lua_State* state, const Type& type, void* object, Ref<Object> watched, std::shared_ptr<void> owner) {
    int metatable = ClassFor(type).metatable;
    const uintptr_t place = HeldObject::PlaceOf(object, watched.get());
    new (lua_newuserdata(state, sizeof(HeldObject)))
        HeldObject{secret + HeldObject::kind, &type, place, &type, place, watched, std::move(owner)};
    PushRegistered(state, metatable);
    lua_setmetatable(state, -2);
}

// Returns the object's own class, or the nearest base class that is registered.
std::pair<const Type*, void*> Identify(Object& object) {
    // The cast to void* gives the start of the whole object, which can differ from the address of
    // its Object base. The address must fit the type returned with it, so the fallbacks below
    // return their own cast pointers.
    if (const Type* type = Type::Find(typeid(object))) return {type, dynamic_cast<void*>(&object)};
    if (auto* component = dynamic_cast<Component*>(&object)) return {&TypeOf<Component>(), component};
    if (auto* sceneObject = dynamic_cast<SceneObject*>(&object)) return {&TypeOf<SceneObject>(), sceneObject};
    if (auto* asset = dynamic_cast<Asset*>(&object)) return {&TypeOf<Asset>(), asset};
    Type::ThrowUnregistered(typeid(object));
}

}  // namespace

// Pushes nil for a null or dead object. Otherwise the same object gives the same userdata while
// that exists, so scripts can compare objects and use them as table keys.
void PushObject(lua_State* state, Object* object) {
    if (!object || !object->alive()) return lua_pushnil(state);
    Room(state, 8);
    PushRegistered(state, machine->objects);
    lua_rawgeti(state, -1, object->instanceId());
    if (lua_isnil(state, -1)) {
        lua_pop(state, 1);
        auto [type, whole] = Identify(*object);
        std::shared_ptr<void> owner;
        // The shared_ptr points to nothing; its deleter carries a strong reference to the asset,
        // which ends with the last copy of the owner. Other objects get no owner and are only
        // watched.
        if (auto* asset = dynamic_cast<Asset*>(object)) owner = {nullptr, [held = Strong(asset)](void*) {}};
        PushHeld(state, *type, whole, object, std::move(owner));
        lua_pushvalue(state, -1);
        lua_rawseti(state, -3, object->instanceId());
    }
    lua_remove(state, -2);
}

void PushShared(lua_State* state, std::shared_ptr<void> owner, void* object, const Type& type, bool remembered) {
    Room(state, 8);
    if (remembered) {
        PushRegistered(state, machine->objects);
        lua_pushlightuserdata(state, object);
        lua_rawget(state, -2);
        // A struct and its first member share their address.
        if (auto* held = As<HeldObject>(state, -1); held && held->type == &type) return lua_remove(state, -2);
        // Removes the value that didn't match as well as the table. The new userdata then replaces
        // any entry of another type at this address.
        lua_pop(state, 2);
    }
    PushHeld(state, type, object, nullptr, std::move(owner));
    if (!remembered) return;
    PushRegistered(state, machine->objects);
    lua_pushlightuserdata(state, object);
    lua_pushvalue(state, -3);
    lua_rawset(state, -3);
    lua_pop(state, 1);
}

// The part shares the whole's watched object and owner, so an owner lives on while a script holds
// just the part. The value at `whole` must be a HeldObject, since the result of As isn't checked.
void PushPart(lua_State* state, int whole, void* object, const Type& type) {
    auto* held = As<HeldObject>(state, whole);
    PushHeld(state, type, object, held->watched, held->owner);
}

void OpenObjects(lua_State* state) {
    lua_newtable(state);
    lua_newtable(state);
    // Weak values let unused userdata be collected. With strong ones, this table would keep each
    // userdata, and the asset it owns, until the state closes.
    lua_pushstring(state, "v");
    lua_setfield(state, -2, "__mode");
    lua_setmetatable(state, -2);
    machine->objects = luaL_ref(state, LUA_REGISTRYINDEX);
}

int NewObjectMetatable(lua_State* state) {
    lua_newtable(state);
    lua_pushcfunction(state, Collected<HeldObject>);
    lua_setfield(state, -2, "__gc");
    lua_pushcfunction(state, DescribeObject);
    lua_setfield(state, -2, "__tostring");
    lua_pushboolean(state, false);  // hides the metatable from scripts
    lua_setfield(state, -2, "__metatable");
    return luaL_ref(state, LUA_REGISTRYINDEX);
}

}  // namespace engine::script
