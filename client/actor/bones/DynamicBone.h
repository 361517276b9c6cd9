// Makes hair, tails and cloth swing: moves a bone and all bones below it, in addition to the animation.
//
//     tail.m_Root = &hips;
//     tail.m_Damping = 0.2f;
//     tail.SetupParticles();          // not needed for models from bundles, which contain the points
#pragma once

#include "client/actor/bones/DynamicBoneCollider.h"

namespace client {

class DynamicBone : public Component {
public:
    enum class UpdateMode { Normal = 0, AnimatePhysics = 1, UnscaledTime = 2 };
    BOOST_DESCRIBE_NESTED_ENUM(UpdateMode, Normal, AnimatePhysics, UnscaledTime)

    Ref<Transform> m_Root;
    float m_UpdateRate = 60;  // steps per second; 0: one per frame
    UpdateMode m_UpdateMode = UpdateMode::Normal;

    // Values from 0 to 1, each with a curve along the chain.
    float m_Damping = 0.1f;     // loss of speed per step
    float m_Elasticity = 0.1f;  // pull towards the animated pose
    float m_Stiffness = 0.1f;   // how much of the animated pose is kept
    float m_Inert = 0;          // how much of the model's own movement the points follow directly
    float m_Friction = 0;       // additional damping after a collision
    float m_Radius = 0;
    AnimationCurve m_DampingDistrib, m_ElasticityDistrib, m_StiffnessDistrib, m_InertDistrib, m_FrictionDistrib,
        m_RadiusDistrib;

    float m_EndLength = 0;  // adds an end point behind each last bone, at this multiple of the bone's length; 0: none
    // alternative to m_EndLength: the end point's offset from the last bone, in this object's space
    Vec3 m_EndOffset;
    Vec3 m_Gravity;  // movement per step; only applied as far as the root is rotated from its initial direction
    Vec3 m_Force;    // wind, as movement per step
    std::vector<Ref<DynamicBoneColliderBase>> m_Colliders;
    std::vector<Ref<Transform>> m_Exclusions;  // excluded bones, with all bones below them

    bool m_DistantDisable = false, m_DistantDisabled = false;  // if both are set, the chain doesn't move
    Ref<Transform> m_ReferenceObject;                          // part of the stored data, but unused
    float m_DistanceToObject = 20;

    float m_Weight = 1;  // 0: the chain doesn't move
    float m_BoneTotalLength = 0;
    Vec3 m_LocalGravity;
    std::vector<SpringPoint> m_Particles;

    void SetWeight(float w) { m_Weight = w; }
    float GetWeight() const { return m_Weight; }

    virtual void SetupParticles();
    void InitTransforms() { SpringChain::Restore(m_Particles); }
    void ResetParticlesPosition();

    void FixedUpdate() override;
    void Update() override;
    void LateUpdate() override;
    void OnDisable() override;

    BOOST_DESCRIBE_CLASS(DynamicBone, (Component),
                         (m_Root, m_UpdateRate, m_UpdateMode, m_Damping, m_DampingDistrib, m_Elasticity,
                          m_ElasticityDistrib, m_Stiffness, m_StiffnessDistrib, m_Inert, m_InertDistrib, m_Friction,
                          m_FrictionDistrib, m_Radius, m_RadiusDistrib, m_EndLength, m_EndOffset, m_Gravity, m_Force,
                          m_Colliders, m_Exclusions, m_DistantDisable, m_DistantDisabled, m_ReferenceObject,
                          m_DistanceToObject, m_Weight, m_BoneTotalLength, m_LocalGravity, m_Particles, SetWeight,
                          GetWeight),
                         (), ())

protected:
    virtual bool Swings() const;
    void TakePoints(SpringChainBuilder& made);
    Vec3 WorldEndOffset() const { return transform().TransformDirection(m_EndOffset); }

private:
    void PreUpdate();

    SpringChain chain_;
    std::vector<SpringObstacle> obstacles_;
    Vec3 m_ObjectPrevPosition;
    float m_Time = 0;
    bool swings_ = false;
    bool bent_ = false;  // the bones are moved away from their animated or initial pose
};

}  // namespace client
