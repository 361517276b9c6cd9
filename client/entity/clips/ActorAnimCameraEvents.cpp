/*
 * Lets animation events shake the camera and change what it follows. The impulse asset passes its
 * settings to the source, which computes a push by mode and emits it at the transform's position.
 * The follow asset works through the creature's AttachNodeModule, where Renew sets the look target
 * and the offset, and Undo takes both back.
 */
#include "client/entity/clips/ActorAnimCameraEvents.h"

#include "client/entity/creature/Creature.h"
#include "client/entity/looks/AttachNodeModule.h"
#include "client/frame/contracts/MapCameraLocator.h"
#include "client/scene/camera/CineMapCamera.h"

namespace client {

// Returns the direction up and to the right on the screen.
static Vec3 CameraDiagonal() {
    // Without a map camera the main camera is used. If that is missing too, the diagonal is taken
    // along the world's axes, about (0.71, 0.71, 0).
    const Camera* camera = MapCameraLocator::hasMapCamera() ? MapCameraLocator::mainMapCamera() : Camera::main();
    const Vec3 diagonal = Vec3{1, 1, 0}.normalized();
    return camera ? camera->transform().TransformDirection(diagonal) : diagonal;
}

void ActorAnimEventCinemachineImpulseSource::Apply(CinemachineImpulseSourceMode mode, const Transform& transform,
                                                   const Vec3& velocity, float forwardScale) const {
    Vec3 push;
    switch (mode) {
        case CinemachineImpulseSourceMode::Velocity:
            push = velocity;
            break;
        case CinemachineImpulseSourceMode::Forward:
            push = transform.forward() * forwardScale;
            break;
        case CinemachineImpulseSourceMode::ForwardPlusVelocity:
            push = transform.forward() * forwardScale + velocity;
            break;
        case CinemachineImpulseSourceMode::CameraXYPlane:
            push = CameraDiagonal() * velocity;
            break;
        default:
            // An unknown mode emits no impulse.
            return;
    }
    m_ImpulseDefinition.GenerateImpulse(transform.position(), push);
}

void ActorAnimEventCinemachineImpulseSourceScriptableObject::Apply(Creature*, Transform& transform) {
    if (const auto source = m_ActorAnimEventCinemachineImpulseSource)
        source->Apply(m_CinemachineImpulseSourceMode, transform, m_Velocity, m_ForwardScale);
}

void ActorAnimEventSetCameraFollowSourceScriptableObject::Undo(Creature& creature) {
    creature.attachNode()->SetCameraLookTarget("");
    creature.attachNode()->cameraOffset.End();
}
void ActorAnimEventSetCameraFollowSourceScriptableObject::Renew(Creature& creature) {
    AttachNodeModule& node = *creature.attachNode();
    node.SetCameraLookTarget(sourceBoneName);
    // Without the override, an offset that is already active stays untouched. With it, an empty
    // bone name ends the offset, and otherwise a new one is set, provided that the map camera is a
    // CineMapCamera.
    if (!overrideTrackObjectOffset) return;
    auto* camera = dynamic_cast<CineMapCamera*>(MapCameraLocator::mapCamera());
    if (sourceBoneName.empty())
        node.cameraOffset.End();
    else if (camera)
        camera->SetTrackedObjectOffset(trackObjectOffset, node.cameraOffset);
}

}  // namespace client
