// 64-bit integers for scripts, whose plain numbers hold only 53 bits: Int64("9007199254740993"), UInt64(12).
#include <charconv>

#include "engine/lua/Machine.h"

namespace engine::script {
namespace {

// `value` holds the 64 bits of either type, so an unsigned number from 2^63 on appears negative
// here: 18446744073709551615 is kept as -1.
struct Operand {
    int64_t value;
    bool isUnsigned;
};

// Whatever isn't a `Long`, such as a plain number, counts as signed.
Operand Read(lua_State* state, int index) {
    auto* held = As<Long>(state, index);
    return {GetInt64(state, index), held && held->isUnsigned};
}
int Answer(lua_State* state, int64_t value, bool isUnsigned) {
    isUnsigned ? PushUInt64(state, uint64_t(value)) : PushInt64(state, value);
    return 1;
}

// One unsigned operand makes the whole calculation unsigned, as in C++: -1 beside UInt64(1) enters
// `work` as 18446744073709551615. So `work` must accept both integer types.
template <class Work>
int Calculate(lua_State* state, Work work) {
    Operand a = Read(state, 1), b = Read(state, 2);
    bool isUnsigned = a.isUnsigned || b.isUnsigned;
    return Answer(state, isUnsigned ? int64_t(work(uint64_t(a.value), uint64_t(b.value))) : work(a.value, b.value),
                  isUnsigned);
}

int Compare(lua_State* state, bool (*test)(std::strong_ordering)) {
    Operand a = Read(state, 1), b = Read(state, 2);
    // unsigned numbers from 2^63 on, which are greater than all signed ones
    bool aBig = a.isUnsigned && a.value < 0, bBig = b.isUnsigned && b.value < 0;
    // If just one is big, it is the greater one, as false sorts before true. Otherwise the signed
    // order is right, even for two big numbers: 2^63 and 2^64 - 1 are kept as -2^63 and -1.
    auto order = aBig != bBig ? aBig <=> bBig : a.value <=> b.value;
    lua_pushboolean(state, test(order));
    return 1;
}

std::string ToText(const Operand& number) {
    return number.isUnsigned ? fmt::format("{}", uint64_t(number.value)) : fmt::format("{}", number.value);
}

template <class Int>
int Make(lua_State* state) {
    Int value{};
    // `lua_isstring` wouldn't do, since it is true for plain numbers as well, which belong in the
    // other branch.
    if (lua_type(state, 1) == LUA_TSTRING) {
        std::string_view text = GetText(state, 1);
        auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
        // `from_chars` stops at the first character that doesn't fit, so `end` tells whether the
        // whole text was used. "12x" is refused, as are an empty text, a leading space, a number
        // out of range and, for UInt64, a minus sign.
        if (error != std::errc() || end != text.data() + text.size())
            throw FormatError(fmt::format("\"{}\" is no 64-bit integer", text));
    } else {
        value = Int(GetInt64(state, 1));
    }
    return Answer(state, int64_t(value), std::is_unsigned_v<Int>);
}

int Plus(lua_State* state) {
    return Calculate(state, [](auto a, auto b) { return WrapAdd(a, b); });
}
int Minus(lua_State* state) {
    return Calculate(state, [](auto a, auto b) { return WrapSub(a, b); });
}
int Times(lua_State* state) {
    return Calculate(state, [](auto a, auto b) { return WrapMul(a, b); });
}
// Here the type of the operands matters: the bits of -2, halved, give -1 if signed but 2^63 - 1 if
// unsigned.
int Over(lua_State* state) {
    return Calculate(state, [](auto a, auto b) { return Divide(a, b); });
}
int Rest(lua_State* state) {
    return Calculate(state, [](auto a, auto b) { return Remainder(a, b); });
}
// Works on the signed form and keeps the type, so the negative of UInt64(1) is
// 18446744073709551615.
int Negative(lua_State* state) {
    return Answer(state, WrapSub<int64_t>(0, Read(state, 1).value), Read(state, 1).isUnsigned);
}
// Lua asks `__eq` only about two operands of the same Lua type, so comparing a `Long` with a plain
// number by `==` doesn't get here.
int Equal(lua_State* state) {
    return Compare(state, [](std::strong_ordering order) { return order == 0; });
}
int Less(lua_State* state) {
    return Compare(state, [](std::strong_ordering order) { return order < 0; });
}
int LessOrEqual(lua_State* state) {
    return Compare(state, [](std::strong_ordering order) { return order <= 0; });
}
int Text(lua_State* state) {
    return PushText(state, ToText(Read(state, 1))), 1;
}
// Rounds beyond 2^53: 9007199254740993 becomes 9007199254740992. Without the cast to unsigned,
// numbers from 2^63 on would come out negative.
int Number(lua_State* state) {
    Operand number = Read(state, 1);
    lua_pushnumber(state, number.isUnsigned ? double(uint64_t(number.value)) : double(number.value));
    return 1;
}
int Joined(lua_State* state) {
    std::string text;
    for (int i = 1; i <= 2; ++i) {
        // Either side of `..` may be the `Long`, so both are tested; the other one may be a string
        // or a plain number.
        if (As<Long>(state, i))
            text += ToText(Read(state, i));
        else if (const char* plain = lua_tostring(state, i))
            text += plain;
        else
            throw WrongValue(state, i, "a string");
    }
    return PushText(state, text), 1;
}

constexpr luaL_Reg operations[] = {{"__add", Guarded<Plus>},
                                   {"__sub", Guarded<Minus>},
                                   {"__mul", Guarded<Times>},
                                   {"__div", Guarded<Over>},
                                   {"__mod", Guarded<Rest>},
                                   {"__unm", Guarded<Negative>},
                                   {"__eq", Guarded<Equal>},
                                   {"__lt", Guarded<Less>},
                                   {"__le", Guarded<LessOrEqual>},
                                   {"__tostring", Guarded<Text>},
                                   {"__concat", Guarded<Joined>},
                                   {"ToNumber", Guarded<Number>},
                                   {nullptr, nullptr}};

}  // namespace

void OpenLongs(lua_State* state) {
    // Both types share one metatable, since Lua never compares values with different ones.
    lua_newtable(state);
    luaL_register(state, nullptr, operations);
    // The metatable is its own `__index`, so that scripts find `ToNumber` as a method of each
    // number.
    lua_pushvalue(state, -1);
    lua_setfield(state, -2, "__index");
    lua_pushboolean(state, false);
    lua_setfield(state, -2, "__metatable");
    machine->longs = luaL_ref(state, LUA_REGISTRYINDEX);
    // The type sets the range of texts: "18446744073709551615" is valid for UInt64, while Int64
    // throws.
    lua_register(state, "Int64", Guarded<Make<int64_t>>);
    lua_register(state, "UInt64", Guarded<Make<uint64_t>>);
}

}  // namespace engine::script
