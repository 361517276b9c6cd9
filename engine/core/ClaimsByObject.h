// What exists by the thousand has no `Claimed` each: one list holds those that somebody claims just now.
//
//     Claim<bool> dark_;                        // a member: ends with its owner
//     ClaimSwitch(dark_, lamp, false);          // an object or a component, off for a while
//
// Who calls SetActive, SetEnabled or SetLayer meanwhile is heard afterwards.
#pragma once

#include "engine/core/Claimed.h"
#include "engine/core/Twins.h"

namespace engine {

class Component;
class SceneObject;

void ClaimSwitch(Claim<bool>& claim, SceneObject& object, bool active);
void ClaimSwitch(Claim<bool>& claim, Component& component, bool enabled);
void ClaimLayer(Claim<int>& claim, SceneObject& object, int layer);
// All that anybody has on it, and on where it is, end without a word: it begins a new life.
void DropClaims(SceneObject& object);
void DropClaims(Component& component);

// What somebody wants of the originals for a while, copies don't take over: they get what holds without claims. Each kind
// of them adds its own way.
using CopyWithoutClaims = std::function<void(const Twins& copied)>;
std::vector<CopyWithoutClaims>& WaysToCopyUnclaimed();

template <class Key, class T>
class ClaimsByObject {
public:
    // `now` is what it is while nobody claims it yet; `change` makes it another one.
    void Set(Claim<T>& claim, const Key& key, T wish, const T& now, const typename Claimed<T>::Changed& change) {
        if (list_.size() >= tidyAt_) Tidy();
        std::shared_ptr<Claimed<T>>& held = list_[key];
        if (!held || IsOver(held)) held = std::make_shared<Claimed<T>>(now, change);
        const std::shared_ptr<Claimed<T>> value = held;  // the list may change inside the call
        claim.Set(*value, std::move(wish));
    }
    // False while nobody has claimed it.
    bool Assign(const auto& key, const T& value) {
        if (list_.empty()) return false;  // before a `Ref` is made of it
        const auto found = list_.find(key);
        if (found == list_.end()) return false;
        if (IsOver(found->second)) return list_.erase(found), false;
        const std::shared_ptr<Claimed<T>> held = found->second;
        *held = value;
        return true;
    }

    // None while nobody claims it.
    const Claimed<T>* Find(const Key& key) const {
        const auto found = list_.find(key);
        return found == list_.end() || !found->second->isClaimed() ? nullptr : found->second.get();
    }

    // Visits all that somebody claims and that have a copy: the original, the copy and what is claimed. Goes by the shorter
    // list: a large map keeps thousands of things hidden, and most trees are small.
    void ForEachCopied(const Twins& copied, auto&& visit) const {
        if (list_.size() <= copied.count()) {
            for (const auto& [original, claimed] : list_)
                if (Object* copy = claimed->isClaimed() ? copied.Find(original) : nullptr)
                    visit(original, *copy, *claimed);
            return;
        }
        copied.ForEach([&](const Object& original, Object& copy) {
            Key key;
            key.MoveTo(original);
            const auto found = list_.find(key);
            if (found != list_.end() && found->second->isClaimed()) visit(found->first, copy, *found->second);
        });
    }

    // Claims of it end without a word.
    void Drop(const Key& key) {
        if (!list_.empty()) list_.erase(key);
    }

private:
    static bool IsOver(const std::shared_ptr<Claimed<T>>& held) { return held.use_count() == 1 && !held->isClaimed(); }
    void Tidy() {
        std::erase_if(list_, [](const auto& each) { return IsOver(each.second); });
        tidyAt_ = 2 * list_.size() + 16;
    }

    std::unordered_map<Key, std::shared_ptr<Claimed<T>>> list_;
    size_t tidyAt_ = 16;
};

// Of one setter of a class, which asks `Keeps` first and then does nothing.
template <class Target, class T>
class SetterClaims {
public:
    // `copy` sets it on what has run no hook yet.
    SetterClaims(void (Target::*set)(T), void (*copy)(Target& copy, T value)) : set_(set) {
        WaysToCopyUnclaimed().push_back([this, copy](const Twins& copied) {
            list_.ForEachCopied(copied, [copy](auto&, Object& twin, const Claimed<T>& claimed) {
                copy(dynamic_cast<Target&>(twin), claimed.own());
            });
        });
    }

    void Set(Claim<T>& claim, Target& target, T wish, T now) {
        list_.Set(claim, &target, wish, now, [this, target = Ref(&target)](const T& value) {
            if (!target) return;
            isOwnCall_ = true;
            (target.get()->*set_)(value);
        });
    }
    void Drop(const Target& target) { list_.Drop(&target); }
    bool Keeps(const Target& target, const T& value) {
        return !std::exchange(isOwnCall_, false) && list_.Assign(&target, value);
    }

private:
    void (Target::*set_)(T);
    bool isOwnCall_ = false;
    ClaimsByObject<Ref<const Target>, T> list_;
};

}  // namespace engine
