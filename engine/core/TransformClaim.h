// Claims the position, rotation or scale of a transform for a while. After the last claim it returns to the unclaimed
// value, however it was moved since. Values given to SetLocalScale meanwhile take effect then.
//
//     ScaleClaim gone_;                            // a member: the claim ends with its owner
//     gone_.Set(place, Vec3::zero);
#pragma once

#include "engine/core/ClaimsByObject.h"
#include "engine/core/TreeBuilder.h"

namespace engine {

// Each kind of TransformClaim has its own list of claims; these functions remove a transform from them.
std::vector<std::function<void(const Transform& gone)>>& TransformClaimLists();

template <auto get, auto set>
class TransformClaim {
public:
    using Value = std::decay_t<std::invoke_result_t<decltype(get), Transform&>>;

    void Set(Transform& target, const Value& value) {
        target_ = &target;
        wish_ = {value, this};
        claims().Set(claim_, &target, wish_, {(target.*get)(), nullptr}, {[target = target_](const Wish& now) {
                         if (target) std::invoke(set, *target, now.first);
                     }});
    }
    void End() { claim_.End(); }
    // Called by the setter. Returns false if nobody claims the value, else keeps `value` until the last claim has
    // ended.
    static bool Keeps(const Transform& target, const Value& value) {
        return claims().Assign(&target, {value, nullptr});
    }
    // Returns the value that the target has without claims, for code that changes it step by step.
    static Value Own(const Transform& target) {
        const Claimed<Wish>* claimed = claims().Find(&target);
        return claimed ? claimed->own().first : Value((target.*get)());
    }
    // Ends the claim and stores `value` as the value that the target has without claims.
    void Leave(const Value& value) { Leave(Wish{value, nullptr}); }
    void Leave() { Leave(wish_); }

private:
    // The claimed value and the claim that set it. A new claim thus always counts as a change and sets the transform,
    // even if the value is equal: the transform may have moved.
    using Wish = std::pair<Value, const void*>;
    void Leave(const Wish& wish) {
        if (claim_ && target_) claims().Assign(target_, wish);
        claim_.End();
    }
    // Never destroyed: a claim may end while static objects are destroyed.
    static auto& claims() {
        static auto* all = [] {
            auto* made = new ClaimsByObject<Ref<const Transform>, Wish>;
            TransformClaimLists().push_back([made](const Transform& gone) { made->Drop(&gone); });
            WaysToCopyUnclaimed().push_back([made](const Twins& copied) {
                made->ForEachCopied(copied, [](auto& original, Object& copy, const Claimed<Wish>& claimed) {
                    auto& place = dynamic_cast<Transform&>(copy);
                    TreeBuilder::Beside(*original, place, [&] { std::invoke(set, place, claimed.own().first); });
                });
            });
            return made;
        }();
        return *all;
    }
    Ref<Transform> target_;
    Wish wish_{};
    Claim<Wish> claim_;
};

using ScaleClaim = TransformClaim<&Transform::localScale, &TreeBuilder::SetScale>;

}  // namespace engine
