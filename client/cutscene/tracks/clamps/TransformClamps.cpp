// Where the bound transform is, how it is turned and how large it is. At the end it goes back, or for Active and
// Inactive to fixed values: positions to (1, 1, 1) and (0, 0, 0) like sizes, which stored cut-scenes count on.
#include "client/cutscene/tracks/clamps/MixerClamp.h"
#include "engine/core/SceneObject.h"
#include "engine/sequencer/ClipClaim.h"

namespace client {
namespace {

// One value of a transform, and what it is without this clip and others, however it moves meanwhile.
template <auto get, auto set>
class Held {
public:
    using Value = std::decay_t<std::invoke_result_t<decltype(get), Transform&>>;

    void Take(Object* bound, const Value& value) {
        target_ = bound ? PartOf<Transform>(bound) : nullptr;
        if (!target_) return;
        wish_ = {value, this};
        claims().Set(claim_, target_->instanceId(), wish_, {(target_.get()->*get)(), nullptr},
                     {[target = target_](const Wish& now) {
                         if (target) (target.get()->*set)(now.first);
                     }});
    }
    void LeaveAsIs() { Leave(wish_); }
    void Leave(const Value& value) { Leave(Wish{value, nullptr}); }
    void GiveBack() { claim_.End(); }

private:
    // Who wants it counts, too: it goes back even if it was there at first, and has moved since.
    using Wish = std::pair<Value, const void*>;
    void Leave(const Wish& wish) {
        if (target_) claims().Assign(target_->instanceId(), wish);
        claim_.End();
    }
    static auto& claims() {
        static auto* all = new ClaimsByObject<int, Wish>;
        return *all;
    }
    Ref<Transform> target_;
    Wish wish_{};
    ClipClaim<Wish> claim_;
};

template <class Held>
void EndVector(Held& held, LevelState state) {
    if (state == LevelState::Active) return held.Leave(Vec3::one);
    if (state == LevelState::Inactive) return held.Leave(Vec3::zero);
    state == LevelState::Revert ? held.GiveBack() : held.LeaveAsIs();
}

template <auto get, auto set>
struct PlaceClamp {
    Vec3 position;
    LevelState levelState = LevelState::Revert;
    void Enter(Object* bound) { held.Take(bound, position); }
    void End() { EndVector(held, levelState); }
    BOOST_DESCRIBE_CLASS(PlaceClamp, (), (position, levelState), (), ())

private:
    Held<get, set> held;
};

struct SetLocalScale {
    Vec3 scale;
    LevelState levelState = LevelState::Revert;
    void Enter(Object* bound) { held.Take(bound, scale); }
    void End() { EndVector(held, levelState); }
    BOOST_DESCRIBE_CLASS(SetLocalScale, (), (scale, levelState), (), ())

private:
    Held<&Transform::localScale, &Transform::SetLocalScale> held;
};

template <auto get, auto set>
struct TurnClamp {
    Vec3 angle;  // degrees
    LevelState levelState = LevelState::Revert;
    void Enter(Object* bound) { held.Take(bound, Quat::Euler(angle)); }
    void End() {
        if (levelState == LevelState::Active) return held.Leave(Quat::identity);
        levelState == LevelState::Revert ? held.GiveBack() : held.LeaveAsIs();
    }
    BOOST_DESCRIBE_CLASS(TurnClamp, (), (angle, levelState), (), ())

private:
    Held<get, set> held;
};

}  // namespace

void RegisterTransformClamps() {
    RegisterClamp<PlaceClamp<&Transform::localPosition, &Transform::SetLocalPosition>>("SetLocalPosition");
    RegisterClamp<PlaceClamp<&Transform::position, &Transform::SetPosition>>("SetPosition");
    RegisterClamp<SetLocalScale>("SetLocalScale");
    RegisterClamp<TurnClamp<&Transform::localRotation, &Transform::SetLocalRotation>>("SetLocalRotation");
    RegisterClamp<TurnClamp<&Transform::rotation, &Transform::SetRotation>>("SetRotation");
}

}  // namespace client
