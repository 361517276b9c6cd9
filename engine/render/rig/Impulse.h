// Camera shakes with a position: a source generates an impulse, and all virtual cameras with an ImpulseListener shake,
// less at a greater distance.
//
//     source.attackTime = 0.05f;
//     source.GenerateImpulse(blast, Vec3::down * 0.5f);
//
// The settings are a struct of their own, ImpulseDefinition, which data assets can contain, too.
#pragma once

#include "engine/render/rig/CameraRig.h"

namespace engine {

struct ImpulseDefinition {
    float attackTime = 0, sustainTime = 0.2f, decayTime = 0.7f;  // seconds
    float amplitudeGain = 1, frequencyGain = 1;
    int channel = 1;
    // Metres: full strength within the radius, then a decrease to 0 over the dissipation distance.
    float impactRadius = 100, dissipationDistance = 1000;

    void GenerateImpulse(const Vec3& position, const Vec3& velocity) const;

    BOOST_DESCRIBE_CLASS(ImpulseDefinition, (),
                         (attackTime, sustainTime, decayTime, amplitudeGain, frequencyGain, channel, impactRadius,
                          dissipationDistance),
                         (), ())
};

class ImpulseSource : public Component, public ImpulseDefinition {
public:
    using ImpulseDefinition::GenerateImpulse;
    void GenerateImpulse(const Vec3& velocity) { GenerateImpulse(transform().position(), velocity); }
    void GenerateImpulse(float force) { GenerateImpulse(Vec3::down * force); }

    BOOST_DESCRIBE_CLASS(ImpulseSource, (Component, ImpulseDefinition), (), (), ())
};

class ImpulseListener : public RigExtension {
public:
    float gain = 1;
    int channelMask = 1;
    bool use2DDistance = false;  // ignores differences in height
    RigStage applyAfter = RigStage::Noise;

    void AfterStage(VirtualCamera& camera, RigStage stage, CameraPose& pose, float delta) override;
    // Returns the current offset at that position, in metres: the sum of all impulses.
    static Vec3 ShakeAt(const Vec3& position, int channelMask, bool use2DDistance);

    BOOST_DESCRIBE_CLASS(ImpulseListener, (RigExtension), (gain, channelMask, use2DDistance, applyAfter), (), ())
};

}  // namespace engine
