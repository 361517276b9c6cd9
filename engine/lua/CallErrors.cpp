/*
 * Turns failed calls and field accesses from scripts into messages that count arguments as the
 * script's author wrote them. The Throw functions raise errors about a missing object, a wrong
 * count or no matching overload, and the Push functions leave the text for a caught exception on
 * the Lua stack. Both read the call's values from the stack, and the Push functions also read
 * machine->walked, so they have to run while these still describe the failed call.
 */
#include "engine/lua/CallErrors.h"

#include "engine/lua/Machine.h"

namespace engine::script {
namespace {

// Returns whether the script called `object.Operation(...)`, with a dot. Usually false for a tail call, for which Lua
// reports only an outer call.
bool WroteDot(lua_State* state, const BoundOperation& operation) {
    // Level 0 is the running C++ function itself. The name is null if Lua can't tell it, and
    // differs if the script calls through a variable such as `local f = door.Open`; both give
    // false.
    lua_Debug call;
    return lua_getstack(state, 0, &call) && lua_getinfo(state, "n", &call) && call.name &&
           operation.name == call.name && std::string_view(call.namewhat) != "method";
}

// Returns how many values on the stack come before the arguments that the script's author wrote: 1 for the object in
// `door:Open(90)`, otherwise 0.
int HiddenArguments(lua_State* state, const BoundOperation& operation, const Type& owner) {
    // In `door:Open(90)` the 90 is at index 2 but is argument 1; in `door.Open(door, 90)` nothing
    // is hidden and it is argument 2.
    return TakesObjectFirst(operation, owner) && !WroteDot(state, operation);
}

std::string NoObject(const BoundOperation& operation) {
    return fmt::format("{} was called without its object; write object:{}(...), with a colon", operation.fullName,
                       operation.name);
}
bool LacksObject(lua_State* state, const BoundOperation& operation, const Type& owner) {
    return TakesObjectFirst(operation, owner) && !HasOwnObject(state, owner);
}

std::string DescribeElement(lua_State* state, const WalkedElement& element) {
    if (element.number) return fmt::format("element {}", element.number);
    // Without a number, the element was found by its key, which lies directly below the value, as
    // lua_next leaves them.
    const int key = element.place - 1;
    if (lua_type(state, key) == LUA_TSTRING) return fmt::format("element \"{}\"", GetText(state, key));
    return lua_type(state, key) == LUA_TNUMBER ? fmt::format("element {}", lua_tonumber(state, key)) : "an element";
}

// Describes a place such as "element 3 of argument 2". `outermost` names the value at an index of the stack.
template <class Outermost>
std::string DescribePlace(lua_State* state, int index, Outermost outermost) {
    const std::vector<WalkedElement>& walked = machine->walked;
    // A positive index is an argument itself. Otherwise the value was inside tables, listed in
    // walked from the outermost inwards, so the loop runs backwards: entries 3 and 1 in argument 2
    // give "element 1 of element 3 of argument 2".
    if (index > 0 || walked.empty()) return outermost(index);
    std::string text;
    for (size_t i = walked.size(); i-- > 0;) text += DescribeElement(state, walked[i]) + " of ";
    return text + outermost(walked.front().container);
}

std::string DescribeArguments(lua_State* state, int first) {
    std::string text;
    // The WrongValue is built only for its description of the value and isn't thrown. Without
    // arguments the text stays empty.
    for (int i = first; i <= lua_gettop(state); ++i)
        text += (text.empty() ? "" : ", ") + WrongValue(state, i, "").found;
    return text;
}

}  // namespace

bool TakesObjectFirst(const BoundOperation& operation, const Type& owner) {
    // The type is compared by address, so a first parameter of a base class of the owner doesn't
    // count as the object.
    return operation.isMember ||
           (!operation.takes.empty() && operation.takes[0].name == Kind::Object && operation.takes[0].type == &owner);
}

bool HasOwnObject(lua_State* state, const Type& owner, int place) {
    auto* held = As<HeldObject>(state, place);
    return held && held->type->Is(owner);
}

void ThrowNoSelf(const BoundOperation& operation) {
    throw MissingObject(NoObject(operation));
}

void ThrowWrongCount(lua_State* state, const BoundOperation& operation, const Type& owner) {
    // Checked first, since a forgotten object would otherwise be reported as a wrong count.
    if (LacksObject(state, operation, owner)) ThrowNoSelf(operation);
    const int hidden = HiddenArguments(state, operation, owner);
    // takes doesn't include the object of a member function, hence the added isMember. With two
    // parameters, `door:Open(90)` gives 2 + 1 - 1 = 2 taken and 2 - 1 = 1 given.
    throw BadArgument(fmt::format("{} takes {} arguments, {} were given", operation.fullName,
                                  int(operation.takes.size()) + operation.isMember - hidden,
                                  lua_gettop(state) - hidden));
}

void ThrowNoForm(lua_State* state, const Forms& forms) {
    // The first overload stands for all of them, both for the name and for whether an object comes
    // first, so the list must not be empty.
    const BoundOperation& operation = forms.list[0];
    if (LacksObject(state, operation, *forms.owner)) ThrowNoSelf(operation);
    const int hidden = HiddenArguments(state, operation, *forms.owner);
    throw BadArgument(
        fmt::format("no overload of {} takes ({})", operation.fullName, DescribeArguments(state, 1 + hidden)));
}

void PushCallError(lua_State* state, const BoundOperation& operation, const Type& owner, const std::exception& error) {
    auto* wrong = dynamic_cast<const WrongValue*>(&error);
    if (!wrong) return PushErrorText(state, error);
    // Comes before the place is described: in `door.Open(90)` the 90 sits where the object
    // belongs, so complaining about its type would mislead.
    if (LacksObject(state, operation, owner)) return PushText(state, NoObject(operation));
    const std::string place = DescribePlace(state, wrong->index, [&](int index) {
        return fmt::format("argument {}", index - HiddenArguments(state, operation, owner));
    });
    PushText(state, fmt::format("{}: {} has to be {}, not {}", operation.fullName, place, wrong->wanted, wrong->found));
}

void PushFieldError(lua_State* state, const BoundField& field, const std::exception& error) {
    auto* wrong = dynamic_cast<const WrongValue*>(&error);
    if (!wrong) return PushErrorText(state, error);
    // An assignment has a single value, so the index is ignored and the field's name stands for
    // it, as in "element 3 of" the field.
    const std::string place = DescribePlace(state, wrong->index, [&](int) { return field.fullName; });
    PushText(state, fmt::format("{} has to be {}, not {}", place, wrong->wanted, wrong->found));
}

// Pushes the error text for a hand-written C++ function (see ScriptState::SetFunction), whose parameters aren't
// described anywhere.
void PushErrorText(lua_State* state, const std::exception& error) {
    auto* wrong = dynamic_cast<const WrongValue*>(&error);
    if (!wrong) return PushText(state, error.what());
    // Without a described operation, no hidden object can be subtracted, so arguments are numbered
    // by their stack index.
    const std::string place =
        DescribePlace(state, wrong->index, [](int index) { return fmt::format("argument {}", index); });
    PushText(state, fmt::format("{} has to be {}, not {}", place, wrong->wanted, wrong->found));
}

}  // namespace engine::script
