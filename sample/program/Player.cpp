#include "sample/program/Player.h"

#include "client/frame/config/SceneDefault.h"
#include "client/frame/contracts/LocalPlayer.h"
#include "client/render/grass/ForceMapRenderer.h"
#include "client/render/shadow/ShadowMgr.h"
#include "client/scene/ground/PhysicsUtil.h"
#include "engine/animation/Animator.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"

namespace sample {
namespace {

// Only walls stand in the view's way.
const int groundLayer = client::SceneDefault::LAYER_NAV, wallLayer = client::SceneDefault::LAYER_WALL,
          thingsLayer = client::SceneDefault::LAYER_DEFAULT;
constexpr float bodyRadius = 0.3f;

bool IsFree(const Vec3& place) {
    NavHit ground;
    return Navigation::SamplePosition(place, ground, 0.6f) &&
           Physics::OverlapSphere(place + Vec3{0, 0.7f, 0}, bodyRadius, 1 << wallLayer | 1 << thingsLayer).empty();
}

float Held(KeyCode key, KeyCode other) {
    return Input::IsHeld(key) || Input::IsHeld(other) ? 1 : 0;
}

}  // namespace

void Player::WalkTo(float x, float z) {
    goal_ = client::PhysicsUtil::GetTerrainPosition(Vec3{x, 0, z});
}

void Player::OnDestroy() {
    if (client::LocalPlayer::transform() == &transform()) client::LocalPlayer::SetTransform(nullptr);
}

void Player::Awake() {
    client::LocalPlayer::SetTransform(&transform());
    CastShadow();
    sceneObject().AddComponent<client::ForceDataSource>();
    if (client::ForceDataTarget::forceDataTarget) client::ForceDataTarget::forceDataTarget->SetTarget(&transform());
    Camera* eye = Camera::main();
    if (!eye) return;
    SceneObject& behind = SceneObject::Create("Behind the player");
    aim_ = &behind.AddComponent<OrbitAim>();
    aim_->horizontal.value = transform().eulerAngles().y;
    aim_->vertical.value = 14;
    aim_->vertical.minimum = 4;
    aim_->vertical.maximum = 60;
    follower_ = &behind.AddComponent<FramingFollower>();
    follower_->trackedObjectOffset = {0, 1.5f, 0};
    follower_->SetDamping({0.3f, 0.3f, 0.3f});
    VirtualCamera& view = behind.AddComponent<VirtualCamera>();
    view.lens.fieldOfView = eye->fieldOfView;
    view.SetFollow(&transform());
    eye->sceneObject().AddComponent<CameraBrain>();
}

// A true one in place of the painted spot.
void Player::CastShadow() {
    client::ShadowMgr* shadows = client::ShadowMgr::Instance();
    if (!shadows) return;
    sceneObject().SetLayer(client::SceneDefault::LAYER_SHADOWCAST);
    if (Transform* spot = transform().Find("Spot")) spot->sceneObject().SetActive(false);
    shadows->SetFollowTarget(&transform());
}

void Player::Update() {
    LookAround();
    const Vec3 way = Way();
    pace_ = MoveTowards(pace_, way == Vec3::zero ? 0 : speed, speed * 6 * Time::delta());
    GetComponent<Animator>()->SetFloat("speed", pace_);
    if (way == Vec3::zero) return;
    const float heading = transform().eulerAngles().y;
    transform().SetEulerAngles({0, MoveTowardsAngle(heading, Heading(way), 540 * Time::delta()), 0});
    Step(way * (pace_ * Time::delta()));
}

Vec3 Player::Way() {
    if (!aim_) return {};
    const Vec3 keys{Held(KeyCode::D, KeyCode::RightArrow) - Held(KeyCode::A, KeyCode::LeftArrow), 0,
                    Held(KeyCode::W, KeyCode::UpArrow) - Held(KeyCode::S, KeyCode::DownArrow)};
    if (keys != Vec3::zero || Input::IsMouseHeld(0)) goal_.reset();
    if (keys != Vec3::zero) return Quat::Euler(0, aim_->horizontal.value, 0) * keys.normalized();
    if (goal_) return Toward(*goal_);
    const Camera* eye = Camera::main();  // none while a window covers the world
    RaycastHit shown;
    if (!eye || !Input::IsMouseHeld(0) ||
        !Physics::Raycast(eye->ScreenRay(Input::mousePosition()), 100, shown, 1 << groundLayer))
        return {};
    return Toward(shown.point);
}

// Round whatever stands between: to the next corner of the path.
Vec3 Player::Toward(const Vec3& goal) const {
    static NavPath path;
    const auto away = [&](const Vec3& place) {
        return Vec3{place.x - transform().position().x, 0, place.z - transform().position().z};
    };
    Vec3 next = goal;
    if (Navigation::CalculatePath(transform().position(), goal, path) && path.corners.size() > 1) {
        size_t corner = 1;
        while (corner + 1 < path.corners.size() && away(path.corners[corner]).length() < 0.1f) ++corner;
        next = path.corners[corner];
        if (corner + 1 < path.corners.size()) return away(next).normalized();
    }
    return away(next).length() > 0.4f ? away(next).normalized() : Vec3::zero;
}

// Along a wall when the straight way is closed, and always on the ground.
void Player::Step(const Vec3& step) {
    for (const Vec3& part : {step, Vec3{step.x, 0, 0}, Vec3{0, 0, step.z}}) {
        Vec3 place = transform().position() + part;
        if (part == Vec3::zero || !IsFree(place)) continue;
        RaycastHit ground;
        if (Physics::Raycast({{place.x, place.y + 3, place.z}, -Vec3::up}, 10, ground, 1 << groundLayer))
            place.y = ground.point.y;
        return transform().SetPosition(place);
    }
}

void Player::LookAround() {
    if (!aim_) return;
    if (Input::IsMouseHeld(1)) {
        aim_->horizontal.Add(Input::mouseDelta().x * 0.25f);
        aim_->vertical.Add(-Input::mouseDelta().y * 0.2f);
    } else if (pace_ > 0) {
        // Walking aside turns the view along, slowly.
        float aside = DeltaAngle(aim_->horizontal.value, transform().eulerAngles().y);
        aim_->horizontal.Add(std::sin(aside * kDegToRad) * 35 * Time::delta());
    }
    wantedDistance_ = std::clamp(wantedDistance_ - Input::scroll().y * 0.6f, 2.5f, 14.0f);
    // A wall or a hill between the two brings the view closer.
    const Vec3 head = transform().position() + Vec3{0, 1.5f, 0};
    const Vec3 back = Quat::Euler(aim_->vertical.value, aim_->horizontal.value, 0) * -Vec3::forward;
    RaycastHit between;
    const bool hidden =
        Physics::Raycast({head, back}, wantedDistance_ + 0.3f, between, 1 << wallLayer | 1 << groundLayer);
    follower_->distance = hidden ? std::max(between.distance - 0.3f, 0.8f) : wantedDistance_;
}

}  // namespace sample
