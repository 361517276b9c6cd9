// Tracks that set position, rotation or scale of the bound transform while one of their clips is active; see
// MixerClamp.h. At the end the original value is restored. The level states Active and Inactive set fixed values
// instead: (1, 1, 1) and (0, 0, 0), even for positions, because existing cut-scenes rely on it.
#include "client/cutscene/tracks/clamps/MixerClamp.h"
#include "engine/core/TransformClaim.h"

namespace client {
namespace {

void Hold(auto& held, Object* bound, const auto& value) {
    if (auto* place = bound ? PartOf<Transform>(bound) : nullptr) held.Set(*place, value);
}
void EndVector(auto& held, LevelState state) {
    if (state == LevelState::Active) return held.Leave(Vec3::one);
    if (state == LevelState::Inactive) return held.Leave(Vec3::zero);
    state == LevelState::Revert ? held.End() : held.Leave();
}

template <auto get, auto set>
struct PlaceClamp {
    Vec3 position;
    LevelState levelState = LevelState::Revert;
    void Enter(Object* bound) { Hold(held, bound, position); }
    void End() { EndVector(held, levelState); }
    BOOST_DESCRIBE_CLASS(PlaceClamp, (), (position, levelState), (), ())

private:
    TransformClaim<get, set> held;
};

struct SetLocalScale {
    Vec3 scale;
    LevelState levelState = LevelState::Revert;
    void Enter(Object* bound) { Hold(held, bound, scale); }
    void End() { EndVector(held, levelState); }
    BOOST_DESCRIBE_CLASS(SetLocalScale, (), (scale, levelState), (), ())

private:
    ScaleClaim held;
};

template <auto get, auto set>
struct TurnClamp {
    Vec3 angle;  // degrees
    LevelState levelState = LevelState::Revert;
    void Enter(Object* bound) { Hold(held, bound, Quat::Euler(angle)); }
    void End() {
        if (levelState == LevelState::Active) return held.Leave(Quat::identity);
        levelState == LevelState::Revert ? held.End() : held.Leave();
    }
    BOOST_DESCRIBE_CLASS(TurnClamp, (), (angle, levelState), (), ())

private:
    TransformClaim<get, set> held;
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
