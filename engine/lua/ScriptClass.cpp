#include "engine/lua/ScriptClass.h"

#include "engine/lua/CallErrors.h"
#include "engine/lua/Machine.h"
#include "engine/lua/Overloads.h"
#include "engine/lua/ScriptNames.h"
#include "engine/lua/ScriptState.h"

namespace engine::script {
namespace {

// ---- scripts call an operation

// Removes the object from the stack if the operation is static: `door:Open(90)` then passes only 90. Returns false if
// nothing was removed.
bool LeaveOutObject(lua_State* state, const BoundOperation& operation, const Type& owner) {
    if (operation.isMember || !HasOwnObject(state, owner)) return false;
    lua_remove(state, 1);
    return true;
}

// Returns whether the object in `door:Open()` would wrongly be taken for an argument: the operation is static, and its
// arguments may be left out.
bool HasObjectForArgument(lua_State* state, const BoundOperation& operation, const Type& owner) {
    return !operation.defaults.empty() && !TakesObjectFirst(operation, owner) && HasOwnObject(state, owner) &&
           FitsBetterWithoutFirst(state, operation);
}

// Called if there are too many arguments, as in `door:Open(90, 1)`. Returns whether the object before the colon must be
// kept nevertheless: the operation takes such an object as its first argument, and the next value isn't one.
bool NeedsItsObject(lua_State* state, const BoundOperation& operation, const Type& owner) {
    return TakesObjectFirst(operation, owner) && !lua_isnoneornil(state, 2) && !HasOwnObject(state, owner, 2);
}

// Arranges the stack so that it has exactly one value for each argument.
void Arrange(lua_State* state, const BoundOperation& operation, const Type& owner) {
    int first = 1 + operation.isMember, given = lua_gettop(state) - operation.isMember,
        takes = int(operation.takes.size());
    if (given < 0) ThrowNoSelf(operation);
    if (given > takes && !HasNilsForResults(operation, given) && !NeedsItsObject(state, operation, owner) &&
        LeaveOutObject(state, operation, owner))
        --given;
    if (HasNilsForResults(operation, given)) {
        for (size_t i = operation.givenBack.size(); i-- > 0;) {
            int place = first + int(operation.givenBack[i]);
            if (!lua_isnil(state, place)) throw WrongValue(state, place, "nil, since it is an output parameter");
            lua_remove(state, place);
        }
        return;
    }
    int missing = takes - given, defaults = int(operation.defaults.size());
    if (missing < 0 || missing > defaults) ThrowWrongCount(state, operation, owner);
    for (int i = defaults - missing; i < defaults; ++i) PushVariant(state, operation.defaults[size_t(i)]);
}

const BoundOperation& ChooseForm(lua_State* state, const Forms& forms) {
    if (const BoundOperation* best = Choose(state, forms.list)) return *best;
    if (LeaveOutObject(state, forms.list[0], *forms.owner))
        if (const BoundOperation* best = Choose(state, forms.list)) return *best;
    ThrowNoForm(state, forms);
}

int CallBound(lua_State* state) {
    auto& forms = *static_cast<const Forms*>(lua_touserdata(state, lua_upvalueindex(1)));
    const BoundOperation* operation = forms.list.data();
    try {
        Running here(state);
        machine->walked.clear();
        if (forms.list.size() > 1)
            operation = &ChooseForm(state, forms);
        else if (HasObjectForArgument(state, *operation, *forms.owner))
            lua_remove(state, 1);
        if (lua_gettop(state) != int(operation->takes.size()) + operation->isMember)
            Arrange(state, *operation, *forms.owner);
        return operation->run(state, *operation);
    } catch (const std::exception& e) {
        PushCallError(state, *operation, *forms.owner, e);
    }
    return lua_error(state);
}

// ---- scripts read and write fields

void* PlaceOf(lua_State* state, const BoundField& field) {
    if (field.isStatic) return reinterpret_cast<void*>(field.offset);
    Target target = GetTarget(state, 1, *field.owner);
    if (!target.object) ThrowNoObject(state, 1, *field.owner);
    return static_cast<char*>(target.object) + field.offset;
}

// Read and write a member by the type registry. For members that no template covers: properties, and fields of classes
// that aren't bound.
void ReadKnown(lua_State* state, const BoundField& field, void* place) {
    const Field& known = *field.known;
    bool isPart = !known.get && !known.isStatic && known.type->kind == Type::Kind::Class && !IsVector(*known.type);
    isPart ? PushPart(state, 1, place, *known.type)
           : PushVariant(state, known.get ? known.get(place) : known.type->Get(place));
}
void WriteKnown(lua_State* state, const BoundField& field, void* place) {
    const Field& known = *field.known;
    bool isList = known.type->kind == Type::Kind::List && lua_istable(state, -1);
    Variant value = isList ? Variant(GetNestedList(state, -1)) : GetVariant(state, -1);
    known.set ? known.set(place, value) : known.type->Set(place, value);
}

template <void (*BoundField::*access)(lua_State*, const BoundField&, void*)>
int UseField(lua_State* state) {
    auto& field = *static_cast<const BoundField*>(lua_touserdata(state, lua_upvalueindex(1)));
    try {
        Running here(state);
        machine->walked.clear();
        (field.*access)(state, field, PlaceOf(state, field));
        return 1;
    } catch (const std::exception& e) {
        PushFieldError(state, field, e);
    }
    return lua_error(state);
}

void PushFunction(lua_State* state, lua_CFunction function, const void* binding) {
    lua_pushlightuserdata(state, const_cast<void*>(binding));
    lua_pushcclosure(state, function, 1);
}

// Pushes a table with a function for each field, by the field's name. Depending on `access`, the functions read or
// write their fields; a table of writing functions leaves out the read-only fields.
template <void (*BoundField::*access)(lua_State*, const BoundField&, void*)>
void PushAccess(lua_State* state, const std::vector<BoundField>& fields, bool isStatic) {
    lua_newtable(state);
    for (const BoundField& field : fields) {
        if (field.isStatic != isStatic || !(field.*access)) continue;
        PushFunction(state, UseField<access>, &field);
        lua_setfield(state, -2, field.name.c_str());
    }
}

void PushOperations(lua_State* state, ClassBinding& binding) {
    std::vector<BoundOperation>& operations = binding.operations;
    lua_newtable(state);
    while (!operations.empty()) {
        std::string name = operations.front().name;
        auto forms = std::make_shared<Forms>(Forms{&binding.type, {}});
        for (BoundOperation& each : operations)
            if (each.name == name) forms->list.push_back(std::move(each));
        std::erase_if(operations, [&](const BoundOperation& each) { return each.name.empty() || each.name == name; });
        DropTwins(forms->list);
        PushFunction(state, CallBound, forms.get());
        lua_setfield(state, -2, name.c_str());
        machine->bindings.push_back(forms);
    }
}

// Returns the operations from the class description. Leaves out those that were only added at the registration, since
// they have no member function.
std::vector<const Operation*> OwnOperations(const Type& type) {
    std::vector<const Operation*> own;
    for (const Operation& each : type.operations)
        if (each.declaredBy == &type && each.isPublic && each.function != std::array<char, 16>()) own.push_back(&each);
    return own;
}

// Copies the default values of parameters from the descriptions. A binding lists the class's own operations first, and
// those of its second and later base classes last.
void TakeDefaults(ClassBinding& binding) {
    size_t next = 0;
    for (const Operation* known : OwnOperations(binding.type)) binding.operations.at(next++).defaults = known->defaults;
    next = binding.operations.size();
    for (size_t i = binding.type.bases.size(); i-- > 1;) {
        const std::vector<const Operation*> joined = OwnOperations(*binding.type.bases[i].type);
        for (size_t k = joined.size(); k-- > 0;) binding.operations.at(--next).defaults = joined[k]->defaults;
    }
}

// Adds what only the registry knows: properties, and, for a class that isn't bound, all of its fields.
void TakeFromRegistry(ClassBinding& binding, bool isBound) {
    if (isBound) TakeDefaults(binding);
    for (const Field& field : binding.type.fields) {
        if (field.declaredBy != &binding.type || !field.isPublic || (isBound && !field.get)) continue;
        auto known = std::make_shared<Field>(field);
        machine->bindings.push_back(known);
        binding.fields.push_back({std::string(field.name), "", field.isStatic, &binding.type, field.offset, ReadKnown,
                                  field.isWritable ? WriteKnown : nullptr, known.get()});
    }
}

// Removes described operations that have the same name as a property. Functions that were added by hand stay, and win
// over properties; they come last in the list.
void DropOperationsOfProperties(ClassBinding& binding) {
    const size_t described = OwnOperations(binding.type).size();
    std::unordered_set<std::string_view> properties;
    for (const BoundField& field : binding.fields) properties.insert(field.name);
    const auto first = binding.operations.begin(), last = first + ptrdiff_t(described);
    binding.operations.erase(
        std::remove_if(first, last, [&](const BoundOperation& each) { return properties.contains(each.name); }), last);
}

}  // namespace

void AddParameters(BoundOperation& operation, std::initializer_list<std::optional<Kind>> parameters) {
    size_t place = 0;
    for (const std::optional<Kind>& parameter : parameters) {
        if (parameter)
            operation.takes.push_back(*parameter);
        else
            operation.givenBack.push_back(place);
        ++place;
    }
}

void ThrowBound(const ClassBinding& binding) {
    throw InvalidOperation(
        fmt::format("{} is already bound, so scripts would miss members that are added now: bind it before the classes "
                    "that derive from it",
                    binding.type.fullName));
}

int RunUnsupported(lua_State* state, const BoundOperation& operation) {
    throw NotImplemented(operation.fullName + " can't be called from scripts");
}

bool ClassBinding::IsBound() const {
    return machine->classes.contains(&type) && machine->classes[&type].isBound;
}

static void Define(ClassBinding& binding, const std::string& name, bool isBound) {
    TakeFromRegistry(binding, isBound);
    if (isBound) DropOperationsOfProperties(binding);
    for (BoundOperation& each : binding.operations) each.fullName = name + "." + each.name;
    for (BoundField& each : binding.fields) each.fullName = name + "." + each.name;
    auto fields = std::make_shared<std::vector<BoundField>>(std::move(binding.fields));
    machine->bindings.push_back(fields);

    StackGuard stack;
    lua_State* state = stack.state;
    const Type* base = binding.type.bases.empty() ? nullptr : binding.type.bases[0].type;
    int baseClass = base ? ClassFor(*base).table : LUA_REFNIL;
    PushRegistered(state, machine->defineClass);
    PushText(state, name);
    PushRegistered(state, baseClass);
    PushOperations(state, binding);
    PushAccess<&BoundField::read>(state, *fields, false);
    PushAccess<&BoundField::write>(state, *fields, false);
    PushAccess<&BoundField::read>(state, *fields, true);
    PushAccess<&BoundField::write>(state, *fields, true);
    lua_pushboolean(state, isBound);
    // returns the class, the table for its name, and the functions that read and write its objects
    ProtectedCall(state, 8, 4);

    int metatable = NewObjectMetatable(state);
    PushRegistered(state, metatable);
    lua_insert(state, -3);
    lua_setfield(state, -3, "__newindex");
    lua_setfield(state, -2, "__index");
    lua_pop(state, 1);
    const int face = luaL_ref(state, LUA_REGISTRYINDEX), table = luaL_ref(state, LUA_REGISTRYINDEX);
    machine->classes[&binding.type] = {table, metatable, face, isBound};
}

void ClassBinding::Finish(const std::string& givenName) {
    const std::string& name = givenName.empty() ? type.fullName : givenName;
    Define(*this, name, true);
    StackGuard stack;
    PushRegistered(stack.state, machine->classes[&type].face);
    ScriptState::current().Set(name, ScriptTable(stack.state, -1));
}

// Returns the overloads behind a bound function, or null for any other value.
static Forms* FormsOf(lua_State* state, int index) {
    if (lua_tocfunction(state, index) != CallBound) return nullptr;
    lua_getupvalue(state, index, 1);
    void* forms = lua_touserdata(state, -1);
    lua_pop(state, 1);
    return static_cast<Forms*>(forms);
}

void ClassBinding::Extend() {
    if (!fields.empty()) throw NotImplemented(type.fullName + " can be extended by operations only");
    for (BoundOperation& each : operations) each.fullName = type.fullName + "." + each.name;
    StackGuard stack;
    lua_State* state = stack.state;
    PushRegistered(state, machine->classes.at(&type).table);
    const int known = lua_gettop(state);
    PushOperations(state, *this);
    for (lua_pushnil(state); lua_next(state, known + 1); lua_settop(state, known + 2)) {
        lua_pushvalue(state, known + 2);
        lua_rawget(state, known);
        if (Forms* old = FormsOf(state, -1)) {
            const std::vector<BoundOperation>& more = FormsOf(state, known + 3)->list;
            old->list.insert(old->list.end(), more.begin(), more.end());
            DropTwins(old->list);
        } else {
            lua_pushvalue(state, known + 2);
            lua_pushvalue(state, known + 3);
            lua_rawset(state, known);
        }
    }
}

const ScriptClass& ClassFor(const Type& type) {
    auto found = machine->classes.find(&type);
    if (found != machine->classes.end()) return found->second;
    ClassBinding binding{type};
    Define(binding, type.fullName, false);
    return machine->classes[&type];
}

std::string KindOfMember(const Type& type, std::string_view name) {
    StackGuard stack;
    lua_State* state = stack.state;
    PushRegistered(state, machine->kindOfMember);
    PushRegistered(state, ClassFor(type).table);
    PushText(state, name);
    ProtectedCall(state, 2, 1);
    std::string kind(GetText(state, -1));
    const Field* field = kind.starts_with("property") ? type.FindField(name) : nullptr;
    const bool isEvent =
        field && field->type->kind == Type::Kind::Class && !KindOfMember(*field->type, "AddListener").empty();
    return isEvent ? "event" : kind;
}

bool OperationTakes(const Type& type, std::string_view name, size_t arguments) {
    StackGuard stack;
    lua_State* state = stack.state;
    PushRegistered(state, ClassFor(type).table);
    PushText(state, name);
    PushField(state);
    const Forms* forms = FormsOf(state, -1);
    return forms && std::any_of(forms->list.begin(), forms->list.end(), [&](const BoundOperation& form) {
               const size_t most = form.takes.size(), least = most - form.defaults.size();
               const size_t self =
                   // 1 for a function that was added to the class: it takes the object as its first argument
                   TakesObjectFirst(form, *forms->owner) && !form.isMember;
               return (arguments >= least && arguments <= most) ||
                      (arguments + self >= least && arguments + self <= most);
           });
}

void BindEnum(const Type& type, const std::string& name) {
    ScriptTable table = ScriptTable::New();
    for (auto& [each, value] : type.enumerators) table.Set(each, double(value));
    ScriptState::current().Set(name.empty() ? type.fullName : name, table);
}

}  // namespace engine::script
