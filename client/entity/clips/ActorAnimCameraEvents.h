// Animation events that affect the camera: shaking it, or making it follow another bone.
//
//     {"ActorAnimEventCinemachineImpulseSourceScriptableObject": {"m_CinemachineImpulseSourceMode": "CameraXYPlane",
//         "m_Velocity": [0, 0.4, 0], "m_ActorAnimEventCinemachineImpulseSource": "Stamp"}}
#pragma once

#include "client/entity/clips/ActorAnimEvents.h"
#include "engine/render/rig/Impulse.h"

namespace client {

// Direction of the shake.
enum class CinemachineImpulseSourceMode {
    Off = 0,
    Velocity = 1,
    Forward = 2,
    ForwardPlusVelocity = 3,
    CameraXYPlane = 4
};
BOOST_DESCRIBE_ENUM(CinemachineImpulseSourceMode, Off, Velocity, Forward, ForwardPlusVelocity, CameraXYPlane)

class ActorAnimEventCinemachineImpulseSource : public Asset {
public:
    ImpulseDefinition m_ImpulseDefinition;
    void Apply(CinemachineImpulseSourceMode mode, const Transform& transform, const Vec3& velocity,
               float forwardScale) const;
    BOOST_DESCRIBE_CLASS(ActorAnimEventCinemachineImpulseSource, (Asset), (m_ImpulseDefinition), (), ())
};

class ActorAnimEventCinemachineImpulseSourceScriptableObject : public ActorAnimEventScriptableObjectBase {
public:
    CinemachineImpulseSourceMode m_CinemachineImpulseSourceMode = CinemachineImpulseSourceMode::Off;
    Vec3 m_Velocity;
    float m_ForwardScale = 1;
    Strong<ActorAnimEventCinemachineImpulseSource> m_ActorAnimEventCinemachineImpulseSource;

    void Apply(Creature* creature, Transform& transform) override;
    BOOST_DESCRIBE_CLASS(ActorAnimEventCinemachineImpulseSourceScriptableObject, (ActorAnimEventScriptableObjectBase),
                         (m_CinemachineImpulseSourceMode, m_Velocity, m_ForwardScale,
                          m_ActorAnimEventCinemachineImpulseSource),
                         (), ())
};

class ActorAnimEventSetCameraFollowSourceScriptableObject : public ActorAnimEventScriptableObjectBase {
public:
    std::string sourceBoneName;  // bone that the camera follows; empty: its default node
    bool overrideTrackObjectOffset = false;
    Vec3 trackObjectOffset;

    void Apply(Creature* creature, Transform&) override {
        if (creature) Renew(*creature);
    }
    void Undo(Creature& creature) override;
    void Renew(Creature& creature) override;
    BOOST_DESCRIBE_CLASS(ActorAnimEventSetCameraFollowSourceScriptableObject, (ActorAnimEventScriptableObjectBase),
                         (sourceBoneName, overrideTrackObjectOffset, trackObjectOffset), (), ())
};

}  // namespace client
