#include "client/scene/camera/SeeThrough.h"

#include "client/render/R4OSystem.h"
#include "engine/core/Lists.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"

namespace client {
namespace {

constexpr int smallScenery = 1 << R4OGlobals::distanceCullClosestLayer | 1 << R4OGlobals::distanceCullCloseLayer |
                             1 << R4OGlobals::distanceCullMiddleLayer;

// What the collider belongs to may be its object's parent.
SceneObject* SeenWith(const Collider& collider) {
    const MeshRenderer* renderer = collider.sceneObject().GetComponentInParent<MeshRenderer>();
    return renderer ? &renderer->sceneObject() : nullptr;
}

}  // namespace

std::vector<SceneObject*> MapCameraSeeThrough::InTheWay(const Vec3& head, const Vec3& eye) const {
    std::vector<SceneObject*> all;
    const Vec3 back = eye - head;
    if (back != Vec3::zero)
        for (const RaycastHit& hit : Physics::RaycastAll({head, back.normalized()}, back.length(), smallScenery))
            if (SceneObject* object = hit.collider ? SeenWith(*hit.collider) : nullptr) all.push_back(object);
    for (const Collider* beside : Physics::OverlapSphere(eye, room, smallScenery))
        if (SceneObject* object = SeenWith(*beside)) all.push_back(object);
    return all;
}

void MapCameraSeeThrough::AfterStage(VirtualCamera& camera, RigStage stage, CameraPose& pose, float delta) {
    if (stage != RigStage::Finalize || !camera.follow()) return;
    const FramingFollower* follower = camera.GetComponent<FramingFollower>();
    const Vec3 head = camera.follow()->TransformPoint(follower ? follower->trackedObjectOffset.get() : Vec3::zero);
    const std::vector<SceneObject*> inTheWay = InTheWay(head, pose.position);
    for (SceneObject* object : inTheWay) {
        SEFader& fader = object->GetOrAddComponent<SEFader>();
        if (!Contains(faded_, Ref(&fader))) faded_.emplace_back(&fader);
    }
    const float step = fadeTime > 0 ? delta / fadeTime : 1;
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
