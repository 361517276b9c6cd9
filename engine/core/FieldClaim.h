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

template <class Target, class T, T Target::*field>
class FieldClaim<field> {
public:
    void Set(Target& target, const T& wish) {
        target_ = &target;
        wish_ = wish;
        const int id = target.instanceId();
        claims().Set(claim_, id, wish, target.*field,
                     {[id, target = target_, written = target.*field](const T& value) mutable {
                         if (!target) return;
                         T& here = target.get()->*field;
                         if (!(here == std::exchange(written, value)) && !claims().Assign(id, here)) return;
                         here = value;
                     }});
    }
    void End() { claim_.End(); }
    // What it wants holds from now on, too, while nobody claims the field.
    void Stay() {
        if (claim_ && target_) claims().Assign(target_->instanceId(), wish_);
    }
    void Leave() {
        Stay();
        End();
    }

private:
    // Never destroyed: a claim may end at the very last.
    static auto& claims() {
        static auto* all = [] {
            auto* made = new ClaimsByObject<int, T>;
            WaysToCopyUnclaimed().push_back([made](const Object& original, Object& copy) {
                const Claimed<T>* claimed = made->Find(original.instanceId());
                Target* target = claimed ? dynamic_cast<Target*>(&copy) : nullptr;
                if (target && target->*field == claimed->get()) target->*field = claimed->own();
            });
            return made;
        }();
        return *all;
    }
    Ref<Target> target_;
    T wish_{};
    Claim<T> claim_;
};

}  // namespace engine
