// What the program knows about its classes at run time. One description in the class, one line to register it:
//
//     BOOST_DESCRIBE_CLASS(Orbit, (Component), (target, speed), (), ())
//     Register<Orbit>("Game.Orbit").Order(10);
//
// Each subsystem registers its types by an explicit call (`RegisterEngineTypes()`), never by static objects.
#pragma once

#include "engine/core/Object.h"

namespace engine {

class Component;

class Type {
public:
    enum Hook : uint8_t { fixedUpdate = 1, update = 2, lateUpdate = 4 };

    std::string fullName;   // "Game.Orbit"
    std::string shortName;  // "Orbit"
    const std::type_info* info = nullptr;
    std::vector<const Type*> bases;
    std::unique_ptr<Component> (*makeComponent)() = nullptr;  // none for abstract classes and other kinds
    int order = 0;      // place inside each frame phase: lower first, then order of adding
    uint8_t hooks = 0;  // the frame hooks it overrides
    std::unordered_map<std::string, std::function<void(Component&)>> plainOperations;  // void Name(), for delayed calls

    const std::function<void(Component&)>* FindPlainOperation(const std::string& name) const;

    bool Is(const Type& other) const;

    // By full or short name; none when unknown.
    static const Type* Find(std::string_view name);
    static const std::vector<std::unique_ptr<Type>>& All();
    static Type& Add(std::string fullName, const std::type_info& info);
    [[noreturn]] static void ThrowUnregistered(const std::type_info& info);
};

namespace detail {
template <class T>
inline Type* typeSlot = nullptr;
}

template <class T>
const Type& TypeOf() {
    if (!detail::typeSlot<T>) Type::ThrowUnregistered(typeid(T));
    return *detail::typeSlot<T>;
}

template <class T>
class Registration {
public:
    explicit Registration(Type& type) : type_(type) {}
    Registration& Order(int order) {
        type_.order = order;
        return *this;
    }

private:
    Type& type_;
};

template <class T>
Registration<T> Register(std::string fullName) {
    if (detail::typeSlot<T>) return Registration<T>(*detail::typeSlot<T>);
    Type& type = Type::Add(std::move(fullName), typeid(T));
    detail::typeSlot<T> = &type;
    boost::mp11::mp_for_each<boost::describe::describe_bases<T, boost::describe::mod_any_access>>([&](auto base) {
        using Base = typename decltype(base)::type;
        if (detail::typeSlot<Base>) type.bases.push_back(detail::typeSlot<Base>);
    });
    if constexpr (std::is_base_of_v<Component, T>) {
        if constexpr (!std::is_abstract_v<T> && std::is_default_constructible_v<T>)
            type.makeComponent = []() -> std::unique_ptr<Component> { return std::make_unique<T>(); };
        // An overridden hook's address has another class in its type.
        if (!std::is_same_v<decltype(&T::FixedUpdate), void (Component::*)()>) type.hooks |= Type::fixedUpdate;
        if (!std::is_same_v<decltype(&T::Update), void (Component::*)()>) type.hooks |= Type::update;
        if (!std::is_same_v<decltype(&T::LateUpdate), void (Component::*)()>) type.hooks |= Type::lateUpdate;
    }
    if constexpr (std::is_base_of_v<Component, T>) {
        boost::mp11::mp_for_each<boost::describe::describe_members<T, boost::describe::mod_public | boost::describe::mod_function>>(
            [&](auto member) {
                if constexpr (std::is_same_v<std::decay_t<decltype(member.pointer)>, void (T::*)()>)
                    type.plainOperations[member.name] = [](Component& self) {
                        (static_cast<T&>(self).*decltype(member)::pointer)();
                    };
            });
    }
    return Registration<T>(type);
}

}  // namespace engine
