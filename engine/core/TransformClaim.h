// Where something is, how it is turned or how large it is, for a while; then it is as before, however it moved since.
// Whoever calls SetLocalScale meanwhile is heard afterwards.
//
//     ScaleClaim gone_;                            // a member: ends with its owner
//     gone_.Set(place, Vec3::zero);
#pragma once

#include "engine/core/ClaimsByObject.h"
#include "engine/core/TreeBuilder.h"

namespace engine {

// Each kind has a list of its own; these drop a transform's.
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
    // For the setter: false while nobody claims it, else it is so once the last claim has ended.
    static bool Keeps(const Transform& target, const Value& value) {
        return claims().Assign(&target, {value, nullptr});
    }
    // That value: who changes it bit by bit goes on from there.
    static Value Own(const Transform& target) {
        const Claimed<Wish>* claimed = claims().Find(&target);
        return claimed ? claimed->own().first : Value((target.*get)());
    }
    // Ends, too, but this holds from now on while nobody claims it.
    void Leave(const Value& value) { Leave(Wish{value, nullptr}); }
    void Leave() { Leave(wish_); }

private:
    // Who wants it counts, too: the same value is set again where it has moved since.
    using Wish = std::pair<Value, const void*>;
    void Leave(const Wish& wish) {
        if (claim_ && target_) claims().Assign(target_, wish);
        claim_.End();
    }
    // Never destroyed: a claim may end at the very last.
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
