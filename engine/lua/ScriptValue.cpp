/*
 * Moves values across the Lua stack: Push functions leave one new value on top, Get functions
 * check the type first and throw WrongValue instead of letting Lua convert. 64-bit integers travel
 * as userdata and vectors as tables, both marked by metatables that the current machine has
 * registered, so a machine has to be current when they are pushed. Variants build on these pieces:
 * the C++ side picks the script form from the held type, and the way back picks the C++ type from
 * the Lua type, the userdata's content or the table's metatable. Nested lists recurse in both
 * directions up to maxDepth.
 */
#include "engine/lua/ScriptValue.h"

#include "engine/lua/Machine.h"

namespace engine::script {

// Elements are compared by content, recursively, so the kinds of two lists match even if their
// element kinds are separate objects. mayBeNil takes no part: kinds that differ only in accepting
// nil are equal.
bool Kind::operator==(const Kind& other) const {
    bool sameElement = element == other.element || (element && other.element && *element == *other.element);
    return name == other.name && size == other.size && type == other.type && sameElement;
}

// Tries the userdata forms first, because Lua's own type name would be just "userdata" for each of
// them. An index without a value yields "no value".
static std::string Describe(lua_State* state, int index) {
    if (auto* live = As<HeldLive>(state, index)) return live->live->isMap ? "a C++ map" : "a C++ list";
    if (auto* held = As<HeldObject>(state, index)) return held->type->fullName;
    if (auto* number = As<Long>(state, index)) return number->isUnsigned ? "UInt64" : "Int64";
    return luaL_typename(state, index);
}

// The base class is initialized before the members, so the message is formatted while the
// parameter `wanted` still has its text; only then is it moved into the member.
WrongValue::WrongValue(lua_State* state, int index, std::string wanted)
    : BadArgument(fmt::format("a script value has to be {}, not {}", wanted, Describe(state, index))),
      index(index),
      wanted(std::move(wanted)),
      found(Describe(state, index)) {}

// ---- plain values

bool IsNil(lua_State* state, int index) {
    // A missing argument counts as nil, so scripts can leave out trailing arguments.
    return lua_isnoneornil(state, index);
}
void PushNil(lua_State* state) {
    lua_pushnil(state);
}
void PushBool(lua_State* state, bool value) {
    lua_pushboolean(state, value);
}
void PushNumber(lua_State* state, double value) {
    lua_pushnumber(state, value);
}
void PushText(lua_State* state, std::string_view text) {
    lua_pushlstring(state, text.data(), text.size());
}
void Pop(lua_State* state) {
    lua_pop(state, 1);
}

// Takes a plain char pointer so that a std::string is built only on failure, and stays out of line
// to keep the frequently used getters small.
[[noreturn, gnu::cold, gnu::noinline]] static void ThrowWrong(lua_State* state, int index, const char* wanted) {
    throw WrongValue(state, index, wanted);
}

bool GetBool(lua_State* state, int index) {
    // The check comes first because lua_toboolean accepts everything: 0 and "false" would both
    // read as true.
    if (lua_type(state, index) != LUA_TBOOLEAN) ThrowWrong(state, index, "a boolean");
    return lua_toboolean(state, index);
}

double GetNumber(lua_State* state, int index) {
    // lua_tonumber would also convert a string such as "12"; testing the type refuses it.
    if (lua_type(state, index) != LUA_TNUMBER) ThrowWrong(state, index, "a number");
    return lua_tonumber(state, index);
}
double GetNumberOrNil(lua_State* state, int index) {
    double value = lua_tonumber(state, index);
    // A non-zero number returns at once. Everything else reads as 0 or is a string: nil gives 0,
    // while a real 0 and wrong types go to GetNumber, which returns the 0 or throws. The string
    // "12" converts to 12 but fails the type test, so it throws too.
    return value != 0 && lua_type(state, index) == LUA_TNUMBER ? value
           : IsNil(state, index)                               ? 0
                                                               : GetNumber(state, index);
}

std::string_view GetText(lua_State* state, int index) {
    int type = lua_type(state, index);
    if (type == LUA_TNIL || type == LUA_TNONE) return "";
    // Numbers are refused before lua_tolstring is reached, since that call would turn the number
    // on the stack into a string in place.
    if (type != LUA_TSTRING) ThrowWrong(state, index, "a string");
    size_t length;
    const char* text = lua_tolstring(state, index, &length);
    return {text, length};
}

// ---- 64-bit numbers

static void PushLong(lua_State* state, int64_t value, bool isUnsigned) {
    // Lua owns this memory and frees it when no script refers to the value any more.
    new (lua_newuserdata(state, sizeof(Long))) Long{secret + Long::kind, value, isUnsigned};
    PushRegistered(state, machine->longs);
    lua_setmetatable(state, -2);
}
void PushInt64(lua_State* state, int64_t value) {
    PushLong(state, value, false);
}
void PushUInt64(lua_State* state, uint64_t value) {
    // The bits are kept and the flag remembers how to read them: the largest uint64_t is stored as
    // -1 with isUnsigned set, and GetObjectVariant casts it back.
    PushLong(state, int64_t(value), true);
}

// Returns the stored bits whatever their signedness; Value<T>::Get casts them to the unsigned type
// where one is wanted.
int64_t GetInt64(lua_State* state, int index) {
    if (auto* held = As<Long>(state, index)) return held->value;
    // Only whole numbers pass: 3.0 gives 3, 2.5 throws, and so does NaN because it doesn't equal
    // itself.
    if (lua_type(state, index) == LUA_TNUMBER)
        if (double value = lua_tonumber(state, index); value == std::trunc(value)) return LowBits<int64_t>(value);
    throw WrongValue(state, index, "a 64-bit integer");
}

// ---- vectors

static constexpr std::array<const char*, 5> vectorFields{"xy", "xyz", "xyzw", "xyzw", "rgba"};

// Each letter of the kind's field string names one key and uses up one float, so `values` needs as
// many floats as there are letters: Vec2 with {1, 2} becomes x = 1, y = 2.
void PushVector(lua_State* state, VectorKind kind, const float* values) {
    const char* fields = vectorFields[size_t(kind)];
    lua_createtable(state, 0, 4);
    for (; *fields; ++fields, ++values) {
        lua_pushlstring(state, fields, 1);
        lua_pushnumber(state, *values);
        lua_rawset(state, -3);
    }
    PushRegistered(state, machine->vectors[size_t(kind)]);
    lua_setmetatable(state, -2);
}

// Looks only at the fields, not at the metatable, so a handwritten {x = 1, y = 2} is accepted as a
// Vector2. If it returns false, `values` may already be partly overwritten.
static bool ReadVector(lua_State* state, int index, VectorKind kind, float* values) {
    if (lua_type(state, index) != LUA_TTABLE) return false;
    // The pushes below would shift a negative index, so it is made absolute: with three values on
    // the stack, -1 becomes 3.
    if (index < 0) index += lua_gettop(state) + 1;
    for (const char* fields = vectorFields[size_t(kind)]; *fields; ++fields) {
        lua_pushlstring(state, fields, 1);
        lua_rawget(state, index);
        bool isNumber = lua_type(state, -1) == LUA_TNUMBER;
        *values++ = float(lua_tonumber(state, -1));
        lua_pop(state, 1);
        if (!isNumber) return false;
    }
    return true;
}

void GetVector(lua_State* state, int index, VectorKind kind, float* values) {
    static constexpr std::array names{"a Vector2", "a Vector3", "a Vector4", "a Quaternion", "a Color"};
    if (!ReadVector(state, index, kind, values)) throw WrongValue(state, index, names[size_t(kind)]);
}

// Returns which kind of vector the value is; -1 if it isn't one that the base script or C++ code has created.
static int VectorKindOf(lua_State* state, int index) {
    // lua_getmetatable pushes nothing if there is no metatable, so this return leaves the stack as
    // it was.
    if (lua_type(state, index) != LUA_TTABLE || !lua_getmetatable(state, index)) return -1;
    int found = -1;
    for (int i = 0; i < 5 && found < 0; ++i) {
        PushRegistered(state, machine->vectors[size_t(i)]);
        // Metatables are compared by identity. The registered one is on top, the value's own
        // directly below it.
        if (lua_rawequal(state, -1, -2)) found = i;
        lua_pop(state, 1);
    }
    lua_pop(state, 1);
    return found;
}

// ---- variants

static void PushVariantAt(lua_State* state, const Variant& value, int depth);

// The order of this array has to match VectorKind, because the position found is cast to it.
static int VectorKindOf(const std::type_info& type) {
    static const std::array<const std::type_info*, 5> vectors{&typeid(Vec2), &typeid(Vec3), &typeid(Vec4),
                                                              &typeid(Quat), &typeid(Color)};
    for (size_t i = 0; i < vectors.size(); ++i)
        if (type == *vectors[i]) return int(i);
    return -1;
}
bool IsVector(const Type& type) {
    return VectorKindOf(*type.info) >= 0;
}

static void PushSharedVariant(lua_State* state, const Variant::Shared& shared) {
    const std::type_info& type = *shared.type;
    void* object = shared.object.get();
    // Handles push the script value they refer to. The cast from void* relies on ScriptHandle
    // lying at the start of both derived classes.
    if (type == typeid(ScriptTable) || type == typeid(ScriptFunction) || type == typeid(ScriptHandle))
        return static_cast<ScriptHandle*>(object)->Push(state);
    // Vectors are copied into a table, so they are handled before the checks for registration and
    // ownership, which they don't need.
    if (int kind = VectorKindOf(type); kind >= 0)
        return PushVector(state, VectorKind(kind), static_cast<float*>(object));
    const Type* known = Type::Find(type);
    if (!known) throw NotImplemented(fmt::format("scripts can't use a {}: the class isn't registered", NameOf(type)));
    // A shared_ptr can point to an object without owning anything; its use count is then 0 and
    // nothing would keep the object alive for the script.
    if (shared.object.use_count() == 0)
        throw InvalidOperation(fmt::format("scripts can't hold a borrowed {}: they might outlive it", known->fullName));
    PushShared(state, shared.object, object, *known, true);
}

static void PushVariantAt(lua_State* state, const Variant& value, int depth) {
    // A list that contains itself ends in this exception instead of exhausting the C++ stack.
    if (depth > maxDepth) throw BadArgument("a list is nested too deeply or contains itself");
    std::visit(
        [&](const auto& held) {
            using Held = std::decay_t<decltype(held)>;
            if constexpr (std::is_same_v<Held, std::monostate>)
                lua_pushnil(state);
            else if constexpr (std::is_same_v<Held, Ref<Object>>)
                PushObject(state, held.get());
            else if constexpr (std::is_same_v<Held, Variant::Shared>)
                PushSharedVariant(state, held);
            else if constexpr (std::is_same_v<Held, std::shared_ptr<Variant::List>>) {
                PushList(state, held->size());
                for (size_t i = 0; i < held->size(); ++i) {
                    // Script lists count from 1, so C++ element 0 becomes script element 1.
                    PushVariantAt(state, (*held)[i], depth + 1);
                    PutElement(state, i + 1);
                }
            } else
                Push(state, held);
        },
        value.value());
}

void PushVariant(lua_State* state, const Variant& value) {
    PushVariantAt(state, value, 0);
}

static Variant GetObjectVariant(lua_State* state, int index) {
    if (As<HeldLive>(state, index)) {
        // Removes the copy from the stack again, even if reading it throws.
        StackGuard stack;
        const bool isMap = PushCopy(state, index);
        return isMap ? Variant(std::make_shared<ScriptTable>(state, -1)) : Variant(GetNestedList(state, -1));
    }
    if (auto* number = As<Long>(state, index))
        return number->isUnsigned ? Variant(uint64_t(number->value)) : Variant(number->value);
    auto* held = As<HeldObject>(state, index);
    if (!held) return {};
    // A destroyed object is read as null, and so are its parts.
    Object* whole = held->watched.get();
    // With a living engine object, the addresses tell whether the userdata stands for all of it,
    // which gives a reference, or for a part, which goes on to the shared form below. If the
    // object was watched once but is gone, the reference returned is null.
    if (whole ? dynamic_cast<void*>(whole) == held->object() : held->watched.everSet()) return held->watched;
    // Shares ownership with `owner` while pointing to the held object, so a part keeps its whole
    // alive.
    return Variant::Shared{std::shared_ptr<void>(held->owner, held->object()), held->type->info};
}

Variant GetVariant(lua_State* state, int index) {
    switch (lua_type(state, index)) {
        case LUA_TBOOLEAN:
            return bool(lua_toboolean(state, index));
        case LUA_TNUMBER:
            return lua_tonumber(state, index);
        case LUA_TSTRING:
            // Copied, because the view from GetText is valid only while the value is on the stack.
            return std::string(GetText(state, index));
        case LUA_TUSERDATA:
            return GetObjectVariant(state, index);
        case LUA_TFUNCTION:
            return std::make_shared<ScriptFunction>(state, index);
        case LUA_TTABLE:
            break;
        default:
            return {};
    }
    // Only tables with a registered vector metatable become vectors here; a plain {x = 1, y = 2}
    // arrives as a ScriptTable.
    switch (VectorKindOf(state, index)) {
        case int(VectorKind::Vec2):
            return Get<Vec2>(state, index);
        case int(VectorKind::Vec3):
            return Get<Vec3>(state, index);
        case int(VectorKind::Vec4):
            return Get<Vec4>(state, index);
        case int(VectorKind::Quat):
            return Get<Quat>(state, index);
        case int(VectorKind::Color):
            return Get<Color>(state, index);
        default:
            return std::make_shared<ScriptTable>(state, index);
    }
}

static Variant::List GetNestedListAt(lua_State* state, int index, int depth) {
    if (depth > maxDepth) throw BadArgument("a table is nested too deeply or contains itself");
    if (index < 0) index += lua_gettop(state) + 1;
    Variant::List list(CheckList(state, index));
    for (size_t i = 0; i < list.size(); ++i) {
        PushElement(state, index, i + 1);
        int type = lua_type(state, -1);
        // Functions leave an empty Variant in their slot, so later elements keep their positions:
        // {1, print, 3} still has 3 in third place.
        if (type == LUA_TTABLE)
            list[i] = GetNestedListAt(state, -1, depth + 1);
        else if (type != LUA_TFUNCTION)
            list[i] = GetVariant(state, -1);
        lua_pop(state, 1);
    }
    return list;
}
Variant::List GetNestedList(lua_State* state, int index) {
    return GetNestedListAt(state, index, 0);
}

// ---- handles to script functions and tables

ScriptHandle GetHandle(lua_State* state, int index, Kind::Name kind) {
    int type = lua_type(state, index);
    // LUA_TNONE and LUA_TNIL are the lowest type codes, so a missing argument or nil passes both
    // checks and isn't an error.
    if (kind == Kind::Function && type != LUA_TFUNCTION && type > LUA_TNIL)
        throw WrongValue(state, index, "a function");
    if (kind == Kind::Table && type != LUA_TTABLE && type > LUA_TNIL) throw WrongValue(state, index, "a table");
    return ScriptHandle(state, index);
}

std::pair<ScriptFunction, ScriptHandle> GetCallback(lua_State* state, int index) {
    if (lua_type(state, index) == LUA_TTABLE) {  // the table that Callback(function, self) returns
        StackGuard stack;
        lua_rawgeti(state, index, 1);
        // The function pushed just before moved everything down by one, so a negative index has to
        // go one lower to reach the same table.
        lua_rawgeti(state, index < 0 ? index - 1 : index, 2);
        // Both handles are made before the guard clears the stack. A table without a function in
        // slot 1 falls through to Get below, which throws because a table isn't a function.
        if (lua_isfunction(state, -2)) return {ScriptFunction(state, -2), ScriptHandle(state, -1)};
    }
    return {Get<ScriptFunction>(state, index), {}};
}

}  // namespace engine::script
