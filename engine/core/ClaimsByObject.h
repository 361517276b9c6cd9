// What exists by the thousand has no `Claimed` each: one list holds those that somebody claims just now.
//
//     Claim<bool> dark_;                        // a member: ends with its owner
//     ClaimSwitch(dark_, lamp, false);          // an object or a component, off for a while
//
// Who calls SetActive, SetEnabled or SetLayer meanwhile is heard afterwards.
#pragma once

#include "engine/core/Claimed.h"

namespace engine {

class Component;
class SceneObject;

void ClaimSwitch(Claim<bool>& claim, SceneObject& object, bool active);
void ClaimSwitch(Claim<bool>& claim, Component& component, bool enabled);
void ClaimLayer(Claim<int>& claim, SceneObject& object, int layer);
// All that anybody has on it, and on where it is, end without a word: it begins a new life.
void DropClaims(SceneObject& object);
void DropClaims(Component& component);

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
    bool Assign(const Key& key, const T& value) {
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
    explicit SetterClaims(void (Target::*set)(T)) : set_(set) {}

    void Set(Claim<T>& claim, Target& target, T wish, T now) {
        list_.Set(claim, target.instanceId(), wish, now, [this, target = Ref<Target>(&target)](const T& value) {
            if (!target) return;
            isOwnCall_ = true;
            (target.get()->*set_)(value);
        });
    }
    void Drop(const Target& target) { list_.Drop(target.instanceId()); }
    bool Keeps(const Target& target, const T& value) {
        return !std::exchange(isOwnCall_, false) && list_.Assign(target.instanceId(), value);
    }

private:
    void (Target::*set_)(T);
    bool isOwnCall_ = false;
    ClaimsByObject<int, T> list_;
};

}  // namespace engine
