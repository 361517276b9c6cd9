// What the program knows about its classes at run time. One description in the class, one line to register it:
//
//     BOOST_DESCRIBE_CLASS(Orbit, (Component), (target, speed, Turn), (), (secret))
//     Register<Orbit>("Game.Orbit").Order(10).Saved("secret").Defaults("Turn", 90.0f).Ignored("editorColour");
//
// Public fields are saved in templates and scenes and copied by cloning, others only when named. Each subsystem
// registers its types by an explicit call (`RegisterEngineTypes()`), never by static objects. Then:
//
//     const Type* type = Type::Find("Orbit");                    // by full or short name
//     SetMember(orbit, "speed", 12);  Call(orbit, "Turn", {45});   // unknown names return false or empty, no error
//     TypeOf<eGameState>().EnumName(3);
//
// Values need no registration: TypeOf<std::vector<Keyframe>>() knows its elements, and these their fields.
#pragma once

#include "engine/core/Object.h"
#include "engine/core/Variant.h"

namespace engine {

class Component;
class Type;

// Which members a look-up by name may find; scripts pass these numbers.
struct Lookup {
    enum : int {
        IgnoreCase = 1,
        DeclaredOnly = 2,
        Instance = 4,
        Static = 8,
        Public = 16,
        NonPublic = 32,
        Flatten = 64
    };
    static constexpr int All = Instance | Static | Public | NonPublic | Flatten;
};

// What fields and operations of a class have in common. Functions that take an `object` expect one of the type on which
// the member was looked up, or null for static members.
struct Member {
    std::string_view name;
    const Type* declaredBy = nullptr;
    bool isStatic = false, isPublic = true, isObsolete = false;
    bool Matches(std::string_view name, int flags, const Type& asked) const;
};

struct Field : Member {
    const Type* type = nullptr;
    // offset in the object; for a static field its address, for a property the offset of the base class that declares
    // it
    ptrdiff_t offset = 0;
    bool isWritable = true, isSaved = false;
    // Only properties have these. A property is a pair of operations that looks like a field.
    Variant (*get)(const void* object) = nullptr;
    void (*set)(void* object, const Variant& value) = nullptr;

    void* At(void* object) const {
        return isStatic ? reinterpret_cast<void*>(offset) : static_cast<char*>(object) + offset;
    }
    Variant Get(const void* object) const;
    void Set(void* object, const Variant& value) const;  // throws WrongType
};

struct Operation : Member {
    std::vector<const std::type_info*> parameters;  // without const and reference
    const std::type_info* result = nullptr;
    Variant::List defaults;  // default values of the last parameters
    ptrdiff_t offset = 0;    // offset in the object of the base class that declares it
    std::array<char, 16> function{};
    // runs the operation; null if it can't be called by name
    Variant (*call)(const Operation& operation, void* object, Variant* arguments) = nullptr;

    bool Takes(size_t arguments) const {
        return arguments <= parameters.size() && arguments + defaults.size() >= parameters.size();
    }
    // Writes the values of out parameters back to `arguments`. Throws BadArgument for a wrong number of arguments.
    Variant Call(void* object, Variant::List& arguments) const;
};

// A field as files and copies of objects use it: with its name in files, where `mesh_` is called "mesh".
struct FieldPlace {
    std::string_view name;
    const Type* type;
    ptrdiff_t offset;
};

class Type {
public:
    enum class Kind : uint8_t {
        Opaque,  // known by name only
        Bool,
        Int8,
        UInt8,
        Int16,
        UInt16,
        Int32,
        UInt32,
        Int64,
        UInt64,
        Float,
        Double,
        Enum,
        Text,
        Any,    // Any: a Variant
        Class,  // has fields
        List,
        Map,
        Optional,
        Owner,      // unique_ptr: the value owns the object
        Shared,     // shared_ptr
        Reference,  // Ref
        Strong,     // a `Strong` reference to an asset
    };
    enum Hook : uint8_t { fixedUpdate = 1, update = 2, lateUpdate = 4 };

    std::string fullName;   // "Game.Orbit"
    std::string shortName;  // "Orbit"
    const std::type_info* info = nullptr;
    Kind kind = Kind::Opaque;
    bool isRegistered = false;
    bool isOpen = false;  // a pointer to this type may point at an object of a derived class
    size_t size = 0;

    struct Base {
        const Type* type;
        ptrdiff_t offset;
    };
    std::vector<Base> bases;
    std::vector<Field> fields;          // inherited ones first
    std::vector<Operation> operations;  // inherited ones first
    std::vector<std::pair<std::string, int64_t>> enumerators;
    std::vector<std::string_view> ignored;  // see Registration::Ignored

    void* (*make)() = nullptr;                // creates an object; null for abstract classes
    void (*destroy)(void* object) = nullptr;  // deletes an object that `make` created
    int order = 0;                            // order within each frame hook: lower first, then by creation
    uint8_t hooks = 0;                        // the frame hooks that the class overrides, as bits of `Hook`

    // The types of the contents of lists, maps and pointers.
    const Type* element = nullptr;
    const Type* key = nullptr;
    const std::type_info* target = nullptr;  // the class that a Reference or Strong points at
    const struct ValueAccess* access = nullptr;

    bool Is(const Type& other) const;
    // Returns the offset of the base class `base` in objects of this type. Throws WrongType if it isn't a base.
    ptrdiff_t OffsetOf(const Type& base) const;
    void* Upcast(void* object, const Type& base) const { return static_cast<char*>(object) + OffsetOf(base); }

    // Return the last declared member of that name, or null.
    const Field* FindField(std::string_view name, int flags = Lookup::All) const;
    const Operation* FindOperation(std::string_view name, int flags = Lookup::All) const;
    // Returns the operation that takes this number of arguments, or null. One with exactly this number of parameters
    // wins over one with default values.
    const Operation* FindOperation(std::string_view name, size_t arguments) const;
    // Returns the public operation with exactly these parameters, or null.
    const Operation* FindOperation(std::string_view name, std::span<const Type* const> parameters) const;

    // Returns whether content may set this member although no code reads it: see Registration::Ignored. Includes base
    // classes.
    bool Ignores(std::string_view name) const;

    // Convert between the values of an enumeration and their names. Unknown ones give "" or std::nullopt.
    std::string EnumName(int64_t value) const;
    std::optional<int64_t> EnumValue(std::string_view name) const;

    Variant Get(const void* value) const;
    void Set(void* value, const Variant& from) const;  // throws WrongType
    // Copies the saved fields of a class, and the whole of any other value. Members that can't be copied stay as they
    // are.
    void Copy(void* to, const void* from) const;
    const std::vector<FieldPlace>& savedFields() const { return saved_; }
    // Visits every Ref, Strong and Variant inside a value, including those in lists, maps and owned objects. With
    // `intoShared`, also those in shared objects.
    using VisitReference = void (*)(void* context, const Type& type, void* reference);
    void ForEachReference(void* value, VisitReference visit, void* context, bool intoShared) const;

    // Returns the type with this full or short name, or null.
    static const Type* Find(std::string_view name);
    static const Type* Find(const std::type_info& info);
    // returns the description of the object's class; throws if the class isn't registered
    static const Type& Of(const Object& object);
    static const std::deque<Type>& All();

    // The functions from here to `Settle` are for the code that registers types. `New` creates the description of a
    // type.
    static Type& New(const std::type_info& info, Kind kind, size_t size);
    void Inherit(const Type& base, ptrdiff_t offset);
    void SetName(std::string fullName);
    // Change the member here and in derived types. An unknown name throws.
    void ChangeField(std::string_view name, const std::function<void(Field&)>& change);
    void ChangeOperation(std::string_view name, const std::function<void(Operation&)>& change);
    void AddProperty(Field property);
    // updates the lists that copying and saving use; must be called after members or elements have changed
    void Settle();
    [[noreturn]] static void ThrowUnregistered(const std::type_info& info);

private:
    // A step of copying the saved fields. Adjacent fields of plain bytes are copied in one step, whose type is null.
    struct CopyStep {
        const Type* type;
        ptrdiff_t offset;
        size_t size;
    };
    std::vector<FieldPlace> saved_, referring_;
    std::vector<CopyStep> copySteps_;
    bool mayRefer_ = true;  // whether values can contain references; true until it is known
};

// Returns the registered name, or else the C++ name.
std::string NameOf(const std::type_info& info);

// Read and write a member of an object by name. Unknown names return std::nullopt or false. Errors inside the member
// are passed on to the caller.
std::optional<Variant> GetMember(Object& object, std::string_view name);
bool SetMember(Object& object, std::string_view name, const Variant& value);
std::optional<Variant> Call(Object& object, std::string_view operation, Variant::List arguments = {});
// Sets a static member, such as one of a set of settings. Returns false for unknown and read-only names.
bool SetStaticMember(const Type& type, std::string_view name, const Variant& value);

// Registers the basic types: numbers and texts by their names in scripts ("int", "byte", "string"), vectors, curves,
// scene objects and components. Called by World.
void RegisterCoreTypes();

}  // namespace engine

#include "engine/core/Type.inl"
