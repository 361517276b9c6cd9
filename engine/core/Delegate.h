// A callback that can be compared with others of its kind.
//
//     Delegate<void(int)> a(this, &Door::Open);          // weak: counts as empty once the door is destroyed
//     Delegate<void(int)> b([](int) { ... });            // equal only to its own copies
//     Delegate<void(int)> c(function, Delegate<void(int)>::Token{12});   // equal to others with token 12
//
// Two delegates are equal if they have the same object and operation.
#pragma once

#include "engine/core/Object.h"

namespace engine {

template <class Signature>
class Delegate;

template <class R, class... A>
class Delegate<R(A...)> {
public:
    // Two numbers by which delegates without an object are compared, such as the ids of a component and a track.
    struct Token {
        uint64_t first = 0, second = 0;
    };

    Delegate() = default;
    Delegate(std::nullptr_t) {}

    template <class T, class C>
        requires std::is_base_of_v<C, T>
    Delegate(T* object, R (C::*operation)(A...)) {
        Bind(object, operation);
    }
    template <class T, class C>
        requires std::is_base_of_v<C, T>
    Delegate(const T* object, R (C::*operation)(A...) const) {
        Bind(object, operation);
    }
    template <class F>
        requires(std::is_invocable_r_v<R, F&, A...> && !std::is_same_v<std::decay_t<F>, Delegate>)
    Delegate(F function) {
        if constexpr (requires { function == nullptr; })
            if (function == nullptr) return;
        body_ = std::make_shared<Body>();
        body_->call = std::move(function);
        body_->key = {reinterpret_cast<uintptr_t>(body_.get()), 0, 0};
    }
    template <class F>
    Delegate(F function, Token token) : Delegate(std::move(function)) {
        if (body_) body_->key = {token.first, token.second, ~0ull};
    }
    // The delegate counts as empty once `needed` is destroyed.
    template <class F>
    Delegate(F function, Token token, const Object& needed) : Delegate(std::move(function), token) {
        if (body_) body_->watched = Ref<Object>(const_cast<Object*>(&needed));
    }

    // False if the delegate is empty or its object was destroyed.
    explicit operator bool() const { return body_ && (!body_->watched.everSet() || body_->watched); }

    // Calls the function. Returns a default value if the delegate is empty or its object was destroyed.
    R operator()(A... args) const {
        if (!*this) return R();
        std::shared_ptr<Body> keep = body_;
        return keep->call(std::forward<A>(args)...);
    }

    // Calls the function. Cheaper than operator(), but the caller must hold a copy until the call returns, and know
    // that the delegate isn't empty.
    R CallHeld(A... args) const { return body_->call(std::forward<A>(args)...); }

    friend bool operator==(const Delegate& a, const Delegate& b) {
        if (!a.body_ || !b.body_) return !a.body_ && !b.body_;
        return a.body_ == b.body_ || a.body_->key == b.body_->key;
    }
    friend bool operator==(const Delegate& a, std::nullptr_t) { return !a; }

    // Returns the engine object that the delegate depends on, or null.
    Object* target() const { return body_ ? body_->watched.get() : nullptr; }

    // Returns the function that the delegate was made from if its type is F, else null.
    template <class F>
    const F* HeldAs() const {
        return body_ ? body_->call.template target<F>() : nullptr;
    }

private:
    struct Body {
        std::function<R(A...)> call;
        Ref<Object> watched;
        std::array<uint64_t, 3> key{};
    };

    template <class T, class M>
    void Bind(T* object, M operation) {
        if (!object || !operation) return;
        body_ = std::make_shared<Body>();
        body_->call = [object, operation](A... args) -> R { return (object->*operation)(std::forward<A>(args)...); };
        static_assert(sizeof(operation) <= 16);  // two pointers; 8 bytes on systems of 32 bits
        std::memcpy(&body_->key[1], &operation, sizeof(operation));
        if constexpr (std::is_base_of_v<Object, T>) {
            body_->watched = Ref<Object>(const_cast<std::remove_const_t<T>*>(object));
            body_->key[0] = body_->watched.identity();
        } else {
            body_->key[0] = reinterpret_cast<uintptr_t>(object);
        }
    }

    std::shared_ptr<Body> body_;
};

}  // namespace engine
