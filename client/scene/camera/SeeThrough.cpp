#include "client/scene/camera/SeeThrough.h"

#include "client/frame/config/SceneDefault.h"
#include "client/render/R4OSystem.h"
#include "client/scene/camera/VisibleGround.h"
#include "engine/core/Lists.h"
#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"

namespace client {
namespace {

constexpr int smallScenery = 1 << R4OGlobals::distanceCullClosestLayer | 1 << R4OGlobals::distanceCullCloseLayer |
                             1 << R4OGlobals::distanceCullMiddleLayer;

}  // namespace

// Returns whether the ground would fade together with this object. The answer is stored, since a large map has many
// triangles. An object without ground is examined again when it has got further meshes.
bool MapCameraSeeThrough::HasGround(const Collider& collider, SceneObject& object) {
    std::erase_if(known_, [](const Known& each) { return !each.collider || !each.object; });
    auto known = std::ranges::find_if(
        known_, [&](const Known& each) { return each.collider.get() == &collider && each.object.get() == &object; });
    if (known == known_.end()) known = known_.insert(known, {&collider, &object});
    if (known->hasGround) return true;
    const auto meshes = std::ranges::count_if(object.GetComponentsInChildren<MeshRenderer>(),
                                              [](const MeshRenderer* each) { return each->mesh() != nullptr; });
    // A map has no walkable ground around an invisible wall in a lake, but it has such ground around the hero.
    const Bounds hero{latest_.head, {5, 5, 5}};
    if (std::exchange(known->meshes, meshes) != meshes)
        known->hasGround = IsGroundAround(hero, object) || IsGroundAround(collider.bounds(), object);
    return known->hasGround;
}

// Returns the object that fades for a collider: the parent that has its renderer, or the collider's own object if the
// renderers are below it, as in glTF models. Returns null if there is no renderer, or if the ground would fade, too, as in
// maps that are a single model.
SceneObject* MapCameraSeeThrough::SeenWith(const Collider& collider) {
    SceneObject& object = collider.sceneObject();
    MeshRenderer* renderer = object.GetComponentInParent<MeshRenderer>();
    // Houses may be below a tile of the ground that lies elsewhere.
    const bool isThere = renderer && renderer->bounds().Intersects(collider.bounds());
    if (isThere && !HasGround(collider, renderer->sceneObject())) return &renderer->sceneObject();
    const auto isGround = [](const Collider* each) { return each->sceneObject().layer() == SceneDefault::LAYER_NAV; };
    const bool isWhole = std::ranges::none_of(object.GetComponentsInChildren<Collider>(), isGround);
    return isWhole && object.GetComponentInChildren<MeshRenderer>() && !HasGround(collider, object) ? &object : nullptr;
}

std::vector<SceneObject*> MapCameraSeeThrough::InTheWay(const Vec3& head, const Vec3& eye) {
    std::vector<SceneObject*> all;
    const auto add = [&](const Collider* collider) {
        if (SceneObject* object = collider ? SeenWith(*collider) : nullptr) all.push_back(object);
    };
    const Vec3 way = (eye - head).normalized();
    const float length = Distance(eye, head) - body;  // objects that touch the follow target don't hide it
    if (length > 0)
        for (const RaycastHit& hit : Physics::BoxCastAll(head + way * body, {body, body, 0.1f}, way,
                                                         Quat::LookRotation(way), length, smallScenery))
            add(hit.collider.get());
    const int houses = 1 << SceneDefault::LAYER_WALL;
    for (const RaycastHit& hit : Physics::RaycastAll({head, way}, Distance(eye, head), houses)) add(hit.collider.get());
    for (const Collider* before : Physics::OverlapSphere(eye - way * room, room, smallScenery)) add(before);
    return all;
}

std::optional<MapCameraSeeThrough::View> MapCameraSeeThrough::latest() {
    return Time::frameCount() - latestFrame_ <= 1 ? std::optional(latest_) : std::nullopt;
}

void MapCameraSeeThrough::AfterStage(VirtualCamera& camera, RigStage stage, CameraPose& pose, float delta) {
    if (stage != RigStage::Finalize || !camera.follow()) return;
    const FramingFollower* follower = camera.GetComponent<FramingFollower>();
    const Vec3 head = camera.follow()->TransformPoint(follower ? follower->trackedObjectOffset.get() : Vec3::zero);
    latest_ = {pose.position, head};
    latestFrame_ = Time::frameCount();
    const std::vector<SceneObject*> inTheWay = InTheWay(head, pose.position);
    for (SceneObject* object : inTheWay) {
        SEFader& fader = object->GetOrAddComponent<SEFader>();
        if (!Contains(faded_, Ref(&fader))) faded_.emplace_back(&fader);
    }
    const float step = fadeTime > 0 ? std::max(0.0f, delta) / fadeTime : 1;
    std::erase_if(faded_, [&](const Ref<SEFader>& fader) {
        if (!fader) return true;
        const bool hides = Contains(inTheWay, &fader->sceneObject());
        fader->m_Alpha = hides ? std::max(alpha, fader->m_Alpha - step) : std::min(1.0f, fader->m_Alpha + step);
        return !hides && fader->m_Alpha >= 1;
    });
}

void MapCameraSeeThrough::OnDisable() {
    for (const Ref<SEFader>& fader : std::exchange(faded_, {}))
        if (fader) fader->m_Alpha = 1;
}

}  // namespace client
