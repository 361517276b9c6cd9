// A function object like std::function, but with more room inside: captures of up to `room` bytes need no allocation.
//
//     Function<void()> next = [this, id, seconds] { ... };
//     if (next) next();
//
// Larger captures are allocated and shared by all copies.
#pragma once

#include "engine/Common.h"

namespace engine {

template <class Signature, size_t room = 32>
class Function;

// The type of the held object is known only to the constructor. From then on `kind_` points at a
// static table of four functions that cast `held_` back to that type. While `kind_` is null,
// `held_` is raw memory and must not be touched.
template <class R, class... A, size_t room>
class Function<R(A...), room> {
public:
    Function() = default;
    Function(std::nullptr_t) {}
    template <class F>
        requires(!std::is_same_v<std::decay_t<F>, Function> && std::is_invocable_r_v<R, std::decay_t<F>&, A...>)
    Function(F&& function) {
        using Held = std::decay_t<F>;
        // A null function pointer or an empty std::function makes an empty Function, not one that
        // fails when it is called.
        if constexpr (requires { function == nullptr; })
            if (function == nullptr) return;
        // A move that could throw rules out the inner room, because moving a Function is noexcept.
        // With the default room, a closure of 40 bytes goes to the heap; the lambda that replaces
        // it captures just a shared_ptr, and so fits inside.
        if constexpr (sizeof(Held) <= room && alignof(Held) <= alignof(void*) &&
                      std::is_nothrow_move_constructible_v<Held>) {
            new (held_) Held(std::forward<F>(function));
            kind_ = &kindOf<Held>;
        } else {
            *this = [shared = std::make_shared<Held>(std::forward<F>(function))](A... args) {
                return (*shared)(std::forward<A>(args)...);
            };
        }
    }
    Function(const Function& other) : kind_(other.kind_) {
        if (kind_) kind_->copy(other.held_, held_);
    }
    // `move` also ends the source object, so `other` must become empty, or its destructor would
    // end that object a second time.
    Function(Function&& other) noexcept : kind_(std::exchange(other.kind_, nullptr)) {
        if (kind_) kind_->move(other.held_, held_);
    }
    // Taking `other` by value puts a copy that may throw before any change to this object, and
    // makes assignment to itself harmless.
    Function& operator=(Function other) noexcept {
        // The destructor of the old function may run any code, so it comes last.
        Function old(std::move(*this));
        kind_ = std::exchange(other.kind_, nullptr);
        if (kind_) kind_->move(other.held_, held_);
        return *this;
    }
    ~Function() {
        if (kind_) kind_->end(held_);
    }

    explicit operator bool() const { return kind_ != nullptr; }
    R operator()(A... args) const {
        if (!kind_) throw std::bad_function_call();
        return kind_->call(held_, std::forward<A>(args)...);
    }

private:
    struct Kind {
        R (*call)(void* held, A&&... args);
        void (*copy)(const void* from, void* to);
        void (*move)(void* from, void* to);  // also destroys `from`
        void (*end)(void* held);
    };
    template <class Held>
    static constexpr Kind kindOf{[](void* held, A&&... args) -> R {
                                     // For a void signature the callable may return anything; its
                                     // result is discarded here.
                                     if constexpr (std::is_void_v<R>)
                                         (*static_cast<Held*>(held))(std::forward<A>(args)...);
                                     else
                                         return (*static_cast<Held*>(held))(std::forward<A>(args)...);
                                 },
                                 [](const void* from, void* to) { new (to) Held(*static_cast<const Held*>(from)); },
                                 [](void* from, void* to) {
                                     new (to) Held(std::move(*static_cast<Held*>(from)));
                                     static_cast<Held*>(from)->~Held();
                                 },
                                 [](void* held) { static_cast<Held*>(held)->~Held(); }};

    const Kind* kind_ = nullptr;
    // Mutable, since the const call operator runs the held object as non-const, which lets a
    // lambda change its own captures.
    alignas(void*) mutable std::byte held_[room];
};

}  // namespace engine
