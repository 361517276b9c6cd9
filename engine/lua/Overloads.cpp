/*
 * Rates how well the values on the Lua stack suit each overload and picks the best one. For an
 * operation, FitOf checks the number of arguments, rates them one by one against their Kind and
 * returns the worst rating, which Choose compares across overloads. FitOfTable rates tables by a
 * few entries only. The stack keeps its height, so the same arguments can be rated repeatedly.
 */
#include "engine/lua/Overloads.h"

#include "engine/lua/Machine.h"

namespace engine::script {
namespace {

// The order matters: ratings are compared with min and >, and No is 0, so it also tests as false.
enum Fit { No, Loose, Exact };

Fit FitOf(lua_State* state, int index, const Kind& kind);

// `index` must count from the bottom of the stack, since the values pushed here would shift a
// negative one.
Fit FitOfTable(lua_State* state, int index, const Kind& kind) {
    lua_rawgeti(state, index, 1);
    int first = lua_gettop(state);
    bool isArray = !lua_isnil(state, first);
    Fit fit = No;
    if (kind.name == Kind::Table) fit = Loose;
    if (kind.name == Kind::Function) fit = lua_isfunction(state, first) ? Exact : No;
    if (kind.name == Kind::Map) fit = isArray ? Loose : Exact;
    // Only the first element is rated, so {1, "a"} passes as a list of numbers. An empty table is
    // Loose for a list but Exact for a map.
    if (kind.name == Kind::List) fit = !isArray ? Loose : FitOf(state, first, *kind.element);
    if (kind.name == Kind::Vector && !isArray) {
        static constexpr std::array last{"y", "z", "w", "w", "a"};
        // The last component decides, and a further one lowers the rating: {x=1, y=2, z=3} is
        // Loose for size 0, which finds "y" but also "z", and Exact for size 1, which finds "z"
        // and no "w".
        lua_getfield(state, index, last[size_t(kind.size)]);
        bool isBigger = false;
        if (kind.size < 2) {
            lua_getfield(state, index, kind.size == 0 ? "z" : "w");
            isBigger = !lua_isnil(state, -1);
        }
        fit = !lua_isnumber(state, first + 1) ? No : isBigger ? Loose : Exact;
    }
    lua_settop(state, first - 1);
    return fit;
}

Fit FitOf(lua_State* state, int index, const Kind& kind) {
    int type = lua_type(state, index);
    if (type <= LUA_TNIL) return kind.mayBeNil ? Exact : No;
    auto only = [&](int wanted) { return type == wanted ? Exact : No; };
    switch (kind.name) {
        case Kind::Any:
            return Loose;
        case Kind::Bool:
            return only(LUA_TBOOLEAN);
        case Kind::Number: {
            if (type != LUA_TNUMBER) return No;
            double number = lua_tonumber(state, index);
            // With size 0, 2.5 is Loose and 2 is Exact; with any other size both are Exact.
            return kind.size || number == std::trunc(number) ? Exact : Loose;
        }
        case Kind::Text:
            return only(LUA_TSTRING);
        case Kind::Int64:
        case Kind::UInt64:
            if (auto* number = As<Long>(state, index))
                return bool(number->isUnsigned) == (kind.name == Kind::UInt64) ? Exact : Loose;
            // A plain number is at best Loose here, so for a whole number an overload with
            // Kind::Number wins.
            return type == LUA_TNUMBER && lua_tonumber(state, index) == std::trunc(lua_tonumber(state, index)) ? Loose
                                                                                                               : No;
        case Kind::Object: {
            auto* held = As<HeldObject>(state, index);
            if (!held) return No;
            return held->type->Is(*kind.type) ? Exact : held->watched.everSet() ? Loose : No;
        }
        case Kind::Function:
            if (type == LUA_TFUNCTION) return Exact;
            [[fallthrough]];
        default:
            if (auto* live = As<HeldLive>(state, index))
                return kind.name == (live->live->isMap ? Kind::Map : Kind::List) ? Exact : No;
            return type == LUA_TTABLE ? FitOfTable(state, index, kind) : No;
    }
}

// Returns how well the values on the stack fit the operation's parameters. The first `skipped` values aren't arguments.
Fit FitOf(lua_State* state, const BoundOperation& operation, int skipped = 0) {
    skipped += operation.isMember;
    int first = 1 + skipped, given = lua_gettop(state) - skipped;
    size_t takes = operation.takes.size(), inputs = 0;
    bool skips = HasNilsForResults(operation, given);
    if (!skips && (given > int(takes) || given + operation.defaults.size() < takes)) return No;
    Fit worst = Exact;
    for (int i = 0; i < given; ++i) {
        // `givenBack` holds positions among all parameters, `takes` only the inputs. With two
        // inputs and givenBack {1}, three values are given: the second must be nil, and the third
        // is rated against takes[1].
        bool isResult = skips && std::count(operation.givenBack.begin(), operation.givenBack.end(), size_t(i));
        Fit fit =
            isResult ? (lua_isnil(state, first + i) ? Exact : No) : FitOf(state, first + i, operation.takes[inputs++]);
        worst = std::min(worst, fit);
        if (!worst) break;
    }
    return worst;
}

}  // namespace

const BoundOperation* Choose(lua_State* state, const std::vector<BoundOperation>& forms) {
    const BoundOperation* best = nullptr;
    Fit bestFit = No;
    for (const BoundOperation& form : forms)
        if (Fit fit = FitOf(state, form); fit > bestFit) {
            best = &form;
            bestFit = fit;
        }
    return best;
}

bool FitsBetterWithoutFirst(lua_State* state, const BoundOperation& operation) {
    const Fit with = FitOf(state, operation), without = FitOf(state, operation, 1);
    // If a function takes one number and gets (door, 90), two values are too many but 90 alone is
    // Exact, so the result is true. If neither reading fits, the first value alone decides.
    return with || without ? without > with : !FitOf(state, 1, operation.takes[0]);
}

bool HasNilsForResults(const BoundOperation& operation, int given) {
    return !operation.givenBack.empty() && given == int(operation.takes.size() + operation.givenBack.size());
}

void DropTwins(std::vector<BoundOperation>& forms) {
    for (size_t i = 0; i < forms.size(); ++i) {
        auto isTwin = [&](const BoundOperation& other) { return other.takes == forms[i].takes; };
        // Only elements behind i move, so forms[i] stays in place while isTwin compares with it.
        forms.erase(std::remove_if(forms.begin() + ptrdiff_t(i) + 1, forms.end(), isTwin), forms.end());
    }
}

}  // namespace engine::script
