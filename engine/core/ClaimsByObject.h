// Claims on values of objects that exist by the thousand: instead of a `Claimed` in each object, one list holds only
// the objects that are claimed right now.
//
//     Claim<bool> dark_;                        // a member: the claim ends with its owner
//     ClaimSwitch(dark_, lamp, false);          // switches an object or a component off for a while
//
// Values given to SetActive, SetEnabled or SetLayer while a claim holds take effect when the last claim has ended.
#pragma once

#include "engine/core/Claimed.h"
#include "engine/core/Twins.h"

namespace engine {

class Component;
class SceneObject;

void ClaimSwitch(Claim<bool>& claim, SceneObject& object, bool active);
void ClaimSwitch(Claim<bool>& claim, Component& component, bool enabled);
void ClaimLayer(Claim<int>& claim, SceneObject& object, int layer);
// Ends all claims on the object and its placement without restoring any value. For pools, which reset the object
// themselves.
void DropClaims(SceneObject& object);
void DropClaims(Component& component);

// Claims aren't copied together with an object: the copy gets the values that hold without them. Each kind of claim
// adds a function here that sets these values on new copies.
using CopyWithoutClaims = std::function<void(const Twins& copied)>;
std::vector<CopyWithoutClaims>& WaysToCopyUnclaimed();

template <class Key, class T>
class ClaimsByObject {
public:
    // Claims the value `wish` for the object `key`. `now` is the object's current value, needed if nobody has claimed
    // it yet; `change` applies another value to the object.
    void Set(Claim<T>& claim, const Key& key, T wish, const T& now, const typename Claimed<T>::Changed& change) {
        if (list_.size() >= tidyAt_) Tidy();
        std::shared_ptr<Claimed<T>>& held = list_[key];
        if (!held || IsOver(held)) held = std::make_shared<Claimed<T>>(now, change);
        const std::shared_ptr<Claimed<T>> value = held;  // the list may change inside the call
        claim.Set(*value, std::move(wish));
    }
    // Changes the value that holds while nobody claims it. Returns false if there is no claim.
    bool Assign(const auto& key, const T& value) {
        if (list_.empty()) return false;  // avoids making a `Ref` as the key
        const auto found = list_.find(key);
        if (found == list_.end()) return false;
        if (IsOver(found->second)) return list_.erase(found), false;
        const std::shared_ptr<Claimed<T>> held = found->second;
        *held = value;
        return true;
    }

    // Returns the claimed value of this object, or null if nobody claims it.
    const Claimed<T>* Find(const Key& key) const {
        const auto found = list_.find(key);
        return found == list_.end() || !found->second->isClaimed() ? nullptr : found->second.get();
    }

    // Visits each claimed object that was copied, with its copy and the claimed value. Walks the shorter list: a large
    // map keeps thousands of objects hidden, while most copied trees are small.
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

    // Ends all claims on the object without restoring its value.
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

// The claims on a value that has a setter, such as SetLayer. The setter asks `Keeps` first, and does nothing if that
// returns true.
template <class Target, class T>
class SetterClaims {
public:
    // `copy` sets the value on a new copy, none of whose hooks has run yet.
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
