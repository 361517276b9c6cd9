// What the program knows about its classes at run time. One description in the class, one line to register it:
//
//     BOOST_DESCRIBE_CLASS(Orbit, (Component), (target, speed, Turn), (), (secret))
//     Register<Orbit>("Game.Orbit").Order(10).Saved("secret").Defaults("Turn", 90.0f).Ignored("editorColour");
//
// Public fields are saved in templates and scenes and copied by cloning, others only when named. Each subsystem
// registers its types by an explicit call (`RegisterEngineTypes()`), never by static objects. Then:
//
//     const Type* type = Type::Find("Orbit");                    // by full or short name
//     SetMember(orbit, "speed", 12);  Call(orbit, "Turn", {45});   // misses are answers, not errors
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

// `object` is always an object of the type that was asked for the member; static members need none.
struct Member {
    std::string_view name;
    const Type* declaredBy = nullptr;
    bool isStatic = false, isPublic = true, isObsolete = false;
    bool Matches(std::string_view name, int flags, const Type& asked) const;
};

struct Field : Member {
    const Type* type = nullptr;
    ptrdiff_t offset = 0;  // a static one: its address; a property: that of the class that declares it
    bool isWritable = true, isSaved = false;
    // Of a property: a pair of operations that looks like a field.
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
    Variant::List defaults;  // of the last parameters
    ptrdiff_t offset = 0;    // of the class that declares it
    std::array<char, 16> function{};
    Variant (*call)(const Operation& operation, void* object,
                    Variant* arguments) = nullptr;  // none: not callable by name

    bool Takes(size_t arguments) const {
        return arguments <= parameters.size() && arguments + defaults.size() >= parameters.size();
    }
    // Out parameters are written back to `arguments`. Throws BadArgument for a wrong number of them.
    Variant Call(void* object, Variant::List& arguments) const;
};

// A field as copies and files see it; `mesh_` is "mesh" there.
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
        Owner,      // unique_ptr: the object belongs to the value
        Shared,     // shared_ptr
        Reference,  // Ref
        Strong,     // Strong, to an asset
    };
    enum Hook : uint8_t { fixedUpdate = 1, update = 2, lateUpdate = 4 };

    std::string fullName;   // "Game.Orbit"
    std::string shortName;  // "Orbit"
    const std::type_info* info = nullptr;
    Kind kind = Kind::Opaque;
    bool isRegistered = false;
    bool isOpen = false;  // a pointer to it may lead to a class derived from it
    size_t size = 0;

    struct Base {
        const Type* type;
        ptrdiff_t offset;
    };
    std::vector<Base> bases;
    std::vector<Field> fields;          // those of the bases first
    std::vector<Operation> operations;  // the same
    std::vector<std::pair<std::string, int64_t>> enumerators;
    std::vector<std::string_view> ignored;  // see Registration::Ignored

    void* (*make)() = nullptr;                // a new object; none for abstract classes
    void (*destroy)(void* object) = nullptr;  // what `make` made
    int order = 0;                            // place inside each frame phase: lower first, then order of adding
    uint8_t hooks = 0;                        // the frame hooks it overrides

    // What lists, maps and pointers hold.
    const Type* element = nullptr;
    const Type* key = nullptr;
    const std::type_info* target = nullptr;  // of Reference and Strong
    const struct ValueAccess* access = nullptr;

    bool Is(const Type& other) const;
    // Where in an object of this type its `base` begins. Throws WrongType when it has none.
    ptrdiff_t OffsetOf(const Type& base) const;
    void* Upcast(void* object, const Type& base) const { return static_cast<char*>(object) + OffsetOf(base); }

    // The latest declared wins. None when there is no such member.
    const Field* FindField(std::string_view name, int flags = Lookup::All) const;
    const Operation* FindOperation(std::string_view name, int flags = Lookup::All) const;
    // One that takes just so many goes before one that fills in the rest.
    const Operation* FindOperation(std::string_view name, size_t arguments) const;
    // The public one with exactly these parameters.
    const Operation* FindOperation(std::string_view name, std::span<const Type* const> parameters) const;

    // Whether content may name it here though nothing reads it; also what a base ignores.
    bool Ignores(std::string_view name) const;

    // "" and none when unknown.
    std::string EnumName(int64_t value) const;
    std::optional<int64_t> EnumValue(std::string_view name) const;

    Variant Get(const void* value) const;
    void Set(void* value, const Variant& from) const;  // throws WrongType
    // Saved fields of classes, all of anything else. What can't be copied stays as it is.
    void Copy(void* to, const void* from) const;
    const std::vector<FieldPlace>& savedFields() const { return saved_; }
    // Visits every Ref, Strong and Variant inside a value, also in lists, maps and owned objects; in shared ones when
    // asked.
    using VisitReference = void (*)(void* context, const Type& type, void* reference);
    void ForEachReference(void* value, VisitReference visit, void* context, bool intoShared) const;

    // By full or short name; none when unknown.
    static const Type* Find(std::string_view name);
    static const Type* Find(const std::type_info& info);
    static const Type& Of(const Object& object);  // throws when it is not registered
    static const std::deque<Type>& All();

    // For registration.
    static Type& New(const std::type_info& info, Kind kind, size_t size);
    void Inherit(const Type& base, ptrdiff_t offset);
    void SetName(std::string fullName);
    // Here and where they are inherited. An unknown name throws.
    void ChangeField(std::string_view name, const std::function<void(Field&)>& change);
    void ChangeOperation(std::string_view name, const std::function<void(Operation&)>& change);
    void AddProperty(Field property);
    void Settle();  // after its members or elements changed
    [[noreturn]] static void ThrowUnregistered(const std::type_info& info);

private:
    struct CopyStep {  // neighbours that are plain bytes are one step without type
        const Type* type;
        ptrdiff_t offset;
        size_t size;
    };
    std::vector<FieldPlace> saved_, referring_;
    std::vector<CopyStep> copySteps_;
    bool mayRefer_ = true;  // until it is known
};

// The registered name, else the one in the code.
std::string NameOf(const std::type_info& info);

// Misses are answers: none, false. Errors inside the member come through.
std::optional<Variant> GetMember(Object& object, std::string_view name);
bool SetMember(Object& object, std::string_view name, const Variant& value);
std::optional<Variant> Call(Object& object, std::string_view operation, Variant::List arguments = {});
// Of a static type, such as a set of settings. Unknown and read-only names answer false.
bool SetStaticMember(const Type& type, std::string_view name, const Variant& value);

// Numbers and texts by their names in scripts ("int", "byte", "string"), shapes, objects. The world calls it.
void RegisterCoreTypes();

}  // namespace engine

#include "engine/core/Type.inl"
