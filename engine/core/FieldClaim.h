// A plain field that several want for a while, where a `Claimed` in its place would trouble all who read it.
//
//     FieldClaim<&Camera::cullingMask> blind_;      // a member: ends with its owner
//     blind_.Set(eye, 0);
//
// Who writes the field meanwhile is seen at once, and what he wrote stays when nobody claims it any more.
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
    // What holds while nobody claims it.
    static T Own(Target& target) {
        const Claimed<Wish>* claimed = claims().Find(&target);
        return claimed && target.*field == claimed->get().first ? claimed->own().first : target.*field;
    }
    // What it wants holds from now on, too, while nobody claims the field.
    void Stay() {
        if (claim_ && target_) claims().Assign(target_, wish_);
    }
    void Leave() {
        Stay();
        End();
    }

private:
    // Each has a number: the same value is written again where somebody wrote another one since.
    using Wish = std::pair<T, uint64_t>;
    static inline uint64_t latest_ = 0;
    // Never destroyed: a claim may end at the very last.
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
