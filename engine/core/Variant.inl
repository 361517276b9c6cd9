// The conversions of Variant.h.
#pragma once

namespace engine {

template <class T>
class Strong;

namespace detail {
template <class T, template <class...> class Family>
inline constexpr bool isFamily = false;
template <template <class...> class Family, class... A>
inline constexpr bool isFamily<Family<A...>, Family> = true;

template <class T>
inline constexpr bool isComplete = requires { sizeof(T); };
}  // namespace detail

template <class T>
Variant Variant::Hold(T&& value) {
    using Plain = std::decay_t<T>;
    if constexpr (std::is_enum_v<Plain>) {
        return Hold(static_cast<std::underlying_type_t<Plain>>(value));
    } else if constexpr (std::is_integral_v<Plain> && !std::is_same_v<Plain, bool>) {
        constexpr size_t size = sizeof(Plain);
        using Signed =
            std::conditional_t<size == 1, int8_t,
                               std::conditional_t<size == 2, int16_t, std::conditional_t<size == 4, int32_t, int64_t>>>;
        return {Own(),
                static_cast<std::conditional_t<std::is_signed_v<Plain>, Signed, std::make_unsigned_t<Signed>>>(value)};
    } else if constexpr (std::is_arithmetic_v<Plain> || std::is_same_v<Plain, Vec3> || std::is_same_v<Plain, Shared> ||
                         std::is_same_v<Plain, std::shared_ptr<List>>) {
        return {Own(), Plain(std::forward<T>(value))};
    } else if constexpr (std::is_constructible_v<std::string, T&&> && !std::is_null_pointer_v<Plain>) {
        return {Own(), std::string(std::forward<T>(value))};
    } else if constexpr (std::is_same_v<Plain, List>) {
        return {Own(), std::make_shared<List>(std::forward<T>(value))};
    } else if constexpr (detail::isFamily<Plain, std::vector>) {
        List list;
        for (auto&& each : value) list.emplace_back(static_cast<const typename Plain::value_type&>(each));
        return {Own(), std::make_shared<List>(std::move(list))};
    } else if constexpr (detail::isFamily<Plain, std::optional>) {
        return value ? Hold(*value) : Variant();
    } else if constexpr (detail::isFamily<Plain, Ref> || detail::isFamily<Plain, Strong>) {
        return Hold(value.get());
    } else if constexpr (std::is_pointer_v<Plain>) {
        using Pointee = std::remove_cv_t<std::remove_pointer_t<Plain>>;
        if (!value) return {};
        auto* pointer = const_cast<Pointee*>(value);
        if constexpr (!detail::isComplete<Pointee>)
            return {};
        else {
            if constexpr (std::is_polymorphic_v<Pointee>)
                if (auto* object = dynamic_cast<Object*>(pointer)) return {Own(), Ref<Object>(object)};
            return {Own(), Shared{{std::shared_ptr<void>(), pointer}, &typeid(Pointee)}};
        }
    } else if constexpr (detail::isFamily<Plain, std::shared_ptr>) {
        using Pointee = std::remove_const_t<typename Plain::element_type>;
        return value ? Variant(Own(), Shared{std::const_pointer_cast<Pointee>(value), &typeid(Pointee)}) : Variant();
    } else {
        return {Own(), Shared{std::make_shared<Plain>(std::forward<T>(value)), &typeid(Plain)}};
    }
}

template <class T>
T* Variant::Pointer() const {
    using Pointee = std::remove_cv_t<T>;
    if (isNil()) return nullptr;
    if constexpr (detail::isComplete<Pointee>) {
        if constexpr (std::is_polymorphic_v<Pointee>)
            if (auto* held = std::get_if<Ref<Object>>(&value_)) {
                T* found = dynamic_cast<T*>(held->get());
                if (*held && !found) ThrowWrongType("another kind of object");
                return found;
            }
        return static_cast<T*>(SharedAs(typeid(Pointee)));
    }
    ThrowWrongType("an object of an unknown type");
}

template <class T>
T Variant::As() const {
    if constexpr (std::is_same_v<T, Variant>) {
        return *this;
    } else if constexpr (std::is_enum_v<T>) {
        return static_cast<T>(LowBits());
    } else if constexpr (std::is_same_v<T, bool> || std::is_same_v<T, std::string> || std::is_same_v<T, Vec3>) {
        if (const T* held = std::get_if<T>(&value_)) return *held;
        ThrowWrongType(std::is_same_v<T, bool> ? "a bool" : std::is_same_v<T, Vec3> ? "a vector" : "a text");
    } else if constexpr (std::is_floating_point_v<T>) {
        return static_cast<T>(Number());
    } else if constexpr (std::is_integral_v<T>) {
        return static_cast<T>(LowBits());
    } else if constexpr (std::is_same_v<T, List>) {
        return list();
    } else if constexpr (std::is_same_v<T, std::shared_ptr<List>>) {
        return isNil() ? nullptr : (list(), std::get<T>(value_));
    } else if constexpr (detail::isFamily<T, std::vector>) {
        T values;
        for (const Variant& each : list()) values.push_back(each.As<typename T::value_type>());
        return values;
    } else if constexpr (detail::isFamily<T, std::optional>) {
        return isNil() ? T() : T(As<typename T::value_type>());
    } else if constexpr (detail::isFamily<T, Ref> || detail::isFamily<T, Strong>) {
        return T(Pointer<std::remove_pointer_t<decltype(std::declval<T>().get())>>());
    } else if constexpr (std::is_pointer_v<T>) {
        return Pointer<std::remove_pointer_t<T>>();
    } else if constexpr (detail::isFamily<T, std::shared_ptr>) {
        if (isNil()) return nullptr;
        auto* place = static_cast<typename T::element_type*>(SharedAs(typeid(typename T::element_type)));
        return T(std::get<Shared>(value_).object, place);
    } else {
        return *static_cast<const T*>(SharedAs(typeid(T)));
    }
}

}  // namespace engine
