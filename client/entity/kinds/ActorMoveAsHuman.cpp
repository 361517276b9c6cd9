#include "client/entity/kinds/ActorMoveAsHuman.h"

#include "engine/core/Time.h"

namespace client {

void ActorMoveAsHuman::MoveTo(std::vector<Vec3> points, int animationID, float speed, std::function<void()> callback) {
    if (points.empty()) return;
    verts = std::move(points);
    wp = 0;
    currentAnimationID = animationID;
    currentSpeed = speed;
    ArrivalCallBack = std::move(callback);
    PlayMoveAction(animationID, speed / animationRate);
    moveing = true;
}

void ActorMoveAsHuman::StopMove() {
    if (!std::exchange(moveing, false)) return;
    verts.clear();
    ArrivalCallBack = nullptr;
}

// The callback is cleared first because it may start the next walk.
void ActorMoveAsHuman::OnArrival() {
    moveing = false;
    if (const auto callback = std::exchange(ArrivalCallBack, nullptr)) callback();
}

void ActorMoveAsHuman::PlayMoveAction(int animationId, float speed) {
    if (currentActor) currentActor->RunAnimator(animationId, false, speed);
}
Sequence ActorMoveAsHuman::YieldPlayMoveAction() {
    co_await Seconds(0.2f);
    PlayMoveAction(currentAnimationID, currentSpeed / animationRate);
}

// Returns the vector to the first point that is at least `moveNextDist` away.
Vec3 ActorMoveAsHuman::WayAhead() {
    const Vec3 place = transform().position();
    float ahead = Distance(place, verts[wp]);
    for (; ahead < moveNextDist && wp + 1 < verts.size(); ++wp) ahead += Distance(verts[wp], verts[wp + 1]);
    return verts[wp] - place;
}

void ActorMoveAsHuman::Update() {
    if (!moveing || verts.empty()) return;
    const Vec3 place = transform().position();
    if (Distance(place.xz(), verts.back().xz()) < stopDist) return OnArrival();

    const float time = Time::delta();
    const Vec3 way = WayAhead();
    const float distance = way.length();
    if (!(distance > 1e-5f) || !std::isfinite(distance)) return;
    const float usual = currentSpeed * time, step = std::max(std::min(usual, distance), 0.2f * usual);
    if (!std::isfinite(step)) return;
    transform().SetPosition(place + way * (step / distance));
    transform().SetRotation(
        Slerp(transform().rotation(), Quat::LookRotation(way), std::clamp(time * turnSpeed, 0.0f, 0.6f)));
}

}  // namespace client
