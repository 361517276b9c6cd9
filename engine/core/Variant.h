// A value of any kind: event parameters, call arguments, script data.
//
//     Variant damage = 12;                 // an int32
//     float shown = damage.As<float>();    // numbers turn into each other; scripts send everything as double
//     Variant who = &player;               // engine objects are held weakly, as by a Ref
//     Variant names = Variant::List{"a", "b"};
//     names.list().push_back("c");         // lists are shared: every copy of `names` sees it
//     Variant path = std::make_shared<NavMeshPath>();
//
// Nil is a value like any other: a list can contain it. Reading a value as an unsuitable type throws WrongType.
#pragma once

#include "engine/core/Object.h"
#include "engine/math/Numbers.h"
#include "engine/math/Vec.h"

namespace engine {

class Variant {
public:
    using List = std::vector<Variant>;
    // An object of any other class, with shared ownership. An object given by plain pointer is only borrowed.
    struct Shared {
        std::shared_ptr<void> object;
        const std::type_info* type;
        bool operator==(const Shared& other) const { return object == other.object; }
    };
    using Value = std::variant<std::monostate, bool, int8_t, uint8_t, int16_t, uint16_t, int32_t, uint32_t, int64_t,
                               uint64_t, float, double, std::string, Vec3, Ref<Object>, Shared, std::shared_ptr<List>>;

    Variant() noexcept;
    Variant(std::nullptr_t) : Variant() {}
    template <class T>
        requires(!std::is_same_v<std::decay_t<T>, Variant>)
    Variant(T&& value) : Variant(Hold(std::forward<T>(value))) {}
    // Defined in Variant.cpp: copying so many kinds of values is slow to compile.
    Variant(const Variant& other);
    Variant(Variant&& other) noexcept;
    Variant& operator=(const Variant& other);
    Variant& operator=(Variant&& other) noexcept;
    ~Variant();

    bool isNil() const { return value_.index() == 0; }
    bool isNumber() const { return value_.index() >= 2 && value_.index() <= 11; }
    bool isText() const { return std::holds_alternative<std::string>(value_); }
    bool isList() const { return std::holds_alternative<std::shared_ptr<List>>(value_); }
    const Value& value() const { return value_; }

    // Converts to numbers, enumerations, bool, std::string and Vec3; to T*, Ref<T> and std::shared_ptr<T>, which are
    // null for nil and destroyed objects; to lists, std::optional, and a copy of any class that is held as Shared.
    // Fractions are truncated toward zero, integers keep their low bits.
    template <class T>
    T As() const;
    // Returns the elements of a list. Throws WrongType if the value isn't a list.
    List& list() const;

    bool operator==(const Variant& other) const;

    // Returns the value as text for logs: 12, text, (1, 2, 3), the object's name, a list as [a, b]; nil is empty.
    std::string ToText() const;
    [[noreturn]] void ThrowWrongType(std::string_view wanted) const;

private:
    struct Own {};
    template <class T>
    Variant(Own, T value);  // T is one of the types of Value
    template <class T>
    static Variant Hold(T&& value);
    double Number() const;
    uint64_t LowBits() const;
    template <class T>
    T* Pointer() const;
    void* SharedAs(const std::type_info& type) const;

    Value value_;
};

}  // namespace engine

#include "engine/core/Variant.inl"
