/*
 * Keeps one registry of type descriptions for the whole program and uses it to reach members of
 * live objects by name. Each description holds its own copies of inherited members, so a look-up
 * reads a single list, while a change to a member must be carried to every type that holds a copy.
 * Bases have to be inherited before a type's own members are added, because searches run from the
 * end of the list and the last match wins. Access by name goes from an object's dynamic class to
 * its description, then to a member, then to an address counted from the start of the whole
 * object. Nothing here locks, so registration must not overlap with look-ups on other threads.
 */
#include "engine/core/Type.h"

#include <boost/core/demangle.hpp>
#include <typeindex>

#include "engine/core/Errors.h"
#include "engine/text/Text.h"

namespace engine {
namespace {

struct Registry {
    // A deque, because bases, fields and both maps keep pointers to the types, and appending to a
    // deque leaves its elements where they are.
    std::deque<Type> all;
    std::unordered_map<std::string, Type*> byName;
    std::unordered_map<std::type_index, Type*> byInfo;
};

Registry& registry() {
    // Never deleted, so the descriptions can still be used while other static objects are being
    // destroyed at exit.
    static Registry* registry = new Registry;
    return *registry;
}

template <class List, class Test>
auto* FindLast(List& members, Test test) {
    // The index is tested before it is decremented, so the unsigned counter ends cleanly at 0 and
    // an empty list is never read.
    for (size_t i = members.size(); i-- > 0;)
        if (test(members[i])) return &members[i];
    // The cast gives both return statements the same type, which `auto*` needs; for a const list
    // it is a pointer to const.
    return static_cast<decltype(&members[0])>(nullptr);
}

template <class M>
void Change(const Type& declaredBy, std::vector<M> Type::* members, std::string_view name,
            const std::function<void(M&)>& change) {
    bool found = false;
    // Derived types hold copies of the member, so all types are searched. Overloads share name and
    // declaring type, so the change is applied to each of them.
    for (Type& type : registry().all)
        for (M& member : type.*members)
            if (member.declaredBy == &declaredBy && member.name == name) {
                change(member);
                type.Settle();
                found = true;
            }
    if (!found) throw KeyNotFound(fmt::format("{} has no member \"{}\"", declaredBy.fullName, name));
}

}  // namespace

// ---- fields and operations of a class

bool Member::Matches(std::string_view wanted, int flags, const Type& asked) const {
    // A look-up must name both a visibility and a storage kind. Public alone (16) finds nothing;
    // Public with Instance (20) finds public members that aren't static.
    if (!(flags & (isPublic ? Lookup::Public : Lookup::NonPublic)) ||
        !(flags & (isStatic ? Lookup::Static : Lookup::Instance)))
        return false;
    // Inherited static members need Flatten: Static with Public (24) finds only those of the asked
    // type itself, and adding Flatten (88) also finds those of its bases.
    if (declaredBy != &asked && ((flags & Lookup::DeclaredOnly) || (isStatic && !(flags & Lookup::Flatten))))
        return false;
    return name == wanted || ((flags & Lookup::IgnoreCase) && EqualsIgnoreCase(name, wanted));
}

static void CheckObject(const Member& member, const void* object) {
    if (!object && !member.isStatic)
        throw MissingObject(
            fmt::format("{}.{} is not static, but no object was given", member.declaredBy->fullName, member.name));
}

Variant Field::Get(const void* object) const {
    CheckObject(*this, object);
    // For a property this is the address of the part that declares it, which is what the getter
    // expects, not the start of the whole object.
    const void* place = At(const_cast<void*>(object));
    return get ? get(place) : type->Get(place);
}

void Field::Set(void* object, const Variant& value) const {
    CheckObject(*this, object);
    if (!isWritable) throw InvalidOperation(fmt::format("{}.{} can't be written", declaredBy->fullName, name));
    set ? set(At(object), value) : type->Set(At(object), value);
}

Variant Operation::Call(void* object, Variant::List& arguments) const {
    CheckObject(*this, object);
    std::string fullName = fmt::format("{}.{}", declaredBy->fullName, name);
    if (!call) throw NotImplemented(fmt::format("{} can't be called by name", fullName));
    if (!Takes(arguments.size()))
        throw BadArgument(
            fmt::format("{} takes {} arguments, {} were given", fullName, parameters.size(), arguments.size()));
    // `Takes` has ruled out too many arguments, so the subtraction can't wrap, and too few, so
    // `missing` is at most the number of defaults. With three parameters, defaults {5, 7} and two
    // arguments given, one is missing and only the 7 is appended.
    size_t given = arguments.size(), missing = parameters.size() - given;
    arguments.insert(arguments.end(), defaults.end() - ptrdiff_t(missing), defaults.end());
    return call(*this, isStatic ? nullptr : static_cast<char*>(object) + offset, arguments.data());
}

static void Declare(Member& member, const Type& type, const char* name, unsigned modifiers) {
    // Only a view is kept, so the text must live as long as the description; names from string
    // literals do.
    member.name = name;
    member.declaredBy = &type;
    member.isStatic = modifiers & boost::describe::mod_static;
    member.isPublic = modifiers & boost::describe::mod_public;
}

void detail::AddField(Type& type, const char* name, unsigned modifiers, const Type& fieldType, ptrdiff_t offset,
                      bool isWritable) {
    Field& field = type.fields.emplace_back();
    Declare(field, type, name, modifiers);
    field.type = &fieldType;
    field.offset = offset;
    field.isWritable = isWritable;
    field.isSaved = field.isPublic && !field.isStatic && isWritable;
}

void detail::AddOperation(Type& type, const char* name, unsigned modifiers,
                          std::initializer_list<const std::type_info*> parameters, const std::type_info* result,
                          const std::array<char, 16>& function, Variant (*call)(const Operation&, void*, Variant*)) {
    Operation& operation = type.operations.emplace_back();
    Declare(operation, type, name, modifiers);
    operation.parameters = parameters;
    operation.result = result;
    operation.function = function;
    operation.call = call;
}

// ---- class descriptions

Type& Type::New(const std::type_info& info, Kind kind, size_t size) {
    Type& type = registry().all.emplace_back();
    type.info = &info;
    type.kind = kind;
    type.size = size;
    type.fullName = boost::core::demangle(info.name());
    // Without a colon `rfind` gives npos, and adding 1 wraps to 0, so the whole name is kept. The
    // type can be found by its type_info from here on, but by name only after `SetName`.
    type.shortName = type.fullName.substr(type.fullName.rfind(':') + 1);
    registry().byInfo.emplace(info, &type);
    return type;
}

void Type::SetName(std::string name) {
    // Full and short names share one map, so a full name also collides with a short name taken
    // earlier. The check comes first, so a refused type keeps its old names.
    if (!registry().byName.emplace(name, this).second)
        throw DuplicateKey(fmt::format("two types are registered as \"{}\"", name));
    fullName = std::move(name);
    shortName = fullName.substr(fullName.rfind('.') + 1);
    isRegistered = true;
    registry().byName.emplace(shortName, this);  // if several types have the same short name, the first one keeps it
}

// Copies the base's members as they are now; fields added to the base later with `AddField` don't
// arrive here.
void Type::Inherit(const Type& base, ptrdiff_t offset) {
    bases.push_back({&base, offset});
    auto take = [&](auto& own, const auto& inherited) {
        for (const auto& member : inherited) {
            own.push_back(member);
            // Offsets add up level by level: a field at 8 in a base that lies at 16 ends up at 24.
            // A static field holds an address instead, which must not be shifted.
            if (!member.isStatic) own.back().offset += offset;
        }
    };
    take(fields, base.fields);
    take(operations, base.operations);
}

// Works only on the type that declares the member; naming an inherited one throws KeyNotFound.
void Type::ChangeField(std::string_view name, const std::function<void(Field&)>& change) {
    Change(*this, &Type::fields, name, change);
}
void Type::ChangeOperation(std::string_view name, const std::function<void(Operation&)>& change) {
    Change(*this, &Type::operations, name, change);
}

void Type::AddProperty(Field property) {
    if (FindField(property.name, Lookup::All | Lookup::DeclaredOnly)) return;  // registered before
    property.declaredBy = this;
    // This type is among those visited, since `Is` accepts the type itself. The field lists may
    // move as they grow, so pointers from an earlier `FindField` must not be kept across this
    // call.
    for (Type& type : registry().all) {
        if (!type.Is(*this)) continue;
        type.fields.emplace_back(property).offset = type.OffsetOf(*this);
        type.Settle();
    }
}

bool Type::Is(const Type& other) const {
    return this == &other ||
           std::any_of(bases.begin(), bases.end(), [&](const Base& base) { return base.type->Is(other); });
}

ptrdiff_t Type::OffsetOf(const Type& wanted) const {
    if (this == &wanted) return 0;
    // Adds the offsets along the first path that leads to the wanted type: a base at 8 that has
    // the wanted one at 16 gives 24.
    for (const Base& base : bases)
        if (base.type->Is(wanted)) return base.offset + base.type->OffsetOf(wanted);
    throw WrongType(fmt::format("{} is no {}", fullName, wanted.fullName));
}

const Field* Type::FindField(std::string_view name, int flags) const {
    return FindLast(fields, [&](const Field& field) { return field.Matches(name, flags, *this); });
}

const Operation* Type::FindOperation(std::string_view name, int flags) const {
    return FindLast(operations, [&](const Operation& operation) { return operation.Matches(name, flags, *this); });
}

const Operation* Type::FindOperation(std::string_view name, size_t arguments) const {
    auto takesAll = [&](const Operation& operation) {
        return operation.name == name && operation.parameters.size() == arguments;
    };
    // Searched first on its own, since otherwise a later overload with a default value would hide
    // an earlier one that fits exactly.
    if (const Operation* exact = FindLast(operations, takesAll)) return exact;
    return FindLast(operations,
                    [&](const Operation& operation) { return operation.name == name && operation.Takes(arguments); });
}

const Operation* Type::FindOperation(std::string_view name, std::span<const Type* const> wanted) const {
    return FindLast(operations, [&](const Operation& operation) {
        // Given both ends of each range, `std::equal` also compares the lengths. A null type in
        // `wanted` matches nothing, so an unknown parameter type gives no operation.
        return operation.name == name && operation.isPublic &&
               std::equal(wanted.begin(), wanted.end(), operation.parameters.begin(), operation.parameters.end(),
                          [](const Type* type, const std::type_info* info) { return type && *type->info == *info; });
    });
}

bool Type::Ignores(std::string_view name) const {
    return std::ranges::find(ignored, name) != ignored.end() ||
           std::ranges::any_of(bases, [&](const Base& base) { return base.type->Ignores(name); });
}

std::string Type::EnumName(int64_t value) const {
    // If several names share a number, the one listed first is returned.
    for (auto& [name, number] : enumerators)
        if (number == value) return name;
    return {};
}

std::optional<int64_t> Type::EnumValue(std::string_view name) const {
    for (auto& [each, number] : enumerators)
        if (each == name) return number;
    return std::nullopt;
}

const Type* Type::Find(std::string_view name) {
    auto found = registry().byName.find(std::string(name));
    return found == registry().byName.end() ? nullptr : found->second;
}

const Type* Type::Find(const std::type_info& info) {
    auto found = registry().byInfo.find(info);
    return found == registry().byInfo.end() ? nullptr : found->second;
}

const Type& Type::Of(const Object& object) {
    // `typeid` gives the dynamic class, so an object of an unregistered derived class throws even
    // if its base is registered.
    if (const Type* type = Find(typeid(object))) return *type;
    ThrowUnregistered(typeid(object));
}

const std::deque<Type>& Type::All() {
    return registry().all;
}

void Type::ThrowUnregistered(const std::type_info& info) {
    throw InvalidOperation(fmt::format("{} is not registered; add Register<...>() to its subsystem's types",
                                       boost::core::demangle(info.name())));
}

std::string NameOf(const std::type_info& info) {
    const Type* type = Type::Find(info);
    return type ? type->fullName : boost::core::demangle(info.name());
}

// ---- access to members of live objects by name

static void* Whole(Object& object) {
    // Member offsets count from the start of the most derived object, and the Object part may lie
    // further in. A `dynamic_cast` to void* gives that start.
    return dynamic_cast<void*>(&object);
}

std::optional<Variant> GetMember(Object& object, std::string_view name) {
    const Field* field = Type::Of(object).FindField(name);
    // An empty optional means that there is no such member; a member without a value gives an
    // optional that holds a nil variant.
    return field ? std::optional(field->Get(Whole(object))) : std::nullopt;
}

bool SetMember(Object& object, std::string_view name, const Variant& value) {
    const Field* field = Type::Of(object).FindField(name);
    // A read-only field gives false here, before `Field::Set` could throw for it. The comma makes
    // the result true once the value is set; a value of the wrong type still throws.
    return field && field->isWritable && (field->Set(Whole(object), value), true);
}

std::optional<Variant> Call(Object& object, std::string_view name, Variant::List arguments) {
    const Operation* operation = Type::Of(object).FindOperation(name, arguments.size());
    // The list belongs to this function, so appended defaults and values written back by out
    // parameters don't reach the caller.
    return operation ? std::optional(operation->Call(Whole(object), arguments)) : std::nullopt;
}

bool SetStaticMember(const Type& type, std::string_view name, const Variant& value) {
    const Field* field = type.FindField(name);
    // The static test must come before the call, as `Field::Set` throws when an instance member
    // gets a null object.
    return field && field->isStatic && field->isWritable && (field->Set(nullptr, value), true);
}

}  // namespace engine
