// Claims a plain field of another class, for fields where a `Claimed` would burden all the code that reads them.
//
//     FieldClaim<&Camera::cullingMask> blind_;      // a member: the claim ends with its owner
//     blind_.Set(eye, 0);
//
// A value that other code writes to the field meanwhile takes effect at once, and stays when the last claim has ended.
#pragma once

#include "engine/core/ClaimsByObject.h"

namespace engine {

template <auto field>
class FieldClaim;

template <class Target, class T, T Target::* field>
class FieldClaim<field> {
public:
    void Set(Target& target, const T& wish) {
        target_ = &target;
        wish_ = {wish, ++latest_};
        claims().Set(claim_, target_, wish_, {target.*field, 0},
                     {[target = target_, written = target.*field](const Wish& now) mutable {
                         if (!target) return;
                         T& here = target.get()->*field;
                         const bool isOurs = here == std::exchange(written, now.first);
                         if (!isOurs && !claims().Assign(target, {here, 0})) return;
                         here = now.first;
                     }});
    }
    void End() { claim_.End(); }
    // Returns the value that holds while nobody claims the field.
    static T Own(Target& target) {
        const Claimed<Wish>* claimed = claims().Find(&target);
        return claimed && target.*field == claimed->get().first ? claimed->own().first : target.*field;
    }
    // Makes the claimed value the unclaimed one as well, so that it stays in the field after the last claim has ended.
    void Stay() {
        if (claim_ && target_) claims().Assign(target_, wish_);
    }
    void Leave() {
        Stay();
        End();
    }

private:
    // The number makes equal values differ, so that a new claim writes the field again if other code has changed it.
    using Wish = std::pair<T, uint64_t>;
    static inline uint64_t latest_ = 0;
    // Never destroyed: a claim may end while static objects are destroyed.
    static auto& claims() {
        static auto* all = [] {
            auto* made = new ClaimsByObject<Ref<Target>, Wish>;
            WaysToCopyUnclaimed().push_back([made](const Twins& copied) {
                made->ForEachCopied(copied, [](auto&, Object& copy, const Claimed<Wish>& claimed) {
                    T& here = dynamic_cast<Target&>(copy).*field;
                    if (here == claimed.get().first) here = claimed.own().first;
                });
            });
            return made;
        }();
        return *all;
    }
    Ref<Target> target_;
    Wish wish_{};
    Claim<Wish> claim_;
};

}  // namespace engine
