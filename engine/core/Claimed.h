// A value that several parties may override for a while. The latest claim holds, and each party releases only its own.
// Nobody saves the old value to restore it, so claims may end in any order.
//
//     Claimed<float> pace = 1;                  // holds while nobody claims it; assigning changes only this value
//     Claim<float> slow_;                       // a member: the claim ends with its owner
//     slow_.Set(pace, 0.2f);                    // calling it again changes the claimed value, but not its rank
//
// Code that has to react to changes passes a callback: Claimed<bool> isShown{true, [this](bool on) { Draw(on); }}. It
// is called whenever the value that holds has changed; its errors are logged, since a claim may end inside a
// destructor. For values of objects that exist by the thousand, `ClaimsByObject` is cheaper than a `Claimed` in each.
#pragma once

#include "engine/core/Attempt.h"
#include "engine/core/Delegate.h"

namespace engine {

template <class T>
class Claim;

template <class T>
class Claimed {
public:
    using Changed = Delegate<void(const T&)>;

    Claimed(T value = T(), Changed changed = {}) : own_(std::move(value)), changed_(std::move(changed)) {}
    // A copy takes over only the unclaimed value, neither the claims nor the callback.
    Claimed(const Claimed& other) : own_(other.own_) {}
    ~Claimed() {
        if (wishes_) wishes_->value = nullptr;  // a claim that is ending right now still holds the list
    }
    Claimed& operator=(const Claimed& other) { return *this = T(other.own_); }
    Claimed& operator=(T value) {
        Change([&] { own_ = std::move(value); });
        return *this;
    }

    const T& get() const { return isClaimed() ? *wishes_->list.back() : own_; }
    operator const T&() const { return get(); }
    bool isClaimed() const { return wishes_ && !wishes_->list.empty(); }
    // The value that holds while nobody claims it.
    const T& own() const { return own_; }

private:
    friend class Claim<T>;
    // The claimed values, the latest claim last. Created by the first claim; shared, since a claim may outlive the
    // `Claimed`.
    struct Wishes {
        Claimed* value;  // null once the value was destroyed
        std::vector<std::shared_ptr<T>> list;
    };

    void Change(auto&& change) {
        const T before = get();
        change();
        if (!changed_ || before == get()) return;
        const Changed changed = changed_;
        Attempt("a change of a claimed value", [&, now = get()] { changed(now); });
    }

    T own_;  // must come first: a described member is saved, copied and set by name as a plain T
    std::shared_ptr<Wishes> wishes_;
    Changed changed_;
};

// The claim of one party on a value. Ends with its owner, or earlier by `End`.
template <class T>
class Claim {
public:
    Claim() = default;
    Claim(Claimed<T>& value, T wish) { Set(value, std::move(wish)); }
    Claim(const Claim&) {}  // a copy has claimed nothing
    Claim(Claim&& other) noexcept : wishes_(std::move(other.wishes_)), wish_(std::move(other.wish_)) {}
    Claim& operator=(Claim&& other) noexcept {
        if (this == &other) return *this;
        End();
        wishes_ = std::move(other.wishes_);
        wish_ = std::move(other.wish_);
        return *this;
    }
    ~Claim() { End(); }

    // Claims the value. The first call makes this the latest claim. Further calls change the claimed value but keep the
    // rank, until the claim ends or moves to another `Claimed`.
    void Set(Claimed<T>& value, T wish) {
        if (!value.wishes_) value.wishes_ = std::make_shared<Wishes>(Wishes{&value, {}});
        if (wishes_.lock() != value.wishes_) End();
        value.Change([&] {
            if (wish_) return void(*wish_ = std::move(wish));
            wish_ = std::make_shared<T>(std::move(wish));
            wishes_ = value.wishes_;
            value.wishes_->list.push_back(wish_);
        });
    }
    void End() {
        const std::shared_ptr<T> wish = std::exchange(wish_, nullptr);
        const std::shared_ptr<Wishes> wishes = std::exchange(wishes_, {}).lock();
        if (wish && wishes && wishes->value) wishes->value->Change([&] { std::erase(wishes->list, wish); });
    }
    explicit operator bool() const { return wish_ && !wishes_.expired(); }

    // Returns what would hold without this claim and all later ones, for parties that add to that value or blend from
    // it.
    const T& Below(const Claimed<T>& value) const {
        if (!wish_ || wishes_.lock() != value.wishes_) return value.get();
        const auto& list = value.wishes_->list;
        const auto mine = std::find(list.begin(), list.end(), wish_);
        return mine == list.begin() ? value.own_ : **(mine - 1);
    }

private:
    using Wishes = typename Claimed<T>::Wishes;
    std::weak_ptr<Wishes> wishes_;
    std::shared_ptr<T> wish_;
};

}  // namespace engine
