// Where something is, how it is turned or how large it is, for a while; then it is as before, however it moved since.
//
//     ScaleClaim gone_;                            // a member: ends with its owner
//     gone_.Set(place, Vec3::zero);
#pragma once

#include "engine/core/ClaimsByObject.h"
#include "engine/core/SceneObject.h"

namespace engine {

// Each kind has a list of its own; these drop a transform's.
std::vector<std::function<void(int transform)>>& TransformClaimLists();

template <auto get, auto set>
class TransformClaim {
public:
    using Value = std::decay_t<std::invoke_result_t<decltype(get), Transform&>>;

    void Set(Transform& target, const Value& value) {
        target_ = &target;
        wish_ = {value, this};
        claims().Set(claim_, target.instanceId(), wish_, {(target.*get)(), nullptr},
                     {[target = target_](const Wish& now) {
                         if (target) (target.get()->*set)(now.first);
                     }});
    }
    void End() { claim_.End(); }
    // What it is while nobody claims it: from now on, or once the last claim has ended.
    static void Assign(Transform& target, const Value& value) {
        if (!claims().Assign(target.instanceId(), {value, nullptr})) (target.*set)(value);
    }
    // That value: who changes it bit by bit goes on from there.
    static Value Own(Transform& target) {
        const Claimed<Wish>* claimed = claims().Find(target.instanceId());
        return claimed ? claimed->own().first : Value((target.*get)());
    }
    // Ends, too, but this holds from now on while nobody claims it.
    void Leave(const Value& value) { Leave(Wish{value, nullptr}); }
    void Leave() { Leave(wish_); }

private:
    // Who wants it counts, too: the same value is set again where it has moved since.
    using Wish = std::pair<Value, const void*>;
    void Leave(const Wish& wish) {
        if (claim_ && target_) claims().Assign(target_->instanceId(), wish);
        claim_.End();
    }
    // Never destroyed: a claim may end at the very last.
    static auto& claims() {
        static auto* all = [] {
            auto* made = new ClaimsByObject<int, Wish>;
            TransformClaimLists().push_back([made](int transform) { made->Drop(transform); });
            WaysToCopyUnclaimed().push_back([made](const Object& original, Object& copy) {
                const Claimed<Wish>* claimed = made->Find(original.instanceId());
                if (claimed) (dynamic_cast<Transform&>(copy).*set)(claimed->own().first);
            });
            return made;
        }();
        return *all;
    }
    Ref<Transform> target_;
    Wish wish_{};
    Claim<Wish> claim_;
};

using ScaleClaim = TransformClaim<&Transform::localScale, &Transform::SetLocalScale>;

}  // namespace engine
