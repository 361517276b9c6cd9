// Describes the node classes of action graphs: which class belongs to each node type, and its variables and settings.
// These are listed in the order of the class's BOOST_DESCRIBE_CLASS, base class first, which is also their order in
// graph files. Used by the reader and the packer of graphs.
//
//     RegisterAction<WaitAction>(ActionType::Wait);
//     const ActionKind* kind = ActionKind::Find(ActionType::Wait);        // null if no class is registered
//     kind->ForEachSetting(*node, [](auto& value) { ... });
#pragma once

#include "client/action/Action.h"
#include "client/action/ActionDefine.h"
#include "engine/core/Type.h"

namespace client {

class ActionKind {
public:
    struct Variable {
        std::string_view name;
        ActionDefine::TypeIndex type;
        ptrdiff_t offset;
    };
    struct Setting {
        std::string_view name;
        const Type* type;
        ptrdiff_t offset;
    };

    std::unique_ptr<Action> (*make)() = nullptr;
    std::vector<Variable> variables;
    std::vector<Setting> settings;

    static const ActionKind* Find(ActionType type);
    static void Add(ActionType type, const Type& nodeType, std::unique_ptr<Action> (*make)());

    // Calls the visitor for each setting of the node, with a reference to its value: a bool, int32_t, int64_t, float,
    // std::string, Vec3, Vec4, Color, AnimationCurve or std::vector<int32_t>. Enumerations are passed as numbers, and
    // lists of them as their size followed by the numbers.
    template <class Visit>
    void ForEachSetting(Action& node, Visit&& visit) const {
        for (const Setting& setting : settings) VisitSetting(*setting.type, At(node, setting.offset), visit);
    }
    static void* At(Action& node, ptrdiff_t offset) { return static_cast<char*>(dynamic_cast<void*>(&node)) + offset; }

private:
    template <class Visit>
    static void VisitSetting(const Type& type, void* value, Visit& visit);
    [[noreturn]] static void ThrowUnknownSetting(const Type& type);
};

template <class T>
void RegisterAction(ActionType type) {
    ActionKind::Add(type, TypeOf<T>(), []() -> std::unique_ptr<Action> { return std::make_unique<T>(); });
}

template <class Visit>
void ActionKind::VisitSetting(const Type& type, void* value, Visit& visit) {
    using Kind = Type::Kind;
    auto as = [&]<class T>(std::type_identity<T>) { visit(*static_cast<T*>(value)); };
    if (type.kind == Kind::Bool)
        as(std::type_identity<bool>());
    else if (type.kind == Kind::Int32)
        as(std::type_identity<int32_t>());
    else if (type.kind == Kind::Enum) {
        int32_t number = int32_t(type.Get(value).As<int64_t>());
        visit(number);
        type.Set(value, number);
    } else if (type.kind == Kind::Int64)
        as(std::type_identity<int64_t>());
    else if (type.kind == Kind::Float)
        as(std::type_identity<float>());
    else if (type.kind == Kind::Text)
        as(std::type_identity<std::string>());
    else if (*type.info == typeid(Vec3))
        as(std::type_identity<Vec3>());
    else if (*type.info == typeid(Vec4))
        as(std::type_identity<Vec4>());
    else if (*type.info == typeid(Color))
        as(std::type_identity<Color>());
    else if (*type.info == typeid(AnimationCurve))
        as(std::type_identity<AnimationCurve>());
    else if (*type.info == typeid(std::vector<int32_t>))
        as(std::type_identity<std::vector<int32_t>>());
    else if (type.kind == Kind::List) {
        const ValueAccess& list = *type.access;
        int32_t count = int32_t(list.count(value));
        if (list.resize) visit(count);
        if (size_t(std::max(count, 0)) < list.count(value)) list.resize(value, size_t(std::max(count, 0)));
        for (int32_t i = 0; i < count; ++i) {
            // Grows one element at a time, so that a damaged size fails at the first missing number instead of
            // allocating too much.
            if (size_t(i) == list.count(value)) list.resize(value, size_t(i) + 1);
            VisitSetting(*type.element, list.at(value, size_t(i)), visit);
        }
    } else {
        ThrowUnknownSetting(type);
    }
}

}  // namespace client
