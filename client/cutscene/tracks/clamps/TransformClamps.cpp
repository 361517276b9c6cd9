// Where the bound transform is, how it is turned and how large it is. At the end it goes back, or for Active and
// Inactive to fixed values: positions to (1, 1, 1) and (0, 0, 0) like sizes, which stored cut-scenes count on.
#include "client/cutscene/tracks/clamps/MixerClamp.h"
#include "engine/core/SceneObject.h"

namespace client {
namespace {

// One value of a transform, and what it was before.
template <auto get, auto set>
class Held {
public:
    using Value = std::decay_t<std::invoke_result_t<decltype(get), Transform&>>;

    void Take(Object* bound, const Value& value) {
        target_ = bound ? PartOf<Transform>(bound) : nullptr;
        if (target_) original_ = (target_.get()->*get)();
        Put(value);
    }
    void Put(const Value& value) const {
        if (Transform* target = target_.get()) (target->*set)(value);
    }
    void GiveBack() const { Put(original_); }

private:
    Ref<Transform> target_;
    Value original_{};
};

template <class Held>
void EndVector(const Held& held, LevelState state) {
    if (state == LevelState::Active) held.Put(Vec3::one);
    if (state == LevelState::Inactive) held.Put(Vec3::zero);
    if (state == LevelState::Revert) held.GiveBack();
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
        if (levelState == LevelState::Active) held.Put(Quat::identity);
        if (levelState == LevelState::Revert) held.GiveBack();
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
