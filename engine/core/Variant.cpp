/*
 * Stores one value out of a fixed set of types and reads it back as a number, list, object or
 * text. The readers choose by the type held at the moment, and those that find nothing suitable
 * end in one function that throws WrongType with a description of the value. Numbers convert among
 * each other, but bools and texts are never taken as numbers. Objects and lists are held through
 * shared pointers, so copying a variant copies the pointer and not what it leads to.
 */
#include "engine/core/Variant.h"

#include "engine/core/Errors.h"
#include "engine/core/Type.h"
#include "engine/math/Numbers.h"

namespace engine {

Variant::Variant() noexcept = default;
Variant::Variant(const Variant& other) = default;
Variant::Variant(Variant&& other) noexcept = default;
Variant& Variant::operator=(const Variant& other) = default;
Variant& Variant::operator=(Variant&& other) noexcept = default;
Variant::~Variant() = default;
bool Variant::operator==(const Variant& other) const {
    // The held types must be equal too, so an int32_t 1 differs from an int64_t 1. Lists are
    // compared by pointer: two separate lists with the same elements are unequal.
    return value_ == other.value_;
}

template <class T>
Variant::Variant(Own, T value) : value_(std::in_place_type<T>, std::move(value)) {}
template Variant::Variant(Own, bool);
template Variant::Variant(Own, int8_t);
template Variant::Variant(Own, uint8_t);
template Variant::Variant(Own, int16_t);
template Variant::Variant(Own, uint16_t);
template Variant::Variant(Own, int32_t);
template Variant::Variant(Own, uint32_t);
template Variant::Variant(Own, int64_t);
template Variant::Variant(Own, uint64_t);
template Variant::Variant(Own, float);
template Variant::Variant(Own, double);
template Variant::Variant(Own, std::string);
template Variant::Variant(Own, Vec3);
template Variant::Variant(Own, Ref<Object>);
template Variant::Variant(Own, Shared);
template Variant::Variant(Own, std::shared_ptr<List>);

// Returns the number as an integer. Callers that want a smaller type keep its low bits.
uint64_t Variant::LowBits() const {
    return std::visit(
        [this](const auto& held) -> uint64_t {
            using Held = std::decay_t<decltype(held)>;
            if constexpr (std::is_floating_point_v<Held>)
                return engine::LowBits<uint64_t>(held);
            else if constexpr (std::is_integral_v<Held> && !std::is_same_v<Held, bool>)
                return static_cast<uint64_t>(held);
            else
                ThrowWrongType("a number");
        },
        value_);
}

double Variant::Number() const {
    return std::visit(
        [this](const auto& held) -> double {
            using Held = std::decay_t<decltype(held)>;
            if constexpr (std::is_arithmetic_v<Held> && !std::is_same_v<Held, bool>) return static_cast<double>(held);
            ThrowWrongType("a number");
        },
        value_);
}

Variant::List& Variant::list() const {
    // The list is shared with all copies of this variant, and changes through the reference show
    // in each of them. Copy it first to change it for one variant alone, as `Twins` does.
    if (auto* list = std::get_if<std::shared_ptr<List>>(&value_)) return **list;
    ThrowWrongType("a list");
}

void* Variant::SharedAs(const std::type_info& wanted) const {
    if (auto* shared = std::get_if<Shared>(&value_)) {
        // An exact match needs no registration. A base class needs both types to be described, as
        // the pointer has to be moved to where the base lies in the object. Going from a base to a
        // derived class throws.
        if (*shared->type == wanted) return shared->object.get();
        const Type* type = Type::Find(*shared->type);
        const Type* base = Type::Find(wanted);
        if (type && base && type->Is(*base)) return type->Upcast(shared->object.get(), *base);
    }
    ThrowWrongType(NameOf(wanted));
}

std::string Variant::ToText() const {
    return std::visit(
        [](const auto& held) -> std::string {
            using Held = std::decay_t<decltype(held)>;
            if constexpr (std::is_same_v<Held, std::monostate>)
                return "";
            else if constexpr (std::is_same_v<Held, bool>)
                return held ? "True" : "False";
            else if constexpr (std::is_arithmetic_v<Held>)
                return fmt::format("{}", held);
            else if constexpr (std::is_same_v<Held, std::string>)
                return held;
            else if constexpr (std::is_same_v<Held, Vec3>)
                return fmt::format("({}, {}, {})", held.x, held.y, held.z);
            else if constexpr (std::is_same_v<Held, Ref<Object>>)
                return held ? held->name() : "";
            else if constexpr (std::is_same_v<Held, Shared>)
                return NameOf(*held.type);
            else {
                std::string text;
                // Nested lists are written by recursion: 1 followed by a list of 2 and 3 gives
                // "[1, [2, 3]]".
                for (const Variant& each : *held) text += (text.empty() ? "" : ", ") + each.ToText();
                return "[" + text + "]";
            }
        },
        value_);
}

void Variant::ThrowWrongType(std::string_view wanted) const {
    static constexpr std::array names{"nil",      "a bool",           "a number",  "a text",
                                      "a vector", "an engine object", "an object", "a list"};
    // Nil and bool have indices 0 and 1, and the ten number types from 2 to 11 share one name. The
    // rest begin at 12, and 12 - 9 = 3 is "a text". A new type in the variant must keep this order
    // or change the 9.
    size_t kind = value_.index() < 2 ? value_.index() : isNumber() ? 2 : value_.index() - 9;
    throw WrongType(fmt::format("{} (\"{}\") can't be read as {}", names[kind], ToText(), wanted));
}

}  // namespace engine
