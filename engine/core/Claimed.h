// A value that several want for a while: the latest claim holds, and whoever goes takes only his own. Nothing is saved
// and put back, so it doesn't matter who ends first.
//
//     Claimed<float> pace = 1;                  // holds while nobody claims it; assigning changes just that
//     Claim<float> slow_;                       // a member: what it claims ends with its owner
//     slow_.Set(pace, 0.2f);                    // again: wants another value, in the same place
//
// Who has to act on a change gives a function: Claimed<bool> isShown{true, [this](bool on) { Draw(on); }}. It is called
// once the value that holds is another one; its errors are logged, since a claim may end inside a destructor.
// For things that exist by the thousand one list for all of them, by object, is cheaper than a `Claimed` in each.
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
    // Copies have the value; claims and function stay where they are.
    Claimed(const Claimed& other) : own_(other.own_) {}
    ~Claimed() {
        if (wishes_) wishes_->value = nullptr;  // a claim that is just ending holds them still
    }
    Claimed& operator=(const Claimed& other) { return *this = T(other.own_); }
    Claimed& operator=(T value) {
        Change([&] { own_ = std::move(value); });
        return *this;
    }

    const T& get() const { return isClaimed() ? *wishes_->list.back() : own_; }
    operator const T&() const { return get(); }
    bool isClaimed() const { return wishes_ && !wishes_->list.empty(); }
    // What holds while nobody claims it.
    const T& own() const { return own_; }

private:
    friend class Claim<T>;
    struct Wishes {      // made by the first claim; a claim may outlive what it claimed
        Claimed* value;  // none once that has gone
        std::vector<std::shared_ptr<T>> list;
    };

    void Change(auto&& change) {
        const T before = get();
        change();
        if (!changed_ || before == get()) return;
        const Changed changed = changed_;
        Attempt("a change of a claimed value", [&, now = get()] { changed(now); });
    }

    T own_;  // stands first: a described member is saved, copied and set by name as a plain T
    std::shared_ptr<Wishes> wishes_;
    Changed changed_;
};

// One who wants a value for a while. Ends with its owner, or earlier by `End`.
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

    // The first time it becomes the latest claim; then it keeps its place, until it ends or claims something else.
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

    // What would hold without this claim and all later ones: for who adds to it, or blends into his own.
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
