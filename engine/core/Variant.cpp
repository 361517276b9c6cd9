#include "engine/core/Variant.h"

#include "engine/core/Errors.h"
#include "engine/core/Type.h"

namespace engine {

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
    if (auto* list = std::get_if<std::shared_ptr<List>>(&value_)) return **list;
    ThrowWrongType("a list");
}

void* Variant::SharedAs(const std::type_info& wanted) const {
    if (auto* shared = std::get_if<Shared>(&value_)) {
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
            if constexpr (std::is_same_v<Held, std::monostate>) return "";
            else if constexpr (std::is_same_v<Held, bool>) return held ? "True" : "False";
            else if constexpr (std::is_arithmetic_v<Held>) return fmt::format("{}", held);
            else if constexpr (std::is_same_v<Held, std::string>) return held;
            else if constexpr (std::is_same_v<Held, Vec3>) return fmt::format("({}, {}, {})", held.x, held.y, held.z);
            else if constexpr (std::is_same_v<Held, Ref<Object>>) return held ? held->name() : "";
            else if constexpr (std::is_same_v<Held, Shared>) return NameOf(*held.type);
            else {
                std::string text;
                for (const Variant& each : *held) text += (text.empty() ? "" : ", ") + each.ToText();
                return "[" + text + "]";
            }
        },
        value_);
}

void Variant::ThrowWrongType(std::string_view wanted) const {
    static constexpr std::array names{"nil", "a bool", "a number", "a text", "a vector", "an engine object", "an object", "a list"};
    size_t kind = value_.index() < 2 ? value_.index() : isNumber() ? 2 : value_.index() - 9;
    throw WrongType(fmt::format("{} (\"{}\") was read as {}", names[kind], ToText(), wanted));
}

}  // namespace engine
